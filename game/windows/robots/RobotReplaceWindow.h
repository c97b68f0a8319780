#pragma once

#include "game/windows/FarmWindow.h"
#include "game/windows/robots/RobotWidgets.h"

namespace Verdalis {

// One of the two robots that are compared.
class RobotReplaceInfoBlock final : public GameComponent {
 public:
  engine::Handle<engine::Label> NameText;
  engine::Handle<RobotStatsInfoBlock> Stats;
  engine::Handle<RobotActiveAbilityDescription> Description;

  void Init(const std::string& robotName, const Machine& place);
  void Describe(engine::Fields& f) override { FIELDS(f, NameText, Stats, Description) }
};

// Asks before a robot takes the place of another one on a field, and shows what either can do.
class RobotReplaceWindow final : public FarmWindow {
 public:
  std::string RobotName;
  int FieldIndex = 0;

  engine::Handle<RobotReplaceInfoBlock> CurrentRobot, NewRobot;
  engine::Handle<engine::Button> HireButton;
  void Describe(engine::Fields& f) override { FIELDS(f, CurrentRobot, NewRobot, HireButton) }
  bool ComesBack() const override { return true; }

 protected:
  void WhenOpened() override;

 private:
  void Hire();
};

}  // namespace Verdalis
