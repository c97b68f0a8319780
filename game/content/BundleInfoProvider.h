#pragma once

#include "framework/content/AssetBundleLoader.h"
#include "game/configs/BundleConfig.h"

namespace Verdalis {

class BundleController;

// What the loader of packages asks about them; the player's game knows their catalogue.
class BundleInfoProvider final : public VQ::IBundleInfoProvider<BundleTag> {
 public:
  std::string GetBundlesInfoUrl(VQ::BundlesType bundlesType) const override;
  bool HasBundle(const std::string& bundleName) const override;
  VQ::BundlesSource GetBundleSource(const std::string& bundleName) const override;
  std::string GetBundleUrl(VQ::BundlesType bundlesType, VQ::BundlesSource source,
                           const std::string& bundleName) const override;
  std::vector<std::string> GetBundlesForTag(const BundleTag& bundleTag) const override;
  BundleTag GetTagForBundle(const std::string& bundleName) const override;

 private:
  static const BundleController& Controller();  // another one after each reload of the game
};

}  // namespace Verdalis
