/*
 * Defines the quests about upgrading the truck and the conveyors. A storage quest is a request for
 * either of them: its processor compares what the two machines move, writes the chosen type into
 * the state and sets a target from the budget. From then on the quest goes by the chosen type,
 * whose own entry in the table supplies validation and watcher. Levels in targets and progress are
 * counted from one, while the farm's own are one lower.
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

// Serves both machines. Its type leads to the place in the table, and the place to the maximum
// level; the rest is left to the base class.
class UpgradeMachineQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  void Validate(FarmQuestState& questState) const override {
    Limit(questState, &FarmQuestState::Target,
          FarmInfoProvider().GetMaxUpgradeLevel({FarmQuestKind::Of(Type).Upgrades}));
  }
};

// Reads the type from the state, so it also works for a quest that began as a storage quest.
std::optional<int> ReadLevel(FarmInfoProvider& farm, const FarmQuestState& quest) {
  return farm.GetUpgradeLevel({FarmQuestKind::Of(quest.QuestType).Upgrades}, false) + 1;
}

// An upgrade of the truck or of the conveyors.
class StorageQuestProcessor final : public BaseFarmQuestProcessor {
 public:
  using BaseFarmQuestProcessor::BaseFarmQuestProcessor;
  QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) override {
    // The machine is settled first, because prices and levels below are asked for that machine.
    questState.QuestType = ChooseMachine();
    const FarmDefsQuestGeneratorInfo& params = FarmInfoProvider().GetFarmQuestGeneratorInfo();
    SoftCurrency budget = GetBudget(questInfo) * params.M;
    bool isTruck = questState.QuestType == QuestType::UpgradeTruck;
    int target = isTruck ? FarmInfoProvider().GetTruckUpgradePrice(UpgradeSwitchState::MAX, budget).Level
                         : FarmInfoProvider().GetConveyorsUpgradePrice(UpgradeSwitchState::MAX, budget).Level;
    int level = isTruck ? FarmInfoProvider().GetCurTruckUpgradeLevel(false)
                        : FarmInfoProvider().GetCurConveyorsUpgradeLevel(false);
    // A budget that leads just to the next level gives no quest here, and a regular one is asked
    // for instead.
    if (target == level + 1) return FormReplaceRequest(QuestType::RegularQuest, HaveEnoughSoftToComplete);
    // Brings the level to the same count as ReadLevel: level 7 on the farm becomes a target of 8.
    questState.Target = target + 1;
    return FormSuccessfulResult();
  }
  bool ProcessStaticQuest(const FarmQuestInfo&, FarmQuestState&) override {
    VQ::Log::TraceError(
        VerdalisLogTag::Gameplay,
        "Can't process storage quest as static quest. This is only dynamic quest. Fallback to dynamic quest");
    // Returning false makes FarmQuestsProcessor go on with the dynamic way for the same type.
    return false;
  }

 private:
  // The one that moves more, by far; by chance when both move about the same.
  QuestType ChooseMachine() const {
    auto time = VQ::TimeDelta::FromSec(100);
    SoftCurrency truck = FarmInfoProvider().GetTruckTimeWarpMoney(time, 1, true);
    SoftCurrency conveyors = FarmInfoProvider().GetConveyorsTimeWarpMoney(time, 1);
    // The larger amount is divided by the smaller one, so the ratio doesn't tell which machine
    // leads. With 300 and 100 it is 3, and if N is 2 the machine that moved 300 is taken.
    float ratio = SoftCurrency::DivideFloat(SoftCurrency::Max(truck, conveyors), SoftCurrency::Min(truck, conveyors));
    if (ratio > FarmInfoProvider().GetFarmQuestGeneratorInfo().N)
      return conveyors < truck ? QuestType::UpgradeTruck : QuestType::UpgradeConveyor;
    return RandUtils::GetRandomItem(std::vector{QuestType::UpgradeTruck, QuestType::UpgradeConveyor});
  }
};

// The storage quest has no watcher of its own, because its processor replaces the type with one of
// the two above.
constexpr FarmQuestKind Kinds[] = {
    {.Type = QuestType::UpgradeTruck,
     .MakeProcessor = Processor<UpgradeMachineQuestProcessor>,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadLevel, {}, TruckUpgraded>>,
     .CostsSoft = true,
     .Upgrades = RobotInstalledPlaceType::Truck},
    {.Type = QuestType::UpgradeConveyor,
     .MakeProcessor = Processor<UpgradeMachineQuestProcessor>,
     .MakeWatcher = Watcher<StateQuestWatcher<ReadLevel, {}, ConveyorsUpgraded>>,
     .CostsSoft = true,
     .Upgrades = RobotInstalledPlaceType::Conveyor},
    {.Type = QuestType::StorageQuest, .MakeProcessor = Processor<StorageQuestProcessor>},
};

}  // namespace

// The table has static lifetime, so the span stays valid.
std::span<const FarmQuestKind> MachineQuests() { return Kinds; }

}  // namespace Verdalis
