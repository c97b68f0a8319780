#include "game/farm_views/WorkerGrip.h"

#include "game/farm_views/DraggableObjectManager.h"

namespace Verdalis {

void WorkerGrip::Describe(engine::Fields& f){FIELDS(f, Place, FieldIndex, RobotName)}

std::string WorkerGrip::Worker() const {
  switch (Place) {
    case AreaType::Field: return Info().GetCurFieldRobotName(FieldIndex, true);
    case AreaType::Truck: return Info().GetTruckRobotName();
    case AreaType::Conveyor: return Info().GetConveyorRobotName();
    default: return RobotName;
  }
}

bool WorkerGrip::IsCarrying() const { return Farm().Dragging->IsActiveDragging(); }

void WorkerGrip::OnPointerDown(engine::PointerEvent& event) {
  _isPressed = true;
  _pressedAt = engine::Clock::SinceStart();
  _finger = event.Position;
}

void WorkerGrip::WhenUpdated() {
  if (!_isPressed || engine::Clock::SinceStart() - _pressedAt < LongPressTimeSec || IsResting()) return;
  _isPressed = false;
  if (const std::string worker = Worker(); !worker.empty())
    Farm().Dragging->TriggerDrag({worker, Place, FieldIndex}, _finger);
}

void WorkerGrip::OnPointerUp(engine::PointerEvent&) {
  if (std::exchange(_isPressed, false)) Show(Worker());
  Farm().Dragging->DropRobot();
}

// The farmer has nothing to show: a tap on him starts his field.
void WorkerGrip::Show(const std::string& worker) {
  if (!worker.empty() && !FarmInfoProvider::IsFarmer(worker)) Farm().WindowsHelper.ShowRobotInfoWindow(worker);
}

// The farm below has its own handlers, which the worker's place hides from the pointer.
template <class H>
void WorkerGrip::Scroll(void (H::*handle)(engine::PointerEvent&), engine::PointerEvent& event) {
  for (const auto& each : Farm().Dragging->Pages->Owner().Components())
    if (auto* handler = dynamic_cast<H*>(each.get())) (handler->*handle)(event);
}

void WorkerGrip::OnBeginDrag(engine::PointerEvent& event) {
  _isPressed = false;
  if (!IsCarrying()) Scroll(&engine::BeginDragHandler::OnBeginDrag, event);
}
void WorkerGrip::OnDrag(engine::PointerEvent& event) {
  if (IsCarrying())
    Farm().Dragging->SetObjectPosition(event.Position);
  else
    Scroll(&engine::DragHandler::OnDrag, event);
}
void WorkerGrip::OnEndDrag(engine::PointerEvent& event) {
  if (!IsCarrying()) Scroll(&engine::EndDragHandler::OnEndDrag, event);
}

}  // namespace Verdalis
