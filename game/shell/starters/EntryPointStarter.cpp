#include "game/shell/starters/EntryPointStarter.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

bool BeginsOnFarm() {
  auto& gameplay = Player<GameplayController>();
  const auto& defs = Player<DefsController>();
  if (gameplay.CurLevelHadFirstRun() && !gameplay.CurLevelPassed()) return true;
  const bool canOpenMap = defs.MaxLevelWithoutMeta() < gameplay.CurLevelId().GlobalIndex() + 1;
  const std::string introduction(TutorialManager::MetaIntroTutorial);
  return !canOpenMap && Player<TutorialController>().IsTutorialFinished(introduction, introduction);
}

}  // namespace

void EntryPointStarter::Start() {
  if (GameState::Instance().IsFirstSession()) Reports().LogEvent(Events::Analytics::FirstRunEvent());
  VerdalisContext::Instance().LoadingService.LoadScene(BeginsOnFarm() ? "Farm_Earth" : "WorldMap");
}

}  // namespace Verdalis
