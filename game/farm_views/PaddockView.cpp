#include "game/farm_views/PaddockView.h"

#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void PaddockView::Init() {
  const auto region = Player<SpriteSetupController>().GetRegionSpriteSetup(Info().GetCurRegionIndexForSprites());
  if (!region) return;
  for (const auto& each : Tops) each->Sprite = region->PaddockTopSprite;
  for (const auto& each : Ends) each->Sprite = region->PaddockEndSprite;
  Floor->Sprite = region->PaddockFloorSprite;
  Left->Sprite = Right->Sprite = region->PaddockSideSprite;
}

void PaddockView::Refresh() {
  const auto robots = Info().GetRobotsForPaddock();
  for (size_t i = 0; i < Robots.size(); ++i) {
    PaddockRobotView& view = *Robots[i];
    view.Owner().SetActive(i < robots.size());
    if (i >= robots.size()) continue;
    Dress(*view.Figure, *robots[i]);
    view.Grip->RobotName = robots[i]->Name;
    view.RobotNameText->SetText(robots[i]->Name);
    view.LevelText->SetText(TransFormat("Common.LevelTitle", robots[i]->Level));
  }
}

void PaddockButton::Init() { Button->Clicked.Add({this, &PaddockButton::Turn}); }

void PaddockButton::Turn() { Pages->GoToPage(1 - Pages->Page()); }

void PaddockButton::WhenUpdated() {
  if (IsResting()) return;
  const size_t robots = Info().GetRobotsForPaddock().size();
  const bool isThere = Pages->Page() == 1;
  Icon->Sprite = isThere ? FarmSprite : RobotSprite;
  AmountText->SetText(engine::Print(static_cast<int>(robots)));
  AmountText->Owner().Parent()->SetActive(robots > 0 && !isThere);
  const bool isSeen = isThere || !Player<RobotsController>().AllStates().empty();
  Get<engine::Group>()->SetAlpha(isSeen ? 1.0F : 0.0F);
  Button->SetInteractable(isSeen);
}

void MachineRobotView::Refresh() {
  const std::string name = Place == AreaType::Truck ? Info().GetTruckRobotName() : Info().GetConveyorRobotName();
  const auto robot = name.empty() ? nullptr : Player<RobotsController>().GetRobotState(name);
  Figure->Owner().SetActive(robot != nullptr);
  if (robot) Dress(*Figure, *robot);
}

}  // namespace Verdalis
