#include "game/windows/shop/ShopRobotOfTheDayView.h"

#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/RobotsController.h"
#include "game/ui/NumberTexts.h"
#include "game/ui/Texts.h"
#include "game/windows/robots/AbilityTexts.h"

namespace Verdalis {
namespace {

void ShowFactor(float factor, const FloatRange& range, SliderProgressBar& bar) {
  bar.Setup(factor, range.MaxBonus);
  bar.SetText("x" + PrintFixed(factor, 1));
}

}  // namespace

void ShopRobotOfTheDayView::Describe(engine::Fields& f) {
  FIELDS(f, Avatar, Name, LevelText, PriceText, IncomeBar, SpeedBar, AbilityElementsList, BuyRobotButton,
         PurchasedState)
}

void ShopRobotOfTheDayView::Show(const RobotState& robot, int price, bool isPurchased, bool canBuy) {
  Dress(*Avatar, robot);
  Name->SetText(TransFormat("Gameplay.ShopWindow.ShopRobots.Name", robot.Name));
  LevelText->SetText(TransFormat("Common.LevelTitle", robot.Level));
  const RobotPropertiesInfo& best = Player<RobotsController>().RobotProperties();
  ShowFactor(robot.Income, best.RobotProductivityPropertyInfo, *IncomeBar);
  ShowFactor(robot.Speed, best.RobotSpeedPropertyInfo, *SpeedBar);
  const auto sprites = Player<SpriteSetupController>().SharedFarmSpriteSetup();
  for (size_t i = 0; i < AbilityElementsList.size(); ++i) {
    engine::Object& line = *AbilityElementsList[i];
    line.SetActive(i < robot.AbilityStates.size());
    if (i >= robot.AbilityStates.size()) continue;
    const BaseAbilityState& ability = *robot.AbilityStates[i];
    if (sprites) line.Find("Icon")->Get<engine::Image>()->Sprite = sprites->GetRobotAbilitySprite(ability.Name);
    line.Find("Title")->Get<engine::Label>()->SetText(GetAbilityNameText(ability));
  }
  PriceText->SetText(engine::Print(price));
  BuyRobotButton->Owner().SetActive(!isPurchased);
  BuyRobotButton->SetInteractable(canBuy);
  PurchasedState->SetActive(isPurchased);
}

}  // namespace Verdalis
