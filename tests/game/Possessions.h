#pragma once

#include "game/records/RewardInfo.h"
#include "game/state/BalanceController.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

// What somebody owns beside the coins, which come in all the time.
struct Possessions {
  int Gems = 0;
  SoftCurrency Tokens;
  int Boosters = 0, Robots = 0;
  int Buildings = 0;  // those of the first level, from which all others are merged

  static Possessions OfPlayer() {
    const auto& balance = Player<BalanceController>();
    const auto& meta = Player<MetaController>();
    Possessions all{.Gems = balance.HardBalanceController.Hard(),
                    .Tokens = balance.MetaBalanceController.MetaSoft(),
                    .Robots = static_cast<int>(Player<RobotsController>().AllStates().size())};
    for (const auto& each : BoosterTypeGroups::Names)
      all.Boosters += Player<BoostersController>().GetBoosterAmount(each.Type);
    for (const auto& each : meta.PlacedObjectStates()) all.Buildings += 1 << each->Level;
    for (const auto& each : meta.StoredObjectStates()) all.Buildings += each.Amount << each.Level;
    return all;
  }
  static Possessions In(const RewardInfo& reward) {
    Possessions all{
        .Gems = reward.Hard, .Tokens = reward.MetaSoft, .Robots = static_cast<int>(reward.RobotStates.size())};
    for (const auto& each : reward.Boosters) all.Boosters += each.Amount;
    for (const auto& each : reward.RandomRobotInfos) all.Robots += each.Amount;
    for (const auto& each : reward.MetaBuildings) all.Buildings += each.Amount << each.Level;
    return all;
  }

  friend Possessions operator+(const Possessions& a, const Possessions& b) {
    return {a.Gems + b.Gems, a.Tokens + b.Tokens, a.Boosters + b.Boosters, a.Robots + b.Robots,
            a.Buildings + b.Buildings};
  }
  friend Possessions operator-(const Possessions& a, const Possessions& b) {
    return {a.Gems - b.Gems, a.Tokens - b.Tokens, a.Boosters - b.Boosters, a.Robots - b.Robots,
            a.Buildings - b.Buildings};
  }
  Possessions& operator+=(const Possessions& other) { return *this = *this + other; }
  bool operator==(const Possessions&) const = default;
  bool HasAllOf(const Possessions& other) const {
    return Gems >= other.Gems && Tokens >= other.Tokens && Boosters >= other.Boosters && Robots >= other.Robots &&
           Buildings >= other.Buildings;
  }
};

inline std::ostream& operator<<(std::ostream& out, const Possessions& each) {
  return out << engine::Format("{0} gems, {1} tokens, {2} boosters, {3} robots, {4} buildings", each.Gems, each.Tokens,
                               each.Boosters, each.Robots, each.Buildings);
}

}  // namespace Verdalis
