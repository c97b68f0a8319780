#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Performers.h"
#include "game/ui/kit/ProgressBar.h"

namespace Verdalis {

struct RobotState;

// The best robot of the shop, with all that it can do.
class ShopRobotOfTheDayView final : public GameComponent {
 public:
  engine::Handle<engine::FigureGraphic> Avatar;
  engine::Handle<engine::Label> Name, LevelText, PriceText;
  engine::Handle<SliderProgressBar> IncomeBar, SpeedBar;
  std::vector<engine::Handle<engine::Object>> AbilityElementsList;  // each with "Icon" and "Title"
  engine::Handle<engine::Button> BuyRobotButton;
  engine::Handle<engine::Object> PurchasedState;
  void Describe(engine::Fields& f) override;

  void Show(const RobotState& robot, int price, bool isPurchased, bool canBuy);
};

}  // namespace Verdalis
