// Which boosters belong together, and what they are called.
#pragma once

#include <algorithm>
#include <array>

#include "game/values/Kinds.h"

namespace Verdalis::BoosterTypeGroups {

inline constexpr std::array IngameBoosts = {BoosterType::TimeSkip, BoosterType::InstantTruck,
                                            BoosterType::InstantConveyor};  // the panel at the bottom of the farm
inline constexpr std::array PreGameBoosts = {BoosterType::Delivery, BoosterType::Income,
                                             BoosterType::Price};  // chosen before a level, for all of it
inline constexpr std::array TimedBoosts = {BoosterType::InstantTruck, BoosterType::InstantConveyor};
inline constexpr std::array ConfirmableBoosts = {BoosterType::LevelSkip, BoosterType::TimeSkip, BoosterType::QuestSkip};
inline constexpr std::array ProhibitedBoosters = {BoosterType::Unknown};  // never offered by the shop

struct BoosterName {
  BoosterType Type;
  std::string_view Name;
};
// All boosters that the player can own, in the order in which they are saved.
inline constexpr std::array Names = {
    BoosterName{BoosterType::Price, "cheaper_update"},
    BoosterName{BoosterType::Delivery, "fast_robots"},
    BoosterName{BoosterType::Income, "extra_income"},
    BoosterName{BoosterType::LevelSkip, "level_skip"},
    BoosterName{BoosterType::QuestSkip, "quest_skip"},
    BoosterName{BoosterType::TimeSkip, "time_skip"},
    BoosterName{BoosterType::InstantConveyor, "instant_conveyor"},
    BoosterName{BoosterType::InstantTruck, "instant_truck"},
};

constexpr bool IsConfirmableBooster(BoosterType type) { return std::ranges::count(ConfirmableBoosts, type) > 0; }
constexpr bool IsPreGameBooster(BoosterType type) { return std::ranges::count(PreGameBoosts, type) > 0; }
constexpr bool IsTimedBooster(BoosterType type) { return std::ranges::count(TimedBoosts, type) > 0; }
constexpr bool IsProhibitedBooster(BoosterType type) { return std::ranges::count(ProhibitedBoosters, type) > 0; }

// As the reports of spent hard currency and of ended levels call it: "extra_income_booster".
std::string GetBoosterName(BoosterType type);
// As the reports of rewards call it: "boost_extra_income".
std::string GetAnalyticsBoosterName(BoosterType type);

}  // namespace Verdalis::BoosterTypeGroups
