#include "game/windows/RobotReplaceWindow.h"

#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void RobotReplaceWindow::WhenOpened() {
  const auto& farm = static_cast<FarmScope&>(*Scope);
  const auto show = [&](const std::string& name, engine::FigureGraphic& figure, engine::Label& text) {
    const auto robot = Player<RobotsController>().GetRobotState(name);
    if (!robot) return false;
    Dress(figure, *robot);
    text.SetText(
        engine::Format("{0}\n{1}\n{2} x{3}\n{4} x{5}", name, TransFormat("Common.LevelTitle", robot->Level),
                       Trans("Gameplay.RobotReplaceWindow.Income"),
                       engine::RoundTo(static_cast<double>(farm.FarmInfoProvider.GetRobotIncomeMult(name)), 1),
                       Trans("Gameplay.RobotReplaceWindow.Speed"),
                       engine::RoundTo(static_cast<double>(farm.FarmInfoProvider.GetRobotSpeedMult(name)), 1)));
    return true;
  };
  const bool isOldThere = show(farm.FarmInfoProvider.GetCurFieldRobotName(FieldIndex, false), *OldRobot, *OldText);
  if (!show(RobotName, *NewRobot, *NewText) || !isOldThere) Withdraw();
  HireButton->Clicked.Add({this, &RobotReplaceWindow::Hire});
}

void RobotReplaceWindow::Hire() {
  Hide();
  static_cast<FarmScope&>(*Scope).FarmManager.RobotsManager().TryAutomateField(RobotName, FieldIndex);
}

}  // namespace Verdalis
