#pragma once

#include "engine/controls/Collider.h"
#include "engine/controls/PointerEvents.h"
#include "game/world_map/BuildViews.h"
#include "game/world_map/MetaCameraController.h"
#include "game/world_map/WorldMapView.h"

namespace Verdalis {

// The player's finger on the map. It lies behind all controls, as large as the screen, and decides what is meant: a tap
// on a building or on land; a long press, which picks a building up; a drag, which carries it or moves the camera.
class MetaBuildCanvas final : public MapView,
                              public engine::PointerDownHandler,
                              public engine::PointerUpHandler,
                              public engine::BeginDragHandler,
                              public engine::DragHandler,
                              public engine::EndDragHandler {
 public:
  static constexpr double LongClickDuration = 0.2;
  static constexpr double SlowTapDuration = 1;  // until then, who hasn't moved may still have meant a tap

  engine::Handle<Verdalis::MetaCameraController> MetaCameraController;
  engine::Handle<WorldMapView> WorldMap;
  engine::Handle<BuildingNote> Note;
  engine::Handle<StorageUI> Storage;
  void Describe(engine::Fields& f) override { FIELDS(f, MetaCameraController, WorldMap, Note, Storage) }

  // A drag that has begun elsewhere goes on with the building that has just been picked up.
  void TakeOver(engine::PointerEvent& event);

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 protected:
  void WhenUpdated() override;

 private:
  MetaBuildManager& Builder() const { return Map().MetaBuildManager; }
  bool CanCarry() const;
  void Tap(engine::Vector2 point);
  void Carry(engine::Vector2 finger);
  void Drop(engine::Vector2 point);
  void PutDown();

  engine::Handle<MetaFieldView> _pressed;  // may be picked up soon
  bool _isTap = false;                     // nothing but a press until now
  bool _isHeldStill = false;               // picked up by a press that hasn't moved since,
  bool _hasCollected = false;              // which has emptied it
  bool _isFingerHere = false;              // and not on a button, while a building is held
  bool _isMovingObject = false;
  engine::Vector2 _grip;  // from the finger to the carried building
  double _pressedAt = 0;
};

}  // namespace Verdalis
