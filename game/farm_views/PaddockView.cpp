#include "game/farm_views/PaddockView.h"

#include "game/farm_views/DraggableObjectManager.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

constexpr float BeltsBegin = 800;  // below the upper edge of the screen
constexpr float MostRoomAbove = 400;
constexpr float RoomBelow = 440;  // for the buttons at the lower edge
constexpr float RoadSide = 60;    // from where the fields end
constexpr float RobotHeight = 436;

}  // namespace

void PaddockRobotView::Show(const RobotState& robot, float alpha) {
  Dress(*Figure, robot);
  Figure->Color.A = alpha;
  Grip->RobotName = robot.Name;
  RobotNameText->SetText(robot.Name);
  LevelText->SetText(engine::Print(robot.Level));
}

void PaddockView::Describe(engine::Fields& f) {
  FIELDS(f, Fields, Belts, Road, Floor, Left, Right, Tops, Ends, Gates, RobotsScrollRect, MoreBelow, RobotSlotPrefab)
}

void PaddockView::Init() {
  _pages = Owner().GetAbove<ScrollRectController>()->Get<engine::ScrollArea>();
  _pages->Changed.Add({this, &PaddockView::Follow});
  RobotsScrollRect->Changed.Add({this, &PaddockView::TurnBelts});
  Follow();
  const auto region = RegionLook();
  if (!region) return;
  for (const auto& each : Tops) each->Sprite = region->PaddockTopSprite;
  for (const auto& each : Ends) each->Sprite = region->PaddockEndSprite;
  for (const auto& each : Gates) each->Sprite = region->PaddockGateSprite;
  Floor->Sprite = region->PaddockFloorSprite;
  Left->Sprite = Right->Sprite = region->PaddockSideSprite;
}

// Its page begins where that of the fields ends. On the way there the landscape comes down to where it has its sky,
// however far the fields are scrolled, and goes up again on the way back. The belts stay above the road.
void PaddockView::Follow() {
  const engine::Layout& pages = *_pages->Content;
  const engine::Vector2 place = pages.AnchoredPosition();
  engine::Layout::Of(&Owner())->SetAnchoredPosition({place.X + pages.Size().X * 0.75F, 0});
  const float way = std::clamp(_pages->Position().X, 0.0F, 1.0F);
  Fields->SetAnchoredPosition({Fields->AnchoredPosition().X, -place.Y * way});

  const float end = _pages->Get<engine::Layout>()->WorldRect().Y + RoomBelow;
  const float pushed = std::max(0.0F, Road->Position().Y + RoadSide - end);
  const float roomAbove = std::clamp(place.Y * (1 - way), 0.0F, MostRoomAbove);  // where the sky has gone
  Belts->SetAnchoredPosition({Belts->AnchoredPosition().X, std::min(pushed, roomAbove) - BeltsBegin});
  Belts->SetHeight(Belts->WorldRect().Max().Y - end - pushed);
}

void PaddockView::TurnBelts() {
  const engine::Layout& robots = *RobotsScrollRect->Content;
  Floor->Scroll.Y = robots.AnchoredPosition().Y;
  MoreBelow->SetActive(robots.WorldRect().Y < Belts->WorldRect().Y - RobotHeight / 2);
}

// Nobody changes his place while one of them is carried.
void PaddockView::Refresh() {
  const auto robots = Info().GetRobotsForPaddock();
  while (_robots.size() < robots.size()) {
    PaddockRobotView* robot = RobotSlotPrefab.Copy(&RobotsScrollRect->Content->Owner());
    robot->Owner().SetName(engine::Format("Robot {0}", _robots.size()));
    _robots.emplace_back(robot);
  }
  for (size_t i = 0; i < _robots.size(); ++i) {
    _robots[i]->Owner().SetActive(i < robots.size());
    if (i < robots.size()) _robots[i]->Show(*robots[i], Farm().Dragging->AlphaAtHome(robots[i]->Name));
  }
}

void SidewaysPass::OnBeginDrag(engine::PointerEvent& event) {
  _isSideways = ScrollRectController::IsSideways(event);
  Get<engine::ScrollArea>()->Vertical = !_isSideways;
  HandOn(&engine::BeginDragHandler::OnBeginDrag, event);
}
void SidewaysPass::OnDrag(engine::PointerEvent& event) { HandOn(&engine::DragHandler::OnDrag, event); }
void SidewaysPass::OnEndDrag(engine::PointerEvent& event) {
  HandOn(&engine::EndDragHandler::OnEndDrag, event);
  Get<engine::ScrollArea>()->Vertical = true;  // for the wheel
}

void PaddockButton::Init() { Button->Clicked.Add({this, &PaddockButton::Turn}); }

void PaddockButton::Turn() { Pages->GoToPage(1 - Pages->Page()); }

// Until the player has been taught, the finger doesn't find an empty paddock.
void PaddockButton::Refresh() {
  Pages->CanTurn = !TutorialManager::IsScrollBlockerTutorialActive();
  const size_t robots = Info().GetRobotsForPaddock().size();
  const bool isThere = Pages->Page() == 1;
  Icon->Sprite = isThere ? FarmSprite : RobotSprite;
  AmountText->SetText(engine::Print(static_cast<int>(robots)));
  AmountText->Owner().Parent()->SetActive(robots > 0 && !isThere);
  const bool isSeen = isThere || (!Pages->ShowsAll() && !Player<RobotsController>().AllStates().empty());
  Get<engine::Group>()->SetAlpha(isSeen ? 1.0F : 0.0F);
  Button->SetInteractable(isSeen);
}

void MachineRobotView::Refresh() {
  const std::string name = Place == AreaType::Truck ? Info().GetTruckRobotName() : Info().GetConveyorRobotName();
  const auto robot = name.empty() ? nullptr : Player<RobotsController>().GetRobotState(name);
  Figure->Owner().SetActive(robot != nullptr);
  if (robot) Dress(*Figure, *robot);
  Figure->Color.A = Farm().Dragging->AlphaAtHome(name);
}

}  // namespace Verdalis
