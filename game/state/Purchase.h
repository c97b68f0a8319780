// What the player pays with, and how he buys:
//
//   Buy(Gems{pack.Price, "buy_soft_pack"}, [&] { … return true; })
#pragma once

#include "game/state/GameState.h"
#include "game/state/Reports.h"
#include "game/values/Kinds.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct Coins {
  Verdalis::LevelId Level;
  SoftCurrency Amount;
  bool CanPay() const;
  void Pay() const;
};

struct Gems {
  int64_t Amount = 0;
  std::string_view Reason = {};  // without one they aren't reported
  int Quantity = 1;
  BoosterType Booster = BoosterType::Unknown;  // that is bought
  bool CanPay() const;
  void Pay() const;
};

struct Tokens {
  SoftCurrency Amount;
  std::string_view Reason = {};
  bool CanPay() const;
  void Pay() const;
};

// For whoever can pay. `give` comes first and answers whether it could: what wasn't given costs nothing.
template <class Price, class Give>
bool Buy(const Price& price, Give&& give) {
  TryLogFirstAction();
  if (!price.CanPay() || !give()) return false;
  price.Pay();
  GameState::Instance().Save();
  return true;
}

}  // namespace Verdalis
