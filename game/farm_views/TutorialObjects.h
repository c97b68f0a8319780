// What the farm itself does in its tutorials.
#pragma once

#include "game/events/TutorialEvents.h"
#include "game/farm_views/FarmView.h"
#include "game/ui/kit/ScrollRectController.h"

namespace Verdalis {

class DropArea;

// The first steps on the farm happen on one spot: it doesn't slide away under the finger.
class FarmBasicsTutorialObject : public GameComponent {
 public:
  engine::Handle<ScrollRectController> Pages;
  void Describe(engine::Fields& f) override { FIELDS(f, Pages) }

 protected:
  void WhenFirstFrame() override;
  virtual bool IsAbout(std::string_view tutorialName) const;
  virtual void OnStep(int) {}
  virtual void OnEnd() {}

 private:
  void OnChangedStep(const Events::Tutorials::TutorialChangedStep& event);
  void OnFinished(const Events::Tutorials::TutorialFinished& event);
};

// So it is with the first robot; when it works, everybody goes and watches.
class PaddockDragTutorialObject final : public FarmBasicsTutorialObject {
 protected:
  bool IsAbout(std::string_view tutorialName) const override;
  void OnStep(int step) override;
};

// And with the first one that learns. Who has come so far may go to the shop, also when he has closed the game on the
// way, and finds himself back at the fields.
class PaddockUpgradeTutorialObject final : public FarmBasicsTutorialObject {
 public:
  engine::Handle<engine::Image> TutorialArea;  // where he waits, marked until the lesson has ended
  void Describe(engine::Fields& f) override;

 protected:
  void WhenFirstFrame() override;
  bool IsAbout(std::string_view tutorialName) const override;
  void OnStep(int) override { TutorialArea->SetEnabled(true); }
  void OnEnd() override;
};

// Goes to the road's end, from where the player is sent to the robot fair.
class RobotFairTutorialObject final : public FarmBasicsTutorialObject {
 protected:
  bool IsAbout(std::string_view tutorialName) const override;
  void OnStep(int step) override;
};

// Whoever learns to carry a robot is told to bring it to the first field: meanwhile no other place takes it.
class TutorialFieldDropAreaHider final : public FarmView {
 public:
  engine::Handle<Verdalis::DropArea> DropArea;
  void Describe(engine::Fields& f) override;

 protected:
  void Refresh() override;
};

}  // namespace Verdalis
