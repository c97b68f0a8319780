#include "game/windows/shop/ShopWindow.h"

#include "engine/frames/Routines.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/ShopController.h"
#include "game/ui/Texts.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {
namespace {

std::shared_ptr<ShopSpriteSetup> Pictures() { return Player<SpriteSetupController>().ShopSpriteSetup(); }

}  // namespace

void ShopWindow::Describe(engine::Fields& f) {
  FIELDS(f, ScrollRect, BoosterSection, RobotSection, MetaSection, HardSection)
  FIELDS(f, BoosterCards, RobotCards, MetaCards, HardCards, RobotsTimerText, RefreshCountText, RefreshRobotsButton)
}

void ShopWindow::WhenOpened() {
  Player<GameplayController>().SetIsShopShowed(true);
  if (Scope->ShopManager.AreRobotsDue()) Scope->ShopManager.RenewRobots();
  RefreshRobotsButton->Clicked.Add({this, &ShopWindow::AskForOtherRobots});
  auto& purchases = Player<PurchasesController>();
  purchases.OnPurchaseSucceeded.Subscribe(this, {this, &ShopWindow::OnPurchaseSucceeded});
  purchases.OnPurchaseProcessingFailed.Subscribe(this, {this, &ShopWindow::OnPurchaseFailed});
  if (Section != ShopSection::Top) engine::After(*this, 0, [this] { ScrollTo(Section); });
}

// --- What there is

void ShopWindow::Refresh() {
  Fill(BoosterCards, Boosters());
  Fill(RobotCards, Robots());
  Fill(MetaCards, MetaPacks());
  Fill(HardCards, HardPacks());
  BoosterSection->SetActive(!Boosters().empty());
  RobotSection->SetActive(!Robots().empty());
  MetaSection->SetActive(!MetaPacks().empty());
  HardSection->SetActive(!HardPacks().empty());
  const int left = Player<ShopController>().GetRobotsState().RefreshCount;
  RefreshRobotsButton->SetInteractable(left > 0);
  RefreshCountText->SetText(engine::Format("{0}/{1}", left, Player<DefsController>().GetShopRobotInfo().RefreshCount));
}

void ShopWindow::Fill(const Cards& cards, std::vector<ShopCard::Offer> offers) {
  if (offers.size() > cards.size())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "ShopWindow: {0} offers, but only {1} cards", offers.size(),
                              cards.size());
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->Owner().SetActive(i < offers.size());
    if (i < offers.size()) cards[i]->Show(std::move(offers[i]));
  }
}

std::vector<ShopCard::Offer> ShopWindow::Boosters() const {
  std::vector<ShopCard::Offer> offers;
  for (const ShopBoosterInfo& each : Player<DefsController>().GetShopBoostersInfos()) {
    if (each.Type == BoosterType::Unknown) continue;
    offers.push_back(
        {.Title = Trans("Gameplay.Boosters." + engine::Print(each.Type)),
         .Picture = Pictures()->GetBoosterSprite(each.Type),
         .Price = engine::Print(each.Price),
         .Buy = [this, type = each.Type] { Scope->Windows().TryShowBoosterQuantitySelectionWindow(type); }});
  }
  return offers;
}

std::vector<ShopCard::Offer> ShopWindow::Robots() const {
  const ShopRobotInfo& info = Player<DefsController>().GetShopRobotInfo();
  auto& shop = Player<ShopController>();
  std::vector<ShopCard::Offer> offers;
  const auto add = [&](const std::shared_ptr<RobotState>& robot, int price) {
    offers.push_back({.Title = engine::Format("{0} {1}", robot->Name, TransFormat("Common.LevelTitle", robot->Level)),
                      .Price = engine::Print(price),
                      .Buy = [this, robot, price] { BuyRobot(robot, price); },
                      .Robot = robot,
                      .CanBuy = Scope->ShopManager.IsHardEnough(price),
                      .IsBought = shop.RobotWasPurchased(robot->Name)});
  };
  const ShopRobotsState& state = shop.GetRobotsState();
  if (info.RobotOfTheDayPrice > 0 && !state.RobotOfTheDay->Name.empty())
    add(state.RobotOfTheDay, info.RobotOfTheDayPrice);
  for (const auto& each : state.RobotsOnSale) add(each, info.DefaultRobotsPrice);
  return offers;
}

std::vector<ShopCard::Offer> ShopWindow::MetaPacks() const {
  std::vector<ShopCard::Offer> offers;
  if (!Scope->FarmInfoProvider.CanOpenMeta()) return offers;  // nobody knows yet what tokens are for
  for (const ShopMetaPackInfo& each : Player<DefsController>().GetShopMetaPackInfos()) {
    const auto picture = Pictures()->GetMetaPackSprite(static_cast<int>(offers.size()));
    offers.push_back(
        {.Title = "+" + each.Meta.ToString(),
         .Picture = picture,
         .Price = engine::Print(each.Price),
         .Buy = [this, each, picture] { Scope->Windows().TryShowConfirmMetaSoftPackPurchaseWindow(each, picture); },
         .CanBuy = Scope->ShopManager.IsHardEnough(each.Price)});
  }
  return offers;
}

std::vector<ShopCard::Offer> ShopWindow::HardPacks() const {
  std::vector<ShopCard::Offer> offers;
  for (const ShopHardPackInfo& each : Player<DefsController>().GetShopHardPackInfos()) {
    const std::string price = Player<PurchasesController>().GetPriceString(each.PurchaseTag);
    if (price.empty()) continue;  // the store doesn't have it
    offers.push_back({.Title = "+" + engine::Print(each.Hard),
                      .Picture = Pictures()->GetHardPackSprite(static_cast<int>(offers.size())),
                      .Price = price,
                      .Buy =
                          [this, each] {
                            if (!Scope->ShopManager.TryBuyHardPack(each)) Scope->Windows().ShowFailedPurchaseWindow();
                          },
                      .IsForMoney = true});
  }
  return offers;
}

// --- What the player does

void ShopWindow::BuyRobot(const std::shared_ptr<RobotState>& robot, int price) const {
  if (Scope->ShopManager.TryBuyRobot(price, robot)) Scope->Windows().TryShowSuccessfulRobotPurchaseWindow(robot);
}

void ShopWindow::AskForOtherRobots() { Scope->Windows().ShowShopRefreshWindow(); }

void ShopWindow::OnPurchaseSucceeded(const std::string& purchaseTag) {
  const auto& packs = Player<DefsController>().GetShopHardPackInfos();
  const auto pack = std::ranges::find(packs, purchaseTag, &ShopHardPackInfo::PurchaseTag);
  if (pack != packs.end())
    Scope->Windows().TryShowSuccessfulHardPackPurchaseWindow(
        pack->Hard, Pictures()->GetHardPackSprite(static_cast<int>(pack - packs.begin())));
}

void ShopWindow::OnPurchaseFailed() { Scope->Windows().ShowFailedPurchaseWindow(); }

void ShopWindow::WhenUpdated() {
  ShopManager& shop = Scope->ShopManager;
  if (shop.AreRobotsDue()) shop.RenewRobots();
  const VQ::CustomTimer& timer = shop.RobotsRefreshTimer;
  RobotsTimerText->SetText(VQ::TimeDelta::FromSec(timer.Interval() - timer.Timer()).PrettyAuto());
}

void ShopWindow::ScrollTo(ShopSection section) {
  const engine::Object* const places[] = {nullptr, &*BoosterSection, &*RobotSection, &*MetaSection, &*HardSection};
  const engine::Object* place = places[static_cast<size_t>(section)];
  if (!place || !place->IsActive()) return;
  const engine::Rect content = ScrollRect->Content->WorldRect(),
                     view = engine::Layout::Of(&ScrollRect->Owner())->WorldRect();
  const float beyond = content.Height - view.Height;
  if (beyond <= 0) return;
  const float below = content.Max().Y - engine::Layout::Of(place)->WorldRect().Max().Y;
  const float end = std::clamp(1 - below / beyond, 0.0F, 1.0F);
  _scrolling.Kill();
  _scrolling = engine::TweenTo(
      *ScrollRect, [this] { return ScrollRect->Position().Y; },
      [this](float position) { ScrollRect->SetVerticalPosition(position); }, end,
      (1 - end) * Player<DefsController>().GetScrollDuration());
}

}  // namespace Verdalis
