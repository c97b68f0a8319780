#pragma once

#include "framework/events/EventBus.h"
#include "game/configs/SalesConfig.h"
#include "game/events/FarmEvents.h"
#include "game/records/RobotState.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class DefsController;
class FarmController;
class IRewardCollector;
class PurchasesController;
class RobotsController;
struct Purchase_Failed;
struct RewardInfo;

// A sale or a timed special, running or the last one. A new one has run since the start of time, until somebody ends
// it.
struct ActiveOfferState {
  engine::DateTime TimeStarted;
  VQ::TimeDelta Duration;
  std::string Name;  // a sale's purchase tag, a special's name
  bool Complete = false;
  void Describe(engine::Fields& f);
};
using ActiveSaleState = ActiveOfferState;
using ActiveTimedSpecialState = ActiveOfferState;

struct ShopRobotsState {
  engine::DateTime LastDate;  // of the last renewal that came by itself; the start of time before the first one
  std::shared_ptr<RobotState> RobotOfTheDay = std::make_shared<RobotState>();
  std::vector<std::shared_ptr<RobotState>> RobotsOnSale;
  std::vector<std::string> PurchasedRobots;  // names
  int RefreshCount = 0;                      // paid renewals left
  void Describe(engine::Fields& f);
};

// How often a card of a robot type was bought on a level.
struct ShopRobotState {
  std::string RobotType;
  int TimesBought = 0;
  void Describe(engine::Fields& f);
};
struct ShopLevelState {
  std::vector<ShopRobotState> RobotStates;
  void Describe(engine::Fields& f);
};

struct ShopSaleState {
  int BoughtCount = 0;
  void Describe(engine::Fields& f);
};

struct ShopControllerState {
  ActiveSaleState ActiveSale;
  ActiveTimedSpecialState ActiveTimedSpecial;
  ShopRobotsState RobotState;
  engine::OrderedMap<std::string, ShopLevelState> LevelStates;  // by the text of their level
  engine::OrderedMap<std::string, ShopSaleState> SaleStates;    // by purchase tag
  void Describe(engine::Fields& f);
};

// How a purchase for real money has ended. One without goods has failed.
struct PurchaseResult {
  std::string PurchaseTag;
  std::shared_ptr<const RewardInfo> Goods;
};

// What the shop remembers, and the delivery of what was bought for real money. When offers start and end is decided by
// the shop's manager. Only a bought card is saved here.
class ShopController final : public BaseStateController {
 public:
  ShopController(IGameState& owner, const DefsController& defsController, const FarmController& farmController,
                 RobotsController& robotsController, PurchasesController& purchasesController,
                 std::unique_ptr<IRewardCollector> rewardCollector);
  ~ShopController() override;

  const std::vector<SaleInfo>& Sales() const;
  const std::vector<ShopSpecialInfo>& Specials() const;
  const std::vector<ShopSpecialInfo>& TimedSpecials() const;
  // The first that `matches`, or null.
  const SaleInfo* FindSaleByPredicate(const std::function<bool(const SaleInfo&)>& matches) const;
  const ShopSpecialInfo* FindSpecialByPredicate(const std::function<bool(const ShopSpecialInfo&)>& matches) const;

  // Hands the offer to the store; not while another one is being bought, nor without a network. PurchasesController
  // tells how it ended, after the goods have been granted.
  bool TryStartBuyItem(std::string_view purchaseTag, std::string_view source);
  // What the player hasn't been told yet: a store takes its time, and he may be anywhere by now.
  std::vector<PurchaseResult>& UntoldResults() { return _untoldResults; }

  const ActiveSaleState& GetSaleState() const { return _state.ActiveSale; }
  bool HasActiveSale() const { return !_state.ActiveSale.Complete; }
  const SaleInfo* GetActiveSaleInfo() const;  // also after its end
  void StartSale(const std::string& saleName, engine::DateTime startTime);
  void StopCurrentSale() { _state.ActiveSale.Complete = true; }
  int GetSaleBoughtCount(const std::string& saleName) { return _state.SaleStates[saleName].BoughtCount; }

  const ActiveTimedSpecialState& GetTimedSpecialState() const { return _state.ActiveTimedSpecial; }
  bool HasActiveSpecial() const { return !_state.ActiveTimedSpecial.Complete; }
  const ShopSpecialInfo* GetActiveTimedSpecialInfo() const;
  void StartTimedSpecial(const std::string& specialName, engine::DateTime startTime);
  void StopCurrentTimedSpecial(std::string_view name);  // unless another one runs
  void StopActiveTimedSpecial();

  void LetNothingBeginAfter(engine::DateTime now);  // the clock may have been set back

  // The robots of the day. The shop's manager changes the renewals and the purchased names itself.
  ShopRobotsState& GetRobotsState() { return _state.RobotState; }
  bool IsRobotOfTheDay(std::string_view robotName) const { return _state.RobotState.RobotOfTheDay->Name == robotName; }
  bool RobotWasPurchased(std::string_view name) const;
  bool TryFirstInitRobotsOfTheDay(const ShopRobotInfo& shopRobotInfo, engine::DateTime nowTime);
  void RefreshRobots(const ShopRobotInfo& shopRobotInfo);

  // Cards of robots: for the truck, the conveyors and each kind of field of the level. A level that doesn't exist has
  // no types and the count -1.
  std::vector<std::string> GetShopRobotTypes(const LevelId& levelId);
  int GetShopRobotTimesBought(const LevelId& levelId, std::string_view robotType);
  bool TryIncShopRobotTimesBought(const LevelId& levelId, std::string_view robotType);

  void Init() override;
  void Describe(engine::Fields& f) override { _state.Describe(f); }
  void PostProcess() override;
  void Reset() override;

 private:
  void OnCurLevelChanged(const Events::CurLevelChanged& change) { GetShopRobotTypes(change.LevelId); }
  bool HasLevel(const LevelId& levelId) const;
  ShopRobotState* FindCards(const LevelId& levelId, std::string_view robotType);
  void OnPurchaseSucceeded(const std::string& purchaseTag);
  void OnPurchaseFailed(const Purchase_Failed& purchase);
  void ProcessPurchase(const std::string& purchaseTag);
  std::vector<std::string> OfferedNames() const;  // of the robots that can still be bought

  const DefsController& _defsController;
  const FarmController& _farmController;
  RobotsController& _robotsController;
  PurchasesController& _purchasesController;
  std::unique_ptr<IRewardCollector> _rewardCollector;
  std::string _source;  // of the offer that is being bought
  std::vector<PurchaseResult> _untoldResults;
  ShopControllerState _state;
};

}  // namespace Verdalis
