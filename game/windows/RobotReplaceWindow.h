#pragma once

#include "engine/controls/Performers.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Asks before a robot takes the place of another one on a field.
class RobotReplaceWindow final : public BaseWindow {
 public:
  std::string RobotName;
  int FieldIndex = 0;

  engine::Handle<engine::FigureGraphic> OldRobot, NewRobot;
  engine::Handle<engine::Label> OldText, NewText;
  engine::Handle<engine::Button> HireButton;
  void Describe(engine::Fields& f) override { FIELDS(f, OldRobot, NewRobot, OldText, NewText, HireButton) }

 protected:
  void WhenOpened() override;

 private:
  void Hire();
};

}  // namespace Verdalis
