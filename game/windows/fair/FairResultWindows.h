#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Performers.h"
#include "engine/frames/Tween.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// A gift for the winner. Once it is open, its things are shown one by one, and the level ends.
class RobotFairWinWindow final : public BaseWindow {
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

// A small prize for the loser, who may also try again.
class RobotFairLoseWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Label> ConsolationPrizeAmount;
  engine::Handle<engine::Button> EndLevelButton, ReturnToFairButton;
  void Describe(engine::Fields& f) override { FIELDS(f, ConsolationPrizeAmount, EndLevelButton, ReturnToFairButton) }

 protected:
  void WhenOpened() override;

 private:
  void EndLevel();
  void ReturnToFair();
};

// Asks whether the level is to end without a fight.
class RobotFairExitWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Button> EndLevelButton, ReturnToFairButton;
  void Describe(engine::Fields& f) override { FIELDS(f, EndLevelButton, ReturnToFairButton) }

 protected:
  void WhenOpened() override;

 private:
  void EndLevel();
  void ReturnToFair();
};

}  // namespace Verdalis
