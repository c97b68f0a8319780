/*
 * Builds the report names of boosters from the table in the header, and falls back to the enum's
 * own text for a type that the table lacks.
 */
#include "game/state/BoosterTypeGroups.h"

#include "game/records/EnumCodes.h"

namespace Verdalis::BoosterTypeGroups {
namespace {

std::string Named(BoosterType type, std::string_view before, std::string_view after) {
  auto found = std::ranges::find(Names, type, &BoosterName::Type);
  if (found == Names.end()) return BoosterTypeFactory::ConvertToString(type);
  return std::string(before).append(found->Name).append(after);
}

}  // namespace

std::string GetBoosterName(BoosterType type) { return Named(type, "", "_booster"); }

std::string GetAnalyticsBoosterName(BoosterType type) {
  // Both skips are in the table too, but rewards report them without the prefix.
  if (type == BoosterType::LevelSkip || type == BoosterType::QuestSkip)
    return BoosterTypeFactory::ConvertToString(type);
  return Named(type, "boost_", "");
}

}  // namespace Verdalis::BoosterTypeGroups
