#pragma once

#include "engine/controls/PointerEvents.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

// Moves the camera over the map: a finger drags it, it glides on, and two fingers zoom. It stands on the camera's
// object. Behind a window it rests, and while a tutorial runs nobody but the tutorial's own scenes moves it.
class MetaCameraController final : public MapView {
 public:
  engine::Rect Boundaries;  // of the middle of the screen
  engine::Vector2 Start{100, 0};

  void OnBeginDrag();
  void OnDrag(const engine::PointerEvent& event);
  void OnEndDrag();
  bool ScrollAtEdges(engine::Vector2 finger);  // for what it carries; false when the map stays
  void Describe(engine::Fields& f) override { FIELDS(f, Boundaries, Start) }

 protected:
  void WhenFirstFrame() override;
  void WhenUpdated() override;

 private:
  static constexpr float LerpSpeed = 5, MinZoom = 0.5F, MaxZoom = 1.5F;
  bool CanMove() const;
  void Pinch();
  bool MoveBy(engine::Vector2 way);  // as far as it may

  bool _isDragged = false;
  float _zoom = 1;
  float _pinchBegan = 0, _zoomBefore = 1;  // pixels between the fingers; 0 while there is no pinch
  engine::Vector2 _speed, _averageSpeed;   // units a frame
};

}  // namespace Verdalis
