#include "game/state/Purchase.h"

#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"

namespace Verdalis {
namespace {

BalanceController& Balance() { return Player<BalanceController>(); }

}  // namespace

bool Coins::CanPay() const { return Balance().CoreSoftBalanceController.IsEnoughSoft(Level, Amount); }
void Coins::Pay() const { Balance().CoreSoftBalanceController.SubSoft(Level, Amount); }

bool Gems::CanPay() const { return Amount >= 0 && Amount <= Balance().HardBalanceController.Hard(); }
void Gems::Pay() const {
  const int amount = static_cast<int>(Amount);
  Balance().HardBalanceController.SubHard(amount);
  if (!Reason.empty()) Reports().LogEvent(Events::Analytics::HardSpendEvent(amount, Reason, Quantity, Booster));
}

bool Tokens::CanPay() const { return Balance().MetaBalanceController.IsEnoughMetaSoft(Amount); }
void Tokens::Pay() const { Balance().MetaBalanceController.TrySubMetaSoft(Amount, Reason); }

}  // namespace Verdalis
