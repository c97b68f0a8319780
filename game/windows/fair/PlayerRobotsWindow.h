#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/controls/Performers.h"
#include "game/values/SoftCurrency.h"
#include "game/windows/FarmWindow.h"

namespace Verdalis {

class RobotFairManager;
struct RobotState;

// A robot to choose. Champions only look on.
class PlayerRobotCard final : public GameComponent {
 public:
  std::shared_ptr<RobotState> CardRobotState;
  engine::Signal<PlayerRobotCard&> Selected;  // its button was tapped

  engine::Handle<engine::Button> SelectRobotButton;
  engine::Handle<engine::Toggle> SelectedToggle;
  engine::Handle<engine::Image> BackgroundImage;
  engine::Handle<engine::FigureGraphic> Robot;
  engine::Handle<engine::Label> RobotNameText, RobotLevelText, RobotAbilityPointsText, RobotIncomeText, WinText;
  engine::Handle<engine::Object> StatsStateRoot, ChampionStateRoot;
  void Describe(engine::Fields& f) override;

  void Init(std::shared_ptr<RobotState> robot, const SoftCurrency& income);

 protected:
  void WhenCreated() override;

 private:
  void OnClick() { Selected.Fire(*this); }
};

// The player's robots, the best first. However it closes, `WhenChosen` gets the one that is selected then, or null.
class PlayerRobotsWindow final : public FarmWindow {
 public:
  using WhenRobotChosen = std::function<void(const std::shared_ptr<RobotState>&)>;
  std::shared_ptr<RobotState> SelectedRobot;
  WhenRobotChosen WhenChosen;

  engine::Handle<engine::Button> SelectAndCloseWindow;
  engine::Handle<engine::Object> Nobody;  // says why none can be chosen, in place of the button
  std::vector<engine::Handle<PlayerRobotCard>> PlayerRobotsList;
  void Describe(engine::Fields& f) override { FIELDS(f, SelectAndCloseWindow, Nobody, PlayerRobotsList) }

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  void OnSelect(PlayerRobotCard& card);
};

}  // namespace Verdalis
