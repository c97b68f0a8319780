#include "game/shell/starters/MetaStarter.h"

#include "engine/controls/Input.h"
#include "game/events/RobotEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DeepLinkController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/LocaleController.h"
#include "game/state/MetaController.h"
#include "game/state/RateAppController.h"
#include "game/state/Reports.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/values/GamePlaces.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {

MetaStarter::MetaStarter() = default;
MetaStarter::~MetaStarter() = default;

MetaStarter& MetaStarter::Of(const engine::Object& object) {
  if (auto* starter = object.OwnScene()->Roots().front()->Get<MetaStarter>()) return *starter;
  throw engine::Exception(object.Path() + " belongs on the map");
}

MapScope& MetaStarter::Scope() const {
  if (!_scope) throw engine::Exception("The world map is asked for before its starter has made it");
  return *_scope;
}

SceneScope& MetaStarter::PlayedScope() const { return Scope(); }

void MetaStarter::Init() {
  const auto report = [isFirstSession = GameState::Instance().IsFirstSession()](const char* step) {
    if (isFirstSession) Reports().LogEvent(Events::Analytics::LoadingStepEvent(step));
  };
  report("loading_init_meta_start");
  engine::Input::SetMultiTouch(true);  // two fingers zoom
  auto& gameplay = Player<GameplayController>();
  const auto& farm = Player<FarmController>();
  if (gameplay.CurLevelPassed() && !farm.IsLastLevel(gameplay.CurLevelId()))
    gameplay.SetCurLevelId(farm.GetNextLevelId(gameplay.CurLevelId()));
  if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->Activate();
  _scope = std::make_shared<MapScope>();
  report("loading_init_meta_end");
}

namespace {

// What the levels that have ended since the last visit have earned for the map.
void ShowLevelRewards(MapScope& map) {
  const std::vector<LevelId> levels = map.MetaInfoProvider.GetUnpaidLevels(false);
  RewardInfo all;
  for (const LevelId& each : levels) RewardInfo::Accumulate(all, *Player<FarmController>().GetMetaRewardInfo(each));
  if (all.IsEmpty()) return;
  const auto note = [levels](const RewardInfo&) {
    for (const LevelId& each : levels) Player<GameplayController>().SetCollectedMetaReward(each);
  };
  map.WindowsHelper.ShowOrEnqueueMetaRewardWindow(all, GamePlaces::MetaLevelComplete, note);
}

// A link has promised something for reaching a level.
void ShowEndOfLinkedQuest(MapScope& map) {
  const auto& gameplay = Player<GameplayController>();
  if (gameplay.HasActiveDeeplinkQuest() &&
      gameplay.DeeplinkQuestRequiredLevelProgress() < gameplay.CurLevelId().GlobalIndex() + 1)
    map.WindowsHelper.ShowDeeplinkEndQuestWindow();
}

// One of them opens and another one waits for its end. The rest comes with the next visit.
void ShowStartWindows(MapScope& map) {
  const auto& gameplay = Player<GameplayController>();
  const auto& meta = Player<MetaController>();
  const int level = gameplay.CurLevelId().GlobalIndex() + 1;
  ShowLevelRewards(map);
  ShowEndOfLinkedQuest(map);
  for (const MergeRewardState& unseen : gameplay.MergeRewardStates())
    map.WindowsHelper.ShowOrEnqueueNewOpenedFieldWindow(unseen.FieldType, unseen.FieldLevel);
  if (meta.IsGameComplete() && !meta.IsCompleteMessageShown()) map.WindowsHelper.ShowOrEnqueueCompleteAllLevelsWindow();
  if (!meta.ShowedSurvey() && level >= Player<DefsController>().MinSurveyLevel() &&
      Player<LocaleController>().CurrentLocale() == engine::Language::English)
    map.WindowsHelper.ShowOrEnqueueSurveyWindow();
  if (Player<RateAppController>().CanShowRateMeWindow(gameplay.CurLevelId()) && !TutorialManager::IsTutorialActive())
    map.WindowsHelper.ShowOrEnqueueRateMeWindow();
  if (!gameplay.MigrationRewardCollected()) map.WindowsHelper.ShowMigrationInformationWindow();
}

}  // namespace

void MetaStarter::Start() {
  Player<GameplayController>().SetIsOnMeta(true);
  auto& links = Player<DeepLinkController>();
  links.OnRequestedQuest.Subscribe(this, {this, &MetaStarter::OnDeeplinkQuestRequested});
  links.HandlePendingDeepLink();
  ShowStartWindows(*_scope);
  VQ::EventManager::Fire(Events::GameplayPartStarted{"Meta"});
  if (Player<RobotsController>().GetChampionsProgress() > 0) VQ::EventManager::Fire(Events::PlayerGetFirstChampion{});
}

void MetaStarter::OnDeeplinkQuestRequested(const int& requestedLevelProgress) {
  Player<GameplayController>().SetDeeplinkQuestRequiredLevelProgress(requestedLevelProgress);
  Player<DeepLinkController>().ApplyDeeplinkQuestResponse();
  ShowEndOfLinkedQuest(*_scope);
}

}  // namespace Verdalis
