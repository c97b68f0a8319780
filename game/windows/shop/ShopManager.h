#pragma once

#include "framework/core/CustomTimer.h"
#include "game/events/FarmEvents.h"
#include "game/state/PurchasesController.h"
#include "game/state/ShopController.h"

namespace Verdalis {

class GameState;

// The shop's rules while a scene is played: when sales, timed specials and new robots come and go, and what is bought
// for hard currency. What is sold for real money is handed to the store; PurchasesController tells how that ended.
class ShopManager final : public engine::Living {
 public:
  explicit ShopManager(GameState& gameState);

  bool HasActiveSale() const { return _shop.HasActiveSale(); }
  const SaleInfo* GetActiveSale() const;            // while it is offered; otherwise null
  bool IsSold(const PurchaseableItem& item) const;  // in a store
  template <class Bundle>
  bool IsOffered(const Bundle& bundle) const {  // not with a super barn that he has, or for a farm that he hasn't
    return IsSold(bundle) && (!bundle.Pack || IsOfUse(*bundle.Pack));
  }
  const VQ::CustomTimer* GetActiveSaleTimer() const { return HasActiveSale() ? &_saleTimer : nullptr; }
  VQ::CustomTimer ActiveSpecialTimer{Off}, RobotsRefreshTimer{Off};
  static VQ::TimeDelta TimeLeft(const VQ::CustomTimer& timer) {
    return VQ::TimeDelta::FromSec(timer.Interval() - timer.Timer());
  }
  const ActiveSaleState& SaleState() const { return _shop.GetSaleState(); }
  const ActiveTimedSpecialState& TimedSpecialState() const { return _shop.GetTimedSpecialState(); }
  const ShopSpecialInfo* GetAvailableTimedSpecialInfo();
  int GetShopBoosterPrice(BoosterType type) const;
  ShopChestInfo GetShopChestInfo(std::string_view chestType) const;  // without what the farm would earn
  bool IsHardEnough(int price) const;
  bool HasHardPacks() const;        // that a store sells
  bool IsInReach(int price) const;  // there are gems enough, or a store that has more
  bool IsMetaEnough(const SoftCurrency& price) const;
  bool IsRobotPurchased(std::string_view name) const { return _shop.RobotWasPurchased(name); }
  bool IsRobotOfTheDay(std::string_view name) const { return _shop.IsRobotOfTheDay(name); }
  bool IsRobotLevelMaxed(const std::string& robotType) const;

  bool TryBuyBooster(BoosterType type, int quantity);
  bool TryBuySoftPack(const ShopSoftPackInfo& pack, const SoftCurrency& value);
  bool TryBuyMetaSoftPack(int price, const SoftCurrency& value);
  bool TryBuyRobotRefresh(int price);  // new offers at once
  bool TryBuyRobot(int price, std::shared_ptr<RobotState> robotState);
  bool TryBuyHardPack(const ShopHardPackInfo& pack);
  bool TryBuyBundle(const PurchaseableItem& bundle) { return _shop.TryStartBuyItem(bundle.PurchaseTag, "sale"); }

  // The offered robots are renewed when their time has come, by whoever shows them.
  bool AreRobotsDue() const;
  void RenewRobots();
  void UpdateSpecialTimer(const ShopSpecialInfo& special);  // to the time that is left in the calendar
  void CompleteSpecial();

 private:
  static constexpr float Off = 2147483648.0F;

  void OnAppPause(const bool& isPaused);
  void OnSimulatedTimePassed(const Events::SimulationTimePassed& event) { UpdateInternal(event.TimePassed); }
  void OnPurchaseSucceeded(const std::string& purchaseTag);
  void Update();
  void UpdateInternal(float seconds);
  void UpdateStates();
  void UpdateSaleState();
  void CompleteSale();
  void TryStartSale();
  static bool IsOfUse(const RewardInfo& pack);
  bool IsAvailableSale(const SaleInfo& sale);
  void UpdateTimedSpecialState();
  void TryStartTimedSpecials();
  bool IsInSeason(const ShopSpecialInfo& special) const;
  bool IsAvailableTimedSpecial(const ShopSpecialInfo& special) const;
  void UpdateRobotsState();
  void ShowNewRobots();  // for a whole interval
  float Elapsed(engine::DateTime since) const;

  GameState& _gameState;
  ShopController& _shop;
  VQ::CustomTimer _saleTimer{Off};
};

}  // namespace Verdalis
