/*
 * Sets up and follows the farm quests about robots: placing them on fields and raising their
 * levels. Processors choose a field, a count or a robot level from what the farm has and the
 * player can pay, or ask for another quest type where that makes no sense. Three of the four types
 * are watched through small Read functions, which look up the present state of the farm when one
 * of the listed events comes. UpgradeRobot counts events instead, as its target is a number of
 * levels gained.
 */
#include "game/events/RobotEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/quests/FarmQuestKinds.h"
#include "game/quests/StateQuestWatcher.h"
#include "game/state/MetaController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using enum QuestReplaceReason;
using namespace Events;

class HireManagerQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    std::vector<int> fields = GetOpenFields();
    // The first open field without a robot is taken. If there is none, the quest names field 0.
    auto free =
        std::ranges::find_if_not(fields, [this](int field) { return FarmInfoProvider().IsFieldAutomated(field); });
    questState.FieldIndex = free == fields.end() ? 0 : *free;
    questState.Target = 1;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
};

std::optional<int> ReadIsAutomated(FarmInfoProvider& farm, const FarmQuestState& quest) {
  return ReachedWhen(farm.IsFieldAutomated(quest.FieldIndex), quest);
}

class AutomateAllOpenedFieldsQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState& questState) override {
    int fields = FarmInfoProvider().GetOpenFieldsNum();
    if (fields == 0) return FormReplaceRequest(QuestType::FillerQuest, NoAutomatedFields);
    // With a single field, automating all of them is the same as hiring one manager, so the
    // simpler quest takes over. From two fields on, the number open at this moment becomes the
    // target.
    if (fields == 1) return FormReplaceRequest(QuestType::HireManager, OnlyOneAutomatedField);
    questState.Target = fields;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
  void Validate(FarmQuestState& questState) const override {
    // The bound handed over is the number of all the level's fields, not of those open now.
    Limit(questState, &FarmQuestState::Target, FarmInfoProvider().GetFieldsNum());
  }
};

std::optional<int> ReadAutomatedFields(FarmInfoProvider& farm, const FarmQuestState&) {
  int automated = 0;
  // Counted afresh over the open fields, each automated one adding 1, so the result also falls
  // when a robot is taken away.
  for (int field = 0; field < farm.GetOpenFieldsNum(); ++field) automated += farm.IsFieldAutomated(field);
  return automated;
}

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

    // Of 900 meta currency, 600 are planned for.
    SoftCurrency budget = FarmInfoProvider().CurMeta() * 0.6666667F;
    int total = 0;
    for (int level : levels) {
      int added = robotInfo.GetPossibleRobotLevelFromAllMeta(level, budget);
      // Zero can mean that the money is used up or that this robot is at its highest level. In the
      // second case the sorting tells that the robots behind it are there too. With levels 9 and
      // 10, a maximum of 10 and enough money, the first adds 1, the second 0, and the target is 1.
      if (added == 0) break;
      // The price of the planned levels has to leave the budget, or the next robot would be
      // reckoned with the same money again.
      budget -= FarmInfoProvider().GetNeededMetaToRobotLevel(level, level + added);
      total += added;
      // The next robot gets its turn just when this one has reached the top. Otherwise the money
      // has run out on this one.
      if (!FarmInfoProvider().IsRobotLevelMaxed(level + added)) break;
    }
    if (total == 0) return FormReplaceRequest(QuestType::FillerQuest, AllRobotsMaxLevelOrNotEnoughHardToUpgrade);
    questState.Target = total;
    questState.QuestType = Type;
    return FormSuccessfulResult();
  }
};

class UpgradeRobotQuestWatcher final : public BaseFarmQuestWatcher {
  void InitInternal() override { Listen(&UpgradeRobotQuestWatcher::OnRobotUpgraded); }
  // Levels count, not upgrades, and it doesn't matter which robot gets them: one event that adds 3
  // levels brings 3. Levels from before the quest don't count.
  void OnRobotUpgraded(const RobotLevelUpgraded& event) { AddProgress(event.LevelsAdded); }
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
    // A field whose robot is at the highest level can't get a better one. Fields without a robot
    // stay in the list.
    std::erase_if(fields, [this](int field) {
      return FarmInfoProvider().IsFieldAutomated(field) &&
             FarmInfoProvider().IsRobotLevelMaxed(FarmInfoProvider().GetCurFieldRobotName(field, true));
    });
    int level = robotInfo.RobotMaxLevel();
    // Nothing lies above the maximum, so then the quest asks for a robot of that very level on one
    // of the fields left, and no price is checked.
    if (FarmInfoProvider().IsRobotLevelMaxed(best)) {
      if (fields.empty()) return FormReplaceRequest(QuestType::FillerQuest, NoAvailableFields);
    } else {
      // With robots of levels 3 and 5 the quest asks for level 6.
      level = best + 1;
      SoftCurrency meta = FarmInfoProvider().CurMeta();
      // Currency that still lies in the buildings on the map counts as well: 300 in hand and 250
      // in storage are enough for a price of 500.
      for (const auto& building : MetaController().PlacedObjectStates()) meta += building->Storage;
      if (meta < FarmInfoProvider().GetNeededMetaToRobotLevel(level))
        return FormReplaceRequest(QuestType::FillerQuest, HaveEnoughSoftToComplete);
    }
    Set(questState, RandUtils::GetRandomItem(fields), level);
    return FormSuccessfulResult();
  }
  bool ProcessStaticQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    // In the config of this quest Target holds the robot's level. In the state that goes to
    // RobotLevel, while Target becomes 1, as there is one thing to be done.
    Set(questState, FarmInfoProvider().GetFieldIndex(questInfo.FieldType), questInfo.Target);
    return true;
  }
  void Validate(FarmQuestState& questState) const override {
    // The level is what can be out of range here, since Target is 1 in both ways of making the
    // quest.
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

std::optional<int> ReadHasRobotOfLevel(FarmInfoProvider& farm, const FarmQuestState& quest) {
  std::string robot = farm.GetCurFieldRobotName(quest.FieldIndex, false);
  // A field without a robot gives an empty name, which is ruled out before the level is asked for.
  // The level has to match exactly.
  return ReachedWhen(!robot.empty() && farm.GetRobotLevel(robot) == quest.RobotLevel, quest);
}

// The events listed for a watcher have to cover what can change its Read function's answer. The
// count of automated fields also listens for removed robots because it can fall, and the robot of
// a given level also for upgrades because one that stands on the field already can grow into it.
constexpr FarmQuestKind Kinds[] = {
    {.Type = QuestType::HireManager,
     .MakeProcessor = Processor<HireManagerQuestProcessor>,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadIsAutomated, {}, RobotPlacedOnField>>,
     .HappensOnce = true,
     .CostsSoft = true,
     .NamesField = true,
     .WantsRobots = true},
    {.Type = QuestType::AutomateAllOpenedFields,
     .MakeProcessor = Processor<AutomateAllOpenedFieldsQuestProcessor>,
     .MakeWatcher = Watcher<
         StateQuestWatcher<ReadAutomatedFields, {.IsAboutAllFields = true}, RobotPlacedOnField, RobotRemovedFromField>>,
     .CostsSoft = true,
     .WantsRobots = true},
    {.Type = QuestType::UpgradeRobot,
     .MakeProcessor = Processor<UpgradeRobotQuestProcessor>,
     .MakeWatcher = Watcher<UpgradeRobotQuestWatcher>},
    {.Type = QuestType::SetRobotOnFieldWithLevel,
     .MakeProcessor = Processor<SetRobotOnFieldWithLevelQuestProcessor>,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadHasRobotOfLevel, {}, RobotPlacedOnField, RobotLevelUpgraded>>,
     .NamesField = true,
     .WantsRobots = true},
};

}  // namespace

std::span<const FarmQuestKind> RobotQuests() { return Kinds; }

}  // namespace Verdalis
