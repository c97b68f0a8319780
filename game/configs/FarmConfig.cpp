/*
 * Ties the names in the balance document to the farm's machines, regions, levels and quests, then
 * completes and checks what was read. The Describe methods nest, so a parent names its children
 * and a boost or machine adds its entries to those of its base. OnAfterParsing fills in the places
 * of regions and levels. Validate goes from the machines down to single quests and returns the
 * first fault; its messages use those places, so the numbering has to come first.
 */
#include "game/configs/FarmConfig.h"

#include "game/records/RewardInfo.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {

void FarmQuestInfo::Describe(engine::Fields& f) {
  // This type's Describe hides the one of its base, so without this call the base's entries would
  // be left out.
  BaseQuestInfo::Describe(f);
  f("is_static", IsStatic);
  f("quest_time", QuestTime);
  f("field_type", FieldType);
  f("target", Target);
  f("balance_target", BalanceTarget);
  f("reward", RewardInfo);
}

void FarmQuestInfo::OnAfterParsing() {
  // For a kind with HappensOnce the target that was read, say 5, gives way to 1, as a higher count
  // could never be reached.
  if (FarmQuestKind::Of(QuestType).HappensOnce) Target = 1;
}

void FarmLevelFieldInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("closed_type", ClosedType);
  f("manager_price", ManagerPrice);
  f("manager_time", ManagerTime, {.Format = "cmplx"});
  f("quest", Quests, {.In = "quests"});
}

void CommonFarmLevelInfo::Describe(engine::Fields& f) {
  f("income_mult", IncomeMultiplier);
  f("level_base_time", BaseLevelTime, {.Format = "cmplx"});
}

void RobotsFairFarmInfo::Describe(engine::Fields& f) {
  f("difficulty", RobotsFairDifficulty);
  f("robots_fair_reward", RobotsFairReward);
}

void FarmLevelInfo::Describe(engine::Fields& f) {
  f("common", CommonInfo);
  f("complete_reward", CompleteReward);
  f("meta_reward", MetaReward);
  f("field", Fields, {.In = "fields"});
  f("quest", Quests, {.In = "quests"});
  f("robots_fair", RobotsFairFarmInfo);
}

void FarmRegionInfo::Describe(engine::Fields& f) {
  f("sprites_region_index", RegionSpritesIndex);
  f("level", Levels, {.In = "levels"});
}

void BaseBoostInfo::Describe(engine::Fields& f) {
  f("level", UpgradeLevel);
  f("coef", Coef);
  f("time", Time, {.Format = "cmplx"});
  f("hard", Hard);
}

void TruckBoostInfo::Describe(engine::Fields& f) {
  BaseBoostInfo::Describe(f);
  f("moving_time", MoveTime, {.Format = "cmplx"});
  f("stage", Stage);
}

void ConveyorsBoostInfo::Describe(engine::Fields& f) {
  BaseBoostInfo::Describe(f);
  f("conveyors_num", ConveyorsNum);
}

void UpgradeCosts::Describe(engine::Fields& f) {
  f("init_upgrade_price", InitUpgradePrice);
  f("upgrade_price_coef", UpgradePriceCoef);
}

template <class Boost>
void BaseFarmMachineInfo<Boost>::Describe(engine::Fields& f) {
  UpgradeCosts::Describe(f);
  f("max_upgrade_level", MaxUpgradeLevel);
  f("init_productivity", InitProductivity);
  f("boost", Boosts);
}
// The template's body is in this source file, so other translation units can link to it only if it
// is instantiated here. FarmFieldInfo has no Describe of its own and inherits this one; the calls
// below instantiate it for the truck and the conveyors.
template struct BaseFarmMachineInfo<FieldBoostInfo>;

void TruckInfo::Describe(engine::Fields& f) {
  BaseFarmMachineInfo::Describe(f);
  f("manager_price", ManagerPrice);
}

void ConveyorsInfo::Describe(engine::Fields& f) {
  BaseFarmMachineInfo::Describe(f);
  f("manager_price", ManagerPrice);
}

void FarmCommonInfo::Describe(engine::Fields& f) {
  f("farmers_speed", FarmersSpeed);
  f("max_simul_quests", MaxSimulQuests);
  f("offline_income_start_level", OfflineIncomeStartLevel);
}

void FarmInfo::Describe(engine::Fields& f) {
  f("common", CommonInfo);
  f("truck", TruckInfo);
  f("conveyors", ConveyorsInfo);
  f("field", Fields, {.In = "fields"});
  f("region", Regions, {.In = "regions"});
}

// Numbers regions and levels from 0 in document order. The level count starts again in each
// region, so the third level of the second region gets {1, 2}; moving entries in the document
// changes these ids.
void FarmInfo::OnAfterParsing() {
  int regionIndex = 0;
  for (FarmRegionInfo& region : Regions) {
    region.RegionIndex = regionIndex++;
    int levelIndex = 0;
    for (FarmLevelInfo& level : region.Levels) level.LevelId = {region.RegionIndex, levelIndex++};
  }
}

void FarmConfig::Describe(engine::Fields& f) {
  f("version", VersionInfo);
  f("farm", FarmInfo);
}

namespace {

// Returns the end of a sentence that the caller begins, as in "the truck has no boost", or an
// empty string if there is no fault.
template <class Boost>
std::string FaultOf(const BaseFarmMachineInfo<Boost>& machine) {
  if (machine.MaxUpgradeLevel <= 0) return "has no upgrade levels";
  if (machine.InitProductivity <= 0) return "produces or holds nothing";
  if (machine.Boosts.empty()) return "has no boost";
  const Boost* previous = nullptr;
  for (const Boost& boost : machine.Boosts) {
    if (boost.Time <= VQ::TimeDelta::Zero) return "has a boost without a time";
    if (boost.Coef <= 0) return "has a boost without a coefficient";
    // Levels have to ascend strictly: 9 and then 24 passes, 24 twice doesn't. The first boost has
    // no predecessor to be compared with.
    if (previous && boost.UpgradeLevel <= previous->UpgradeLevel) return "has boosts that don't ascend";
    // MoveTime and ConveyorsNum each exist in one boost type only, so these checks must be
    // discarded at compile time for the others.
    if constexpr (std::is_same_v<Boost, TruckBoostInfo>)
      if (boost.MoveTime <= VQ::TimeDelta::Zero) return "has a boost without a moving time";
    if constexpr (std::is_same_v<Boost, ConveyorsBoostInfo>)
      if (boost.ConveyorsNum <= 0) return "has a boost without a line";
    previous = &boost;
  }
  return {};
}

// A field opens when the quests before it have ended. Those that ask for something on a field which is still closed
// then, or which the level doesn't have, would never end.
bool CanBeCompleted(const std::vector<FarmQuestInfo>& quests, std::span<const FarmLevelFieldInfo> openFields) {
  // Only static quests of a kind that names a field are looked up; others pass, and so does an
  // empty list.
  return std::ranges::all_of(quests, [&](const FarmQuestInfo& quest) {
    return !quest.IsStatic || !FarmQuestKind::Of(quest.QuestType).NamesField ||
           std::ranges::count(openFields, quest.FieldType, &FarmLevelFieldInfo::Type) > 0;
  });
}

}  // namespace

std::string FarmConfig::Validate() const {
  if (std::string fault = FaultOf(FarmInfo.TruckInfo); !fault.empty()) return "the truck " + fault;
  if (std::string fault = FaultOf(FarmInfo.ConveyorsInfo); !fault.empty()) return "the market's belt " + fault;
  for (const FarmFieldInfo& field : FarmInfo.Fields)
    if (std::string fault = FaultOf(field); !fault.empty()) return "a field " + fault;
  if (FarmInfo.Regions.empty()) return "there is no region";
  for (const FarmRegionInfo& region : FarmInfo.Regions) {
    if (region.Levels.empty()) return engine::Format("region {0} has no level", region.RegionIndex);
    for (const FarmLevelInfo& level : region.Levels) {
      if (level.Fields.empty()) return engine::Format("level {0} has no field", level.LevelId);
      if (level.Fields.size() > FarmInfo.Fields.size())
        return engine::Format("level {0} has more fields than there are", level.LevelId);
      if (level.CommonInfo.IncomeMultiplier <= 0) return engine::Format("level {0} earns nothing", level.LevelId);
      // Taking the reward is what ends a level.
      if (!level.CompleteReward) return engine::Format("level {0} has no reward", level.LevelId);
      bool canBeEnded = CanBeCompleted(level.Quests, level.Fields);
      // Quests of a field see only the fields before it: those at index 2 may name the types at 0
      // and 1, but not one that first appears at 2. The first field gets an empty span, so a
      // static quest there that names a field makes the level invalid.
      for (size_t open = 0; open < level.Fields.size(); ++open)
        canBeEnded &= CanBeCompleted(level.Fields[open].Quests, std::span(level.Fields).first(open));
      if (!canBeEnded) return engine::Format("level {0} has a quest about a field that isn't open", level.LevelId);
    }
  }
  return {};
}

}  // namespace Verdalis
