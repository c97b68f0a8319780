#pragma once

#include "game/configs/SoundConfig.h"
#include "game/state/BaseStateController.h"

namespace VQ {
class IConfigsLoader;
}

namespace Verdalis {

class GameplayController;

// The catalogues of sounds: one for all regions and one for each region that the player has been in since the start.
class SoundController final : public BaseStateController {
 public:
  using Config = std::shared_ptr<const SoundConfig>;

  // `configsLoader`: without the variants of tests.
  SoundController(IGameState& owner, VQ::IConfigsLoader& configsLoader, const GameplayController& gameplayController);

  Config CommonSoundConfig() const;  // null when there is none, like the others
  Config GetSoundConfigForRegion(int regionIndex) const;
  static std::string GetRegionConfigNameVariant(int regionIndex) { return engine::Format("region_{0}", regionIndex); }

  void PostLoad() override { TryRefreshConfig(); }  // the current level is known from here on
  void TryRefreshConfig() override;

 private:
  VQ::IConfigsLoader& _configsLoader;
  const GameplayController& _gameplayController;
  std::unordered_map<std::string, Config> _configs;  // by variant
};

}  // namespace Verdalis
