#pragma once

#include "game/events/TutorialEvents.h"
#include "game/ui/tutorial/TutorialDesc.h"

namespace Verdalis {

// Something that tutorials can point at, under a name of its own. It stands on the object that is tapped, beside its
// button:
//
//   <Button/> <TutorialTarget TargetParam="ShopButton"/>
//
// While a tutorial runs it tells what the player does to it.
class TutorialTarget : public GameComponent,
                       public engine::ClickHandler,
                       public engine::PointerDownHandler,
                       public engine::PointerUpHandler {
 public:
  TutorialHoleTargetType Target = TutorialHoleTargetType::Custom;
  std::string TargetParam;

  // An active one; null when there is none.
  static const TutorialTarget* Find(TutorialHoleTargetType target, std::string_view param);
  engine::Rect Area() const;  // in the world
  bool IsSeen() const;        // what comes into play with a delay is there before it is seen
  bool IsInView() const;      // on the screen, with no window before it

  void OnClick(engine::PointerEvent& event) override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenEnabled() override { _instances.push_back(this); }
  void WhenDisabled() override { std::erase(_instances, this); }

 private:
  static inline std::vector<const TutorialTarget*> _instances;
};

// One that is dragged away. It takes the drags of its object.
class TutorialTargetWithDrag final : public TutorialTarget, public engine::DragHandler, public engine::EndDragHandler {
 public:
  void OnDrag(engine::PointerEvent&) override {}
  void OnEndDrag(engine::PointerEvent& event) override;
};

// The button of a booster, whose type is its name. Touching it counts as a click, on no target in particular.
class BoosterButtonTrigger final : public TutorialTarget {
 public:
  BoosterButtonTrigger() { Target = TutorialHoleTargetType::WindowBoosterButton; }
  void SetBoosterType(BoosterType type) { TargetParam = engine::Print(type); }

  void OnClick(engine::PointerEvent&) override {}
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent&) override {}
};

// The area that takes taps anywhere, for steps that are only read.
class TutorialTapCanvas final : public GameComponent {
 public:
  engine::Handle<engine::Button> AreaClick;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void OnClick();
};

// While a tutorial runs, its object is there only in the steps with a hole for this target, until it is tapped.
class TutorialTargetStateDependentObject final : public GameComponent {
 public:
  std::string TargetParam;
  bool AfterTutorialState = true;  // whether the object is there without a tutorial
  void Describe(engine::Fields& f) override;

 protected:
  void WhenEnabled() override;
  void WhenFirstFrame() override;

 private:
  void Show(bool isActive);
  void OnTargetFound(const Events::Tutorials::TutorialTargetFound& event);
  void OnClick(const Events::Tutorials::TutorialClick& event);
  void OnStep() { Show(false); }
  void OnFinished() { Owner().SetActive(AfterTutorialState); }

  bool _isInit = false, _isTargeted = false;
};

}  // namespace Verdalis
