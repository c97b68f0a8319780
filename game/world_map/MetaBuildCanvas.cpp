#include "game/world_map/MetaBuildCanvas.h"

#include "engine/controls/Input.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MetaFieldView.h"
#include "game/world_map/ZoneView.h"

namespace Verdalis {
namespace {

// A building, or the land whose price stands there.
template <class T>
T* TouchedAt(engine::Vector2 point) {
  const auto* hit = engine::Collider::At(point);
  return hit ? hit->Owner().GetAbove<T>() : nullptr;
}

}  // namespace

bool MetaBuildCanvas::CanCarry() const { return Builder().IsPlacing() && !Map().WindowsHelper.IsAnyWindowActive(); }

void MetaBuildCanvas::OnPointerDown(engine::PointerEvent& event) {
  const engine::Vector2 point = event.WorldPosition();
  auto* building = TouchedAt<MetaFieldView>(point);
  _isTap = _isFingerHere = true;
  _pressedAt = engine::Clock::SinceStart();
  _isMovingObject = building && building->IsOf(Builder().SelectedObject());
  const bool isOnSign = building && engine::Collider::At(point)->Owner().IsBelow(*building->MatchSign);
  _pressed = _isMovingObject || isOnSign ? nullptr : building;
  if (_isMovingObject) _grip = Builder().SelectedPosition() - point;
}

void MetaBuildCanvas::WhenUpdated() {
  if (engine::Input::Fingers().size() > 1) {
    _pressed = nullptr;
    _isTap = _isMovingObject = false;
    if (CanCarry()) Builder().TryFinishPlacing(false);
    return;
  }
  const engine::Vector2 finger = engine::Input::PointerPosition();
  const auto* camera = engine::Camera::Main();
  if (_isMovingObject && !_isHeldStill && _isFingerHere && CanCarry() && !Storage->Takes(camera->ToWorld(finger)) &&
      MetaCameraController->ScrollAtEdges(finger))
    Carry(camera->ToWorld(finger));
  // What a tutorial speaks of stays where it is.
  if (!_pressed || TutorialManager::IsTutorialActive() || engine::Clock::SinceStart() - _pressedAt < LongClickDuration)
    return;
  _isTap = false;
  _isHeldStill = true;
  _hasCollected = _pressed->TryCollect();
  Builder().TrySelect(std::exchange(_pressed, nullptr)->State().Id);
  _isMovingObject = Builder().IsPlacing();
  if (_isMovingObject) _grip = Builder().SelectedPosition() - camera->ToWorld(finger);
}

// Who has got its tokens or lets go again soon, without having moved, has only tapped: nothing stays in his hand.
void MetaBuildCanvas::OnPointerUp(engine::PointerEvent& event) {
  _pressed = nullptr;
  _isFingerHere = false;
  const bool isSlowTap = _hasCollected || engine::Clock::SinceStart() - _pressedAt < SlowTapDuration;
  if (std::exchange(_isHeldStill, false) && isSlowTap && CanCarry()) {
    const auto building = Builder().SelectedObject();
    PutDown();
    if (!_hasCollected) Note->Show(*building);
  }
  if (std::exchange(_isTap, false)) Tap(event.WorldPosition());
}

void MetaBuildCanvas::Tap(engine::Vector2 point) {
  const bool wasPlacing = Builder().IsPlacing();
  auto* zone = TouchedAt<ZoneView>(point);
  auto* building = TouchedAt<MetaFieldView>(point);
  if (building && Builder().CanMergeWith(building->State())) {  // as its sign says
    Builder().TryPlaceSelectedObject(IsoGrid::GridToCart(building->State().Coords));
  } else if (building) {
    const bool isCarried = building->IsOf(Builder().SelectedObject());
    if (!isCarried && !building->Tap() && !wasPlacing) Note->Show(building->State());
  } else if (!wasPlacing && (zone || (zone = WorldMap->ZoneAt(point)))) {
    zone->Tap();
  }
  if (wasPlacing) PutDown();
}

void MetaBuildCanvas::OnBeginDrag(engine::PointerEvent&) {
  _pressed = nullptr;
  _isTap = _isHeldStill = false;
  if (!_isMovingObject) MetaCameraController->OnBeginDrag();
}

void MetaBuildCanvas::OnDrag(engine::PointerEvent& event) {
  if (!_isMovingObject)
    MetaCameraController->OnDrag(event);
  else if (CanCarry())
    Carry(event.WorldPosition());
}

// It hangs a little above the finger, and some aim with the one, some with the other: both are right.
void MetaBuildCanvas::Carry(engine::Vector2 finger) {
  if (Storage->Takes(finger)) return Builder().HoldOverStorage(finger + _grip);
  const bool isFingerRight = !Builder().CanPlaceAt(finger + _grip) && Builder().CanPlaceAt(finger);
  Builder().TryPlaceSelectedObject(isFingerRight ? finger : finger + _grip);
}

void MetaBuildCanvas::OnEndDrag(engine::PointerEvent& event) {
  _isFingerHere = false;
  MetaCameraController->OnEndDrag();
  if (std::exchange(_isMovingObject, false) && CanCarry()) Drop(event.WorldPosition());
}

void MetaBuildCanvas::Drop(engine::Vector2 point) {
  if (!Storage->Takes(point))
    PutDown();
  else if (Builder().StartArea())
    Builder().TryStoreSelectedObject();
  else
    Builder().TryFinishPlacing(false);
}

void MetaBuildCanvas::PutDown() {
  const auto under = Builder().PlaceableOverlapped();
  if (Builder().CurMode() == BuildMode::Merging)
    Map().WindowsHelper.ShowMergeWindow();
  else if (!Builder().TryFinishPlacing(true) && under)
    Note->Show(*under);  // of what kind and level it is, and so why the two don't merge
}

void MetaBuildCanvas::TakeOver(engine::PointerEvent& event) {
  event.Dragged = &Owner();
  _isMovingObject = _isFingerHere = true;
  _isTap = false;
  _grip = Builder().SelectedPosition() - event.WorldPosition();
}

}  // namespace Verdalis
