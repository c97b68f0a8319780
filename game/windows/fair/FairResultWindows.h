#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Performers.h"
#include "engine/frames/Tween.h"
#include "game/windows/FarmWindow.h"

namespace Verdalis {

// A gift for the winner. Once it is open, its things are shown one by one, and the level ends.
class RobotFairWinWindow final : public FarmWindow {
 public:
  engine::Handle<engine::Button> OpenRewardButton;
  engine::Handle<engine::FigureGraphic> GiftAnimation;
  engine::Handle<engine::ParticleGraphic> Particles;
  float ExtendAnimationTime = 0;  // until what is in it is shown
  void Describe(engine::Fields& f) override {
    FIELDS(f, OpenRewardButton, GiftAnimation, Particles, ExtendAnimationTime)
  }

 protected:
  void WhenOpened() override;

 private:
  void OpenGift();
  void EndLevel();
  engine::Sequence _gift;
};

// Lets the player end the level or go to the fair again.
class LeaveFairWindow : public FarmWindow {
 public:
  engine::Handle<engine::Button> EndLevelButton, ReturnToFairButton;
  void Describe(engine::Fields& f) override { FIELDS(f, EndLevelButton, ReturnToFairButton) }

 protected:
  void WhenOpened() override;

 private:
  virtual void EndLevel() = 0;
  void ReturnToFair();
};

// With a small prize for the loser.
class RobotFairLoseWindow final : public LeaveFairWindow {
 public:
  engine::Handle<engine::Label> ConsolationPrizeAmount;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenOpened() override;

 private:
  void EndLevel() override;
};

// Without a fight.
class RobotFairExitWindow final : public LeaveFairWindow {
  void EndLevel() override;
};

}  // namespace Verdalis
