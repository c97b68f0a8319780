/*
 * Remembers what the shop offers and turns a paid purchase tag into goods. A purchase leaves
 * through TryStartBuyItem and comes back by the events that Init subscribes to; ProcessPurchase
 * then finds the tag among the definitions, has the pack collected and notes the result until the
 * player is told. Running offers are kept by name or tag, and their definitions are looked up
 * afresh on each call. Cards are counted per level, after GetShopRobotTypes has laid them out.
 */
#include "game/state/ShopController.h"

#include "engine/base/Lists.h"
#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlRecord.h"
#include "game/events/ShopEvents.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/InternetConnection.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/IRewardCollector.h"
#include "game/state/PurchasesController.h"
#include "game/state/Reports.h"
#include "game/state/RobotsController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

template <class T>
const T* FindByTag(const std::vector<T>& items, std::string_view purchaseTag) {
  return engine::FindItem(items, purchaseTag, &T::PurchaseTag);
}

}  // namespace

void ActiveOfferState::Describe(engine::Fields& f) {
  f("started", TimeStarted);
  f("duration", Duration);
  f("name", Name);
  f("complete", Complete);
}

void ShopRobotsState::Describe(engine::Fields& f) {
  f("lastDate", LastDate);
  f("robotOfTheDay", RobotOfTheDay);
  f("robotsOnSale", RobotsOnSale);
  f("purchaseRobots", PurchasedRobots, {.Attribute = "robot"});
  f("refreshCount", RefreshCount);
}

void ShopRobotState::Describe(engine::Fields& f) {
  f("type", RobotType);
  f("bought", TimesBought);
}

void ShopLevelState::Describe(engine::Fields& f) { f("robot_card", RobotStates, {.In = "robot_cards"}); }

void ShopSaleState::Describe(engine::Fields& f) { f("bought_times", BoughtCount); }

void ShopControllerState::Describe(engine::Fields& f) {
  f("active_timed_special_state", ActiveTimedSpecial);
  f("active_sale_state", ActiveSale);
  f("robot_state", RobotState);
  f("level_state", LevelStates);
  f("sales_state", SaleStates);
}

ShopController::ShopController(IGameState& owner, const DefsController& defsController,
                               const FarmController& farmController, RobotsController& robotsController,
                               PurchasesController& purchasesController,
                               std::unique_ptr<IRewardCollector> rewardCollector)
    : BaseStateController(owner),
      _defsController(defsController),
      _farmController(farmController),
      _robotsController(robotsController),
      _purchasesController(purchasesController),
      _rewardCollector(std::move(rewardCollector)) {}

// Defined here because the header only declares IRewardCollector, and unique_ptr needs the
// complete type to delete it.
ShopController::~ShopController() = default;

const std::vector<SaleInfo>& ShopController::Sales() const { return _defsController.GetSaleInfos(); }
const std::vector<ShopSpecialInfo>& ShopController::Specials() const { return _defsController.GetSpecialInfos(); }
const std::vector<ShopSpecialInfo>& ShopController::TimedSpecials() const {
  return _defsController.GetTimedSpecialInfos();
}

const SaleInfo* ShopController::FindSaleByPredicate(const std::function<bool(const SaleInfo&)>& matches) const {
  return engine::FindItem(Sales(), matches);
}

const ShopSpecialInfo* ShopController::FindSpecialByPredicate(
    const std::function<bool(const ShopSpecialInfo&)>& matches) const {
  return engine::FindItem(TimedSpecials(), matches);
}

bool ShopController::TryStartBuyItem(std::string_view purchaseTag, std::string_view source) {
  // One purchase at a time: _source is a single field, so a second start would relabel the goods
  // of the first.
  if (_purchasesController.IsBuying() || !InternetConnection::Available()) return false;
  _source = source;  // the goods may be granted within the call
  return _purchasesController.TryStartPurchase(purchaseTag);
}

void ShopController::OnPurchaseSucceeded(const std::string& purchaseTag) {
  // An exception while granting is logged and goes no further, so the source is cleared in either
  // case and can't stick to a later purchase.
  try {
    ProcessPurchase(purchaseTag);
  } catch (...) {
    VQ::Log::TraceException(engine::Capture(), true);
  }
  _source.clear();
}

void ShopController::OnPurchaseFailed(const Purchase_Failed& purchase) {
  _untoldResults.push_back({purchase.PurchaseItem, nullptr});
}

void ShopController::ProcessPurchase(const std::string& purchaseTag) {
  // A null pack gives nothing and leaves no result. The result is noted after the collecting, so a
  // pack whose collecting throws isn't noted as delivered.
  auto grant = [&](const std::shared_ptr<const RewardInfo>& pack) {
    if (!pack) return;
    _rewardCollector->CollectReward(*pack, _source);
    _untoldResults.push_back({purchaseTag, pack});
  };
  if (const SaleInfo* sale = FindByTag(Sales(), purchaseTag)) {
    grant(sale->Pack);
    // Counted before the check for a newer sale: if A is paid for while B already runs, A's goods
    // and count are recorded and B goes on.
    ++_state.SaleStates[purchaseTag].BoughtCount;
    if (_state.ActiveSale.Name != purchaseTag) return;  // paid for after a newer sale had started
    StopCurrentSale();
    VQ::EventManager::Fire<Events::SaleEnded>();
  } else if (const ShopSpecialInfo* special = FindByTag(Specials(), purchaseTag)) {
    grant(special->Pack);
  } else if (const ShopSpecialInfo* timedSpecial = FindByTag(TimedSpecials(), purchaseTag)) {
    std::shared_ptr<const RewardInfo> pack = timedSpecial->Pack;
    // The random robots are drawn once, into a new pack. The collector, the untold result and the
    // event all get this one, so they agree on the robots, and the definition stays as it was.
    if (pack) pack = std::make_shared<const RewardInfo>(_robotsController.CreateRandomRobots(*pack));
    grant(pack);
    VQ::EventManager::Fire(Events::TimedRewardCollected{pack});
  } else if (const ShopHardPackInfo* hardPack = FindByTag(_defsController.GetShopHardPackInfos(), purchaseTag)) {
    auto pack = std::make_shared<RewardInfo>();
    pack->Hard = hardPack->Hard;
    grant(pack);
    Reports().LogEvent(Events::Analytics::HardCurrencyPurchaseEvent(pack->Hard, hardPack->PriceUsd, purchaseTag));
    Reports().LogEvent(Events::Analytics::InAppPurchaseEvent(purchaseTag, hardPack->PriceUsd));
  } else {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find any purchasable item with id {0}", purchaseTag);
  }
}

const SaleInfo* ShopController::GetActiveSaleInfo() const { return FindByTag(Sales(), _state.ActiveSale.Name); }

// Complete isn't listed below and so falls back to false, which makes HasActiveSale true again. An
// unknown name is only logged, and the sale that was there stays.
void ShopController::StartSale(const std::string& saleName, engine::DateTime startTime) {
  if (const SaleInfo* sale = FindByTag(Sales(), saleName))
    _state.ActiveSale = {startTime, sale->Duration, saleName};
  else
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "No sale info for sale name {0}", saleName);
}

const ShopSpecialInfo* ShopController::GetActiveTimedSpecialInfo() const {
  const std::string& name = _state.ActiveTimedSpecial.Name;
  return name.empty() ? nullptr : FindSpecialByPredicate([&](const auto& special) { return special.Name == name; });
}

void ShopController::StartTimedSpecial(const std::string& specialName, engine::DateTime startTime) {
  if (const ShopSpecialInfo* info = FindSpecialByPredicate([&](const auto& each) { return each.Name == specialName; }))
    _state.ActiveTimedSpecial = {startTime, info->Duration, specialName};
  else
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "No TimedSpecial info for timed special name {0}", specialName);
}

void ShopController::StopCurrentTimedSpecial(std::string_view name) {
  if (_state.ActiveTimedSpecial.Name == name) StopActiveTimedSpecial();
}

// A fresh state counts as running, since Complete starts out false, so the flag has to be set
// after the clearing. Unlike a sale, a stopped special loses its name, and
// GetActiveTimedSpecialInfo then gives null.
void ShopController::StopActiveTimedSpecial() {
  _state.ActiveTimedSpecial = {};
  _state.ActiveTimedSpecial.Complete = true;
}

// A start later than `now` is pulled back to it: with the clock put back from 12:00 to 10:00, a
// sale begun at 11:00 counts from 10:00, while one from 9:00 keeps its start. A LastDate still at
// the start of time isn't moved, so TryFirstInitRobotsOfTheDay still sees it as unset.
void ShopController::LetNothingBeginAfter(engine::DateTime now) {
  for (engine::DateTime* start : {&_state.ActiveSale.TimeStarted, &_state.RobotState.LastDate})
    *start = std::min(*start, now);
}

bool ShopController::RobotWasPurchased(std::string_view name) const {
  return std::ranges::count(_state.RobotState.PurchasedRobots, name) > 0;
}

bool ShopController::TryFirstInitRobotsOfTheDay(const ShopRobotInfo& shopRobotInfo, engine::DateTime nowTime) {
  // The default date means that nothing has been set up yet, so this succeeds once. Only the date
  // and the paid renewals are set; the robots themselves come from RefreshRobots.
  if (_state.RobotState.LastDate != engine::DateTime()) return false;
  _state.RobotState.LastDate = nowTime;
  _state.RobotState.RefreshCount = shopRobotInfo.RefreshCount;
  return true;
}

// Asks for a robot of the day as high as the best on the farm but at least of level 2 (1 gives 2,
// 5 gives 5), and for robots of level 1 on sale. The date and the renewals left are not touched.
void ShopController::RefreshRobots(const ShopRobotInfo& shopRobotInfo) {
  auto generate = [&](int level) {
    return _robotsController.GenerateShopRobotState(level, shopRobotInfo.AbilityBonusChance);
  };
  ShopRobotsState& robots = _state.RobotState;
  // The new robot of the day is drawn before the old names are free again, the robots on sale after it.
  std::shared_ptr<RobotState> robotOfTheDay = generate(std::max(_robotsController.GetMaxLevelRobotOnFarm(), 2));
  // OfferedNames reads the old robots and the purchased names, so it has to run before both are
  // replaced below. With PurchasedRobots cleared first, names that the player's robots now carry
  // would be given out again.
  for (const std::string& name : OfferedNames()) _robotsController.ReturnNameToNameList(name);
  // An empty robot stands in when none could be drawn, because IsRobotOfTheDay and OfferedNames
  // follow this pointer without a check.
  robots.RobotOfTheDay = robotOfTheDay ? std::move(robotOfTheDay) : std::make_shared<RobotState>();
  robots.RobotsOnSale.clear();
  robots.PurchasedRobots.clear();
  for (int i = 0; i < shopRobotInfo.Amount; ++i)
    if (std::shared_ptr<RobotState> robot = generate(1)) robots.RobotsOnSale.push_back(std::move(robot));
}

std::vector<std::string> ShopController::OfferedNames() const {
  std::vector<std::string> names;
  auto add = [&](const RobotState& robot) {
    // The name of a bought robot is in use by the player and must not go back among the free ones.
    if (!robot.Name.empty() && !RobotWasPurchased(robot.Name)) names.push_back(robot.Name);
  };
  for (const auto& robot : _state.RobotState.RobotsOnSale) add(*robot);
  add(*_state.RobotState.RobotOfTheDay);
  return names;
}

bool ShopController::HasLevel(const LevelId& levelId) const {
  if (_farmController.HasLevel(levelId, true)) return true;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "There's no level {0}", levelId);
  return false;
}

std::vector<std::string> ShopController::GetShopRobotTypes(const LevelId& levelId) {
  if (!HasLevel(levelId)) return {};
  std::vector<std::string> types = _farmController.GetFieldTypes(levelId);
  types.insert(types.begin(),
               {std::string(RobotsController::TruckRobotType), std::string(RobotsController::ConveyorsRobotType)});
  // Adds an empty entry for a level met for the first time. FindCards looks without adding, so it
  // depends on this having run.
  std::vector<ShopRobotState>& cards = _state.LevelStates[levelId.ToString()].RobotStates;
  // The level has lost a kind of field: its cards go, those of the others are still counted.
  if (cards.empty() ||
      std::ranges::any_of(cards, [&](const auto& each) { return !std::ranges::count(types, each.RobotType); })) {
    // The old cards are moved out so that the list can be refilled in the order of `types`. With
    // truck 2, conveyors 1, wheat 3 and corn 4, a level that now has wheat and rice ends with
    // truck 2, conveyors 1, wheat 3 and rice 0; corn's count is gone.
    std::vector<ShopRobotState> old = std::exchange(cards, {});
    for (const std::string& type : types) {
      const ShopRobotState* same = engine::FindItem(old, type, &ShopRobotState::RobotType);
      cards.push_back(same ? *same : ShopRobotState{type});
    }
  }
  types.clear();
  for (const ShopRobotState& each : cards) types.push_back(each.RobotType);
  return types;
}

int ShopController::GetShopRobotTimesBought(const LevelId& levelId, std::string_view robotType) {
  if (!HasLevel(levelId)) return -1;
  const ShopRobotState* cards = FindCards(levelId, robotType);
  return cards ? cards->TimesBought : 0;
}

bool ShopController::TryIncShopRobotTimesBought(const LevelId& levelId, std::string_view robotType) {
  ShopRobotState* cards = HasLevel(levelId) ? FindCards(levelId, robotType) : nullptr;
  if (!cards) return false;
  ++cards->TimesBought;
  Owner().Save();
  return true;
}

// The pointer leads into the level's vector and is good only until GetShopRobotTypes rebuilds the
// cards.
ShopRobotState* ShopController::FindCards(const LevelId& levelId, std::string_view robotType) {
  ShopLevelState* level = _state.LevelStates.Find(levelId.ToString());
  if (!level) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "No ShopLevelState for level {0}", levelId);
    return nullptr;
  }
  ShopRobotState* cards = engine::FindItem(level->RobotStates, robotType, &ShopRobotState::RobotType);
  if (!cards)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "No ShopRobotState for robot type {0} in level {1}", robotType,
                              levelId);
  return cards;
}

void ShopController::Init() {
  // Each change of level lays out the cards of the new one, so that they can be counted from then
  // on.
  VQ::Hear<Events::CurLevelChanged>(this, &ShopController::OnCurLevelChanged);
  _purchasesController.OnPurchaseSucceeded.Subscribe(this, {this, &ShopController::OnPurchaseSucceeded});
  _purchasesController.OnPurchaseProcessingFailed.Subscribe(this, {this, &ShopController::OnPurchaseFailed});
}

// Another robot with the name of one that is offered would make the offer worthless: no two can be owned.
void ShopController::PostProcess() {
  for (const std::string& name : OfferedNames()) _robotsController.TakeName(name);
}

// Has to take back the same subscriptions that Init makes, since they point to this controller.
// The state and the untold results stay.
void ShopController::Reset() {
  VQ::EventManager::Unsubscribe<Events::CurLevelChanged>({this, &ShopController::OnCurLevelChanged});
  _purchasesController.OnPurchaseSucceeded.Unsubscribe({this, &ShopController::OnPurchaseSucceeded});
  _purchasesController.OnPurchaseProcessingFailed.Unsubscribe({this, &ShopController::OnPurchaseFailed});
}

}  // namespace Verdalis
