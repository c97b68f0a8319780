#include "game/world_map/MetaChampionRobotsProgress.h"

#include "engine/controls/ControlTweens.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/values/GamePlaces.h"

namespace Verdalis {

using namespace Events::Tutorials;

void MetaChampionRobotsProgress::WhenFirstFrame() {
  const int full = Player<RobotsController>().MaxRobotWins();
  ProgressSlider->SetRange(0, static_cast<float>(full));
  for (size_t i = 0; i < Medals.size(); ++i) Medals[i]->Owner().SetActive(static_cast<int>(i) < full);
  ShowMedals(0);
  // The first time the tutorial fills it.
  constexpr std::string_view tutorial = TutorialManager::RobotFairFirstChampion;
  if (!Player<TutorialController>().CanStartTutorial(tutorial, tutorial)) SetProgressBar();
}

// After the last level no fair fills it any more, but it may still have a reward to give.
void MetaChampionRobotsProgress::Refresh() {
  const bool isOfUse = !Player<MetaController>().IsGameComplete() || IsFirstRewardDue() || IsFullRewardDue();
  Panel->SetActive(Player<GameplayController>().IsFairUnlocked() && isOfUse);
}

bool MetaChampionRobotsProgress::IsFirstRewardDue() {
  const auto& robots = Player<RobotsController>();
  return robots.GetChampionsProgress() > 0 && robots.GetFirstChampionBarReward() &&
         !Player<GameplayController>().IsFirstChampionRewardTaken();
}

bool MetaChampionRobotsProgress::IsFullRewardDue() {
  const auto& robots = Player<RobotsController>();
  return robots.GetChampionsProgress() >= std::max(robots.MaxRobotWins(), 1) && robots.GetCompleteChampionBarReward();
}

void MetaChampionRobotsProgress::ShowMedals(int champions) {
  const auto sprites = Player<SpriteSetupController>().SharedFarmSpriteSetup();
  if (!sprites) return;
  for (size_t i = 0; i < Medals.size(); ++i)
    Medals[i]->Sprite = static_cast<int>(i) < champions ? sprites->RewardMedal : sprites->DefaultMedal;
}

void MetaChampionRobotsProgress::SetProgressBar() {
  const int champions = Player<RobotsController>().GetChampionsProgress();
  ShowMedals(champions);
  ProgressSlider->SetValue(0);
  ValueTo(*ProgressSlider, static_cast<float>(champions), 1).SetEase(engine::Ease::InOutQuad).OnComplete([this] {
    CheckChampionRewards();
  });
}

void MetaChampionRobotsProgress::CheckChampionRewards() {
  if (TutorialManager::IsTutorialActive()) return;  // which ends with them
  const auto& robots = Player<RobotsController>();
  SharedWindowHelper& windows = Map().WindowsHelper;
  auto& gameplay = Player<GameplayController>();
  if (IsFirstRewardDue())
    windows.TryShowEnqueueRewardWindow(*robots.GetFirstChampionBarReward(), "",
                                       [&](const RewardInfo&) { gameplay.TrySetFirstChampionRewardTaken(); });
  if (IsFullRewardDue())
    windows.TryShowEnqueueRewardWindow(*robots.GetCompleteChampionBarReward(), GamePlaces::Champions,
                                       [this](const RewardInfo& taken) { StartAnew(taken); });
}

void MetaChampionRobotsProgress::StartAnew(const RewardInfo& taken) {
  Reports().LogEvent(Events::Analytics::RobotChampionsRewardReceivedEvent(taken));
  Player<RobotsController>().ResetRobotChampionsState();
  ProgressSlider->SetValue(0);
  ShowMedals(0);
}

// --- The tutorial

void FirstChampionTutorialObject::WhenFirstFrame() {
  VQ::Hear<TutorialChangedStep>(this, &FirstChampionTutorialObject::OnChangedStep);
  VQ::Hear<TutorialFinished>(this, &FirstChampionTutorialObject::OnFinished);
}

void FirstChampionTutorialObject::OnChangedStep(const TutorialChangedStep& event) {
  if (event.TutorialName == TutorialManager::RobotFairFirstChampion && event.StepNum == 1)
    ChampionProgressBar->SetProgressBar();
}

void FirstChampionTutorialObject::OnFinished(const TutorialFinished& event) {
  if (event.TutorialName == TutorialManager::RobotFairFirstChampion) ChampionProgressBar->CheckChampionRewards();
}

}  // namespace Verdalis
