/*
 * Sets up and follows the farm quests that are about earning or spending currency. For each type
 * the table at the end pairs a processor, which writes the target and the final type into the
 * quest's state or asks for another type instead, with a watcher, which turns game events into
 * progress. The balance watchers remember the last balance and count its changes in one direction,
 * while the field watcher adds up what is collected from the one field that its processor chose.
 */
#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/quests/FarmQuestKinds.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using enum QuestReplaceReason;
using namespace Events;

// By how much a balance has changed since the last look.
template <class Amount>
Amount Change(Amount& last, const Amount& now) {
  // The new balance replaces the old one in the same step, so no change is counted twice. From 50
  // to 80 it gives 30, from 80 to 60 it gives -20.
  return now - std::exchange(last, now);
}

// All that can be earned in the quest's time is to be collected, or to be spent together with what there is.
class MoneyQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    // One processor serves both types, and Type tells which of them this instance was made for.
    questState.BalanceTarget = Type == QuestType::SpendSoft ? GetBudget(questInfo) : GetProductivity(questInfo);
    // The watchers take the type from the state and not from the quest's config, so it has to be
    // set along with the target.
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
};

class CollectSoftQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    // What the player already has is the starting point and doesn't count as collected.
    _prevSoft = FarmInfoProvider().CurSoftWithoutCheat();
    Listen(&CollectSoftQuestWatcher::OnSoftChanged);
  }
  void OnSoftChanged(const BalanceSoftChanged& event) {
    // Events of other levels have to be dropped before the remembered balance is touched, or the
    // next change would be measured from the wrong one.
    if (event.LevelId != FarmInfoProvider().LevelId()) return;
    SoftCurrency change = Change(_prevSoft, FarmInfoProvider().CurSoftWithoutCheat());
    // A drop moves the starting point but takes no progress away: from 100 to 60 and then to 90
    // counts as 30 collected.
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
    // Progress is a positive amount, so the sign is turned. Income in between isn't set against
    // it: 100, 60, 90, 80 makes 40 + 10 = 50 spent.
    if (change < SoftCurrency::Zero) AddProgress(SoftCurrency::Zero - change);
  }

  SoftCurrency _prevSoft;
};

class SpendHardQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    constexpr int ToSpend = 10;
    // The player must hold the whole sum when the quest is made. With 9 it becomes a filler quest,
    // with 10 it goes ahead.
    if (FarmInfoProvider().CurHard() < ToSpend) return FormReplaceRequest(QuestType::FillerQuest, NotEnoughHard);
    questState.Target = ToSpend;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
  bool ProcessStaticQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    // There is no static form of this quest. It is logged and turned into one to collect 100 soft,
    // so the amount goes into BalanceTarget and not into Target.
    LogStaticProcessorNotFound();
    questState.QuestType = QuestType::CollectSoft;
    questState.BalanceTarget = 100;
    return true;
  }
};

class SpendHardQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    _prevHard = FarmInfoProvider().CurHard();
    Listen(&SpendHardQuestWatcher::OnHardChanged);
  }
  void OnHardChanged(const BalanceHardChanged& event) {
    int change = Change(_prevHard, event.Hard);
    // Hard currency is a plain count here, so this is the int version of AddProgress and it fills
    // Progress, not BalanceProgress.
    if (change < 0) AddProgress(-change);
  }

  int _prevHard = 0;
};

class CollectSoftFromFieldQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    std::vector<int> fields = GetAvailableFields();
    if (fields.empty()) {
      VQ::Log::TraceError(VerdalisLogTag::QuestGenerator,
                          "Can't process CollectSoftFromField quest - no available fields");
      // Collecting soft needs no particular field, so it can stand in when none is left.
      return FormReplaceRequest(QuestType::CollectSoft, NoAvailableFields);
    }
    int field = RandUtils::GetRandomItem(fields);
    // A field below the configured level is reckoned as if it had reached it. With a minimum of 5,
    // a field at level 2 gets the target of level 5, and one at level 8 keeps its own.
    int level = std::max(FarmInfoProvider().GetFarmQuestGeneratorInfo().MinFieldLevelForCollectQuest,
                         FarmInfoProvider().GetCurFieldUpgradeLevel(field, false));
    questState.BalanceTarget =
        FarmInfoProvider().GetTimeWarpMoney(VQ::TimeDelta::FromSec(GetQuestTime(questInfo)), field, level, false);
    questState.FieldIndex = field;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }

 private:
  // Those that the truck reaches and no such quest is about, neither an active one nor one of the group that opened the
  // last field.
  std::vector<int> GetAvailableFields() const {
    std::vector<int> fields = GetOpenFields();
    std::vector<GlobalQuestIndex> others = GetActiveQuests();
    // This needs the number of open fields, so it comes before any are erased. With four open
    // fields the index is 3. With none it would be -1, but the loop below then doesn't run, as the
    // list is empty.
    QuestGroupIndex group{QuestGroup::Field, static_cast<int>(fields.size()) - 1};
    std::erase_if(fields, [this](int field) { return !IsReachedByTruck(field); });
    for (int quest = 0; !fields.empty() && quest < FarmInfoProvider().GetQuestsNum(group); ++quest)
      others.push_back({group, quest});
    for (const GlobalQuestIndex& index : others) {
      std::shared_ptr<FarmQuestState> quest = FarmInfoProvider().GetQuestState(index);
      // The type in the state counts, so a quest that was replaced by one of another type no
      // longer holds its field.
      if (quest->QuestType == Type) std::erase(fields, quest->FieldIndex);
    }
    return fields;
  }
  // The truck turns back once it is full, so what grows on the way there during a round has to leave it some room.
  bool IsReachedByTruck(int field) const {
    const auto& info = FarmInfoProvider();
    const int level = info.GetCurTruckUpgradeLevel(true);
    // There and back, with the moving time taken once per field and fields numbered from 0. For
    // field 2, a moving time of 3 s and a loading time of 4 s it is 2 * 3 * 3 + 2 * 4 = 26 s.
    const auto round = VQ::TimeDelta::FromSec(2 * info.GetTruckMovingTime(level) * static_cast<float>(field + 1) +
                                              2 * info.GetTruckLoadingTime(level));
    SoftCurrency before;
    for (int each = 0; each < field; ++each)
      before += info.GetFieldIncome(round, each, info.GetCurFieldUpgradeLevel(each, true), false);
    // The sum covers just the fields in front of this one, so for field 0 it is empty. If they
    // fill the truck exactly, no room is left and the field doesn't qualify.
    return before < info.GetCurTruckStorageSize(true) * info.GetRobotIncomeMult(info.GetTruckRobotName());
  }
};

class CollectSoftFromFieldQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    // An index of -1 means that no field was found. The error is logged and nothing is subscribed,
    // so collecting brings such a quest no progress.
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

// The flags have to agree with what the processors write: SpendHard leaves CountsMoney out because
// its goal is in Target, while the others put theirs in BalanceTarget.
constexpr FarmQuestKind Kinds[] = {
    {.Type = QuestType::CollectSoft,
     .MakeProcessor = Processor<MoneyQuestProcessor>,
     .MakeWatcher = Watcher<CollectSoftQuestWatcher>,
     .CountsMoney = true},
    {.Type = QuestType::SpendSoft,
     .MakeProcessor = Processor<MoneyQuestProcessor>,
     .MakeWatcher = Watcher<SpendSoftQuestWatcher>,
     .CountsMoney = true},
    {.Type = QuestType::SpendHard,
     .MakeProcessor = Processor<SpendHardQuestProcessor>,
     .MakeWatcher = Watcher<SpendHardQuestWatcher>},
    {.Type = QuestType::CollectSoftFromField,
     .MakeProcessor = Processor<CollectSoftFromFieldQuestProcessor>,
     .MakeWatcher = Watcher<CollectSoftFromFieldQuestWatcher>,
     .CountsMoney = true,
     .NamesField = true},
};

}  // namespace

std::span<const FarmQuestKind> MoneyQuests() { return Kinds; }

}  // namespace Verdalis
