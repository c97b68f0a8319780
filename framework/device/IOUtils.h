#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// Folders and paths. What the file system refuses is thrown as its own error; what was done before stays done.
class IOUtils {
 public:
  static std::string CombinePath(const std::vector<std::string>& parts);  // an absolute part starts anew
  static std::vector<std::string> SplitPath(std::string_view path);       // with its empty pieces
  static void CleanDirectory(const std::string& path);                    // there and empty afterwards
  static void CopyDirectory(const std::string& sourcePath, const std::string& destinationPath);
  static bool IsUnwantedSystemFile(std::string_view path);
};

}  // namespace VQ::Utils
