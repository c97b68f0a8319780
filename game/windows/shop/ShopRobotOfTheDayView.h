#pragma once

#include "game/windows/robots/RobotWidgets.h"

namespace Verdalis {

// The best robot of the shop, with all that it can do.
class ShopRobotOfTheDayView final : public GameComponent {
 public:
  engine::Handle<RobotAvatar> Avatar;
  engine::Handle<engine::Label> Name, PriceText;
  engine::Handle<ProgressBarDecorator> IncomeBar, SpeedBar;
  std::vector<engine::Handle<AbilityView>> AbilityElementsList;
  engine::Handle<engine::Button> BuyRobotButton;
  engine::Handle<engine::Object> PurchasedState;
  void Describe(engine::Fields& f) override;

  void Show(const RobotState& robot, const FarmInfoProvider& info, int price, bool isPurchased, bool canBuy);
};

}  // namespace Verdalis
