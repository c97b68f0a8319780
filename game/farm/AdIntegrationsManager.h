#pragma once

#include <string_view>

#include "game/farm/FarmInfoProvider.h"

namespace Verdalis {

// What is configured about ads that multiply rewards.
class IAdIntegrations {
 public:
  virtual ~IAdIntegrations() = default;
  virtual int GetAdMultiplier(std::string_view place) const = 0;  // 1 for a place without one
  virtual int GetRewardWindowAdMaxViews() const = 0;
  virtual int GetMetaRewardWindowAdMaxViews() const = 0;
};

// The same as the reward windows of the current level ask for it.
class AdIntegrationsManager {
 public:
  AdIntegrationsManager(const IAdIntegrations& adIntegrations, const GameplayController& gameplayController)
      : _adIntegrations(adIntegrations), _gameplayController(gameplayController) {}

  int GetAdMultiplier(std::string_view place) const {
    bool isProhibited = _gameplayController.CurLevelId().GlobalIndex() == FarmInfoProvider::AdProhibitedLevelIndex;
    return isProhibited ? 1 : _adIntegrations.GetAdMultiplier(place);
  }
  int GetRewardWindowAdMaxViews() const { return _adIntegrations.GetRewardWindowAdMaxViews(); }
  int GetMetaRewardWindowAdMaxViews() const { return _adIntegrations.GetMetaRewardWindowAdMaxViews(); }

 private:
  const IAdIntegrations& _adIntegrations;
  const GameplayController& _gameplayController;
};

}  // namespace Verdalis
