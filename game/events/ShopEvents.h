// What the shop offers, and for how long.
#pragma once

#include <memory>

namespace Verdalis {

struct RewardInfo;

namespace Events {

struct SaleStarted {};
struct SaleEnded {};
struct TimedSpecialStarted {};
struct SpecialEnded {};
struct TimedRewardCollected {
  std::shared_ptr<const RewardInfo> Reward;
};
struct RefreshShopRobots {};

}  // namespace Events
}  // namespace Verdalis
