#pragma once

#include <string_view>

namespace Verdalis {

struct RewardInfo;

class IRewardCollector {
 public:
  virtual ~IRewardCollector() = default;
  // Gives the player all of it and saves. `source` says where it comes from: one of GamePlaces, or a name of its
  // own.
  virtual void CollectReward(const RewardInfo& reward, std::string_view source) = 0;
};

}  // namespace Verdalis
