#include "game/state/BundleController.h"

namespace Verdalis {

BundleTag BundleController::GetTagForBundle(const std::string& bundleName) const {
  const BundleInfo* bundle = _config->Bundles.Find(bundleName);
  return bundle ? bundle->Tag : BundleTag();
}

std::vector<std::string> BundleController::GetBundlesForTag(const BundleTag& tag) const {
  std::vector<std::string> names;
  for (const auto& [name, bundle] : _config->Bundles)
    if (bundle.Tag == tag) names.push_back(name);
  return names;
}

BundleTag BundleController::GetTag(const std::string& name) const {
  BundleTag tag{name};
  return GetBundlesForTag(tag).empty() ? BundleTag() : tag;
}

std::string BundleController::GetBundleForScene(std::string_view scene) const {
  for (const auto& [name, info] : _config->Bundles)
    if (std::ranges::count(info.Scenes, scene) > 0) return name;
  return {};
}

}  // namespace Verdalis
