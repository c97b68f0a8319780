#pragma once

#include "game/configs/BundleConfig.h"
#include "game/state/BaseStateController.h"
#include "game/state/LatestConfig.h"

namespace Verdalis {

// The catalogue of the asset packages.
class BundleController final : public BaseStateController {
 public:
  // `configsLoader`: without the variants of tests.
  BundleController(IGameState& owner, VQ::IConfigsLoader& configsLoader)
      : BaseStateController(owner), _configsLoader(configsLoader) {}

  bool HasBundle(const std::string& bundleName) const { return _config->Bundles.Has(bundleName); }
  BundleTag GetTagForBundle(const std::string& bundleName) const;  // invalid for an unknown one
  std::vector<std::string> GetBundlesForTag(const BundleTag& tag) const;
  BundleTag GetTag(const std::string& name) const;              // invalid when no package has it
  std::string GetBundleForScene(std::string_view scene) const;  // empty when none has it
  std::vector<std::string> GetEmbeddedBundles() const { return GetBundlesForTag({"embedded"}); }

  void Init() override { TryRefreshConfig(); }
  void TryRefreshConfig() override { _config = LatestConfig<BundleConfig>(_configsLoader); }

 private:
  VQ::IConfigsLoader& _configsLoader;
  std::shared_ptr<const BundleConfig> _config = std::make_shared<BundleConfig>();
};

}  // namespace Verdalis
