#pragma once

#include "game/events/TutorialEvents.h"
#include "game/windows/FarmWindow.h"
#include "game/windows/fair/FairStage.h"

namespace Verdalis {

// The robot fair, at the end of a level: the player puts up a robot, sees its chance, and the gong tells who is better.
// Who wins is decided and saved when the fight begins. Whoever leaves before he has heard of it does so the next time.
class RobotFairWindow final : public FarmWindow {
 public:
  engine::Handle<RobotsFairRobot> EnemyRobot, PlayerRobot;
  engine::Handle<engine::Button> ReturnToFarmButton, EndLevelButton, BattleButton, PlayerRobotButton;
  engine::Handle<engine::Object> PlayerRobotButtonGraphic;  // the empty place, until a robot stands there
  engine::Handle<RobotFairChanceIndicator> Indicator;
  engine::Handle<RobotFairVisualCompare> VisualCompare;
  engine::Handle<RobotFairLampPanel> LeftLightPanel, RightLightPanel;
  engine::Handle<RobotFairTomatoes> LosingTomatoes;
  engine::Handle<engine::ParticleGraphic> Confetti;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenOpened() override;
  void WhenClosed() override;

 private:
  void SetButtonsOn(bool areOn);
  void ShowChoice();
  void Return();
  void ChooseRobot();
  void OnRobotSelected(const std::shared_ptr<RobotState>& robot);
  void Battle();
  void End(bool hasWon);
  void PlayWin();
  void OnTutorialFinished(const Events::Tutorials::TutorialFinished& event);
  void PlayLoss();
  void StartAgain();
  void TellResult(bool hasWon);
  void ShowResult(bool hasWon);

  engine::Sequence _end;
};

}  // namespace Verdalis
