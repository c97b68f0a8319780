#include "game/windows/shop/ShopManager.h"

#include "framework/scenes/EngineContext.h"
#include "game/events/ApplicationEvents.h"
#include "game/events/RobotEvents.h"
#include "game/events/ShopEvents.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/state/Purchase.h"
#include "game/state/RobotsController.h"
#include "game/state/TimeController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

HardSubBalanceController& Hard() { return Player<BalanceController>().HardBalanceController; }
engine::DateTime Now() { return Player<TimeController>().Now(); }

}  // namespace

ShopManager::ShopManager(GameState& gameState) : _gameState(gameState), _shop(gameState.Get<ShopController>()) {
  VQ::EngineContext& context = VQ::EngineContext::Instance();
  context.OnPause.Subscribe(this, {this, &ShopManager::OnAppPause});
  context.AddUpdateCallback({this, &ShopManager::Update});
  UpdateStates();
  VQ::Hear<Events::TimeChanged>(this, &ShopManager::UpdateStates);
  VQ::Hear<Events::SimulationTimePassed>(this, &ShopManager::OnSimulatedTimePassed);
  Player<PurchasesController>().OnPurchaseSucceeded.Subscribe(this, {this, &ShopManager::OnPurchaseSucceeded});
}

float ShopManager::Elapsed(engine::DateTime since) const { return static_cast<float>((Now() - since).Seconds()); }

// --- Time

void ShopManager::Update() {
  if (!GameState::ExternalTimeControl) UpdateInternal(engine::Clock::FrameSeconds());
}

void ShopManager::UpdateInternal(float seconds) {
  if (_saleTimer.Tick(seconds)) CompleteSale();
  if (ActiveSpecialTimer.Tick(seconds)) CompleteSpecial();
  if (RobotsRefreshTimer.Tick(seconds)) VQ::EventManager::Fire(Events::RefreshShopRobots{});
}

void ShopManager::OnAppPause(const bool& isPaused) {
  // The clock knows of the time away one frame later.
  if (!isPaused) DelayedActionExecutor::Instance().AddAction(engine::WhileLives(*this, [this] { UpdateStates(); }));
}

void ShopManager::UpdateStates() {
  _shop.LetNothingBeginAfter(Now());
  UpdateSaleState();
  UpdateTimedSpecialState();
  UpdateRobotsState();
}

// --- Sales

bool ShopManager::IsSold(const PurchaseableItem& item) const {
  return !Player<PurchasesController>().GetPriceString(item.PurchaseTag).empty();
}

const SaleInfo* ShopManager::GetActiveSale() const {
  const SaleInfo* sale = HasActiveSale() ? _shop.GetActiveSaleInfo() : nullptr;
  return sale && IsOffered(*sale) ? sale : nullptr;
}

bool ShopManager::IsOfUse(const RewardInfo& pack) { return Player<MetaController>().IsOfUse(pack); }

void ShopManager::UpdateSaleState() {
  const ActiveSaleState& sale = _shop.GetSaleState();
  if (!sale.Complete) {
    const float elapsed = Elapsed(sale.TimeStarted);
    if (elapsed >= sale.Duration.Sec())
      CompleteSale();
    else
      _saleTimer.Reset(elapsed, sale.Duration.Sec());
  }
  if (sale.Complete) TryStartSale();
}

void ShopManager::CompleteSale() {
  _shop.StopCurrentSale();
  VQ::EventManager::Fire(Events::SaleEnded{});
  TryStartSale();
}

void ShopManager::TryStartSale() {
  const SaleInfo* next = _shop.FindSaleByPredicate([this](const SaleInfo& each) { return IsAvailableSale(each); });
  _saleTimer.Reset(next ? next->Duration.Sec() : Off);
  if (!next) return;
  _shop.StartSale(next->PurchaseTag, Now());
  VQ::EventManager::Fire(Events::SaleStarted{});
}

bool ShopManager::IsAvailableSale(const SaleInfo& sale) {
  const auto& defs = Player<DefsController>();
  const auto& purchases = Player<PurchasesController>();
  const int threshold = defs.GetUpperHardThresholdForSales();
  const bool isForThisPlayer = std::ranges::count(sale.MaxPurchasesForSale, purchases.MaxPurchaseTag()) > 0 ||
                               (sale.AllowedForNotPayers && !purchases.HadIap());
  return Player<GameplayController>().CurLevelId().GlobalIndex() + 1 >= sale.MinLevel &&
         Elapsed(_shop.GetSaleState().TimeStarted) > defs.GetNonSalePeriod().Sec() &&
         _shop.GetSaleBoughtCount(sale.PurchaseTag) < sale.MaxBuyCount && Hard().Hard() < threshold &&
         Hard().MaxHardValue() >= threshold && isForThisPlayer && (!sale.Pack || IsOfUse(*sale.Pack));
}

// --- Timed specials

void ShopManager::UpdateTimedSpecialState() {
  const ActiveTimedSpecialState& special = _shop.GetTimedSpecialState();
  if (!special.Complete) {
    const ShopSpecialInfo* info = _shop.GetActiveTimedSpecialInfo();
    if (info && IsInSeason(*info))
      UpdateSpecialTimer(*info);
    else
      CompleteSpecial();
  }
  if (special.Complete) TryStartTimedSpecials();
}

void ShopManager::CompleteSpecial() {
  _shop.StopActiveTimedSpecial();
  VQ::EventManager::Fire(Events::SpecialEnded{});
  TryStartTimedSpecials();
}

const ShopSpecialInfo* ShopManager::GetAvailableTimedSpecialInfo() {
  for (const ShopSpecialInfo& each : _shop.TimedSpecials())
    if (IsAvailableTimedSpecial(each)) return &each;
  return nullptr;
}

void ShopManager::TryStartTimedSpecials() {
  const ShopSpecialInfo* next = GetAvailableTimedSpecialInfo();
  ActiveSpecialTimer.Reset(Off);
  if (!next) return;
  UpdateSpecialTimer(*next);
  _shop.StartTimedSpecial(next->Name, Now());
  VQ::EventManager::Fire(Events::TimedSpecialStarted{});
}

bool ShopManager::IsInSeason(const ShopSpecialInfo& special) const {
  return special.StartTime < Now() && Now() <= special.StartTime + special.Duration.Span;
}

bool ShopManager::IsAvailableTimedSpecial(const ShopSpecialInfo& special) const {
  return IsInSeason(special) && !Player<PurchasesController>().HasPurchaseByTag(special.PurchaseTag);
}

void ShopManager::UpdateSpecialTimer(const ShopSpecialInfo& special) {
  ActiveSpecialTimer.Reset(Elapsed(special.StartTime), special.Duration.Sec());
}

// What was bought is no longer offered, whether or not the shop is still open.
void ShopManager::OnPurchaseSucceeded(const std::string& purchaseTag) {
  const ShopSpecialInfo* active = _shop.GetActiveTimedSpecialInfo();
  if (_shop.HasActiveSpecial() && active && active->PurchaseTag == purchaseTag) CompleteSpecial();
}

// --- Robots

bool ShopManager::AreRobotsDue() const {
  return Elapsed(_shop.GetRobotsState().LastDate) >= Player<DefsController>().GetShopRobotInfo().RefreshInterval.Sec();
}

void ShopManager::UpdateRobotsState() {
  if (AreRobotsDue())
    VQ::EventManager::Fire(Events::RefreshShopRobots{});
  else
    RobotsRefreshTimer.Reset(Elapsed(_shop.GetRobotsState().LastDate),
                             Player<DefsController>().GetShopRobotInfo().RefreshInterval.Sec());
}

void ShopManager::RenewRobots() {
  _shop.GetRobotsState().RefreshCount = Player<DefsController>().GetShopRobotInfo().RefreshCount;
  ShowNewRobots();
  _gameState.Save();
}

void ShopManager::ShowNewRobots() {
  const ShopRobotInfo& info = Player<DefsController>().GetShopRobotInfo();
  _shop.GetRobotsState().LastDate = Now();
  RobotsRefreshTimer.Reset(info.RefreshInterval.Sec());
  _shop.RefreshRobots(info);
}

bool ShopManager::IsRobotLevelMaxed(const std::string& robotType) const {
  return Player<RobotsController>().IsMaxedLevel(robotType);
}

// --- Purchases

int ShopManager::GetShopBoosterPrice(BoosterType type) const {
  return Player<DefsController>().GetShopBoosterPrice(type);
}

ShopChestInfo ShopManager::GetShopChestInfo(std::string_view chestType) const {
  const ShopChestInfo* info = Player<DefsController>().GetShopChestInfo(chestType);
  if (!info) return {};
  ShopChestInfo chest = *info;
  if (chest.RewardInfo) {
    auto reward = std::make_shared<RewardInfo>(*chest.RewardInfo);
    reward->Soft = 0;
    chest.RewardInfo = std::move(reward);
  }
  return chest;
}

bool ShopManager::IsHardEnough(int price) const { return Hard().IsEnoughHard(price); }
bool ShopManager::IsInReach(int price) const { return IsHardEnough(price) || HasHardPacks(); }
bool ShopManager::HasHardPacks() const {
  return std::ranges::any_of(Player<DefsController>().GetShopHardPackInfos(),
                             [this](const auto& each) { return IsSold(each); });
}
bool ShopManager::IsMetaEnough(const SoftCurrency& price) const {
  return Player<BalanceController>().MetaBalanceController.IsEnoughMetaSoft(price);
}

bool ShopManager::TryBuyBooster(BoosterType type, int quantity) {
  if (quantity <= 0) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Requested invalid quantity {0}", quantity);
    return false;
  }
  if (quantity > Player<BoostersController>().GetUsableAmount(type)) return false;
  const Gems price{int64_t{GetShopBoosterPrice(type)} * quantity, "booster_purchase", quantity, type};
  auto& boosters = Player<BoostersController>();
  if (!Buy(price, [&] { return boosters.TryAddBooster(type, quantity); })) return false;
  boosters.SetBoosterKept(type, false);  // it was bought to be used
  return true;
}

bool ShopManager::TryBuySoftPack(const ShopSoftPackInfo& pack, const SoftCurrency& value) {
  return Buy(Gems{pack.Price, "buy_soft_pack"}, [&] {
    Player<BalanceController>().CoreSoftBalanceController.AddSoft(Player<GameplayController>().CurLevelId(), value);
    return true;
  });
}

bool ShopManager::TryBuyMetaSoftPack(int price, const SoftCurrency& value) {
  return Buy(Gems{price, "meta_purchase"}, [&] {
    Player<BalanceController>().MetaBalanceController.AddMetaSoft(value);
    return true;
  });
}

bool ShopManager::TryBuyRobotRefresh(int price) {
  ShopRobotsState& robots = _shop.GetRobotsState();
  return Buy(Gems{price}, [&] {
    if (robots.RefreshCount <= 0) return false;
    --robots.RefreshCount;
    ShowNewRobots();
    return true;
  });
}

bool ShopManager::TryBuyRobot(int price, std::shared_ptr<RobotState> robotState) {
  if (!robotState || IsRobotPurchased(robotState->Name)) return false;
  const bool isOfTheDay = IsRobotOfTheDay(robotState->Name);
  const Gems gems{price, isOfTheDay ? "robot_of_the_day_purchase" : "robot_purchase"};
  if (!Buy(gems, [&] { return Player<RobotsController>().TryAddRobotState(robotState); })) return false;
  if (isOfTheDay) Reports().LogEvent(Events::Analytics::RobotOfTheDayPurchaseEvent(*robotState, price));
  _shop.GetRobotsState().PurchasedRobots.push_back(robotState->Name);
  VQ::EventManager::Fire(Events::RobotPurchased{robotState->Name});
  return true;
}

bool ShopManager::TryBuyHardPack(const ShopHardPackInfo& pack) {
  TryLogFirstAction();
  return _shop.TryStartBuyItem(pack.PurchaseTag, "purchase");
}

}  // namespace Verdalis
