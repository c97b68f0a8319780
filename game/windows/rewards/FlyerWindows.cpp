#include "game/windows/rewards/FlyerWindows.h"

#include "game/state/AnalyticsEvents.h"
#include "game/state/Reports.h"
#include "game/ui/Texts.h"
#include "game/values/GamePlaces.h"
#include "game/values/LogTags.h"
#include "game/windows/shop/Bundles.h"

namespace Verdalis {
namespace {

// "2 times", but "5 times" in languages that count that way.
std::string_view GetDescEndId(int multiplier) {
  const int ones = multiplier % 10, tens = multiplier % 100 / 10;
  return tens != 1 && ones >= 2 && ones <= 4 ? "Gameplay.DroneRewardWindow.Count1"
                                             : "Gameplay.DroneRewardWindow.Count2";
}

}  // namespace

void DroneRewardWindow::WhenOpened() {
  const DroneManager& drone = Farm().DroneManager;
  const int multiplier = drone.DroneAdSoftMultiplier();
  const SoftCurrency income = drone.GetDroneWorkSoftRaw(), withAd = drone.GetDroneWorkSoftAd();
  Pay(income);
  AvailableRawIncome->SetText(income.ToString());
  DescText->SetText(TransFormat("Gameplay.DroneRewardWindow.Desc", multiplier, Trans(GetDescEndId(multiplier))));
  AdIncome->SetText(withAd.ToString());
  AdButtonText->SetText(TransFormat("Gameplay.DroneRewardWindow.AdButton", multiplier));
  AdButton->Offer(
      GamePlaces::Drone, [this, more = withAd - income] { Pay(more); }, [this](bool) { Hide(); });
  CollectButton->Clicked.Add({this, &DroneRewardWindow::CollectAtOnce});
  SetHidingCallback([this] { SendDroneOn(); });
}

void DroneRewardWindow::Pay(const SoftCurrency& money) {
  RewardInfo reward;
  reward.Soft = money;
  Farm().FarmManager.CollectReward(reward, GamePlaces::Drone);
  _paid += money;
}

void DroneRewardWindow::CollectAtOnce() {
  _isCollected = true;
  Hide();
}

void DroneRewardWindow::SendDroneOn() {
  RewardInfo reward;
  reward.Soft = _paid;
  Farm().RewardFlights.ShowReward(reward, &*ItemsSpawnPoint);
  if (Drone) _isCollected ? Drone->StartNoAd() : Drone->StartAfterAd();
}

void BalloonRewardWindow::WhenOpened() {
  const auto& rewards = Farm().DroneManager.GetBalloonReward();
  bool isEmpty = true;
  for (size_t i = 0; i < Slots.size(); ++i) {
    const auto reward = i < rewards.size() ? rewards[i] : nullptr;
    _offered.push_back(reward ? *reward : RewardInfo());
    const auto parts = reward ? PartsOf(*reward) : std::vector<RewardPart>();
    Slots[i]->Owner().SetActive(!parts.empty());
    if (parts.empty()) continue;
    isEmpty = false;
    Slots[i]->Show(*reward, parts.front());
    if (auto lines = RewardViewsContainer::LinesOf(*reward, *Scope); !lines.empty())
      Slots[i]->Explain(std::move(lines.front().Explain));
    Slots[i]->OfferAd(
        "balloon", Trans("Common.Collect"), [this, i] { Take(i); }, [this, i] { ShowTaken(i); });
  }
  if (isEmpty) {
    VQ::Log::TraceError(VerdalisLogTag::Behaviour, "Balloon window: rewards collection is empty");
    Withdraw();
  }
  SetHidingCallback([this] {
    if (Balloon) _isTaken ? Balloon->StartAfterAd() : Balloon->ContinueMove();
  });
}

void BalloonRewardWindow::Take(size_t index) {
  if (!std::exchange(_isTaken, true)) Farm().FarmManager.CollectReward(_offered.at(index), "ad");
}

void BalloonRewardWindow::ShowTaken(size_t index) {
  const RewardInfo& reward = _offered.at(index);
  Reports().LogEvent(Events::Analytics::TapBalloonEvent(_offered, static_cast<int>(index)));
  Hide();
  if (reward.Hard > 0)
    Farm().WindowsHelper.TryShowSuccessfulHardPackPurchaseWindow(reward.Hard, Slots[index]->RewardIconImage->Sprite);
  else if (!reward.Boosters.empty())
    Farm().WindowsHelper.TryShowSuccessfulBoosterPurchaseWindow(reward.Boosters.front().Type,
                                                                reward.Boosters.front().Amount);
  else
    Farm().RewardFlights.ShowReward(reward, &Owner());
}

}  // namespace Verdalis
