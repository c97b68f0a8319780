#pragma once

#include "engine/controls/Performers.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollArea.h"
#include "game/farm_views/WorkerGrip.h"
#include "game/ui/kit/ScrollRectController.h"

namespace Verdalis {

// A robot that waits in the paddock. While it is carried, a shadow of it keeps its place.
class PaddockRobotView final : public engine::Component {
 public:
  engine::Handle<engine::FigureGraphic> Figure;
  engine::Handle<engine::Label> RobotNameText, LevelText;
  engine::Handle<WorkerGrip> Grip;

  void Show(const RobotState& robot, float alpha);
  void Describe(engine::Fields& f) override { FIELDS(f, Figure, RobotNameText, LevelText, Grip) }
};

// The page beside the fields. All robots that have no work stand there on belts, which the player moves up and down. It
// goes sideways with the fields, but not up and down with them. Both stand in the landscape of the fields' page.
class PaddockView final : public FarmView {
 public:
  engine::Handle<engine::Layout> Fields, Belts;
  engine::Handle<engine::Object> Road, MoreBelow;  // shown while there are robots below the view
  engine::Handle<engine::Image> Floor, Left, Right;
  std::vector<engine::Handle<engine::Image>> Tops, Ends, Gates;  // of each belt
  engine::Handle<engine::ScrollArea> RobotsScrollRect;
  engine::TemplateOf<PaddockRobotView> RobotSlotPrefab;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Follow();
  void TurnBelts();

  engine::Handle<engine::ScrollArea> _pages;
  std::vector<engine::Handle<PaddockRobotView>> _robots;
};

// Keeps what goes up and down for the scroll area on its object, and hands on what goes sideways. Stands before it.
class SidewaysPass final : public GameComponent,
                           public engine::BeginDragHandler,
                           public engine::DragHandler,
                           public engine::EndDragHandler {
 public:
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 private:
  template <class H>
  void HandOn(void (H::*handle)(engine::PointerEvent&), engine::PointerEvent& event) {
    if (_isSideways) engine::Pointer::SendUp(Owner().Parent(), handle, event);
  }
  bool _isSideways = false;
};

// Shows how many robots wait, and leads to them and back. A wide screen, which shows all, does without it.
class PaddockButton final : public FarmView {
 public:
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Image> Icon;
  engine::Handle<engine::Label> AmountText;
  engine::Handle<ScrollRectController> Pages;
  std::shared_ptr<engine::Sprite> RobotSprite, FarmSprite;

  void Describe(engine::Fields& f) override { FIELDS(f, Button, Icon, AmountText, Pages, RobotSprite, FarmSprite) }

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Turn();
};

// A robot that helps at the truck or at the belts
class MachineRobotView final : public FarmView {
 public:
  AreaType Place = AreaType::Truck;
  engine::Handle<engine::FigureRenderer> Figure;
  void Describe(engine::Fields& f) override { FIELDS(f, Place, Figure) }

 protected:
  void Refresh() override;
};

}  // namespace Verdalis
