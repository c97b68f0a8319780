#include "game/farm_views/DraggableObjectManager.h"

#include "engine/controls/Layout.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "game/events/RobotEvents.h"
#include "game/farm_views/WorkerGrip.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

constexpr float SideEdge = 0.07F, EndEdge = 0.12F, ScrollSpeed = 2;  // shares of the screen; of the way, a second
constexpr float HoldHeight = 90;                                     // the finger doesn't hide who it holds

}  // namespace

void DropArea::Describe(engine::Fields& f) {
  FIELDS(f, AreaType, FieldIndex)
  f("Highlight", Highlight, {.Optional = true});
}

void DropArea::Init() { Farm().Dragging->Add(*this); }

// Barn and market have those of their region. A field tells whether a robot would have to go.
SpritePtr DropArea::HighlightSprite() const {
  const auto region = RegionLook();
  const auto shared = Player<SpriteSetupController>().SharedFarmSpriteSetup();
  switch (AreaType) {
    case AreaType::Truck: return region ? region->BarnHighlightSprite : nullptr;
    case AreaType::Conveyor: return region ? region->MarketHighlightSprite : nullptr;
    default:
      return shared
                 ? shared->GetHighlightSpriteByAreaType(AreaType, FieldIndex >= 0 && Info().IsFieldAutomated(FieldIndex)
                                                                      ? HighlightType::SelectedBusy
                                                                      : HighlightType::SelectedFree)
                 : nullptr;
  }
}

void DropArea::ShowHighlight(bool isOver) {
  if (!Highlight || isOver == Highlight->Owner().IsActive()) return;
  Highlight->Owner().SetActive(isOver);
  if (isOver) Highlight->Sprite = HighlightSprite();
}

bool DropArea::Takes(const WorkerName& worker) const {
  if (AreaType == AreaType::Field && !Info().IsFieldOpen(FieldIndex)) return false;
  if (AreaType == AreaType::FarmerRestPlace && Info().HasNonAutomatedField()) return false;  // there is work
  return AreaType == AreaType::Field || (AreaType == AreaType::FarmerRestPlace) == worker.IsFarmer();
}

void DraggableObjectManager::Describe(engine::Fields& f) { FIELDS(f, Figure, Pages, LeftPanel, RightPanel) }

void DraggableObjectManager::Init() {
  Farm().Dragging = this;
  RobotsManager& robots = Farm().FarmManager.RobotsManager();
  _placers.push_back(std::make_unique<FieldPlacer>(robots, Farm().WindowsHelper, Info()));
  _placers.push_back(std::make_unique<PaddockPlacer>(robots));
  _placers.push_back(std::make_unique<FarmerChairPlacer>(robots, Info()));
  _placers.push_back(std::make_unique<ConveyorPlacer>(robots));
  _placers.push_back(std::make_unique<TruckPlacer>(robots));
  Figure->Owner().SetActive(false);
}

void DraggableObjectManager::TriggerDrag(DragSourceInfo source, engine::Vector2 screenPoint) {
  _source = std::move(source);
  _finger = _takenAt = screenPoint;
  _hasMoved = false;
  engine::Changes::Note();  // his place looks empty now
  if (const auto robot = Player<RobotsController>().GetRobotState(_source.RobotName))
    Dress(*Figure, *robot);
  else
    Figure->SetSkins({"farmer"});
  Figure->Owner().SetActive(true);
  FollowFinger();
  Figure->Owner().SetLocalScale({0.4F, 0.4F, 1});
  _sizing.Kill();
  _sizing = ScaleTo(Figure->Owner(), {0.9F, 0.9F, 1}, 0.35F).SetEase(engine::Ease::OutBack);
}

void DraggableObjectManager::SetObjectPosition(engine::Vector2 screenPoint) {
  _finger = screenPoint;
  const engine::Vector2 way = _finger - _takenAt;
  if (std::hypot(way.X, way.Y) > WorkerGrip::DragThreshold * engine::Screen::Size().X) _hasMoved = true;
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
    if (each) each->ShowHighlight(current && current->IsOfOnePlace(*each));
  LeftPanel->SetActive(IsActiveDragging() && Pages->Page() == 1);
  RightPanel->SetActive(IsActiveDragging() && CanGoToPaddock());
  if (!IsActiveDragging()) return;
  if (_hasMoved) ScrollAtEdges();
  FollowFinger();
}

void DraggableObjectManager::FollowFinger() {
  Figure->Owner().SetPosition(engine::Camera::Main()->ToWorld(_finger) - engine::Vector2{0, HoldHeight});
}

bool DraggableObjectManager::CanGoToPaddock() const {
  return Pages->Page() == 0 && !Pages->ShowsAll() &&
         (Pages->CanTurn || TutorialManager::IsOneActive(TutorialManager::DropAreaTutorials));
}

// A tutorial that lets the player carry a robot to its field needs the way from page to page; others stay where they
// are.
void DraggableObjectManager::ScrollAtEdges() {
  const bool isTaught = TutorialManager::IsTutorialActive();
  if (isTaught && !TutorialManager::IsOneActive(TutorialManager::DropAreaTutorials)) return;
  const engine::Vector2 size = engine::Screen::Size(), share{_finger.X / size.X, _finger.Y / size.Y};
  if (!Pages->IsTurning()) {
    if (share.X < SideEdge && Pages->Page() == 1) Pages->GoToPage(0);
    if (share.X > 1 - SideEdge && CanGoToPaddock()) Pages->GoToPage(1);
  }
  if (isTaught || Pages->Page() == 1) return;
  auto& area = *Pages->Get<engine::ScrollArea>();
  const float way = share.Y < EndEdge ? share.Y - EndEdge : std::max(share.Y - 1 + EndEdge, 0.0F);
  if (way == 0) return;
  area.SetVerticalPosition(
      std::clamp(area.Position().Y + way / EndEdge * ScrollSpeed * engine::Clock::FrameSeconds(), 0.0F, 1.0F));
}

void DraggableObjectManager::DropRobot() {
  if (!IsActiveDragging()) return;
  const DropArea* area = CurrentDropArea();
  const DragSourceInfo source = std::exchange(_source, {});
  _sizing.Kill();
  if (!area) _sizing = ScaleTo(Figure->Owner(), {0, 0, 1}, 0.2F).SetEase(engine::Ease::InBack);
  Figure->Owner().SetActive(!area);
  Place(source, area ? area->AreaType : AreaType::Unknown, area ? area->FieldIndex : -1);
}

void DraggableObjectManager::Place(const DragSourceInfo& source, AreaType place, int fieldIndex) {
  for (const auto& each : _placers)
    if (each->SupportedType() == place) each->PlaceObject(source, fieldIndex);
  VQ::EventManager::Fire(Events::RobotDropped{place});
}

}  // namespace Verdalis
