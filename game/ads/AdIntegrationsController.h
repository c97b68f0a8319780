/*
 * Answers questions about ad rewards from the latest AdConfig. TryRefreshConfig replaces the whole
 * shared config, and the getters read whichever one is current.
 */
#pragma once

#include "game/configs/AdConfig.h"
#include "game/farm/AdIntegrationsManager.h"
#include "game/state/BaseStateController.h"
#include "game/state/LatestConfig.h"

namespace Verdalis {

// What is configured about ads that multiply rewards. Saves nothing.
class AdIntegrationsController final : public BaseStateController, public IAdIntegrations {
 public:
  AdIntegrationsController(IGameState& owner, VQ::IConfigsLoader& configsLoader)
      : BaseStateController(owner), _configsLoader(configsLoader) {}

  int GetAdMultiplier(std::string_view place) const override {
    // A place that isn't configured gets 1, which leaves a reward unchanged when multiplied.
    const int* multiplier = _config->AdMultipliers.Find(std::string(place));
    return multiplier ? *multiplier : 1;
  }
  int GetRewardWindowAdMaxViews() const override { return _config->AdMaxViews.RewardWindowAdMaxViews; }
  int GetMetaRewardWindowAdMaxViews() const override { return _config->AdMaxViews.MetaRewardWindowAdMaxViews; }
  // The reference points into the current config, so copy it if it must outlast a refresh.
  const std::string& ConfigVersion() const { return _config->Version.Value; }

  void Init() override { TryRefreshConfig(); }
  void TryRefreshConfig() override { _config = LatestConfig<AdConfig>(_configsLoader); }

 private:
  VQ::IConfigsLoader& _configsLoader;
  // Starts as a default config because the getters don't check for null, even before Init.
  std::shared_ptr<const AdConfig> _config = std::make_shared<AdConfig>();
};

}  // namespace Verdalis
