/*
 * Follows the progress of quests on the world map. The factory looks up the quest's type in a
 * table, makes the watcher and starts it with the quest's state. A watcher may take its first
 * progress from the map, then listens to map events and passes on changes as amounts added or as
 * new totals. Quests that merely count events share one template, which gets its condition as a
 * function. Progress and completion go out as global events that carry the quest's index.
 */
#include "game/events/GameEvents.h"
#include "game/events/MetaEvents.h"
#include "game/quests/QuestWatchers.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {

// The provider is stored first, so that whatever Start sets going can already use it.
void BaseMetaQuestWatcher::Init(std::shared_ptr<MetaQuestState> questState, MetaQuestInfo questInfo,
                                Verdalis::MetaInfoProvider& metaInfoProvider) {
  _metaInfoProvider = &metaInfoProvider;
  Start(std::move(questState), std::move(questInfo));
}

void BaseMetaQuestWatcher::OnQuestProgressAdded() {
  // Both kinds of progress are sent, the plain count and the amount of money, so listeners needn't
  // know which one the quest uses.
  VQ::EventManager::Fire(
      Events::MetaQuestProgressAdded{QuestIndex(), QuestState->Progress, QuestState->BalanceProgress});
}

void BaseMetaQuestWatcher::OnQuestCompleted() { VQ::EventManager::Fire(Events::MetaQuestCompleted{QuestIndex()}); }

namespace {

using namespace Events::Meta;

// Counts what comes in and ignores what is spent. If the money goes from 100 to 150, 120 and 170,
// the quest gets 50 + 50 = 100.
class CollectMetaSoftQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    // Money that the player had before the watcher started is not counted.
    _prevSoft = MetaInfoProvider().CurMetaSoft();
    Listen(&CollectMetaSoftQuestWatcher::OnSoftChanged);
  }
  void OnSoftChanged(const MetaSoftChanged& event) {
    // The stored amount follows losses too; otherwise earning back what was spent would not count.
    SoftCurrency before = std::exchange(_prevSoft, event.TotalSoft);
    if (event.TotalSoft > before) AddProgress(event.TotalSoft - before);
  }

  SoftCurrency _prevSoft;
};

// Once reached it stays so, whatever is spent afterwards.
class ReachMetaSoftQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    Listen(&ReachMetaSoftQuestWatcher::OnSoftChanged);
    // The player may have enough already, so the present amount is looked at without waiting for a
    // change.
    Reach(MetaInfoProvider().CurMetaSoft());
  }
  void OnSoftChanged(const MetaSoftChanged& event) { Reach(event.TotalSoft); }
  void Reach(const SoftCurrency& soft) {
    // Before the target is reached, spending lowers the progress. Afterwards the amount is no
    // longer passed on, so the value that reached the target stands.
    if (_completed) return;
    _completed = soft >= QuestState->BalanceTarget;
    SetProgress(soft);
  }

  bool _completed = false;
};

// Done as a whole and not in parts: the full target is set or added at once.
class OpenNewBuildingQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    _maxAvailableLevel = MetaInfoProvider().GetMaxBuildingLevelWithType(QuestInfo.BuildingType);
    Listen(&OpenNewBuildingQuestWatcher::OnPlaced);
    // A building of the asked level or higher may be there from the start. In that case no later
    // event can pass the first test in OnPlaced, so the target isn't added a second time.
    if (_maxAvailableLevel >= QuestState->ParametricBuildingLevel) SetProgress(QuestState->Target);
  }
  void OnPlaced(const MetaObjectPlaced& event) {
    // The level has to match exactly; a higher building of the same type doesn't count.
    if (event.Level > _maxAvailableLevel && event.Level == QuestState->ParametricBuildingLevel &&
        event.Type == QuestInfo.BuildingType)
      AddProgress(QuestState->Target);
  }

  int _maxAvailableLevel = -1;
};

// Levels are completed on the farm, where no such watcher is: each visit to the world map begins with the new progress.
class CompleteFarmLevelQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override {
    // The index equals the number of levels done until the last one, which stays current when it
    // is completed. With 10 levels the index ends at 9, and the added 1 makes it 10.
    SetProgress(MetaInfoProvider().CurLevelIndex() + (MetaInfoProvider().IsLastLevelCompleted() ? 1 : 0));
  }
};

// Quests that count how often something happens.
using Map = const Verdalis::MetaInfoProvider;
// One signature for all conditions, so that any of them fits the template below; those that need
// less leave parameters unnamed.
template <class Event>
using Counts = bool (*)(Map& map, const MetaQuestInfo& info, const MetaQuestState& quest, const Event& event);

// The condition is a template argument, so the watcher needs no field for it and each pair of
// event and condition is a class of its own.
template <class Event, Counts<Event> Counted>
class CountingQuestWatcher final : public BaseMetaQuestWatcher {
  void InitInternal() override { Listen(&CountingQuestWatcher::On); }
  void On(const Event& event) {
    if (Counted(MetaInfoProvider(), QuestInfo, *QuestState, event)) AddProgress(1);
  }
};

bool IsMerge(Map&, const MetaQuestInfo&, const MetaQuestState&, const MetaObjectPlaced& event) { return event.Merged; }
// The type comes from the configuration, while the level in the next condition comes from the
// state, where processing has put it.
bool IsMergeOfType(Map&, const MetaQuestInfo& info, const MetaQuestState&, const MetaObjectPlaced& event) {
  return event.Merged && event.Type == info.BuildingType;
}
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

// Gives every watcher a creator of the same function type, which the table needs.
template <class Watcher>
std::shared_ptr<BaseMetaQuestWatcher> Make() {
  return std::make_shared<Watcher>();
}

// A condition has to take the event named beside it, or the entry doesn't compile.
constexpr std::pair<QuestType, std::shared_ptr<BaseMetaQuestWatcher> (*)()> WatcherCreators[] = {
    {QuestType::CollectMetaSoft, Make<CollectMetaSoftQuestWatcher>},
    {QuestType::CompleteFarmLevel, Make<CompleteFarmLevelQuestWatcher>},
    {QuestType::LevelUpAnyBuilding, Make<CountingQuestWatcher<MetaObjectPlaced, IsMergeToLevel>>},
    {QuestType::LevelUpBuilding, Make<CountingQuestWatcher<MetaObjectPlaced, IsMergeOfTypeToLevel>>},
    {QuestType::MergeAnyBuildings, Make<CountingQuestWatcher<MetaObjectPlaced, IsMerge>>},
    {QuestType::MergeBuildings, Make<CountingQuestWatcher<MetaObjectPlaced, IsMergeOfType>>},
    {QuestType::OpenNewBuilding, Make<OpenNewBuildingQuestWatcher>},
    {QuestType::OpenTerritory, Make<CountingQuestWatcher<ZoneUnlocked, IsZone>>},
    {QuestType::OpenTerritoryWithChest, Make<CountingQuestWatcher<ZoneUnlocked, IsZoneWithReward>>},
    {QuestType::ReachMetaSoft, Make<ReachMetaSoftQuestWatcher>},
};

}  // namespace

// Returns null when the quest has no configuration or its type is not in the table, so callers
// have to check.
std::shared_ptr<BaseMetaQuestWatcher> MetaQuestWatcherFactory::CreateQuestWatcher(
    std::shared_ptr<MetaQuestState> questState, MetaInfoProvider& metaInfoProvider) {
  const MetaQuestInfo* info = metaInfoProvider.GetQuestInfo(questState->QuestIndex);
  for (const auto& [type, make] : WatcherCreators) {
    if (!info || type != info->QuestType) continue;
    std::shared_ptr<BaseMetaQuestWatcher> watcher = make();
    // The state is handed over here, which is fine inside the loop because the function returns
    // right after. The configuration is passed by value, so the watcher doesn't depend on the
    // provider's copy.
    watcher->Init(std::move(questState), *info, metaInfoProvider);
    return watcher;
  }
  return nullptr;
}

}  // namespace Verdalis
