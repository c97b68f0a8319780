#include "game/farm_views/DraggableObjectManager.h"

#include "engine/controls/Layout.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

constexpr float SideEdge = 0.07F, UpperEdge = 0.12F, ScrollSpeed = 1.2F;  // shares of the screen; of the way, a second
constexpr float HoldHeight = 90;                                          // the finger doesn't hide who it holds

}  // namespace

void DropArea::Describe(engine::Fields& f) {
  FIELDS(f, AreaType, FieldIndex)
  f("Highlight", Highlight, {.Optional = true});
}

void DropArea::Init() { Farm().Dragging->Add(*this); }

bool DropArea::Takes(const std::string& worker) const {
  const bool isAside = AreaType == AreaType::Paddock || FieldIndex > 0;
  if (isAside && TutorialManager::IsOneActive(TutorialManager::DropAreaTutorials)) return false;
  if (AreaType == AreaType::Field && !Info().IsFieldOpen(FieldIndex)) return false;
  return !FarmInfoProvider::IsFarmer(worker) || AreaType == AreaType::Field;
}

void DraggableObjectManager::Describe(engine::Fields& f) { FIELDS(f, Figure, Pages) }

void DraggableObjectManager::Init() {
  Farm().Dragging = this;
  RobotsManager& robots = Farm().FarmManager.RobotsManager();
  _placers.push_back(std::make_unique<FieldPlacer>(robots, Farm().WindowsHelper, Info()));
  _placers.push_back(std::make_unique<PaddockPlacer>(robots));
  _placers.push_back(std::make_unique<ConveyorPlacer>(robots));
  _placers.push_back(std::make_unique<TruckPlacer>(robots));
  Figure->Owner().SetActive(false);
}

void DraggableObjectManager::TriggerDrag(DragSourceInfo source, engine::Vector2 screenPoint) {
  _source = std::move(source);
  _finger = screenPoint;
  if (const auto robot = Player<RobotsController>().GetRobotState(_source.RobotName))
    Dress(*Figure, *robot);
  else
    Figure->SetSkins({"farmer"});
  Figure->Owner().SetActive(true);
  Figure->Owner().SetLocalScale({0.4F, 0.4F, 1});
  ScaleTo(Figure->Owner(), {0.9F, 0.9F, 1}, 0.35F).SetEase(engine::Ease::OutBack);
}

DropArea* DraggableObjectManager::CurrentDropArea() const {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera || !IsActiveDragging()) return nullptr;
  for (const auto& each : _areas)
    if (each && each->IsActiveAndEnabled() && each->Takes(_source.RobotName) &&
        engine::Layout::Of(&each->Owner())->Contains(camera->ToWorld(_finger)))
      return &*each;
  return nullptr;
}

void DraggableObjectManager::WhenUpdated() {
  const DropArea* current = CurrentDropArea();
  for (const auto& each : _areas)
    if (each && each->Highlight) each->Highlight->SetActive(&*each == current);
  if (!IsActiveDragging()) return;
  ScrollAtEdges();
  Figure->Owner().SetPosition(engine::Camera::Main()->ToWorld(_finger) - engine::Vector2{0, HoldHeight});
}

void DraggableObjectManager::ScrollAtEdges() {
  const engine::Vector2 size = engine::Screen::Size(), share{_finger.X / size.X, _finger.Y / size.Y};
  if (!Pages->IsTurning()) {
    if (share.X < SideEdge && Pages->Page() == 1) Pages->GoToPage(0);
    if (share.X > 1 - SideEdge && Pages->Page() == 0) Pages->GoToPage(1);
  }
  auto& area = *Pages->Get<engine::ScrollArea>();
  const float way = share.Y < UpperEdge ? share.Y - UpperEdge : std::max(share.Y - 1 + UpperEdge, 0.0F);
  if (way != 0)
    area.SetVerticalPosition(
        std::clamp(area.Position().Y + way / UpperEdge * ScrollSpeed * engine::Clock::FrameSeconds(), 0.0F, 1.0F));
}

void DraggableObjectManager::DropRobot() {
  if (!IsActiveDragging()) return;
  const DropArea* area = CurrentDropArea();
  const DragSourceInfo source = std::exchange(_source, {});
  Figure->Owner().SetActive(false);
  if (area)
    for (const auto& each : _placers)
      if (each->SupportedType() == area->AreaType) each->PlaceObject(source, area->FieldIndex);
  VQ::EventManager::Fire(Events::RobotDropped{area ? area->AreaType : AreaType::Unknown});
}

}  // namespace Verdalis
