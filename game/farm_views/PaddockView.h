#pragma once

#include "engine/drawing/Figure.h"
#include "game/farm_views/WorkerGrip.h"
#include "game/ui/kit/ScrollRectController.h"

namespace Verdalis {

// A robot that waits in the paddock.
class PaddockRobotView final : public engine::Component {
 public:
  engine::Handle<engine::FigureRenderer> Figure;
  engine::Handle<engine::Label> RobotNameText, LevelText;
  engine::Handle<WorkerGrip> Grip;
  void Describe(engine::Fields& f) override { FIELDS(f, Figure, RobotNameText, LevelText, Grip) }
};

// The pen beside the fields, with all robots that have no work.
class PaddockView final : public FarmView {
 public:
  engine::Handle<engine::SpriteRenderer> Floor, Left, Right;
  std::vector<engine::Handle<engine::SpriteRenderer>> Tops, Ends;  // of each stall
  std::vector<engine::Handle<PaddockRobotView>> Robots;

  void Describe(engine::Fields& f) override { FIELDS(f, Floor, Left, Right, Tops, Ends, Robots) }

 protected:
  void Init() override;
  void Refresh() override;
};

// Shows how many robots wait, and leads to them and back.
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
  void WhenUpdated() override;

 private:
  void Turn();
};

// A robot that helps at the truck or at the belts.
class MachineRobotView final : public FarmView {
 public:
  AreaType Place = AreaType::Truck;
  engine::Handle<engine::FigureRenderer> Figure;
  void Describe(engine::Fields& f) override { FIELDS(f, Place, Figure) }

 protected:
  void Refresh() override;
};

}  // namespace Verdalis
