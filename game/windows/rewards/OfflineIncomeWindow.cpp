#include "game/windows/rewards/OfflineIncomeWindow.h"

#include "game/events/BalanceEvents.h"
#include "game/farm_views/FarmScope.h"
#include "game/ui/Texts.h"
#include "game/values/GamePlaces.h"

namespace Verdalis {

void OfflineIncomeWindow::WhenOpened() {
  if (Farm().FarmManager.UncollectedIncome().Money.IsZero()) return Withdraw();
  AddMoneyText->SetText(
      TransFormat("Gameplay.OfflineIncomeWindow.Multiplier", Scope->FarmInfoProvider.OfflineIncomeAdCoef()));
  WatchAdButton->Offer(
      GamePlaces::OfflineIncome, [this] { AddMore(); }, [this](bool) { Hide(); });
  SetHidingCallback([this] { LetCoinsFly(); });
}

void OfflineIncomeWindow::Refresh() {
  const OfflineIncome& income = Farm().FarmManager.UncollectedIncome();
  if (income.Money.IsZero()) return;  // it is closing
  TimePassedText->SetText(TransFormat("Gameplay.OfflineIncomeWindow.TimePassed",
                                      Player<LocaleController>().FormatTimeMinutes(income.PassedTime)));
  MoneyEarnedText->SetText(income.Money.ToString());
}

void OfflineIncomeWindow::AddMore() {
  const SoftCurrency& income = Farm().FarmManager.UncollectedIncome().Money;
  _extra.Soft = income * Scope->FarmInfoProvider.OfflineIncomeAdCoef() - income;
  Farm().FarmManager.CollectReward(_extra, GamePlaces::OfflineIncome);
}

void OfflineIncomeWindow::LetCoinsFly() {
  RewardInfo shown = _extra;
  shown.Soft += Farm().FarmManager.TakeOfflineIncome().Money;
  VQ::EventManager::Fire(Events::OfflineIncomeAdded{shown.Soft});
  Farm().RewardFlights.ShowReward(shown, &*ItemsSpawnPoint);
}

}  // namespace Verdalis
