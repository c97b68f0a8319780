#include "game/events/GameEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/quests/QuestWatchers.h"

namespace Verdalis {

void BaseFarmQuestWatcher::Init(std::shared_ptr<FarmQuestState> questState,
                                Verdalis::FarmInfoProvider& farmInfoProvider) {
  _farmInfoProvider = &farmInfoProvider;
  std::shared_ptr<const FarmQuestInfo> questInfo = farmInfoProvider.GetQuestInfo(questState->QuestIndex);
  Start(std::move(questState), questInfo ? *questInfo : FarmQuestInfo());
}

void BaseFarmQuestWatcher::OnQuestProgressAdded() {
  VQ::EventManager::Fire(Events::QuestProgressAdded{QuestIndex(), QuestState->Progress, QuestState->BalanceProgress});
}

void BaseFarmQuestWatcher::OnQuestCompleted() { VQ::EventManager::Fire(Events::QuestCompleted{QuestIndex()}); }

namespace {

using namespace Events;

// By how much a balance has changed since the last look.
template <class Amount>
Amount Change(Amount& last, const Amount& now) {
  return now - std::exchange(last, now);
}

class CollectSoftQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    _prevSoft = FarmInfoProvider().CurSoftWithoutCheat();
    Listen(&CollectSoftQuestWatcher::OnSoftChanged);
  }
  void OnSoftChanged(const BalanceSoftChanged& event) {
    if (event.LevelId != FarmInfoProvider().LevelId()) return;
    SoftCurrency change = Change(_prevSoft, FarmInfoProvider().CurSoftWithoutCheat());
    if (change > SoftCurrency::Zero) AddProgress(change);
  }

  SoftCurrency _prevSoft;
};

class SpendSoftQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    _prevSoft = FarmInfoProvider().CurSoftWithoutCheat();
    Listen(&SpendSoftQuestWatcher::OnSoftChanged);
  }
  void OnSoftChanged(const BalanceSoftChanged& event) {
    if (event.LevelId != FarmInfoProvider().LevelId()) return;
    SoftCurrency change = Change(_prevSoft, event.Soft);
    if (change < SoftCurrency::Zero) AddProgress(SoftCurrency::Zero - change);
  }

  SoftCurrency _prevSoft;
};

class SpendHardQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    _prevHard = FarmInfoProvider().CurHard();
    Listen(&SpendHardQuestWatcher::OnHardChanged);
  }
  void OnHardChanged(const BalanceHardChanged& event) {
    int change = Change(_prevHard, event.Hard);
    if (change < 0) AddProgress(-change);
  }

  int _prevHard = 0;
};

class CollectSoftFromFieldQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    if (QuestState->FieldIndex != -1)
      Listen(&CollectSoftFromFieldQuestWatcher::OnSoftCollected);
    else
      VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find field with type {0} on level {1}",
                                QuestInfo.FieldType, FarmInfoProvider().LevelId());
  }
  void OnSoftCollected(const SoftCollected& event) {
    if (event.LevelId == FarmInfoProvider().LevelId() && event.FieldIndex == QuestState->FieldIndex)
      AddProgress(event.Crop);
  }
};

class UpgradeAnyFieldQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    int total = 0;
    for (int field = 0; field < FarmInfoProvider().GetFieldsNum(); ++field) {
      bool isOpen = FarmInfoProvider().IsFieldOpen(field);
      _levels.push_back(isOpen ? FarmInfoProvider().GetCurFieldUpgradeLevel(field, false) : 0);
      if (isOpen) total += _levels.back() + 1;
    }
    Listen(&UpgradeAnyFieldQuestWatcher::OnFieldUpgraded);
    SetProgress(total);
  }
  void OnFieldUpgraded(const FieldUpgraded& event) {
    if (event.LevelId != FarmInfoProvider().LevelId()) return;
    if (event.FieldIndex >= 0 && event.FieldIndex < static_cast<int>(_levels.size()))
      AddProgress(Change(_levels[static_cast<size_t>(event.FieldIndex)], event.FieldUpgradeLevel));
    else
      VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Invalid field index: {0}", event.FieldIndex);
  }

  std::vector<int> _levels;  // by field
};

class UpgradeRobotQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override { Listen(&UpgradeRobotQuestWatcher::OnRobotUpgraded); }
  void OnRobotUpgraded(const RobotLevelUpgraded& event) { AddProgress(event.LevelsAdded); }
};

// Quests for a state of the farm that can be read at any time: how far it is by now, or nothing when that leaves the
// progress as it is.
using ReadProgress = std::optional<int> (*)(Verdalis::FarmInfoProvider& farm, const FarmQuestState& quest);

int FieldLevel(Verdalis::FarmInfoProvider& farm, int field) {
  return farm.IsFieldOpen(field) ? farm.GetCurFieldUpgradeLevel(field, false) + 1 : 0;
}

std::optional<int> ReachedWhen(bool isReached, const FarmQuestState& quest) {
  return isReached ? std::optional(quest.Target) : std::nullopt;
}

std::optional<int> ReadField(Verdalis::FarmInfoProvider& farm, const FarmQuestState& quest) {
  return FieldLevel(farm, quest.FieldIndex);
}
std::optional<int> ReadTruck(Verdalis::FarmInfoProvider& farm, const FarmQuestState&) {
  return farm.GetCurTruckUpgradeLevel(false) + 1;
}
std::optional<int> ReadConveyors(Verdalis::FarmInfoProvider& farm, const FarmQuestState&) {
  return farm.GetCurConveyorsUpgradeLevel(false) + 1;
}
std::optional<int> ReadOpenFields(Verdalis::FarmInfoProvider& farm, const FarmQuestState&) {
  return farm.GetOpenFieldsNum();
}
std::optional<int> ReadAutomatedFields(Verdalis::FarmInfoProvider& farm, const FarmQuestState&) {
  int automated = 0;
  for (int field = 0; field < farm.GetOpenFieldsNum(); ++field) automated += farm.IsFieldAutomated(field);
  return automated;
}
std::optional<int> ReadIsAutomated(Verdalis::FarmInfoProvider& farm, const FarmQuestState& quest) {
  return ReachedWhen(farm.IsFieldAutomated(quest.FieldIndex), quest);
}
std::optional<int> ReadIsOpen(Verdalis::FarmInfoProvider& farm, const FarmQuestState& quest) {
  return ReachedWhen(farm.IsFieldOpen(quest.FieldIndex), quest);
}
std::optional<int> ReadHasRobotOfLevel(Verdalis::FarmInfoProvider& farm, const FarmQuestState& quest) {
  std::string robot = farm.GetCurFieldRobotName(quest.FieldIndex, false);
  return ReachedWhen(!robot.empty() && farm.GetRobotLevel(robot) == quest.RobotLevel, quest);
}

// Reads it when one of the events has happened on the level and, where quest and event are about one field, on that.
template <ReadProgress Read, class... Event>
class StateQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    constexpr bool StaysReached = Read == ReadIsAutomated || Read == ReadIsOpen || Read == ReadOpenFields;
    bool isReached = Read(FarmInfoProvider(), *QuestState).value_or(-1) >= QuestState->Target;
    if (!StaysReached || !isReached) (Listen(&StateQuestWatcher::On<Event>), ...);
    Update();
  }
  template <class E>
  void On(const E& event) {
    if (Concerns(event)) Update();
  }
  void Update() {
    if (std::optional<int> progress = Read(FarmInfoProvider(), *QuestState)) SetProgress(*progress);
  }

  bool Concerns(const RobotLevelUpgraded& event) const {
    return event.RobotName == FarmInfoProvider().GetCurFieldRobotName(QuestState->FieldIndex, false);
  }
  bool Concerns(const FieldOpened& event) const { return Concerns(event.Level, event.FieldIndex); }
  template <class E>
  bool Concerns(const E& event) const {
    if constexpr (requires { event.FieldIndex; })
      return Concerns(event.LevelId, event.FieldIndex);
    else
      return event.LevelId == FarmInfoProvider().LevelId();
  }
  bool Concerns(const LevelId& level, int field) const {
    bool isAboutAll = Read == ReadOpenFields || Read == ReadAutomatedFields;
    return level == FarmInfoProvider().LevelId() && (isAboutAll || field == QuestState->FieldIndex);
  }
};

template <class Watcher>
std::shared_ptr<BaseFarmQuestWatcher> Make() {
  return std::make_shared<Watcher>();
}

constexpr std::pair<QuestType, std::shared_ptr<BaseFarmQuestWatcher> (*)()> Watchers[] = {
    {QuestType::CollectSoft, Make<CollectSoftQuestWatcher>},
    {QuestType::SpendSoft, Make<SpendSoftQuestWatcher>},
    {QuestType::SpendHard, Make<SpendHardQuestWatcher>},
    {QuestType::UpgradeField, Make<StateQuestWatcher<ReadField, FieldUpgraded, FieldOpened>>},
    {QuestType::UpgradeAnyField, Make<UpgradeAnyFieldQuestWatcher>},
    {QuestType::HireManager, Make<StateQuestWatcher<ReadIsAutomated, RobotPlacedOnField>>},
    {QuestType::AutomateAllOpenedFields,
     Make<StateQuestWatcher<ReadAutomatedFields, RobotPlacedOnField, RobotRemovedFromField>>},
    {QuestType::CollectSoftFromField, Make<CollectSoftFromFieldQuestWatcher>},
    {QuestType::UpgradeTruck, Make<StateQuestWatcher<ReadTruck, TruckUpgraded>>},
    {QuestType::UpgradeConveyor, Make<StateQuestWatcher<ReadConveyors, ConveyorsUpgraded>>},
    {QuestType::BuyField, Make<StateQuestWatcher<ReadIsOpen, FieldOpened>>},
    {QuestType::BuyFields, Make<StateQuestWatcher<ReadOpenFields, FieldOpened>>},
    {QuestType::UpgradeRobot, Make<UpgradeRobotQuestWatcher>},
    {QuestType::SetRobotOnFieldWithLevel,
     Make<StateQuestWatcher<ReadHasRobotOfLevel, RobotPlacedOnField, RobotLevelUpgraded>>},
};

}  // namespace

std::shared_ptr<BaseFarmQuestWatcher> FarmQuestWatcherFactory::CreateQuestWatcher(
    std::shared_ptr<FarmQuestState> questState, FarmInfoProvider& farmInfoProvider) {
  for (const auto& [type, make] : Watchers) {
    if (type != questState->QuestType) continue;
    std::shared_ptr<BaseFarmQuestWatcher> watcher = make();
    watcher->Init(std::move(questState), farmInfoProvider);
    return watcher;
  }
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Can't get watcher for quest type {0}", questState->QuestType);
  return nullptr;
}

}  // namespace Verdalis
