#include "game/farm_views/WorkerGrip.h"

#include "engine/controls/Pointer.h"
#include "engine/drawing/Screen.h"
#include "game/farm_views/DraggableObjectManager.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

void WorkerGrip::Describe(engine::Fields& f){FIELDS(f, Place, FieldIndex, RobotName)}

WorkerName WorkerGrip::Worker() const {
  switch (Place) {
    case AreaType::Field: return Info().GetCurFieldRobotName(FieldIndex, true);
    case AreaType::Truck: return Info().GetTruckRobotName();
    case AreaType::Conveyor: return Info().GetConveyorRobotName();
    case AreaType::FarmerRestPlace:
      return Info().IsWorkerHired(WorkerName::Farmer()) ? WorkerName() : WorkerName::Farmer();
    default: return RobotName;
  }
}

bool WorkerGrip::IsCarrying() const { return Farm().Dragging->IsActiveDragging(); }

void WorkerGrip::OnPointerDown(engine::PointerEvent& event) {
  _isPressed = true;
  _pressedAt = engine::Clock::SinceStart();
  _finger = event;
}

void WorkerGrip::WhenUpdated() {
  if (_isPressed && Farm().WindowsHelper.IsAnyWindowActive()) _isPressed = false;  // one has come between
  if (_isPressed && engine::Clock::SinceStart() - _pressedAt >= LongPressTimeSec && !IsResting()) Take();
}

void WorkerGrip::Take() {
  const bool isIdle = Place == AreaType::Paddock || Place == AreaType::FarmerRestPlace;
  if (isIdle && TutorialManager::IsOneActive(TutorialManager::RobotUpgradeTutorials)) return;
  _isPressed = false;
  const WorkerName worker = Worker();
  if (worker.IsNobody()) return;
  if (std::exchange(_isScrolling, false)) Scroll(&engine::EndDragHandler::OnEndDrag, _finger);
  Farm().Dragging->TriggerDrag({worker, Place, FieldIndex}, _finger.Position);
}

// A worker who is let go where he was taken counts as tapped.
void WorkerGrip::OnPointerUp(engine::PointerEvent&) {
  const bool wasCarried = IsCarrying() && Farm().Dragging->HasMoved();
  if (std::exchange(_isPressed, false) || (IsCarrying() && !wasCarried)) Show(Worker());
  Farm().Dragging->DropRobot();
}

// The farmer has nothing to show: a tap on him starts his field.
void WorkerGrip::Show(const WorkerName& worker) {
  if (!worker.IsRobot()) return;
  if (Place == AreaType::Paddock && TutorialManager::IsOneActive(TutorialManager::DropAreaTutorials)) return;
  Farm().WindowsHelper.ShowRobotInfoWindow(worker);
}

// What lies below has its own handlers, which the worker's place hides from the pointer.
template <class H>
void WorkerGrip::Scroll(void (H::*handle)(engine::PointerEvent&), engine::PointerEvent& event) {
  engine::Pointer::SendUp(Owner().Parent(), handle, event);
}

void WorkerGrip::OnBeginDrag(engine::PointerEvent& event) {
  if (IsCarrying()) return;
  _isScrolling = true;
  Scroll(&engine::BeginDragHandler::OnBeginDrag, event);
}

void WorkerGrip::OnDrag(engine::PointerEvent& event) {
  _finger = event;
  const engine::Vector2 way = event.Position - event.PressPosition;
  if (std::hypot(way.X, way.Y) > DragThreshold * engine::Screen::Size().X) _isPressed = false;
  if (IsCarrying())
    Farm().Dragging->SetObjectPosition(event.Position);
  else if (_isScrolling)
    Scroll(&engine::DragHandler::OnDrag, event);
}

void WorkerGrip::OnEndDrag(engine::PointerEvent& event) {
  if (std::exchange(_isScrolling, false)) Scroll(&engine::EndDragHandler::OnEndDrag, event);
}

}  // namespace Verdalis
