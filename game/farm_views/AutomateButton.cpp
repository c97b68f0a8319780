#include "game/farm_views/AutomateButton.h"

#include "game/farm/Conveyors.h"
#include "game/farm/RobotsManager.h"
#include "game/farm/Truck.h"
#include "game/ui/PriceColor.h"

namespace Verdalis {

void AutomateButton::Init() {
  StartButton->Clicked.Add({this, &AutomateButton::Start});
  Button->Clicked.Add({this, &AutomateButton::Buy});
}

void AutomateButton::Refresh() {
  const FarmManager& farm = Farm().FarmManager;
  Root->SetActive(!(Machine == AreaType::Truck ? farm.Truck().IsAutomated() : farm.Conveyors().IsAutomated()));
  const SoftCurrency& price = farm.RobotsManager().PriceToAutomate(Machine);
  PriceText->SetText(price.ToString());
  const bool canPay = Info().CurSoft() >= price;
  PriceText->Color = PriceColor(canPay);
  Button->SetInteractable(canPay);
}

void AutomateButton::Start() {
  const FarmManager& farm = Farm().FarmManager;
  if (Machine == AreaType::Truck) return farm.Truck().TryStart();
  for (const auto& line : farm.Conveyors().ConveyorLines()) line->TryStart();
}

void AutomateButton::Buy() { Farm().FarmManager.RobotsManager().TryAutomate(Machine); }

}  // namespace Verdalis
