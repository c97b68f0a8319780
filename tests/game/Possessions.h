#pragma once

#include "game/state/BalanceController.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

// What the player owns beside the coins, which come in all the time.
struct Possessions {
  int Gems = Player<BalanceController>().HardBalanceController.Hard();
  SoftCurrency Tokens = Player<BalanceController>().MetaBalanceController.MetaSoft();
  int Boosters = 0, Robots = static_cast<int>(Player<RobotsController>().AllStates().size());
  int Buildings = 0;  // those of the first level, from which all others are merged

  Possessions() {
    for (const auto& each : BoosterTypeGroups::Names)
      Boosters += Player<BoostersController>().GetBoosterAmount(each.Type);
    for (const auto& each : Player<MetaController>().PlacedObjectStates()) Buildings += 1 << each->Level;
    for (const auto& each : Player<MetaController>().StoredObjectStates()) Buildings += each.Amount << each.Level;
  }
  bool HasAllOf(const Possessions& before) const {
    return Gems >= before.Gems && Tokens >= before.Tokens && Boosters >= before.Boosters && Robots >= before.Robots &&
           Buildings >= before.Buildings;
  }
  std::string Since(const Possessions& before) const {
    return engine::Format("{0} gems, {1} tokens, {2} boosters, {3} robots, {4} buildings", Gems - before.Gems,
                          Tokens - before.Tokens, Boosters - before.Boosters, Robots - before.Robots,
                          Buildings - before.Buildings);
  }
};

}  // namespace Verdalis
