// The small windows around a purchase.
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/controls/Performers.h"
#include "game/records/RewardInfo.h"
#include "game/records/RobotState.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Asks before hard currency is spent.
class ConfirmPurchaseWindow final : public BaseWindow {
 public:
  std::string Title, Desc;
  std::shared_ptr<engine::Sprite> Picture;
  std::shared_ptr<const RobotState> SoldRobot;  // in place of a picture
  int Price = 0;
  std::function<bool()> IsOffered = [] { return true; };  // once it isn't, the question goes
  std::function<void()> WhenConfirmed;

  engine::Handle<engine::Label> TitleText, DescText, PurchasePriceText;
  engine::Handle<engine::Image> PurchaseIcon;
  engine::Handle<engine::FigureGraphic> Robot;
  engine::Handle<engine::Button> ConfirmPurchaseButton;
  void Describe(engine::Fields& f) override {
    FIELDS(f, TitleText, DescText, PurchasePriceText, PurchaseIcon, Robot, ConfirmPurchaseButton)
  }

 protected:
  void WhenOpened() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void Confirm();
};

// How many boosters, as far as the gems go.
class ShopQuantitySelectionWindow final : public BaseWindow {
 public:
  static constexpr int MaxQuantity = 40;
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;

  engine::Handle<engine::Label> BoosterName, EffectText, OwnedText, QuantityText, PriceText;
  engine::Handle<engine::Image> PurchaseItemIcon;
  engine::Handle<engine::Slider> QuantitySlider;
  engine::Handle<engine::Button> BuyButton;
  void Describe(engine::Fields& f) override {
    FIELDS(f, BoosterName, EffectText, OwnedText, QuantityText, PriceText, PurchaseItemIcon, QuantitySlider, BuyButton)
  }

 protected:
  void WhenOpened() override;
  void WhenUpdated() override;
  void Refresh() override;

 private:
  int Quantity() const { return static_cast<int>(std::lround(QuantitySlider->Value())); }
  void Buy();
};

// Shows what the player has bought, and goes by itself.
class SuccessfulPurchaseWindow final : public BaseWindow {
 public:
  std::string Text;
  std::shared_ptr<engine::Sprite> Picture;
  std::shared_ptr<const RobotState> BoughtRobot;
  RewardInfo BoughtMoney;  // flies to where it is counted

  engine::Handle<engine::Label> PurchaseText;
  engine::Handle<engine::Image> PurchaseIcon;
  engine::Handle<engine::FigureGraphic> Robot;
  engine::Handle<engine::Button> OkButton;
  void Describe(engine::Fields& f) override { FIELDS(f, PurchaseText, PurchaseIcon, Robot, OkButton) }

 protected:
  void WhenOpened() override;
};

}  // namespace Verdalis
