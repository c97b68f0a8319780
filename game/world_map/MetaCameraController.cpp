#include "game/world_map/MetaCameraController.h"

#include "engine/controls/Input.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

void MetaCameraController::WhenFirstFrame() { Owner().SetPosition(Start); }

void MetaCameraController::OnBeginDrag() {
  if (TutorialManager::IsTutorialActive()) return;
  _isDragged = true;
  _speed = _averageSpeed = {};
}

void MetaCameraController::OnDrag(const engine::PointerEvent& event) {
  if (!_isDragged || TutorialManager::IsTutorialActive()) return;
  const auto& camera = *Get<engine::Camera>();
  _speed = camera.ToWorld(event.Position - event.Movement) - camera.ToWorld(event.Position);
  MoveBy(_speed);
  _averageSpeed = Lerp(_averageSpeed, _speed, std::min(engine::Clock::FrameSeconds() * LerpSpeed, 1.0F));
}

void MetaCameraController::OnEndDrag() {
  if (std::exchange(_isDragged, false)) _speed = _averageSpeed;
}

void MetaCameraController::WhenUpdated() {
  if (TutorialManager::IsTutorialActive()) {
    _isDragged = false;
    _speed = {};
    return;
  }
  Pinch();
  if (_isDragged) return;
  _speed = _speed * (1 - std::min(engine::Clock::FrameSeconds() * LerpSpeed, 1.0F));
  if (_speed.Length() > 0.1F) MoveBy(_speed);
}

void MetaCameraController::Pinch() {
  const auto& fingers = engine::Input::Fingers();
  if (fingers.size() != 2) {
    _pinchBegan = 0;
  } else {
    const float distance = std::max((fingers[0].Position - fingers[1].Position).Length(), 1.0F);
    if (_pinchBegan == 0) {
      _pinchBegan = distance;
      _zoomBefore = _zoom;
    }
    _zoom = std::clamp(_pinchBegan / distance * _zoomBefore, MinZoom, MaxZoom);
  }
  Get<engine::Camera>()->HalfHeight = Get<AspectUtility>()->FittedHalfHeight() * _zoom;
}

void MetaCameraController::MoveBy(engine::Vector2 way) {
  const engine::Vector2 to = Owner().Position().Flat() + way, min = Boundaries.Min(), max = Boundaries.Max();
  Owner().SetPosition(engine::Vector2{std::clamp(to.X, min.X, max.X), std::clamp(to.Y, min.Y, max.Y)});
}

}  // namespace Verdalis
