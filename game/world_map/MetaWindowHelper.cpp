#include "game/world_map/MetaWindowHelper.h"

#include "game/shell/context/OutsideLinks.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/windows/InformationWindows.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/StartLevelWindow.h"
#include "game/windows/rewards/MetaRewardWindow.h"
#include "game/world_map/MapWindows.h"

namespace Verdalis {

bool MetaWindowHelper::ShowStartLevelWindow(std::function<void()> goToLevel) {
  return ShowWindow<StartLevelWindow>([=](StartLevelWindow& window) { window.GoToLevel = goToLevel; });
}

bool MetaWindowHelper::ShowUnlockZoneWindow(GridCoords zone) {
  return ShowWindow<UnlockZoneWindow>([=](UnlockZoneWindow& window) { window.Zone = zone; });
}

bool MetaWindowHelper::ShowMergeWindow() { return ShowWindow<MergeWindow>(); }

namespace {

auto TellOfBuilding(const std::string& type, int level) {
  return [=](NewOpenedFieldWindow& window) {
    window.FieldType = type;
    window.FieldLevel = level;
  };
}

}  // namespace

bool MetaWindowHelper::ShowNewOpenedFieldWindow(const std::string& type, int level) {
  return ShowWindow<NewOpenedFieldWindow>(TellOfBuilding(type, level));
}
bool MetaWindowHelper::ShowOrEnqueueNewOpenedFieldWindow(const std::string& type, int level) {
  return EnqueueWindow<NewOpenedFieldWindow>(TellOfBuilding(type, level), engine::Format("{0}{1}", type, level));
}

namespace {

void TellOfCompletion(MessageWindow& window) {
  auto& meta = Player<MetaController>();
  window.About = meta.HasUseForTokens() ? "CompleteAllLevelsWindow" : "CompleteTownWindow";
  window.IsPraise = true;
  meta.SetCompleteGameMessageShown();  // it opens by itself once
}

}  // namespace

bool MetaWindowHelper::ShowCompleteAllLevelsWindow() { return ShowWindow<MessageWindow>(TellOfCompletion); }
bool MetaWindowHelper::ShowOrEnqueueCompleteAllLevelsWindow() {
  return ShowOrEnqueueWindow<MessageWindow>(TellOfCompletion);
}

bool MetaWindowHelper::ShowOrEnqueueRateMeWindow() {
  return HasOutsideLink(OutsideLink::Store) && ShowOrEnqueueWindow<RateMeWindow>();
}
bool MetaWindowHelper::ShowDeeplinkEndQuestWindow() {
  return HasOutsideLink(OutsideLink::SiblingGame) && ShowOrEnqueueWindow<DeeplinkQuestCompleteWindow>();
}

bool MetaWindowHelper::ShowOrEnqueueMetaRewardWindow(const RewardInfo& reward, std::string_view source,
                                                     OnReward whenPaid) {
  if (reward.MetaBuildings.empty()) return TryShowEnqueueRewardWindow(reward, source, std::move(whenPaid));
  return EnqueueWindow<MetaRewardWindow>(
      [ready = Player<RobotsController>().CreateRandomRobots(reward), source = std::string(source),
       whenPaid](MetaRewardWindow& window) {
        window.Reward = ready;
        window.Source = source;
        window.WhenPaid = whenPaid;
      },
      source);
}

}  // namespace Verdalis
