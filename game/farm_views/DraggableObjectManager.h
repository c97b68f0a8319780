#pragma once

#include "engine/controls/Image.h"
#include "engine/drawing/Figure.h"
#include "game/farm/RobotPlacers.h"
#include "game/farm_views/FarmView.h"
#include "game/ui/kit/ScrollRectController.h"

namespace Verdalis {

// A place that takes a worker who is dropped on its rectangle. A machine has several of them, which light up together.
class DropArea final : public FarmView {
 public:
  Verdalis::AreaType AreaType = Verdalis::AreaType::Unknown;
  int FieldIndex = -1;
  engine::Handle<engine::Image> Highlight;  // optional: seen while a worker is held above it

  bool Takes(const WorkerName& worker) const;
  bool IsOfOnePlace(const DropArea& other) const {
    return AreaType == other.AreaType && FieldIndex == other.FieldIndex;
  }
  void ShowHighlight(bool isOver);
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;

 private:
  std::shared_ptr<engine::Sprite> HighlightSprite() const;
};

// Carries one worker at a time under the finger, from where he was to where he is dropped. At the edges of the screen
// the farm moves on below him.
class DraggableObjectManager final : public FarmView {
 public:
  engine::Handle<engine::FigureRenderer> Figure;
  engine::Handle<ScrollRectController> Pages;
  engine::Handle<engine::Object> LeftPanel, RightPanel;  // show where the other page is

  bool IsActiveDragging() const { return !_source.RobotName.IsNobody(); }
  const WorkerName& ActiveRobotName() const { return _source.RobotName; }
  // Who is carried leaves a shadow where he was.
  float AlphaAtHome(const WorkerName& worker) const { return worker == ActiveRobotName() ? 0.3F : 1; }
  bool HasMoved() const { return _hasMoved; }  // since he was taken
  void TriggerDrag(DragSourceInfo source, engine::Vector2 screenPoint);
  void SetObjectPosition(engine::Vector2 screenPoint);
  void DropRobot();
  void Place(const DragSourceInfo& source, AreaType place, int fieldIndex);  // as if he had been carried there

  void Add(DropArea& area) { _areas.push_back(&area); }
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void WhenUpdated() override;

 private:
  DropArea* CurrentDropArea() const;
  bool CanGoToPaddock() const;
  void ScrollAtEdges();
  void FollowFinger();

  std::vector<std::unique_ptr<IPlacer>> _placers;
  std::vector<engine::Handle<DropArea>> _areas;
  DragSourceInfo _source;
  engine::Vector2 _finger, _takenAt;  // on the screen
  bool _hasMoved = false;
  engine::Tween _sizing;  // of the figure
};

}  // namespace Verdalis
