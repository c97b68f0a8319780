#pragma once

#include <array>
#include <string_view>

// Where the game offers an ad, as its reports and its save name it.
namespace Verdalis::AdPlaces {

inline constexpr std::string_view LevelComplete = "level_complete", MetaLevelComplete = "meta_level_complete",
                                  Quest = "quest", MetaQuest = "meta_quest", Drone = "drone",
                                  OfflineIncome = "income_for_return", AdBooster = "extra_income", Balloon = "balloon",
                                  Automation = "new_robot", Merge = "merge",
                                  OpenRobotCardPack = "increase_reward_card_packs",
                                  SkipTimeRobotCardPack = "skip_time_robot_card_pack", Migration = "migration",
                                  FreeChest = "free_chest", BalloonRobotPackReward = "balloon_reward_robot_pack",
                                  DeepLink = "deep_link", FairWin = "fair_win";

inline constexpr std::array AllPlaces = {LevelComplete,
                                         MetaLevelComplete,
                                         Quest,
                                         MetaQuest,
                                         Drone,
                                         OfflineIncome,
                                         AdBooster,
                                         Balloon,
                                         Automation,
                                         Merge,
                                         OpenRobotCardPack,
                                         SkipTimeRobotCardPack,
                                         Migration,
                                         FreeChest,
                                         BalloonRobotPackReward,
                                         FairWin};
inline constexpr std::array AnalyticsPlaces = {LevelComplete, MetaLevelComplete, Drone,
                                               OfflineIncome, Balloon,           Automation,
                                               Merge,         OpenRobotCardPack, SkipTimeRobotCardPack};
inline constexpr std::array BasicLimitedPlaces = {Drone, Balloon, Automation};
inline constexpr std::array TimerLimitedPlaces = {Merge};

}  // namespace Verdalis::AdPlaces
