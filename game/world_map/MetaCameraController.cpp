#include "game/world_map/MetaCameraController.h"

#include "engine/controls/Input.h"
#include "engine/drawing/Screen.h"
#include "game/ui/kit/AspectUtility.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

constexpr float Edge = 0.07F, ScrollSpeed = 0.8F;  // a share of the screen; half a screen's height, a second

}  // namespace

void MetaCameraController::WhenFirstFrame() { Owner().SetPosition(Start); }

bool MetaCameraController::CanMove() const {
  return !TutorialManager::IsTutorialActive() && !Map().WindowsHelper.IsAnyWindowActive();
}

void MetaCameraController::OnBeginDrag() {
  if (!CanMove()) return;
  _isDragged = true;
  _speed = _averageSpeed = {};
}

void MetaCameraController::OnDrag(const engine::PointerEvent& event) {
  if (!_isDragged || !CanMove() || engine::Input::Fingers().size() > 1) return;
  const auto& camera = *Get<engine::Camera>();
  _speed = camera.ToWorld(event.Position - event.Movement) - camera.ToWorld(event.Position);
  MoveBy(_speed);
  _averageSpeed = Lerp(_averageSpeed, _speed, std::min(engine::Clock::FrameSeconds() * LerpSpeed, 1.0F));
}

void MetaCameraController::OnEndDrag() {
  if (std::exchange(_isDragged, false)) _speed = _averageSpeed;
}

// The nearer to the edge, the faster.
bool MetaCameraController::ScrollAtEdges(engine::Vector2 finger) {
  if (!CanMove()) return false;
  const auto push = [](float share) {
    return (std::clamp(share - 1 + Edge, 0.0F, Edge) - std::clamp(Edge - share, 0.0F, Edge)) / Edge;
  };
  const engine::Vector2 screen = engine::Screen::Size();
  const float speed = ScrollSpeed * Get<engine::Camera>()->HalfHeight;
  return MoveBy(engine::Vector2{push(finger.X / screen.X), push(finger.Y / screen.Y)} *
                (speed * engine::Clock::FrameSeconds()));
}

void MetaCameraController::WhenUpdated() {
  Pinch();
  if (!CanMove()) {
    _isDragged = false;
    _speed = {};
  }
  if (_isDragged) return;
  _speed = _speed * (1 - std::min(engine::Clock::FrameSeconds() * LerpSpeed, 1.0F));
  if (_speed.Length() > 0.1F) MoveBy(_speed);
}

void MetaCameraController::Pinch() {
  const auto& fingers = engine::Input::Fingers();
  if (fingers.size() != 2 || !CanMove()) {
    _pinchBegan = 0;
  } else {
    _speed = _averageSpeed = {};
    const float distance = std::max((fingers[0].Position - fingers[1].Position).Length(), 1.0F);
    if (_pinchBegan == 0) {
      _pinchBegan = distance;
      _zoomBefore = _zoom;
    }
    _zoom = std::clamp(_pinchBegan / distance * _zoomBefore, MinZoom, MaxZoom);
  }
  Get<engine::Camera>()->HalfHeight = Get<AspectUtility>()->FittedHalfHeight() * _zoom;
}

bool MetaCameraController::MoveBy(engine::Vector2 way) {
  const engine::Vector2 from = Owner().Position().Flat(), min = Boundaries.Min(), max = Boundaries.Max();
  const engine::Vector2 to{std::clamp(from.X + way.X, min.X, max.X), std::clamp(from.Y + way.Y, min.Y, max.Y)};
  if (to == from) return false;
  Owner().SetPosition(to);
  return true;
}

}  // namespace Verdalis
