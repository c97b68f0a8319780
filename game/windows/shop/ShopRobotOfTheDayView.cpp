#include "game/windows/shop/ShopRobotOfTheDayView.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void ShopRobotOfTheDayView::Describe(engine::Fields& f) {
  FIELDS(f, Avatar, Name, PriceText, IncomeBar, SpeedBar, AbilityElementsList, BuyRobotButton, PurchasedState)
}

void ShopRobotOfTheDayView::Show(const RobotState& robot, const FarmInfoProvider& info, int price, bool isPurchased,
                                 bool canBuy) {
  Avatar->Init(robot);
  Name->SetText(TransFormat("Gameplay.ShopWindow.ShopRobots.Name", robot.Name));
  IncomeBar->InitAsIncome(info, info.RobotInfoProvider.GetRobotIncomeMult(robot));
  SpeedBar->InitAsSpeed(info, info.RobotInfoProvider.GetRobotSpeedMultiplier(robot));
  for (size_t i = 0; i < AbilityElementsList.size(); ++i) {
    const bool isThere = i < robot.AbilityStates.size();
    AbilityElementsList[i]->Owner().SetActive(isThere);
    if (isThere) AbilityElementsList[i]->Init(*robot.AbilityStates[i], true);
  }
  PriceText->SetText(engine::Print(price));
  BuyRobotButton->Owner().SetActive(!isPurchased);
  BuyRobotButton->SetInteractable(canBuy);
  PurchasedState->SetActive(isPurchased);
}

}  // namespace Verdalis
