#include "game/farm_views/AutomateButton.h"

#include "game/farm/Conveyors.h"
#include "game/farm/Truck.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"

namespace Verdalis {

void AutomateButton::Init() {
  StartButton->Clicked.Add({this, &AutomateButton::Start});
  Button->Clicked.Add({this, &AutomateButton::Buy});
}

const SoftCurrency& AutomateButton::Price() const {
  return Machine == AreaType::Truck ? Info().GetTruckManagerPriceSoft() : Info().GetConveyorsManagerPriceSoft();
}

void AutomateButton::Refresh() {
  const FarmManager& farm = Farm().FarmManager;
  Root->SetActive(!(Machine == AreaType::Truck ? farm.Truck().IsAutomated() : farm.Conveyors().IsAutomated()));
  PriceText->SetText(Price().ToString());
  Button->SetInteractable(Info().CurSoft() >= Price());
}

void AutomateButton::Start() {
  const FarmManager& farm = Farm().FarmManager;
  if (Machine == AreaType::Truck) return farm.Truck().TryStart();
  for (const auto& line : farm.Conveyors().ConveyorLines()) line->TryStart();
}

void AutomateButton::Buy() {
  auto& progress = Player<GameplayController>();
  const LevelId& level = Info().LevelId();
  if (Machine == AreaType::Truck ? progress.TryAutomateTruck(level) : progress.TryAutomateConveyors(level))
    Farm().FarmManager.SoftController().SubSoft(level, Price());
}

}  // namespace Verdalis
