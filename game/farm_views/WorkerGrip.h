#pragma once

#include "engine/controls/PointerEvents.h"
#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Where a worker can be taken: held for a moment he comes along with the finger. A quick drag moves the farm as it does
// beside him.
class WorkerGrip final : public FarmView,
                         public engine::PointerDownHandler,
                         public engine::PointerUpHandler,
                         public engine::BeginDragHandler,
                         public engine::DragHandler,
                         public engine::EndDragHandler {
 public:
  static constexpr double LongPressTimeSec = 0.2;

  AreaType Place = AreaType::Field;
  int FieldIndex = 0;
  std::string RobotName;  // in the paddock; elsewhere whoever works there

  void Describe(engine::Fields& f) override;

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 protected:
  void WhenUpdated() override;

 private:
  std::string Worker() const;
  bool IsCarrying() const;
  void Show(const std::string& worker);
  template <class H>
  void Scroll(void (H::*handle)(engine::PointerEvent&), engine::PointerEvent& event);

  bool _isPressed = false;
  double _pressedAt = 0;
  engine::Vector2 _finger;
};

}  // namespace Verdalis
