#include "game/farm/FarmInfoProvider.h"
#include "game/quests/BaseFarmQuestProcessor.h"
#include "game/state/MetaController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using enum QuestReplaceReason;

// Money

// All that can be earned in the quest's time is to be collected, or to be spent together with what there is.
class MoneyQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    questState.BalanceTarget = Type == QuestType::SpendSoft ? GetBudget(questInfo) : GetProductivity(questInfo);
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
};

class SpendHardQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    constexpr int ToSpend = 10;
    if (FarmInfoProvider().CurHard() < ToSpend) return FormReplaceRequest(QuestType::FillerQuest, NotEnoughHard);
    questState.Target = ToSpend;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
  bool ProcessStaticQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    LogStaticProcessorNotFound();
    questState.QuestType = QuestType::CollectSoft;
    questState.BalanceTarget = 100;
    return true;
  }
};

class CollectSoftFromFieldQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    std::vector<int> fields = GetAvailableFields();
    if (fields.empty()) {
      VQ::Log::TraceError(VerdalisLogTag::QuestGenerator,
                          "Can't process CollectSoftFromField quest - no available fields");
      return FormReplaceRequest(QuestType::CollectSoft, NoAvailableFields);
    }
    int field = RandUtils::GetRandomItem(fields);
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
    QuestGroupIndex group{QuestGroup::Field, static_cast<int>(fields.size()) - 1};
    std::erase_if(fields, [this](int field) { return !IsReachedByTruck(field); });
    for (int quest = 0; !fields.empty() && quest < FarmInfoProvider().GetQuestsNum(group); ++quest)
      others.push_back({group, quest});
    for (const GlobalQuestIndex& index : others) {
      std::shared_ptr<FarmQuestState> quest = FarmInfoProvider().GetQuestState(index);
      if (quest->QuestType == Type) std::erase(fields, quest->FieldIndex);
    }
    return fields;
  }
  // The truck turns back once it is full, so what grows on the way there during a round has to leave it some room.
  bool IsReachedByTruck(int field) const {
    const auto& info = FarmInfoProvider();
    const int level = info.GetCurTruckUpgradeLevel(true);
    const auto round = VQ::TimeDelta::FromSec(2 * info.GetTruckMovingTime(level) * static_cast<float>(field + 1) +
                                              2 * info.GetTruckLoadingTime(level));
    SoftCurrency before;
    for (int each = 0; each < field; ++each)
      before += info.GetFieldIncome(round, each, info.GetCurFieldUpgradeLevel(each, true), false);
    return before < info.GetCurTruckStorageSize(true) * info.GetRobotIncomeMult(info.GetTruckRobotName());
  }
};

// Upgrades of fields

class UpgradeFieldQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    std::vector<int> fields = GetOpenFields();
    std::erase_if(fields, [this](int field) { return FarmInfoProvider().IsFieldMaxLevel(field); });
    if (fields.empty()) return FormReplaceRequest(QuestType::RegularQuest, NoAvailableFields);
    std::vector<std::shared_ptr<FarmQuestState>> recent = GetRecentQuests(Type);
    if (recent.size() > 1) return FormReplaceRequest(QuestType::RegularQuest, QuestReplaceReason::HasInHistoryQuest);
    if (!recent.empty()) std::erase(fields, recent.front()->FieldIndex);

    SoftCurrency budget = GetBudget(questInfo);
    while (!fields.empty()) {
      int field = RandUtils::GetRandomItem(fields);
      if (GetTarget(field, 1) < FarmInfoProvider().GetMaxFieldUpgradeLevel(field) && IsAffordable(field, 1, budget)) {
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
    return GetLevel(field) + steps < max && (GetTarget(field, steps) > max || IsAffordable(field, steps, budget));
  }
};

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
      total += FarmInfoProvider().GetCurFieldUpgradeLevel(field, true) + 1;
      int level = FarmInfoProvider().GetCurFieldUpgradeLevel(field, false);
      if (!FarmInfoProvider().IsCurFieldMaxLevelOrAbove(field, level + 1)) fields.push_back(At(field, level));
    }
    if (!Refresh(fields)) return FormReplaceRequest(QuestType::FillerQuest, AllFieldsAreMaxLevel);
    SoftCurrency budget = GetBudget(questInfo);
    SoftCurrency spent = fields.front().Price;
    if (IsTooExpensive(spent, budget)) {
      questState.Target = total / Step * Step + Step;
      return FormSuccessfulResult();
    }
    int added = 1;
    while (true) {
      fields.front() = At(fields.front().Index, fields.front().Level + Step);
      if (!Refresh(fields)) return FormReplaceRequest(QuestType::FillerQuest, AllFieldsAreMaxLevel);
      spent += fields.front().Price;
      if (IsTooExpensive(spent, budget)) break;
      added += Step;
    }
    questState.Target = added > Step ? (total + added) / Step * Step : total + added;
    return FormSuccessfulResult();
  }
  void Validate(FarmQuestState& questState) const override {
    int total = 0;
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

  FieldLevel At(int field, int level) const {
    return {field, level, FarmInfoProvider().GetFieldUpgradePrice(field, level - 1, level)};
  }
  // Puts the cheapest one first; false when none can take another step.
  bool Refresh(std::vector<FieldLevel>& fields) const {
    std::erase_if(fields, [this](const FieldLevel& field) {
      return FarmInfoProvider().IsCurFieldMaxLevelOrAbove(field.Index, field.Level + Step + 1);
    });
    std::ranges::stable_sort(fields, std::less(), &FieldLevel::Price);
    return !fields.empty();
  }
};

// Truck and conveyors

class UpgradeMachineQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState&) override {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::QuestGenerator, "Dynamic generator for {0} not found.", Type);
    return FormReplaceRequest(QuestType::SoftQuest, NoDynamicQuest);
  }
  void Validate(FarmQuestState& questState) const override {
    Limit(questState, &FarmQuestState::Target,
          Type == QuestType::UpgradeTruck ? FarmInfoProvider().GetMaxTruckUpgradeLevel()
                                          : FarmInfoProvider().GetMaxConveyorUpgradeLevel());
  }
};

// An upgrade of the truck or of the conveyors.
class StorageQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    questState.QuestType = ChooseMachine();
    const FarmDefsQuestGeneratorInfo& params = FarmInfoProvider().GetFarmQuestGeneratorInfo();
    SoftCurrency budget = GetBudget(questInfo) * params.M;
    bool isTruck = questState.QuestType == QuestType::UpgradeTruck;
    int target = isTruck ? FarmInfoProvider().GetTruckUpgradePrice(UpgradeSwitchState::MAX, budget).Level
                         : FarmInfoProvider().GetConveyorsUpgradePrice(UpgradeSwitchState::MAX, budget).Level;
    int level = isTruck ? FarmInfoProvider().GetCurTruckUpgradeLevel(false)
                        : FarmInfoProvider().GetCurConveyorsUpgradeLevel(false);
    if (target == level + 1) return FormReplaceRequest(QuestType::RegularQuest, HaveEnoughSoftToComplete);
    questState.Target = target + 1;
    return FormSuccessfulResult();
  }
  bool ProcessStaticQuest(const FarmQuestInfo&, FarmQuestState&) override {
    VQ::Log::TraceError(
        VerdalisLogTag::Gameplay,
        "Can't process storage quest as static quest. This is only dynamic quest. Fallback to dynamic quest");
    return false;
  }

 private:
  // The one that moves more, if it is much more.
  QuestType ChooseMachine() const {
    auto time = VQ::TimeDelta::FromSec(100);
    SoftCurrency truck = FarmInfoProvider().GetTruckTimeWarpMoney(time, 1, true);
    SoftCurrency conveyors = FarmInfoProvider().GetConveyorsTimeWarpMoney(time, 1);
    float ratio = SoftCurrency::DivideFloat(SoftCurrency::Max(truck, conveyors), SoftCurrency::Min(truck, conveyors));
    if (ratio > FarmInfoProvider().GetFarmQuestGeneratorInfo().N)
      return conveyors < truck ? QuestType::UpgradeTruck : QuestType::UpgradeConveyor;
    return RandUtils::GetRandomItem(std::vector{QuestType::UpgradeTruck, QuestType::UpgradeConveyor});
  }
};

// Robots at work

class HireManagerQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    std::vector<int> fields = GetOpenFields();
    auto free =
        std::ranges::find_if_not(fields, [this](int field) { return FarmInfoProvider().IsFieldAutomated(field); });
    questState.FieldIndex = free == fields.end() ? 0 : *free;
    questState.Target = 1;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
};

class AutomateAllOpenedFieldsQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    int fields = FarmInfoProvider().GetOpenFieldsNum();
    if (fields == 0) return FormReplaceRequest(QuestType::FillerQuest, NoAutomatedFields);
    if (fields == 1) return FormReplaceRequest(QuestType::HireManager, OnlyOneAutomatedField);
    questState.Target = fields;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
  void Validate(FarmQuestState& questState) const override {
    Limit(questState, &FarmQuestState::Target, FarmInfoProvider().GetFieldsNum());
  }
};

// So many levels over all robots as two thirds of the meta currency pay, the lowest robot first.
class UpgradeRobotQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    const Verdalis::RobotInfoProvider& robotInfo = FarmInfoProvider().RobotInfoProvider;
    std::vector<int> levels;
    for (const auto& robot : robotInfo.AllStates()) levels.push_back(robotInfo.GetRobotLevel(robot->Name));
    if (levels.empty()) return FormReplaceRequest(QuestType::FillerQuest, NoActiveRobots);
    std::ranges::sort(levels);

    SoftCurrency budget = FarmInfoProvider().CurMeta() * 0.6666667F;
    int total = 0;
    for (int level : levels) {
      int added = robotInfo.GetPossibleRobotLevelFromAllMeta(level, budget);
      if (added == 0) break;
      budget -= FarmInfoProvider().GetNeededMetaToRobotLevel(level, level + added);
      total += added;
      if (!FarmInfoProvider().IsRobotLevelMaxed(level + added)) break;
    }
    if (total == 0) return FormReplaceRequest(QuestType::FillerQuest, AllRobotsMaxLevelOrNotEnoughHardToUpgrade);
    questState.Target = total;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
};

// A field is to get a robot one level above the best one, if the player can pay for it.
class SetRobotOnFieldWithLevelQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    const Verdalis::RobotInfoProvider& robotInfo = FarmInfoProvider().RobotInfoProvider;
    Robots robots = robotInfo.AllStates();
    if (robots.empty()) return FormReplaceRequest(QuestType::FillerQuest, NoActiveRobots);
    int best = 0;
    for (const auto& robot : robots) best = std::max(best, robotInfo.GetRobotLevel(robot->Name));

    std::vector<int> fields = GetOpenFields();
    std::erase_if(fields, [this](int field) {
      return FarmInfoProvider().IsFieldAutomated(field) &&
             FarmInfoProvider().IsRobotLevelMaxed(FarmInfoProvider().GetCurFieldRobotName(field, true));
    });
    int level = robotInfo.RobotMaxLevel();
    if (FarmInfoProvider().IsRobotLevelMaxed(best)) {
      if (fields.empty()) return FormReplaceRequest(QuestType::FillerQuest, NoAvailableFields);
    } else {
      level = best + 1;
      SoftCurrency meta = FarmInfoProvider().CurMeta();
      for (const auto& building : MetaController().PlacedObjectStates()) meta += building->Storage;
      if (meta < FarmInfoProvider().GetNeededMetaToRobotLevel(level))
        return FormReplaceRequest(QuestType::FillerQuest, HaveEnoughSoftToComplete);
    }
    Set(questState, RandUtils::GetRandomItem(fields), level);
    return FormSuccessfulResult();
  }
  bool ProcessStaticQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    Set(questState, FarmInfoProvider().GetFieldIndex(questInfo.FieldType), questInfo.Target);
    return true;
  }
  void Validate(FarmQuestState& questState) const override {
    Limit(questState, &FarmQuestState::RobotLevel, FarmInfoProvider().RobotInfoProvider.RobotMaxLevel());
  }

 private:
  void Set(FarmQuestState& questState, int field, int robotLevel) const {
    questState.FieldIndex = field;
    questState.Target = 1;
    questState.RobotLevel = robotLevel;
    questState.QuestType = Type;
  }
};

// What a type that only says what kind of quest is wanted can become.
struct Selection {
  QuestType Type;
  std::vector<QuestType> Choices;
  QuestType WhenNoneIsLeft;
};

const Selection& SelectionOf(QuestType type) {
  using enum QuestType;
  static const Selection all[] = {
      {SoftQuest, {CollectSoft, SpendSoft}, CollectSoft},
      {RegularQuest, {UpgradeField, UpgradeAnyField, StorageQuest}, FillerQuest},
      {FillerQuest, {CollectSoftFromField}, CollectSoft},
      {InstantQuest, {UpgradeRobot, HireManager}, FillerQuest},
  };
  return *std::ranges::find(all, type, &Selection::Type);
}

// Draws what the player didn't have lately. A type that was handed out and didn't suit the farm isn't tried again for
// the same quest, so that the search ends.
class SelectorQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  void ResetState() override { _handedOut.clear(); }
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState&) override {
    const Selection& selection = SelectionOf(Type);
    std::vector<QuestType> choices = selection.Choices;
    std::erase_if(choices, [this](QuestType type) { return std::ranges::count(_handedOut, type) || WasRecent(type); });
    _handedOut.push_back(RandUtils::GetRandomItem(choices, selection.WhenNoneIsLeft));
    return FormReplaceRequest(_handedOut.back(), Randomizer);
  }
  bool ProcessStaticQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    if (Type == QuestType::SoftQuest) {
      VQ::Log::TraceError(
          VerdalisLogTag::Gameplay,
          "Can't process soft  quest as static quest. This is only dynamic quest. Fallback to dynamic quest");
      return false;
    }
    LogStaticProcessorNotFound();
    questState.QuestType = QuestType::CollectSoft;
    if (Type == QuestType::RegularQuest)
      questState.Target = 1;
    else
      questState.BalanceProgress = 100;
    return true;
  }

 private:
  bool WasRecent(QuestType type) const {
    if (Type == QuestType::SoftQuest) return false;
    if (type != QuestType::StorageQuest) return HasInHistoryQuest(type);
    return HasInHistoryQuest(QuestType::UpgradeTruck) && HasInHistoryQuest(QuestType::UpgradeConveyor);
  }

  std::vector<QuestType> _handedOut;
};

template <class Processor>
std::unique_ptr<BaseFarmQuestProcessor> Make(QuestType type, const BaseQuestParams& params) {
  return std::make_unique<Processor>(type, params);
}

constexpr std::pair<QuestType, std::unique_ptr<BaseFarmQuestProcessor> (*)(QuestType, const BaseQuestParams&)>
    Makers[] = {
        {QuestType::CollectSoft, Make<MoneyQuestProcessor>},
        {QuestType::SpendSoft, Make<MoneyQuestProcessor>},
        {QuestType::SpendHard, Make<SpendHardQuestProcessor>},
        {QuestType::CollectSoftFromField, Make<CollectSoftFromFieldQuestProcessor>},
        {QuestType::UpgradeField, Make<UpgradeFieldQuestProcessor>},
        {QuestType::UpgradeAnyField, Make<UpgradeAnyFieldQuestProcessor>},
        {QuestType::UpgradeTruck, Make<UpgradeMachineQuestProcessor>},
        {QuestType::UpgradeConveyor, Make<UpgradeMachineQuestProcessor>},
        {QuestType::StorageQuest, Make<StorageQuestProcessor>},
        {QuestType::HireManager, Make<HireManagerQuestProcessor>},
        {QuestType::AutomateAllOpenedFields, Make<AutomateAllOpenedFieldsQuestProcessor>},
        {QuestType::UpgradeRobot, Make<UpgradeRobotQuestProcessor>},
        {QuestType::SetRobotOnFieldWithLevel, Make<SetRobotOnFieldWithLevelQuestProcessor>},
        {QuestType::SoftQuest, Make<SelectorQuestProcessor>},
        {QuestType::RegularQuest, Make<SelectorQuestProcessor>},
        {QuestType::FillerQuest, Make<SelectorQuestProcessor>},
        {QuestType::InstantQuest, Make<SelectorQuestProcessor>},
};

}  // namespace

std::vector<std::unique_ptr<BaseFarmQuestProcessor>> MakeFarmQuestProcessors(const BaseQuestParams& params) {
  std::vector<std::unique_ptr<BaseFarmQuestProcessor>> all;
  for (const auto& [type, make] : Makers) all.push_back(make(type, params));
  return all;
}

}  // namespace Verdalis
