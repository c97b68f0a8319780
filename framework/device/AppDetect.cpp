/*
 * Tells whether an app is installed by looking up its packages in a fixed table and asking the
 * device for them one by one. IsAppInstalled keeps the answers in a map that lives as long as the
 * program.
 */
#include "framework/device/AppDetect.h"

#include <unordered_map>

#include "engine/device/Device.h"

namespace VQ::AppDetect {
namespace {

// The packages under which each app was published.
using Packages = std::vector<std::string>;

const engine::OrderedMap<std::string, Packages>& Apps() {
  static const engine::OrderedMap<std::string, Packages> apps{
      {"Brisklow", {"com.tovarel.beaconry"}},
      {"Saffrel", {"com.tovarel.saffrel", "com.tovarel.saffrelqa", "com.tovarel.saffrelprod"}},
      {"Quorrel", {"com.tovarel.tessaly", "com.tovarel.tessalyqa"}},
      {"Pembry", {"com.tovarel.verdalis", "com.tovarel.verdalisqa"}},
      {"Dunmoor", {"com.tovarel.dunmoor", "com.tovarel.dunmoorqa"}}};
  return apps;
}

bool IsPackageInstalled(const std::string& packageName) {
  try {
    return engine::Device::Current().IsInstalled(packageName);
  } catch (...) {
    // A question that fails is reported and counts as not installed, so the search goes on with
    // the app's next package.
    engine::Console::Write(engine::LogType::Error, {}, "AppDetect: " + engine::Capture()->Describe());
    return false;
  }
}

}  // namespace

const std::vector<std::string>& AppDetect::AvailableAppIds() {
  static const std::vector<std::string> ids = [] {
    std::vector<std::string> all;
    for (const auto& [id, packages] : Apps()) all.push_back(id);
    return all;
  }();
  return ids;
}

bool AppDetect::IsAppInstalled(const std::string& appId, bool force) {
  static std::unordered_map<std::string, bool> answers;
  const Packages* packages = Apps().Find(appId);
  // An unknown id is turned away before it gets an entry in the answers.
  if (!packages) return false;
  auto [answer, isNew] = answers.try_emplace(appId, false);
  // One installed package is enough. A false that came from a failure is kept like any other,
  // until a call forces a new question.
  if (isNew || force) answer->second = std::any_of(packages->begin(), packages->end(), IsPackageInstalled);
  return answer->second;
}

}  // namespace VQ::AppDetect
