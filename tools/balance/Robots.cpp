// Where somebody's robots work, and how they get better.
#include "game/farm/RobotsManager.h"
#include "game/state/RobotsController.h"
#include "tools/balance/Somebody.h"

namespace Verdalis {
namespace {

using Place = RobotInstalledPlaceType;

RobotsController& Robots() { return Player<RobotsController>(); }

// Quests may want a robot that has to be taken from where it works.
void PlaceForQuest(Somebody& who, const FarmQuestState& quest) {
  const FarmInfoProvider& info = *who.Info;
  auto& places = who.Scene->RobotsManager();
  if (quest.QuestType == QuestType::HireManager && !Robots().AllStates().empty()) {
    places.TryAutomateField(Robots().AllStates().front()->Name, quest.FieldIndex);
    who.Busy(RobotSeconds);
  }
  if (quest.QuestType != QuestType::AutomateAllOpenedFields) return;
  for (int field = 0; field < info.GetOpenFieldsNum(); ++field) {
    const std::string robot = info.GetTruckRobotName().empty() ? info.GetConveyorRobotName() : info.GetTruckRobotName();
    if (!robot.empty() && !info.IsFieldAutomated(field)) places.TryAutomateField(robot, field);
  }
}

// The best ones go to the newest fields.
void PlaceOnFields(Somebody& who) {
  const FarmInfoProvider& info = *who.Info;
  const auto worth = [&](const std::shared_ptr<RobotState>& robot) {
    return info.RobotInfoProvider.GetRobotIncomeMult(robot->Name) *
           info.RobotInfoProvider.GetRobotSpeedMultiplier(robot->Name);
  };
  for (int field = info.GetOpenFieldsNum() - 1; field >= 0; --field) {
    const auto robots = info.GetAvailableToSelectRobots();
    if (info.IsFieldAutomated(field) || robots.empty()) continue;
    who.Scene->RobotsManager().TryAutomateField((*std::ranges::max_element(robots, std::less(), worth))->Name, field);
    who.Busy(RobotSeconds);
  }
}

// Who isn't kept for the fields to come helps there.
void PlaceAtMachines(Somebody& who) {
  const FarmInfoProvider& info = *who.Info;
  auto& places = who.Scene->RobotsManager();
  for (const Place machine : {Place::Truck, Place::Conveyor}) {
    const auto robots = info.GetAvailableToSelectRobots();
    if (std::ssize(robots) <= info.GetFieldsNum() - info.GetOpenFieldsNum()) return;
    if (!info.GetRobotNameForAreaType(machine).empty()) continue;
    if (machine == Place::Truck)
      places.TryAutomateTruck(robots.back()->Name);
    else
      places.TryAutomateConveyor(robots.back()->Name);
    who.Busy(RobotSeconds);
  }
}

void ChooseAbilities(Somebody& who, RobotState& robot) {
  while (std::ssize(robot.AbilityStates) < Robots().GetEstimatedAbilitiesCount(robot.Name)) {
    Robots().CreateAbilityStatesForSelection(3, robot);
    if (robot.AbilityStatesForSelection.empty()) return;
    if (!who.Scene->RobotsManager().TryTeach(robot.Name, robot.AbilityStatesForSelection.front())) return;
  }
}

}  // namespace

void PlaceRobots(Somebody& who) {
  bool isWanted = who.Who.PlacesRobots;
  for (const GlobalQuestIndex& index : who.Quests()) {
    const auto quest = who.Info->GetQuestState(index);
    isWanted |= quest->QuestType == QuestType::HireManager || quest->QuestType == QuestType::AutomateAllOpenedFields;
    if (!who.Info->IsQuestCompleted(index) && who.Info->GetAvailableToSelectRobots().empty())
      PlaceForQuest(who, *quest);
  }
  if (isWanted) PlaceOnFields(who);
  if (who.Who.PlacesRobots && who.Who.What != Buys::Fields) PlaceAtMachines(who);
}

// As many as the game lets him
void DismantleRobots(Somebody& who) {
  if (who.Info->IsFirstLevel()) return;  // robots can't be looked at there
  for (const auto& robot : Robots().AllStates()) who.Scene->RobotsManager().TryDismantle(robot->Name);
}

// The lowest one is the cheapest.
std::shared_ptr<RobotState> RobotToRaise(const Somebody& who) {
  if (!who.Info->RobotInfoProvider.IsRobotUpgradeUnlocked()) return nullptr;
  auto robots = Robots().AllStates();
  std::erase_if(robots, [](const auto& robot) { return Robots().IsMaxedLevel(robot->Name); });
  return robots.empty() ? nullptr : *std::ranges::min_element(robots, std::less(), &RobotState::Level);
}

int PriceToRaise(const RobotState& robot) { return Robots().GetUpgradeMetaPrice(robot.Name, 1); }

bool Raise(Somebody& who, RobotState& robot) {
  if (!who.Scene->RobotsManager().TryRaise(robot.Name, 1)) return false;
  who.Meet(engine::Format("robot of level {0}", robot.Level));
  ChooseAbilities(who, robot);
  return true;
}

void RaiseForQuest(Somebody& who) {
  for (const GlobalQuestIndex& index : who.Quests())
    while (who.Info->GetQuestState(index)->QuestType == QuestType::UpgradeRobot && !who.Info->IsQuestCompleted(index)) {
      const auto robot = RobotToRaise(who);
      if (!robot || !Raise(who, *robot)) return;
      who.Busy(RobotSeconds);
    }
}

}  // namespace Verdalis
