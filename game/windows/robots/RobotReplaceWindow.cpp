#include "game/windows/robots/RobotReplaceWindow.h"

#include "game/events/RobotEvents.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"

namespace Verdalis {

void RobotReplaceInfoBlock::Init(const std::string& robotName, const Machine& place) {
  NameText->SetText(robotName);
  Stats->RobotName = Description->RobotName = robotName;
  Stats->NewPlace = Description->NewPlace = place;
}

void RobotReplaceWindow::WhenOpened() {
  const auto& robots = Player<RobotsController>();
  const std::string current = Scope->FarmInfoProvider.GetCurFieldRobotName(FieldIndex, false);
  if (!robots.HasRobot(current) || !robots.HasRobot(RobotName)) return Withdraw();
  const Machine field{AreaType::Field, FieldIndex};
  CurrentRobot->Init(current, field);
  NewRobot->Init(RobotName, field);
  HireButton->Clicked.Add({this, &RobotReplaceWindow::Hire});
  SetHidingCallback([] { VQ::EventManager::Fire(Events::ReplaceWindowHided{}); });
}

void RobotReplaceWindow::Hire() {
  Farm().FarmManager.RobotsManager().TryAutomateField(RobotName, FieldIndex);
  Hide();
}

}  // namespace Verdalis
