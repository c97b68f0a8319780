#pragma once

#include <array>
#include <string_view>

// Where in the game a reward or a rewarded ad comes from, as reports and the record of hard currency name it.
namespace Verdalis::GamePlaces {

inline constexpr std::string_view LevelComplete = "level_complete";
inline constexpr std::string_view Quest = "quest";
inline constexpr std::string_view MetaLevelComplete = "meta_level_complete";  // on the world map, after a level
inline constexpr std::string_view Checkpoint = "checkpoint";
inline constexpr std::string_view Drone = "drone";
inline constexpr std::string_view OfflineIncome = "income_for_return";
inline constexpr std::string_view AdBooster = "extra_income";
inline constexpr std::string_view Balloon = "balloon";
inline constexpr std::string_view Automation = "new_robot";
inline constexpr std::string_view AutomationCard = "robot_card";
inline constexpr std::string_view Merge = "merge";
inline constexpr std::string_view Sparrow = "sparrow";
inline constexpr std::string_view RobotFair = "robot_competition";
inline constexpr std::string_view Champions = "robot_veterans";

inline constexpr std::array AllAdPlaces = {LevelComplete, Quest,     MetaLevelComplete, Checkpoint, Drone,
                                           OfflineIncome, AdBooster, Balloon,           Automation, AutomationCard,
                                           Merge};

}  // namespace Verdalis::GamePlaces
