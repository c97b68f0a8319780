#include "game/windows/rewards/OfflineIncomeWindow.h"

#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void OfflineIncomeWindow::WhenOpened() {
  auto& farm = static_cast<FarmScope&>(*Scope);
  const OfflineIncome income = farm.FarmManager.TakeOfflineIncome();
  if (income.Money.IsZero()) return Withdraw();
  _income = income.Money;
  const float coefficient = farm.FarmInfoProvider.OfflineIncomeAdCoef();
  TimePassedText->SetText(TransFormat("Gameplay.OfflineIncomeWindow.TimePassed",
                                      Player<LocaleController>().FormatTimeMinutes(income.PassedTime)));
  MoneyEarnedText->SetText(_income.ToString());
  AddMoneyText->SetText(TransFormat("Gameplay.OfflineIncomeWindow.Multiplier", coefficient));
  WatchAdButton->Offer("income_for_return", [this](bool isRewarded) { AddMore(isRewarded); });
  SetHidingCallback([this] {
    LetCoinsFly(_income);
    auto& farm = static_cast<FarmScope&>(*Scope);
    farm.WindowsHelper.ShowOfflineIncome(farm.FarmManager);  // for who went away again while it was open
  });
}

void OfflineIncomeWindow::AddMore(bool isRewarded) {
  if (isRewarded) {
    auto& farm = static_cast<FarmScope&>(*Scope);
    const SoftCurrency whole = _income * farm.FarmInfoProvider.OfflineIncomeAdCoef(), extra = whole - _income;
    farm.FarmManager.AddMoney(extra);
    _income = whole;
  }
  Hide();
}

void OfflineIncomeWindow::LetCoinsFly(const SoftCurrency& money) {
  VQ::EventManager::Fire(Events::OfflineIncomeAdded{money});
  RewardInfo shown;
  shown.Soft = money;
  static_cast<FarmScope&>(*Scope).RewardFlights.ShowReward(shown, &*ItemsSpawnPoint);
}

}  // namespace Verdalis
