#pragma once

#include "engine/controls/PointerEvents.h"
#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Where a worker can be taken: held for a moment he comes along with the finger. A tap shows who he is, and a swipe
// moves what lies around him.
class WorkerGrip final : public FarmView,
                         public engine::PointerDownHandler,
                         public engine::PointerUpHandler,
                         public engine::BeginDragHandler,
                         public engine::DragHandler,
                         public engine::EndDragHandler {
 public:
  // Long enough for a tap of a slow hand and for a swipe that begins after a rest.
  static constexpr double LongPressTimeSec = 0.3;
  static constexpr float DragThreshold = 0.03F;  // of the screen's width: how far a finger trembles that holds still

  AreaType Place = AreaType::Field;
  int FieldIndex = 0;
  std::string RobotName;  // in the paddock; elsewhere whoever works there

  WorkerName Worker() const;  // the farmer, too
  void Describe(engine::Fields& f) override;

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 protected:
  void WhenUpdated() override;

 private:
  bool IsCarrying() const;
  void Take();
  void Show(const WorkerName& worker);
  template <class H>
  void Scroll(void (H::*handle)(engine::PointerEvent&), engine::PointerEvent& event);

  bool _isPressed = false;    // and nothing has come of it yet
  bool _isScrolling = false;  // what lies around has the drag
  double _pressedAt = 0;
  engine::PointerEvent _finger;
};

}  // namespace Verdalis
