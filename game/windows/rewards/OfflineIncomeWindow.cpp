#include "game/windows/rewards/OfflineIncomeWindow.h"

#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/ui/Texts.h"

namespace Verdalis {

FarmManager& OfflineIncomeWindow::Manager() const { return static_cast<FarmScope&>(*Scope).FarmManager; }

void OfflineIncomeWindow::WhenOpened() {
  if (Manager().UncollectedIncome().Money.IsZero()) return Withdraw();
  AddMoneyText->SetText(
      TransFormat("Gameplay.OfflineIncomeWindow.Multiplier", Scope->FarmInfoProvider.OfflineIncomeAdCoef()));
  WatchAdButton->Offer("income_for_return", [this](bool isRewarded) { AddMore(isRewarded); });
  SetHidingCallback([this] { LetCoinsFly(); });
}

void OfflineIncomeWindow::Refresh() {
  const OfflineIncome& income = Manager().UncollectedIncome();
  if (income.Money.IsZero()) return;  // it is closing
  TimePassedText->SetText(TransFormat("Gameplay.OfflineIncomeWindow.TimePassed",
                                      Player<LocaleController>().FormatTimeMinutes(income.PassedTime)));
  MoneyEarnedText->SetText(income.Money.ToString());
}

void OfflineIncomeWindow::AddMore(bool isRewarded) {
  if (isRewarded) {
    const SoftCurrency& income = Manager().UncollectedIncome().Money;
    _extra = income * Scope->FarmInfoProvider.OfflineIncomeAdCoef() - income;
    Manager().AddMoney(_extra);
  }
  Hide();
}

void OfflineIncomeWindow::LetCoinsFly() {
  RewardInfo shown;
  shown.Soft = Manager().TakeOfflineIncome().Money + _extra;
  VQ::EventManager::Fire(Events::OfflineIncomeAdded{shown.Soft});
  static_cast<FarmScope&>(*Scope).RewardFlights.ShowReward(shown, &*ItemsSpawnPoint);
}

}  // namespace Verdalis
