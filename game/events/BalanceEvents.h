// What the player owns has changed: coins, gems and details. The map's tokens are in MetaEvents.h.
#pragma once

#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis::Events {

struct BalanceHardAdded {
  int AddHard = 0;
  int CurHard = 0;  // after it
};
struct BalanceHardChanged {
  int Hard = 0;
};
struct BalanceSoftAdded {
  Verdalis::LevelId LevelId;
  SoftCurrency AddSoft;
  SoftCurrency CurSoft;  // after it
};
struct BalanceSoftChanged {
  Verdalis::LevelId LevelId;
  SoftCurrency Soft;
};
struct OfflineIncomeAdded {
  SoftCurrency OfflineIncomeValue;
};
struct BalanceDetailsAdded {
  int AddDetails = 0;
  int CurDetails = 0;
};
struct BalanceDetailsChanged {
  int Details = 0;
};

}  // namespace Verdalis::Events
