#include "game/windows/shop/ShopWindow.h"

#include "engine/frames/Routines.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/state/Reports.h"
#include "game/state/ShopController.h"
#include "game/ui/PriceColor.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/CollectManager.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {
namespace {

std::shared_ptr<ShopSpriteSetup> Pictures() { return Player<SpriteSetupController>().ShopSpriteSetup(); }

void ShowSection(engine::Object& section, const std::vector<engine::Handle<ShopCard>>& cards,
                 std::vector<ShopCard::Offer> offers) {
  section.SetActive(!offers.empty());
  ShopCard::ShowAll(cards, std::move(offers));
}

}  // namespace

void ShopWindow::Describe(engine::Fields& f) {
  FIELDS(f, Sale, SaleBanner, SaleTimerText, Specials)
  FIELDS(f, ScrollRect, ScrollCover, HardText, HardTarget, BoosterSection, RobotSection, MetaSection, HardSection)
  FIELDS(f, BoosterCards, RobotCards, MetaCards, HardCards, RobotOfTheDayView, RobotsTimerText, RefreshCountText,
         RefreshRobotsButton)
}

void ShopWindow::WhenOpened() {
  Player<GameplayController>().SetIsShopShowed(true);
  constexpr float AroundIt = 390;  // of the screen's height
  _roomForList = engine::Layout::Of(Owner().Parent())->Size().Y - AroundIt;
  SwapHardTarget();
  if (Scope->ShopManager.AreRobotsDue()) Scope->ShopManager.RenewRobots();
  Specials->Start(*Scope);
  SaleBanner->Clicked.Add({this, &ShopWindow::OpenSale});
  Sale->Button->Clicked.Add({this, &ShopWindow::OpenSale});
  RobotOfTheDayView->BuyRobotButton->Clicked.Add({this, &ShopWindow::BuyRobotOfTheDay});
  RefreshRobotsButton->Clicked.Add({&Scope->Windows(), &SharedWindowHelper::ShowShopRefreshWindow});
  if (Section != ShopSection::Top)
    engine::Run(*this, [this] {
      if (!Controller().IsVisible()) return false;  // it has no size before
      ScrollTo(Section);
      return true;
    });
}

void ShopWindow::WhenClosed() {
  SwapHardTarget();
  Scope->Windows().ResumeWindows();
}

void ShopWindow::SwapHardTarget() {
  if (auto* flights = engine::Scenes::Find<CollectManager>()) std::swap(flights->HardTarget, HardTarget);
}

// --- What there is

void ShopWindow::Refresh() {
  HardText->SetNextValue(Player<BalanceController>().HardBalanceController.Hard());
  const SaleInfo* sale = Scope->ShopManager.GetActiveSale();
  SaleBanner->Owner().SetActive(sale != nullptr);
  if (sale) Sale->Show(*sale);
  Specials->Owner().SetActive(Specials->HasSpecials());
  ShowSection(*BoosterSection, BoosterCards, Boosters());
  ShowSection(*RobotSection, RobotCards, Robots());
  ShowSection(*MetaSection, MetaCards, MetaPacks());
  ShowSection(*HardSection, HardCards, HardPacks());
  ShowRobotOfTheDay();
  const int left = Player<ShopController>().GetRobotsState().RefreshCount;
  RefreshRobotsButton->SetInteractable(left > 0);
  RefreshCountText->SetText(engine::Format("{0}/{1}", left, Player<DefsController>().GetShopRobotInfo().RefreshCount));
  engine::Layout::Of(&ScrollRect->Owner())->SetHeight(std::min(ScrollRect->Content->Size().Y, _roomForList));
}

std::vector<ShopCard::Offer> ShopWindow::Boosters() const {
  std::vector<ShopCard::Offer> offers;
  for (const ShopBoosterInfo& each : Player<DefsController>().GetShopBoostersInfos()) {
    if (each.Type == BoosterType::Unknown || Player<BoostersController>().GetUsableAmount(each.Type) == 0) continue;
    offers.push_back({.Title = Trans("Gameplay.Boosters." + engine::Print(each.Type)),
                      .Picture = Pictures()->GetBoosterSprite(each.Type),
                      .Price = engine::Print(each.Price),
                      .Buy = [this, type = each.Type] { Scope->Windows().TryShowBoosterQuantitySelectionWindow(type); },
                      .CanBuy = Scope->ShopManager.IsInReach(each.Price),
                      .IsTooDear = !Scope->ShopManager.IsHardEnough(each.Price),
                      .IsExplained = true});
  }
  return offers;
}

std::vector<ShopCard::Offer> ShopWindow::Robots() {
  const ShopRobotInfo& info = Player<DefsController>().GetShopRobotInfo();
  auto& shop = Player<ShopController>();
  std::vector<ShopCard::Offer> offers;
  if (!Player<MetaController>().HasUseForRobots()) return offers;
  for (const auto& robot : shop.GetRobotsState().RobotsOnSale)
    offers.push_back(
        {.Title = engine::Format("{0}<br>{1}", robot->Name, TransFormat("Common.LevelTitle", robot->Level)),
         .Price = engine::Print(info.DefaultRobotsPrice),
         .Buy = [this, robot, price = info.DefaultRobotsPrice] { BuyRobot(robot, price); },
         .Robot = robot,
         .CanBuy = Scope->ShopManager.IsInReach(info.DefaultRobotsPrice),
         .IsTooDear = !Scope->ShopManager.IsHardEnough(info.DefaultRobotsPrice),
         .IsBought = shop.RobotWasPurchased(robot->Name)});
  return offers;
}

void ShopWindow::ShowRobotOfTheDay() {
  auto& shop = Player<ShopController>();
  const RobotState& robot = *shop.GetRobotsState().RobotOfTheDay;
  const int price = Player<DefsController>().GetShopRobotInfo().RobotOfTheDayPrice;
  const bool isThere = price > 0 && !robot.Name.empty();
  RobotOfTheDayView->Owner().SetActive(isThere);
  if (!isThere) return;
  RobotOfTheDayView->Show(robot, Scope->FarmInfoProvider, price, shop.RobotWasPurchased(robot.Name),
                          Scope->ShopManager.IsInReach(price));
  RobotOfTheDayView->PriceText->Color = PriceColor(Scope->ShopManager.IsHardEnough(price));
}

std::vector<ShopCard::Offer> ShopWindow::MetaPacks() const {
  std::vector<ShopCard::Offer> offers;
  if (!Scope->FarmInfoProvider.CanOpenMeta()) return offers;  // nobody knows yet what tokens are for
  if (!Player<MetaController>().HasUseForTokens()) return offers;
  for (const ShopMetaPackInfo& each : Player<DefsController>().GetShopMetaPackInfos()) {
    const auto picture = Pictures()->GetMetaPackSprite(static_cast<int>(offers.size()));
    offers.push_back(
        {.Title = "+" + each.Meta.ToString(),
         .Picture = picture,
         .Price = engine::Print(each.Price),
         .Buy = [this, each, picture] { Scope->Windows().TryShowConfirmMetaSoftPackPurchaseWindow(each, picture); },
         .CanBuy = Scope->ShopManager.IsInReach(each.Price),
         .IsTooDear = !Scope->ShopManager.IsHardEnough(each.Price)});
  }
  return offers;
}

std::vector<ShopCard::Offer> ShopWindow::HardPacks() const {
  std::vector<ShopCard::Offer> offers;
  for (const ShopHardPackInfo& each : Player<DefsController>().GetShopHardPackInfos()) {
    if (!Scope->ShopManager.IsSold(each)) continue;
    offers.push_back(
        {.Title = "+" + engine::Print(each.Hard),
         .Picture = PictureOf(each),
         .Price = PriceOf(each),
         .Buy = [this, each] { BuyForMoney(*Scope, [&] { return Scope->ShopManager.TryBuyHardPack(each); }); },
         .CanBuy = !Player<PurchasesController>().IsBuying(),
         .IsForMoney = true});
  }
  return offers;
}

// --- What the player does

void ShopWindow::BuyRobotOfTheDay() {
  BuyRobot(Player<ShopController>().GetRobotsState().RobotOfTheDay,
           Player<DefsController>().GetShopRobotInfo().RobotOfTheDayPrice);
}

void ShopWindow::BuyRobot(const std::shared_ptr<RobotState>& robot, int price) {
  if (!Scope->ShopManager.IsHardEnough(price))
    ScrollTo(ShopSection::Gems);
  else
    Scope->Windows().ShowConfirmRobotPurchaseWindow(robot, price);
}

void ShopWindow::OpenSale() {
  const SaleInfo* sale = Scope->ShopManager.GetActiveSale();
  if (!sale) return;
  Reports().LogEvent(Events::Analytics::SaleTabClickEvent());
  Scope->Windows().ShowSaleWindow(*sale);
}

void ShopWindow::WhenUpdated() {
  ShopManager& shop = Scope->ShopManager;
  if (const VQ::CustomTimer* sale = shop.GetActiveSaleTimer())
    SaleTimerText->SetText(ShopManager::TimeLeft(*sale).Pretty());
  if (shop.AreRobotsDue()) shop.RenewRobots();
  RobotsTimerText->SetText(ShopManager::TimeLeft(shop.RobotsRefreshTimer).PrettyAuto());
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
  ScrollCover->SetActive(true);
  _scrolling = engine::ScrollVerticallyTo(*ScrollRect, end, (1 - end) * Player<DefsController>().GetScrollDuration());
  _scrolling.OnComplete([this] { ScrollCover->SetActive(false); });
}

}  // namespace Verdalis
