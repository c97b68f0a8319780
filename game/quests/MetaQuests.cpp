/*
 * Handles world map quests from finding their targets to following their progress. One table gives
 * each type a function that works out targets from the map, a creator for its watcher and a mark
 * for money quests. The processor uses the first to fill in the state or to tell whether a quest
 * makes sense now, and the factory uses the second once the state is filled. Watchers compare map
 * events with the targets in that state, so processing has to come before watching. Quests that
 * count events share one watcher template.
 */
#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/quests/MetaQuestsProcessor.h"
#include "game/quests/QuestWatchers.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {

// Stored before Start, because watchers ask the map as soon as they are set up.
void BaseMetaQuestWatcher::Init(std::shared_ptr<MetaQuestState> questState, MetaQuestInfo questInfo,
                                Verdalis::MetaInfoProvider& metaInfoProvider) {
  _metaInfoProvider = &metaInfoProvider;
  Start(std::move(questState), std::move(questInfo));
}

void BaseMetaQuestWatcher::OnQuestProgressAdded() {
  VQ::EventManager::Fire(
      Events::MetaQuestProgressAdded{QuestIndex(), QuestState->Progress, QuestState->BalanceProgress});
}

void BaseMetaQuestWatcher::OnQuestCompleted() { VQ::EventManager::Fire(Events::MetaQuestCompleted{QuestIndex()}); }

namespace {

using namespace Events::Meta;

// A quest for earnings: increases add up, and decreases just move the amount that the next one is
// compared with.
class CollectMetaSoftQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    // Without this starting amount the first event would count all the money the player already
    // had.
    _prevSoft = MetaInfoProvider().CurMetaSoft();
    Listen(&CollectMetaSoftQuestWatcher::OnSoftChanged);
  }
  void OnSoftChanged(const MetaSoftChanged& event) {
    SoftCurrency before = std::exchange(_prevSoft, event.TotalSoft);
    if (event.TotalSoft > before) AddProgress(event.TotalSoft - before);
  }

  SoftCurrency _prevSoft;
};

// The progress is the money the player has now, so it goes down again when some is spent.
class ReachMetaSoftQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    Listen(&ReachMetaSoftQuestWatcher::OnSoftChanged);
    // Counts what is already there, as the target is an amount to own and not to earn.
    SetProgress(MetaInfoProvider().CurMetaSoft());
  }
  void OnSoftChanged(const MetaSoftChanged& event) { SetProgress(event.TotalSoft); }
};

// The target is met in one go by a building of the right type and level.
class OpenNewBuildingQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    _maxAvailableLevel = MetaInfoProvider().GetMaxBuildingLevelWithType(QuestInfo.BuildingType);
    Listen(&OpenNewBuildingQuestWatcher::OnPlaced);
    // Covers a building that was placed before the watcher existed. The first test in OnPlaced
    // then keeps later events from adding the target again.
    if (_maxAvailableLevel >= QuestState->ParametricBuildingLevel) SetProgress(QuestState->Target);
  }
  void OnPlaced(const MetaObjectPlaced& event) {
    if (event.Level > _maxAvailableLevel && event.Level == QuestState->ParametricBuildingLevel &&
        event.Type == QuestInfo.BuildingType)
      AddProgress(QuestState->Target);
  }

  int _maxAvailableLevel = -1;
};

using Map = const Verdalis::MetaInfoProvider;

// The last level stays the current one.
int CompletedFarmLevels(Map& map) { return map.CurLevelIndex() + (map.IsLastLevelCompleted() ? 1 : 0); }

// Levels are completed on the farm, where no such watcher is: each visit to the world map begins with the new progress.
class CompleteFarmLevelQuestWatcher final : public BaseMetaQuestWatcher {
  // Uses the same count as the target in CompleteFarmLevel, so the two can be compared directly.
  void InitInternal() override { SetProgress(CompletedFarmLevels(MetaInfoProvider())); }
};

// Quests that count how often something happens.
template <class Event>
using Counts = bool (*)(Map& map, const MetaQuestInfo& info, const MetaQuestState& quest, const Event& event);

// Adds one per event that meets the condition, whatever the event's size. The condition is fixed
// at compile time and keeps no state between events.
template <class Event, Counts<Event> Counted>
class CountingQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override { Listen(&CountingQuestWatcher::On); }
  void On(const Event& event) {
    if (Counted(MetaInfoProvider(), QuestInfo, *QuestState, event)) AddProgress(1);
  }
};

bool IsMerge(Map&, const MetaQuestInfo&, const MetaQuestState&, const MetaObjectPlaced& event) { return event.Merged; }
bool IsMergeOfType(Map&, const MetaQuestInfo& info, const MetaQuestState&, const MetaObjectPlaced& event) {
  return event.Merged && event.Type == info.BuildingType;
}
// Compares with the level that TryProcessQuestState wrote, so a later change of the highest
// building doesn't move the goal.
bool IsMergeToLevel(Map&, const MetaQuestInfo&, const MetaQuestState& quest, const MetaObjectPlaced& event) {
  return event.Merged && event.Level == quest.ParametricBuildingLevel;
}
bool IsMergeOfTypeToLevel(Map& map, const MetaQuestInfo& info, const MetaQuestState& quest,
                          const MetaObjectPlaced& event) {
  return IsMergeOfType(map, info, quest, event) && IsMergeToLevel(map, info, quest, event);
}
bool IsZone(Map&, const MetaQuestInfo&, const MetaQuestState&, const ZoneUnlocked&) { return true; }
bool IsZoneWithReward(Map& map, const MetaQuestInfo&, const MetaQuestState&, const ZoneUnlocked& event) {
  return map.IsZoneWithReward(event.ZoneCoords);
}

// What a quest asks for, as things are on the map.
struct Targets {
  // False by default, so an empty result means that the quest can't be given.
  bool AreReachable = false;
  int Target = 0;
  int BuildingLevel = 0;
  SoftCurrency Balance = {};
  // Tells CanBeCompleted to check whether enough merges are possible.
  bool AreMerged = false;  // the buildings that it counts
};

// For quests that have a plain number and no building or money.
Targets Count(int target, bool areReachable) { return {.AreReachable = areReachable, .Target = target}; }

// Large amounts end in two zeros.
Targets Amount(const SoftCurrency& income, const SoftCurrency& amount) {
  // 12345 becomes 12300, while 99 stays as it is. Reachability depends on the income and not on
  // the amount, so a map that earns nothing gets no money quest even if the player is rich.
  return {.AreReachable = income > SoftCurrency::Zero, .Balance = amount < 100 ? amount : amount / 100 * 100};
}

Targets Building(int count, int level, int maxLevel) {
  // Level 0 and below are refused as well as levels that the game doesn't have. The merge mark is
  // set even then, since it depends on the kind of quest and not on the result.
  return {.AreReachable = level > 0 && level <= maxLevel, .Target = count, .BuildingLevel = level, .AreMerged = true};
}

Targets OpenNewBuilding(Map& map, const MetaQuestInfo& quest) {
  // One that the player doesn't have yet counts as one of level 0.
  const int level = std::max(map.GetMaxBuildingLevelWithType(quest.BuildingType), 0);
  // With K = 1 and no such building yet, the quest asks for level 1.
  return Building(1, quest.K + level, map.GetMaxBuildingLevelInGameWithType(quest.BuildingType));
}
Targets LevelUpBuilding(Map& map, const MetaQuestInfo& quest) {
  // Here the highest level is not raised to 0 first. A value of -1 with K = 1 would give level 0,
  // which Building refuses.
  return Building(quest.BuildingCount, quest.K + map.GetMaxBuildingLevelWithType(quest.BuildingType),
                  map.GetMaxBuildingLevelInGameWithType(quest.BuildingType));
}
Targets LevelUpAnyBuilding(Map& map, const MetaQuestInfo& quest) {
  // Stored buildings count too, and the 0 keeps K as the lowest level asked for when there are
  // none.
  const int level = std::max({map.GetMaxBuildingLevelOnMap(), map.GetMaxBuildingLevelInStorage(), 0});
  return Building(quest.BuildingCount, quest.K + level, map.GetMaxBuildingLevelInGame());
}
Targets CollectMetaSoft(Map& map, const MetaQuestInfo& quest) {
  // K goes into the productivity query, so it sets the size of the income and is not added to the
  // result.
  const SoftCurrency income = map.GetTotalProductivity(quest.K);
  return Amount(income, income);
}
Targets ReachMetaSoft(Map& map, const MetaQuestInfo& quest) {
  const SoftCurrency income = map.GetTotalProductivity(quest.K);
  // What the player owns is added, since this quest looks at the total: 2345 on top of 10000 gives
  // a target of 12300.
  return Amount(income, income + map.CurMetaSoft());
}
// Reachable at any time as far as this goes; whether enough merges are left is checked in
// CanBeCompleted.
Targets Merge(Map&, const MetaQuestInfo& quest) { return {.AreReachable = true, .Target = quest.K, .AreMerged = true}; }
Targets OpenTerritory(Map& map, const MetaQuestInfo& quest) {
  // A quest for more zones than are still closed could never end.
  return Count(quest.K, quest.K <= map.GetClosedZonesCount());
}
Targets OpenTerritoryWithChest(Map& map, const MetaQuestInfo& quest) {
  return Count(quest.K, quest.K <= map.GetClosedZonesWithRewardCount());
}
Targets CompleteFarmLevel(Map& map, const MetaQuestInfo& quest) {
  // The target is a total and not a difference: with 4 levels done and K = 3 it is 7, which must
  // not exceed the number of levels.
  const int level = quest.K + CompletedFarmLevels(map);
  return Count(level, level <= map.GetTotalFarmLevelsNum());
}

template <class Watcher>
std::shared_ptr<BaseMetaQuestWatcher> Make() {
  return std::make_shared<Watcher>();
}

// One entry holds what belongs to a type, so target and watcher can't be supported separately.
struct MetaQuestKind {
  QuestType Type;
  Targets (*FindTargets)(Map& map, const MetaQuestInfo& quest);
  std::shared_ptr<BaseMetaQuestWatcher> (*MakeWatcher)();
  bool CountsMoney = false;
};
// A new type needs an entry here; without one it has no targets and no watcher. Types must not
// occur twice, because the first match is taken.
constexpr MetaQuestKind Kinds[] = {
    {QuestType::CollectMetaSoft, CollectMetaSoft, Make<CollectMetaSoftQuestWatcher>, true},
    {QuestType::ReachMetaSoft, ReachMetaSoft, Make<ReachMetaSoftQuestWatcher>, true},
    {QuestType::MergeAnyBuildings, Merge, Make<CountingQuestWatcher<MetaObjectPlaced, IsMerge>>},
    {QuestType::MergeBuildings, Merge, Make<CountingQuestWatcher<MetaObjectPlaced, IsMergeOfType>>},
    {QuestType::OpenTerritory, OpenTerritory, Make<CountingQuestWatcher<ZoneUnlocked, IsZone>>},
    {QuestType::OpenTerritoryWithChest, OpenTerritoryWithChest,
     Make<CountingQuestWatcher<ZoneUnlocked, IsZoneWithReward>>},
    {QuestType::OpenNewBuilding, OpenNewBuilding, Make<OpenNewBuildingQuestWatcher>},
    {QuestType::LevelUpBuilding, LevelUpBuilding, Make<CountingQuestWatcher<MetaObjectPlaced, IsMergeOfTypeToLevel>>},
    {QuestType::LevelUpAnyBuilding, LevelUpAnyBuilding, Make<CountingQuestWatcher<MetaObjectPlaced, IsMergeToLevel>>},
    {QuestType::CompleteFarmLevel, CompleteFarmLevel, Make<CompleteFarmLevelQuestWatcher>},
};

// The result points into the constant table, so it needs no owner. Null stands for an unknown type
// and is not logged here.
const MetaQuestKind* Find(QuestType type) {
  auto found = std::ranges::find(Kinds, type, &MetaQuestKind::Type);
  return found == std::end(Kinds) ? nullptr : found;
}

// An unknown type is logged and gives empty targets, which count as unreachable.
Targets FindTargets(Map& map, const MetaQuestInfo& quest) {
  if (const MetaQuestKind* kind = Find(quest.QuestType)) return kind->FindTargets(map, quest);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State,
                            "Can't find quest processor for meta quest type {0} - type isn't supported",
                            quest.QuestType);
  return {};
}

}  // namespace

bool MetaQuestsProcessor::TryProcessQuestState(MetaQuestState& questState, const MetaQuestInfo& questInfo) const {
  const Targets targets = FindTargets(_metaInfoProvider, questInfo);
  // Nothing is written before this test, so a refused quest keeps its former state.
  if (!targets.AreReachable) return false;
  questState.Target = targets.Target;
  // All three values are overwritten, also those the type doesn't use. A money quest thus has a
  // Target of 0 and its goal in BalanceTarget.
  questState.BalanceTarget = targets.Balance;
  questState.ParametricBuildingLevel = targets.BuildingLevel;
  return true;
}

bool MetaQuestsProcessor::QuestTargetsAreReachable(const MetaQuestInfo& questInfo) const {
  // Works the targets out again from the present map and throws them away, so the answer can
  // change as the player goes on.
  return FindTargets(_metaInfoProvider, questInfo).AreReachable;
}

bool MetaQuestsProcessor::CanBeCompleted(const MetaQuestState& questState, const MetaQuestInfo& questInfo,
                                         bool withLevelAhead) const {
  // The stored target is checked here, because a target worked out now would start from the
  // present progress and lie further ahead.
  if (questInfo.QuestType == QuestType::CompleteFarmLevel)
    return questState.Target <= _metaInfoProvider.GetTotalFarmLevelsNum();
  // Targets are worked out here just for the merge mark; other kinds count as possible. For merges
  // the open remainder matters: with a target of 5 and a progress of 2, three more must be
  // possible.
  return !FindTargets(_metaInfoProvider, questInfo).AreMerged ||
         _metaInfoProvider.CountPossibleMerges(questInfo.BuildingType, questState.ParametricBuildingLevel,
                                               withLevelAhead) >= questState.Target - questState.Progress;
}

bool MetaQuestsProcessor::CountsMoney(QuestType type) {
  const MetaQuestKind* kind = Find(type);
  // An unknown type counts as one without money.
  return kind && kind->CountsMoney;
}

std::shared_ptr<BaseMetaQuestWatcher> MetaQuestWatcherFactory::CreateQuestWatcher(
    std::shared_ptr<MetaQuestState> questState, MetaInfoProvider& metaInfoProvider) {
  // The index is read before the state is moved into the watcher below.
  const MetaQuestInfo* info = metaInfoProvider.GetQuestInfo(questState->QuestIndex);
  const MetaQuestKind* kind = info ? Find(info->QuestType) : nullptr;
  // Covers a quest without configuration as well as an unknown type, so callers have to expect
  // null.
  if (!kind) return nullptr;
  std::shared_ptr<BaseMetaQuestWatcher> watcher = kind->MakeWatcher();
  watcher->Init(std::move(questState), *info, metaInfoProvider);
  return watcher;
}

}  // namespace Verdalis
