#include "game/windows/fair/FairResultWindows.h"

#include "game/events/RobotEvents.h"
#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/GameState.h"
#include "game/state/Reports.h"
#include "game/state/RobotsController.h"
#include "game/values/GamePlaces.h"

namespace Verdalis {
namespace {

// The prize is taken out, and then the level ends.
void EndLevelWith(const std::shared_ptr<const RewardInfo>& prize, std::string_view source, FarmScope& farm) {
  const auto note = [&farm](const RewardInfo&) { farm.FarmManager.TrySetFairPrizeTakenState(); };
  const auto end = [&farm](const RewardInfo& taken) { farm.FarmManager.TryEndLevel(&taken); };
  farm.WindowsHelper.TryShowRewardWindow(prize ? *prize : RewardInfo(), source, note, {}, true, end);
}

}  // namespace

// --- First place

void RobotFairWinWindow::WhenOpened() {
  OpenRewardButton->Clicked.Add({this, &RobotFairWinWindow::OpenGift});
  GiftAnimation->Play("appear", false);
  _gift = engine::Sequence(*this);
  _gift.AppendInterval(GiftAnimation->Seconds("appear")).AppendCallback([this] { GiftAnimation->Play("idle"); });
}

void RobotFairWinWindow::OpenGift() {
  OpenRewardButton->SetInteractable(false);
  GiftAnimation->Play("open", false);
  Particles->Play();
  _gift.Kill();
  _gift = engine::Sequence(*this);
  _gift.AppendInterval(GiftAnimation->Seconds("open") + ExtendAnimationTime).AppendCallback([this] { EndLevel(); });
}

void RobotFairWinWindow::EndLevel() {
  Hide();
  EndLevelWith(Farm().FarmInfoProvider.GetCurFairWinReward(), GamePlaces::RobotFair, Farm());
}

// --- No first place

void LeaveFairWindow::WhenOpened() {
  EndLevelButton->Clicked.Add({this, &LeaveFairWindow::EndLevel});
  ReturnToFairButton->Clicked.Add({this, &LeaveFairWindow::ReturnToFair});
}

void LeaveFairWindow::ReturnToFair() {
  VQ::EventManager::Fire(Events::RobotFairRerun{});
  Hide();
}

void RobotFairLoseWindow::Describe(engine::Fields& f) {
  LeaveFairWindow::Describe(f);
  FIELDS(f, ConsolationPrizeAmount)
}

void RobotFairLoseWindow::WhenOpened() {
  LeaveFairWindow::WhenOpened();
  const auto prize = Player<RobotsController>().GetHonorableFairReward();
  ConsolationPrizeAmount->SetText(prize ? "+" + prize->MetaSoft.ToString() : std::string());
}

void RobotFairLoseWindow::EndLevel() {
  Hide();
  VQ::EventManager::Fire(Events::RobotFairRerun{});
  Reports().LogEvent(Events::Analytics::RobotFairLeftEvent());
  EndLevelWith(Player<RobotsController>().GetHonorableFairReward(), GamePlaces::LevelComplete, Farm());
}

void RobotFairExitWindow::EndLevel() {
  Hide();
  Farm().FarmManager.TryEndLevel(nullptr);
}

}  // namespace Verdalis
