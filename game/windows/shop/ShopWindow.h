#pragma once

#include "engine/controls/ScrollArea.h"
#include "engine/frames/Tween.h"
#include "game/state/PurchasesController.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/ui/windows/BaseWindow.h"
#include "game/windows/shop/Bundles.h"
#include "game/windows/shop/ShopCard.h"
#include "game/windows/shop/ShopRobotOfTheDayView.h"

namespace Verdalis {

ENUM(ShopSection, Top, Boosters, Robots, Tokens, Gems)

// Everything that is sold, in sections one below the other. Gems cost money, and are there where a store takes it.
class ShopWindow final : public BaseWindow {
 public:
  ShopSection Section = ShopSection::Top;  // where it opens

  void ScrollTo(ShopSection section);

  engine::Handle<engine::ScrollArea> ScrollRect;
  engine::Handle<engine::Object> ScrollCover;  // keeps fingers off what moves by itself
  engine::Handle<BuySaleButton> Sale;          // on the banner of the sale
  engine::Handle<engine::Button> SaleBanner;
  engine::Handle<engine::Label> SaleTimerText;
  engine::Handle<ShopSpecialViewController> Specials;
  engine::Handle<BalanceUpdateAnimation> HardText;
  engine::Handle<engine::Object> HardTarget;  // where bought gems fly to, since the shop covers the other counter
  engine::Handle<engine::Object> BoosterSection, RobotSection, MetaSection, HardSection;
  std::vector<engine::Handle<ShopCard>> BoosterCards, RobotCards, MetaCards, HardCards;
  engine::Handle<ShopRobotOfTheDayView> RobotOfTheDayView;
  engine::Handle<engine::Label> RobotsTimerText, RefreshCountText;
  engine::Handle<engine::Button> RefreshRobotsButton;

  void Describe(engine::Fields& f) override;

 protected:
  void WhenOpened() override;
  void WhenUpdated() override;
  void Refresh() override;
  void WhenClosed() override;

 private:
  std::vector<ShopCard::Offer> Boosters() const;
  std::vector<ShopCard::Offer> Robots();
  std::vector<ShopCard::Offer> MetaPacks() const;
  std::vector<ShopCard::Offer> HardPacks() const;
  void ShowRobotOfTheDay();
  void BuyRobotOfTheDay();
  void BuyRobot(const std::shared_ptr<RobotState>& robot, int price);
  void OpenSale();
  void SwapHardTarget();

  engine::Tween _scrolling;
  float _roomForList = 0;  // its greatest height
};

}  // namespace Verdalis
