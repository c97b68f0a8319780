#include "game/ui/tutorial/TutorialPrerequisites.h"

#include "game/events/FarmEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

using Info = const FarmInfoProvider&;
using Param = const std::string&;
using enum TutorialPrerequisiteType;

template <class Compare>
bool CompareLevel(Param param, Compare compare) {
  int index = 0;
  if (engine::Parse(param, index)) return compare(Player<GameplayController>().CurLevelId().GlobalIndex(), index);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Tutorial, "Can't parse level id index value from {0}", param);
  return false;
}

bool HasBoosterOf(Info info, Param param, std::string_view prerequisite) {
  BoosterType type = BoosterType::Unknown;
  if (engine::Parse(param, type) && type != BoosterType::Unknown) return info.BoostersInfoProvider.HasBooster(type);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Tutorial,
                            "Invalid {0} prerequisite param '{1}', expected valid BoosterType", prerequisite, param);
  return false;
}

bool HadMerge() {
  const auto& meta = Player<MetaController>();
  return std::ranges::any_of(meta.PlacedObjectStates(), [](const auto& placed) { return placed->Level > 0; }) ||
         std::ranges::any_of(meta.StoredObjectStates(), [](const auto& stored) { return stored.Level > 0; });
}

bool CanAutomate(Info info, Param param) {
  int field = 0;
  return engine::Parse(param, field) && info.IsFieldOpen(field) && !info.IsFieldAutomated(field) &&
         !info.GetAvailableToSelectRobots().empty() && info.GetAutomatePriceSoft(field) <= info.CurSoft();
}

int CountChampions() {
  const auto& robots = Player<RobotsController>();
  return static_cast<int>(
      std::ranges::count_if(robots.AllStates(), [&](const auto& each) { return robots.IsRobotChampion(each->Name); }));
}
// There are tokens for the next level of the robot that stands first in the paddock, and it brings an ability.
bool CanTeachFirstRobot(Info info) {
  const auto waiting = info.GetRobotsForPaddock();
  const auto& robots = Player<RobotsController>();
  return !waiting.empty() && std::ranges::count(robots.RobotAbilityLevels(), waiting[0]->Level + 1) > 0 &&
         !robots.IsMaxedLevel(waiting[0]->Level) && info.CurMeta() >= robots.GetUpgradeMetaPrice(waiting[0]->Name, 1);
}
int CountRobots() { return static_cast<int>(Player<RobotsController>().AllStates().size()); }

const struct {
  TutorialPrerequisiteType Type;
  bool (*Holds)(Info info, Param param);
} Checks[] = {
    {LevelIndex, [](Info, Param param) { return CompareLevel(param, std::equal_to()); }},
    {LevelIndexGreater, [](Info, Param param) { return CompareLevel(param, std::greater()); }},
    {CanMerge, [](Info, Param) { return Player<MetaController>().FindTwinOfStored() != nullptr; }},
    {HadFirstMerge,
     [](Info, Param param) {
       bool expected = false;
       return HadMerge() == (engine::Parse(param, expected) && expected);
     }},
    {CanAutomateField, CanAutomate},
    {FieldOpened,
     [](Info info, Param param) {
       int field = 0;
       return engine::Parse(param, field) && info.IsFieldOpen(field);
     }},
    {CanEndLevel, [](Info info, Param) { return info.CanEndLevel(); }},
    {HasBooster, [](Info info, Param param) { return HasBoosterOf(info, param, "HasBooster"); }},
    {CanUseBooster, [](Info info, Param param) { return HasBoosterOf(info, param, "CanUseBooster"); }},
    {HasAnyBooster,
     [](Info info, Param) {
       return std::ranges::any_of(engine::EnumOf<BoosterType>().Members, [&](const auto& each) {
         const auto type = static_cast<BoosterType>(each.Value);
         return type != BoosterType::Unknown && info.BoostersInfoProvider.HasBooster(type);
       });
     }},
    {HasAnyIngameBooster, [](Info info, Param) { return info.BoostersInfoProvider.HasAnyInGameBoost(); }},
    {HasAnyPregameBooster, [](Info info, Param) { return info.BoostersInfoProvider.HasAnyPreGameBoost(); }},
    {NoWindows, [](Info, Param) { return true; }},  // TutorialManager waits for that
    {ShopWindowDidntAppear, [](Info, Param) { return !Player<GameplayController>().IsShopShowed(); }},
    {TutorialNotCompleted,
     [](Info, Param param) { return !Player<TutorialController>().IsTutorialStateFinished(param); }},
    {HasFreeRobots, [](Info info, Param) { return !info.GetAvailableToSelectRobots().empty(); }},
    {CanTeachRobot, [](Info info, Param) { return CanTeachFirstRobot(info); }},
    {HasRobotsForFair, [](Info info, Param) { return !info.IsFairPrizeTaken() && CountChampions() < CountRobots(); }},
    {PlayerHasNoRobots, [](Info, Param) { return CountRobots() == 0; }},
    {AllRobotsIsChampions, [](Info, Param) { return CountRobots() > 0 && CountChampions() == CountRobots(); }},
    {OldPlayerUpdate, [](Info info, Param) { return info.IsOldPlayerUpdate(); }},
};

}  // namespace

std::optional<bool> IsPrerequisiteCompleted(const TutorialPrerequisite& prerequisite, Info info) {
  for (const auto& each : Checks)
    if (each.Type == prerequisite.Type) return each.Holds(info, prerequisite.Param);
  return {};
}

}  // namespace Verdalis
