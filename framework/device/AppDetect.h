#pragma once

#include <string>
#include <vector>

namespace VQ::AppDetect {

// Which of our other apps are on this device. Asked once per app; the answer is kept until the program ends.
class AppDetect {
 public:
  static const std::vector<std::string>& AvailableAppIds();
  static bool IsAppInstalled(const std::string& appId, bool force = false);  // `force` asks again
};

}  // namespace VQ::AppDetect
