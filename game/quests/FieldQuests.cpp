/*
 * Defines the quests about upgrading and buying fields: how their targets are found and how their
 * progress is followed. The two upgrade processors weigh upgrade prices against the quest's budget
 * and either fill in the state or ask for another quest type. Progress is mostly read afresh from
 * the farm when an event arrives, while the quest about any field adds up level differences
 * itself. The table at the end ties types, processors, watchers and flags together, and it is what
 * the rest of the game gets to see.
 */
#include "game/events/FarmEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/quests/FarmQuestKinds.h"
#include "game/quests/StateQuestWatcher.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using enum QuestReplaceReason;
using namespace Events;

// Picks one open field at random and asks for the highest level in steps of five that the budget
// pays for. The state is written once a field has been found, so a replaced quest leaves it
// untouched.
class UpgradeFieldQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    std::vector<int> fields = GetOpenFields();
    std::erase_if(fields, [this](int field) { return FarmInfoProvider().IsFieldMaxLevel(field); });
    if (fields.empty()) return FormReplaceRequest(QuestType::RegularQuest, NoAvailableFields);
    std::vector<std::shared_ptr<FarmQuestState>> recent = GetRecentQuests(Type);
    // One recent quest of this type just rules out its field, two or more rule out the type. The
    // reason is written with its enum because the base class has a method of the same name, which
    // would be found first.
    if (recent.size() > 1) return FormReplaceRequest(QuestType::RegularQuest, QuestReplaceReason::HasInHistoryQuest);
    if (!recent.empty()) std::erase(fields, recent.front()->FieldIndex);

    SoftCurrency budget = GetBudget(questInfo);
    // A pass either returns or removes the field it tried, so the loop ends after at most one pass
    // per field.
    while (!fields.empty()) {
      int field = RandUtils::GetRandomItem(fields);
      // The first target has to lie below the maximum, not on it. From level 12 it is 5 * (2 + 1 +
      // 1) = 20, and from level 15 it is 25.
      if (GetTarget(field, 1) < FarmInfoProvider().GetMaxFieldUpgradeLevel(field) && IsAffordable(field, 1, budget)) {
        // Steps are added while the whole way from the present level to the new target fits the
        // budget. From level 12 three steps mean level 30.
        int steps = 1;
        while (CanGoOn(field, steps + 1, budget)) ++steps;
        questState.Target = GetTarget(field, steps);
        questState.FieldIndex = field;
        questState.QuestType = Type;
        return FormSuccessfulResult();
      }
      std::erase(fields, field);
    }
    return FormReplaceRequest(QuestType::RegularQuest, NoAvailableFields);
  }
  void Validate(FarmQuestState& questState) const override {
    // Needs the field chosen during processing, since the maximum is asked for that field.
    Limit(questState, &FarmQuestState::Target, FarmInfoProvider().GetMaxFieldUpgradeLevel(questState.FieldIndex));
  }

 private:
  int GetLevel(int field) const { return FarmInfoProvider().GetCurFieldUpgradeLevel(field, true); }
  // In steps of five, from the second multiple above the level on.
  int GetTarget(int field, int steps) const { return 5 * (GetLevel(field) / 5 + steps + 1); }
  bool IsAffordable(int field, int steps, const SoftCurrency& budget) const {
    return !IsTooExpensive(FarmInfoProvider().GetFieldUpgradePrice(field, GetLevel(field), GetTarget(field, steps)),
                           budget);
  }
  // Levels beyond the last one have no price and count as affordable; the target is limited afterwards.
  bool CanGoOn(int field, int steps, const SoftCurrency& budget) const {
    int max = FarmInfoProvider().GetMaxFieldUpgradeLevel(field);
    // The first test is what ends the counting once targets beyond the maximum count as
    // affordable. At level 12 with a maximum of 33 the steps can run up to 20, a target of 115,
    // which Validate then has to limit.
    return GetLevel(field) + steps < max && (GetTarget(field, steps) > max || IsAffordable(field, steps, budget));
  }
};

// A closed field reads 0 and an open one at level 0 reads 1, so opening the field is progress as
// well.
std::optional<int> ReadLevel(FarmInfoProvider& farm, const FarmQuestState& quest) {
  return farm.IsFieldOpen(quest.FieldIndex) ? farm.GetCurFieldUpgradeLevel(quest.FieldIndex, false) + 1 : 0;
}

// All levels of all fields together. The quest asks for as many as the budget pays when the cheapest field is always
// upgraded next, five levels at a time.
class UpgradeAnyFieldQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    if (FarmInfoProvider().GetOpenFieldsNum() == 1)
      return FormReplaceRequest(QuestType::RegularQuest, NoAvailableFields);
    if (HasInHistoryQuest(Type))
      return FormReplaceRequest(QuestType::RegularQuest, QuestReplaceReason::HasInHistoryQuest);
    questState.QuestType = Type;

    int total = 0;
    std::vector<FieldLevel> fields;
    for (int field : GetOpenFields()) {
      // The total takes in fields that can't grow any more, because the target is about the sum of
      // levels. The list below holds just those that can still be upgraded.
      total += FarmInfoProvider().GetCurFieldUpgradeLevel(field, true) + 1;
      int level = FarmInfoProvider().GetCurFieldUpgradeLevel(field, false);
      if (!FarmInfoProvider().IsCurFieldMaxLevelOrAbove(field, level + 1)) fields.push_back(At(field, level));
    }
    if (!Refresh(fields)) return FormReplaceRequest(QuestType::FillerQuest, AllFieldsAreMaxLevel);
    SoftCurrency budget = GetBudget(questInfo);
    SoftCurrency spent = fields.front().Price;
    // Not even the cheapest level is affordable, so the target is the next multiple of five above
    // the total: 23 gives 25, and 20 gives 25 too.
    if (IsTooExpensive(spent, budget)) {
      questState.Target = total / Step * Step + Step;
      return FormSuccessfulResult();
    }
    // The level just paid for counts as one, so added runs 1, 6, 11 and so on.
    int added = 1;
    while (true) {
      // The cheapest field moves up and gets a new price, and Refresh sorts again before the next
      // price is read from the front.
      fields.front() = At(fields.front().Index, fields.front().Level + Step);
      // The budget outlasted the fields: none has room for another step.
      if (!Refresh(fields)) return FormReplaceRequest(QuestType::FillerQuest, AllFieldsAreMaxLevel);
      spent += fields.front().Price;
      if (IsTooExpensive(spent, budget)) break;
      added += Step;
    }
    // With a total of 23 and 11 added, 34 is rounded down to 30. Rounding takes off 4 at most and
    // is left out when added is 1, so the target stays above the total.
    questState.Target = added > Step ? (total + added) / Step * Step : total + added;
    return FormSuccessfulResult();
  }
  void Validate(FarmQuestState& questState) const override {
    int total = 0;
    // Closed fields add nothing to the limit, so it grows when another field is opened.
    for (int field : GetOpenFields()) total += FarmInfoProvider().GetMaxFieldUpgradeLevel(field);
    Limit(questState, &FarmQuestState::Target, total);
  }

 private:
  static constexpr int Step = 5;
  struct FieldLevel {
    int Index = 0;
    int Level = 0;
    SoftCurrency Price;  // of that level
  };

  // Level and price are made together, so an entry can't carry the price of another level.
  FieldLevel At(int field, int level) const {
    return {field, level, FarmInfoProvider().GetFieldUpgradePrice(field, level - 1, level)};
  }
  // Puts the cheapest one first; false when none can take another step.
  bool Refresh(std::vector<FieldLevel>& fields) const {
    // Fields without room are removed before sorting, so the front entry can be raised by a full
    // step. Callers must not touch the front when this returns false.
    std::erase_if(fields, [this](const FieldLevel& field) {
      return FarmInfoProvider().IsCurFieldMaxLevelOrAbove(field.Index, field.Level + Step + 1);
    });
    // A stable sort keeps fields of equal price in their former order, so equal farms give equal
    // targets.
    std::ranges::stable_sort(fields, std::less(), &FieldLevel::Price);
    return !fields.empty();
  }
};

// Events carry the new level and not the gain, so the last known level of each field is kept to
// work out the difference.
class UpgradeAnyFieldQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override {
    int total = 0;
    for (int field = 0; field < FarmInfoProvider().GetFieldsNum(); ++field) {
      bool isOpen = FarmInfoProvider().IsFieldOpen(field);
      // Closed fields get an entry as well, because the list is indexed by field number.
      _levels.push_back(isOpen ? FarmInfoProvider().GetCurFieldUpgradeLevel(field, false) : 0);
      if (isOpen) total += _levels.back() + 1;
    }
    Listen(&UpgradeAnyFieldQuestWatcher::OnFieldUpgraded);
    SetProgress(total);
  }
  void OnFieldUpgraded(const FieldUpgraded& event) {
    // Events from another farm level would be booked on the wrong fields.
    if (event.LevelId != FarmInfoProvider().LevelId()) return;
    // The index is checked before it is cast to an unsigned type. A field known at level 4 that is
    // now at 9 adds 5, and 9 is stored for the next event.
    if (event.FieldIndex >= 0 && event.FieldIndex < static_cast<int>(_levels.size()))
      AddProgress(event.FieldUpgradeLevel -
                  std::exchange(_levels[static_cast<size_t>(event.FieldIndex)], event.FieldUpgradeLevel));
    else
      VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Invalid field index: {0}", event.FieldIndex);
  }

  std::vector<int> _levels;  // by field
};

std::optional<int> ReadIsOpen(FarmInfoProvider& farm, const FarmQuestState& quest) {
  return ReachedWhen(farm.IsFieldOpen(quest.FieldIndex), quest);
}

std::optional<int> ReadOpenFields(FarmInfoProvider& farm, const FarmQuestState&) { return farm.GetOpenFieldsNum(); }

// CostsSoft decides in FarmQuestsProcessor whether the remaining money is shared out anew after a
// quest. The quest about one field also listens to FieldOpened, since opening moves ReadLevel up
// from 0. The two buying quests name no processor.
constexpr FarmQuestKind Kinds[] = {
    {.Type = QuestType::UpgradeField,
     .MakeProcessor = Processor<UpgradeFieldQuestProcessor>,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadLevel, {}, FieldUpgraded, FieldOpened>>,
     .CostsSoft = true,
     .NamesField = true,
     .Upgrades = RobotInstalledPlaceType::Field},
    {.Type = QuestType::UpgradeAnyField,
     .MakeProcessor = Processor<UpgradeAnyFieldQuestProcessor>,
     .MakeWatcher = Watcher<UpgradeAnyFieldQuestWatcher>,
     .CostsSoft = true,
     .Upgrades = RobotInstalledPlaceType::Field},
    {.Type = QuestType::BuyField,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadIsOpen, {}, FieldOpened>>,
     .HappensOnce = true},
    {.Type = QuestType::BuyFields,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadOpenFields, {.IsAboutAllFields = true}, FieldOpened>>},
};

}  // namespace

// The span points into a constant with static lifetime, so callers may keep it.
std::span<const FarmQuestKind> FieldQuests() { return Kinds; }

}  // namespace Verdalis
