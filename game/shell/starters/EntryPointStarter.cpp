#include "game/shell/starters/EntryPointStarter.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"

namespace Verdalis {
namespace {

bool IsOnFarm() {
  auto& gameplay = Player<GameplayController>();
  const auto& defs = Player<DefsController>();
  if (gameplay.CurLevelHadFirstRun() && !gameplay.IsLevelAlreadyPassed(gameplay.CurLevelId())) return true;
  const bool canOpenMap = defs.MaxLevelWithoutMeta() < gameplay.CurLevelId().GlobalIndex() + 1;
  return !canOpenMap && std::ranges::count(defs.Tutorials(), "Meta_intro") == 0;
}

}  // namespace

void EntryPointStarter::Start() {
  VerdalisContext::Instance().LoadingService.LoadScene(SceneName::GetScene(IsOnFarm() ? "Farm_Earth" : "WorldMap"));
}

}  // namespace Verdalis
