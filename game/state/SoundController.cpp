/*
 * Keeps the loaded sound catalogues in one map. TryRefreshConfig fills it, also from PostLoad,
 * while the getters only look in it and load nothing, so a region has a catalogue only after a
 * refresh made while it was the current one.
 */
#include "game/state/SoundController.h"

#include "framework/content/IConfigsLoader.h"
#include "game/state/GameplayController.h"

namespace Verdalis {
namespace {

constexpr const char* CommonVariant = "Common";

}  // namespace

SoundController::SoundController(IGameState& owner, VQ::IConfigsLoader& configsLoader,
                                 const GameplayController& gameplayController)
    : BaseStateController(owner), _configsLoader(configsLoader), _gameplayController(gameplayController) {}

SoundController::Config SoundController::CommonSoundConfig() const {
  auto found = _configs.find(CommonVariant);
  return found == _configs.end() ? nullptr : found->second;
}

SoundController::Config SoundController::GetSoundConfigForRegion(int regionIndex) const {
  if (auto found = _configs.find(GetRegionConfigNameVariant(regionIndex)); found != _configs.end())
    return found->second;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "SoundController: No sound config for region {0}", regionIndex);
  return nullptr;
}

void SoundController::TryRefreshConfig() {
  // In region 3 this fetches "Common" and "region_3". Entries of regions visited earlier stay in
  // the map as they were last fetched.
  for (const std::string& variant :
       {std::string(CommonVariant), GetRegionConfigNameVariant(_gameplayController.CurLevelId().RegionIndex)})
    _configs[variant] = _configsLoader.GetLatest<SoundConfig>(variant);
}

}  // namespace Verdalis
