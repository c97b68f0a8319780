/*
 * Turns a quest of the world map into concrete targets, worked out from the map as it stands at
 * the moment of the call. Both public methods go through FindTargets, which picks a rule by quest
 * type and returns the targets together with a flag for whether they can be reached. One method
 * copies them into the quest's state, the other reads just the flag. No result is kept between
 * calls, so the same quest can get other targets once the player has moved on.
 */
#include "game/quests/MetaQuestsProcessor.h"

#include "game/configs/MetaConfig.h"
#include "game/records/QuestStates.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {
namespace {

struct Targets {
  bool AreReachable = false;
  int Target = 0;
  int BuildingLevel = 0;
  SoftCurrency Balance = {};
};

// The flag defaults to true for quests such as merging, which set no condition here.
Targets Count(int target, bool areReachable = true) { return {.AreReachable = areReachable, .Target = target}; }

// Large amounts end in two zeros.
Targets Amount(const SoftCurrency& income, const SoftCurrency& amount) {
  // Income decides, not the amount: for ReachMetaSoft the amount includes the current balance and
  // could be positive with no income at all. Amounts below 100 skip the rounding, which would turn
  // 40 into 0.
  return {.AreReachable = income > SoftCurrency::Zero, .Balance = amount < 100 ? amount : amount / 100 * 100};
}

// With K = 1 and a best building of level 3 the wanted level is 4, which passes if the game has
// levels up to 4 or more.
Targets Building(int count, int level, int maxLevel) {
  return {.AreReachable = level > 0 && level <= maxLevel, .Target = count, .BuildingLevel = level};
}

std::optional<Targets> FindTargets(const MetaInfoProvider& map, const MetaQuestInfo& quest) {
  int k = quest.K;
  const std::string& type = quest.BuildingType;
  switch (quest.QuestType) {
    case QuestType::CollectMetaSoft: {
      SoftCurrency income = map.GetTotalProductivity(k);
      return Amount(income, income);
    }
    case QuestType::ReachMetaSoft: {
      SoftCurrency income = map.GetTotalProductivity(k);
      return Amount(income, income + map.CurMetaSoft());
    }
    case QuestType::MergeAnyBuildings:
    case QuestType::MergeBuildings: return Count(k);
    case QuestType::OpenTerritory: return Count(k, k <= map.GetClosedZonesCount());
    case QuestType::OpenTerritoryWithChest: return Count(k, k <= map.GetClosedZonesWithRewardCount());
    // A building that the player doesn't have yet counts as one of level 0, but not as one to be raised.
    case QuestType::OpenNewBuilding:
      return Building(1, k + std::max(map.GetMaxBuildingLevelWithType(type), 0),
                      map.GetMaxBuildingLevelInGameWithType(type));
    case QuestType::LevelUpBuilding:
      return Building(quest.BuildingCount, k + map.GetMaxBuildingLevelWithType(type),
                      map.GetMaxBuildingLevelInGameWithType(type));
    case QuestType::LevelUpAnyBuilding:
      return Building(quest.BuildingCount,
                      k + std::max({map.GetMaxBuildingLevelOnMap(), map.GetMaxBuildingLevelInStorage(), 0}),
                      map.GetMaxBuildingLevelInGame());
    case QuestType::CompleteFarmLevel: {
      // The target is an absolute level, not a number of levels to play: K = 2 at index 5 gives 7.
      int level = k + map.CurLevelIndex();
      return Count(level, level <= map.GetTotalFarmLevelsNum());
    }
    default:
      VQ::Log::TraceErrorFormat(VerdalisLogTag::State,
                                "Can't find quest processor for meta quest type {0} - type isn't supported",
                                quest.QuestType);
      return std::nullopt;
  }
}

}  // namespace

bool MetaQuestsProcessor::TryProcessQuestState(MetaQuestState& questState, const MetaQuestInfo& questInfo) const {
  std::optional<Targets> targets = FindTargets(_metaInfoProvider, questInfo);
  if (!targets || !targets->AreReachable) return false;
  // All three are written whatever the type, so a target that this type doesn't use goes back to
  // its default instead of keeping an older value.
  questState.Target = targets->Target;
  questState.BalanceTarget = targets->Balance;
  questState.ParametricBuildingLevel = targets->BuildingLevel;
  return true;
}

bool MetaQuestsProcessor::QuestTargetsAreReachable(const MetaQuestInfo& questInfo) const {
  std::optional<Targets> targets = FindTargets(_metaInfoProvider, questInfo);
  return targets && targets->AreReachable;
}

}  // namespace Verdalis
