#include "game/shell/starters/EntryPointStarter.h"

#include "framework/log/LogUtility.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/AbTestController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

bool BeginsOnFarm() {
  auto& gameplay = Player<GameplayController>();
  const auto& defs = Player<DefsController>();
  if (gameplay.CurLevelHadFirstRun() && !gameplay.CurLevelPassed()) return true;
  const bool canOpenMap = defs.MaxLevelWithoutMeta() < gameplay.CurLevelId().GlobalIndex() + 1;
  constexpr std::string_view introduction = TutorialManager::MetaIntroTutorial;
  return !canOpenMap && Player<TutorialController>().IsTutorialFinished(introduction, introduction);
}

// Whatever the log is set to: who reads it, or a crash report, needs to know of which game it tells.
void SayWhatRuns() {
  const auto log = VQ::LogUtility::Handler();
  const auto say = [&](const std::string& line) {
    log->Trace(VerdalisLogTag::Starter, engine::LogType::Log, nullptr, line);
  };
  say(log->Name());
  say("Client version: " + VQ::ProjectContextResolver::Version().ClientVerString());
  const auto& tests = Player<AbTestController>();
  for (const AbTestInfo& test : tests.AbConfig().AbTestInfos)
    if (tests.IsAffected(test.Name))
      say(engine::Format("AB Test {0}; Group {1}", test.Name,
                         tests.GetSegmentForAnalytics(test.Name).value_or("None")));
}

}  // namespace

void EntryPointStarter::Start() {
  SayWhatRuns();
  if (GameState::Instance().IsFirstSession()) Reports().LogEvent(Events::Analytics::FirstRunEvent());
  VerdalisContext::Instance().LoadingService.LoadScene(BeginsOnFarm() ? "Farm_Earth" : "WorldMap");
}

}  // namespace Verdalis
