#include "game/windows/SharedWindowHelper.h"

#include "game/shell/context/OutsideLinks.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"
#include "game/windows/InformationWindows.h"
#include "game/windows/ItemInfoWindow.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/robots/SelectAbilityWindow.h"
#include "game/windows/shop/PackSections.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "game/windows/shop/SaleWindow.h"
#include "game/windows/shop/ShopWindow.h"

namespace Verdalis {

SharedWindowHelper::SharedWindowHelper(SceneScope& scope)
    : _scope(scope), _windows(VerdalisContext::Instance().WindowManager) {}

std::shared_ptr<SceneScope> SharedWindowHelper::Scope() const { return _scope.shared_from_this(); }

bool SharedWindowHelper::ShowQuitWindow() { return ShowWindow<QuitWindow>(); }

bool SharedWindowHelper::TryShowAbilitySelectionWindow(const std::string& robotName) {
  return ShowWindow<SelectAbilityWindow>([=](SelectAbilityWindow& window) { window.RobotName = robotName; });
}

WindowManager::Filling<MessageWindow> SharedWindowHelper::About(std::string_view subject) {
  return [subject = std::string(subject)](MessageWindow& window) { window.About = subject; };
}
bool SharedWindowHelper::ShowMessage(std::string_view about) { return ShowWindow<MessageWindow>(About(about)); }
bool SharedWindowHelper::ShowFailedPurchaseWindow() { return ShowMessage("FailedPurchaseWindow"); }
bool SharedWindowHelper::TryShowNoInternetWindow() { return ShowMessage("NoInternetWindow"); }

bool SharedWindowHelper::ShowMigrationInformationWindow() { return EnqueueWindow<MigrationInformationWindow>(); }
bool SharedWindowHelper::ShowOrEnqueueSurveyWindow() {
  return HasOutsideLink(OutsideLink::Survey) && ShowOrEnqueueWindow<SurveyWindow>();
}
bool SharedWindowHelper::ShowOrEnqueueSurveyCompleteWindow() {
  return ShowOrEnqueueWindow<MessageWindow>(About("SurveyCompleteWindow"));
}

// --- Rewards

namespace {

auto FillReward(const RewardInfo& reward, std::string_view source, SharedWindowHelper::OnReward whenPaid) {
  return [ready = Player<RobotsController>().CreateRandomRobots(reward), source = std::string(source),
          whenPaid = std::move(whenPaid)](RewardWindow& window) {
    window.Reward = ready;
    window.Source = source;
    window.WhenPaid = whenPaid;
  };
}

}  // namespace

bool SharedWindowHelper::TryShowRewardWindow(const RewardInfo& reward, std::string_view source, OnReward whenPaid,
                                             std::string_view chestType, bool skipsChest, OnReward whenTaken) {
  return ShowWindow<RewardWindow>([fill = FillReward(reward, source, std::move(whenPaid)),
                                   chestType = std::string(chestType), skipsChest, whenTaken](RewardWindow& window) {
    fill(window);
    window.ChestType = chestType;
    window.SkipsChest = skipsChest;
    window.WhenTaken = whenTaken;
  });
}

bool SharedWindowHelper::TryShowEnqueueRewardWindow(const RewardInfo& reward, std::string_view source,
                                                    OnReward whenPaid, std::string_view about) {
  return EnqueueWindow<RewardWindow>(FillReward(reward, source, std::move(whenPaid)),
                                     engine::Format("{0} {1}", source, about));
}

bool SharedWindowHelper::TryShowRewardWindowViewOnly(const RewardInfo& reward, std::string_view chestType) {
  return ShowWindow<RewardWindow>([reward, chestType = std::string(chestType)](RewardWindow& window) {
    window.Reward = reward;
    window.ChestType = chestType;
    window.IsViewOnly = true;
  });
}

// --- The shop

bool SharedWindowHelper::TryShowShopWindow() { return ShowSingleWindow<ShopWindow>(); }
bool SharedWindowHelper::TryShowNonSingleShopWindow() { return ShowFullscreenWindow<ShopWindow>(); }
bool SharedWindowHelper::ShowOrEnqueueShopWindow() { return ShowOrEnqueueWindow<ShopWindow>(); }

// One that is open already only moves.
bool SharedWindowHelper::ShowShopAt(ShopSection section) {
  if (auto* shop = _windows.Current<ShopWindow>()) {
    shop->ScrollTo(section);
    return true;
  }
  return ShowFullscreenWindow<ShopWindow>([section](ShopWindow& window) { window.Section = section; });
}
bool SharedWindowHelper::ShowShopWindowAndScrollToHard() { return ShowShopAt(ShopSection::Gems); }
bool SharedWindowHelper::ShowShopWindowAndScrollToTokens() { return ShowShopAt(ShopSection::Tokens); }
bool SharedWindowHelper::ShowShopWindowAndScrollToBoosters() { return ShowShopAt(ShopSection::Boosters); }

bool SharedWindowHelper::ShowSaleWindow(const SaleInfo& sale) {
  return ShowWindow<SaleWindow>([sale](SaleWindow& window) { window.Sale = sale; });
}

bool SharedWindowHelper::TryShowBoosterQuantitySelectionWindow(BoosterType type) {
  return ShowWindow<ShopQuantitySelectionWindow>(
      [type](ShopQuantitySelectionWindow& window) { window.BoosterType = type; });
}

namespace {

// The shop may change them while the player thinks about it.
std::function<bool()> WhileRobotsStay() {
  const auto changed = [] { return Player<ShopController>().GetRobotsState().LastDate; };
  return [changed, before = changed()] { return changed() == before; };
}

}  // namespace

bool SharedWindowHelper::ShowShopRefreshWindow() {
  return ShowWindow<ConfirmPurchaseWindow>([this](ConfirmPurchaseWindow& window) {
    const int price = Player<DefsController>().GetShopRobotInfo().RefreshRobotsPrice;
    window.Title = Trans("Gameplay.ShopWindow.ShopRobotsRefreshWindow.Title");
    window.Desc = Trans("Gameplay.ShopWindow.ShopRobotsRefreshWindow.Description");
    window.Picture = engine::Packages::Find<engine::Sprite>("thing-robot");
    window.Price = price;
    window.IsOffered = WhileRobotsStay();
    window.WhenConfirmed = engine::WhileLives(_scope, [=, this] { _scope.ShopManager.TryBuyRobotRefresh(price); });
  });
}

bool SharedWindowHelper::ShowConfirmRobotPurchaseWindow(std::shared_ptr<RobotState> robot, int price) {
  return ShowWindow<ConfirmPurchaseWindow>([this, robot, price](ConfirmPurchaseWindow& window) {
    const RobotInfoProvider& rates = _scope.FarmInfoProvider.RobotInfoProvider;
    const auto factor = [](float value) { return engine::Print(engine::RoundTo(value, 1)); };
    window.Title = robot->Name;
    window.Desc = TransFormat("Gameplay.ConfirmPurchaseWindow.Robot", robot->Level,
                              factor(rates.GetRobotIncomeMult(*robot)), factor(rates.GetRobotSpeedMultiplier(*robot)));
    window.SoldRobot = robot;
    window.Price = price;
    window.IsOffered = WhileRobotsStay();
    window.WhenConfirmed = engine::WhileLives(_scope, [this, robot, price] {
      if (_scope.ShopManager.TryBuyRobot(price, robot)) TryShowSuccessfulRobotPurchaseWindow(robot);
    });
  });
}

bool SharedWindowHelper::TryShowConfirmBoosterPurchaseWindow(BoosterType type) {
  return ShowWindow<ConfirmPurchaseWindow>([this, type](ConfirmPurchaseWindow& window) {
    window.Title = Trans("Gameplay.Boosters." + engine::Print(type));
    window.Desc = Trans("Gameplay.BoosterEffects." + engine::Print(type));
    window.Picture = Player<SpriteSetupController>().ShopSpriteSetup()->GetBoosterSprite(type);
    window.Price = _scope.ShopManager.GetShopBoosterPrice(type);
    window.IsOffered = [type] { return Player<BoostersController>().GetUsableAmount(type) > 0; };
    window.WhenConfirmed = engine::WhileLives(_scope, [this, type] {
      if (_scope.ShopManager.TryBuyBooster(type, 1)) TryShowSuccessfulBoosterPurchaseWindow(type, 1);
    });
  });
}

bool SharedWindowHelper::TryShowConfirmMetaSoftPackPurchaseWindow(const ShopMetaPackInfo& pack,
                                                                  std::shared_ptr<engine::Sprite> picture) {
  return ShowWindow<ConfirmPurchaseWindow>([this, pack, picture](ConfirmPurchaseWindow& window) {
    window.Title = Trans("Gameplay.ShopWindow.MetaSoftPacks.Title");
    window.Desc = "+" + pack.Meta.ToString();
    window.Picture = picture;
    window.Price = pack.Price;
    window.WhenConfirmed = engine::WhileLives(_scope, [this, pack, picture] {
      if (!_scope.ShopManager.TryBuyMetaSoftPack(pack.Price, pack.Meta)) return;
      const int form = pack.Meta == SoftCurrency(1) ? 0 : pack.Meta < SoftCurrency(5) ? 1 : 2;
      const std::string& name = Trans(engine::Format("Gameplay.SuccessfulPurchaseWindow.RouletteTokensName{0}", form));
      RewardInfo tokens;
      tokens.MetaSoft = pack.Meta;
      ShowBought(TransFormat("Gameplay.SuccessfulPurchaseWindow.RouletteTokens", pack.Meta.ToString(), name), picture,
                 tokens);
    });
  });
}

bool SharedWindowHelper::TryShowConfirmSoftPackPurchaseWindow(const ShopSoftPackInfo& pack, const SoftCurrency& value,
                                                              std::shared_ptr<engine::Sprite> picture) {
  return ShowWindow<ConfirmPurchaseWindow>([this, pack, value, picture](ConfirmPurchaseWindow& window) {
    window.Title = Trans("Gameplay.ItemInfoWindow.Title.Soft");
    window.Desc = TransFormat("Gameplay.ConfirmPurchaseWindow.SoftPack", value.ToString());
    window.Picture = picture;
    window.Price = pack.Price;
    window.WhenConfirmed = engine::WhileLives(_scope, [this, pack, value, picture] {
      if (!_scope.ShopManager.TryBuySoftPack(pack, value)) return;
      RewardInfo coins;
      coins.Soft = value;
      ShowBought(TransFormat("Gameplay.SuccessfulPurchaseWindow.SoftPack", value.ToString()), picture, coins);
    });
  });
}

bool SharedWindowHelper::TryShowShopChestWindow(const std::string& chestType) {
  return ShowWindow<ShopChestWindow>([this, chestType](ShopChestWindow& window) {
    window.ChestType = chestType;
    window.Chest = _scope.ShopManager.GetShopChestInfo(chestType);
  });
}

bool SharedWindowHelper::ShowBought(const std::string& text, std::shared_ptr<engine::Sprite> picture,
                                    const RewardInfo& money) {
  return ShowWindow<SuccessfulPurchaseWindow>([=](SuccessfulPurchaseWindow& window) {
    window.Text = text;
    window.Picture = picture;
    window.BoughtMoney = money;
  });
}
bool SharedWindowHelper::TryShowSuccessfulBoosterPurchaseWindow(BoosterType type, int quantity) {
  const std::string& name = Trans("Gameplay.Boosters." + engine::Print(type));
  return ShowBought(TransFormat("Gameplay.SuccessfulPurchaseWindow.Booster",
                                quantity > 1 ? engine::Format("{0} x{1}", name, quantity) : name),
                    Player<SpriteSetupController>().ShopSpriteSetup()->GetBoosterSprite(type), {});
}
bool SharedWindowHelper::TryShowSuccessfulRobotPurchaseWindow(std::shared_ptr<const RobotState> robot) {
  return ShowWindow<SuccessfulPurchaseWindow>([=](SuccessfulPurchaseWindow& window) {
    window.Text = TransFormat("Gameplay.ShopWindow.ShopRobots.Name", robot->Name);
    window.BoughtRobot = robot;
  });
}
bool SharedWindowHelper::TryShowSuccessfulHardPackPurchaseWindow(int hard, std::shared_ptr<engine::Sprite> picture) {
  RewardInfo gems;
  gems.Hard = hard;
  return ShowBought(TransFormat("Gameplay.SuccessfulPurchaseWindow.HardPack", hard), picture, gems);
}

bool SharedWindowHelper::TryTellPurchase(const PurchaseResult& result) {
  const bool isInShop = IsWindowActive<ShopWindow>() || IsWindowActive<SaleWindow>();
  if (!isInShop && !_windows.IsSceneFree()) return false;
  if (!result.Goods) return ShowFailedPurchaseWindow();
  const auto& packs = Player<DefsController>().GetShopHardPackInfos();
  const auto pack = std::ranges::find(packs, result.PurchaseTag, &ShopHardPackInfo::PurchaseTag);
  return pack == packs.end() ? TryShowRewardWindowViewOnly(*result.Goods)
                             : TryShowSuccessfulHardPackPurchaseWindow(pack->Hard, PictureOf(*pack));
}

// --- What things are

namespace {

template <class... A>
std::string Explained(std::string_view text, const A&... arguments) {
  return TransFormat(engine::Format("Gameplay.ItemInfoWindow.{0}", text), arguments...);
}
std::shared_ptr<engine::Sprite> PictureOf(SharedSpriteType type) {
  const auto shared = Player<SpriteSetupController>().SharedSpriteSetup();
  return shared ? shared->GetSharedSprite(type) : nullptr;
}

}  // namespace

bool SharedWindowHelper::ShowItemInfo(const std::string& title, const std::string& desc,
                                      std::shared_ptr<engine::Sprite> picture) {
  return ShowWindow<ItemInfoWindow>([=](ItemInfoWindow& window) {
    window.Title = title;
    window.Desc = desc;
    window.Picture = picture;
  });
}
bool SharedWindowHelper::ShowItemInfo(std::string_view item, SharedSpriteType picture) {
  return ShowItemInfo(Explained(engine::Format("Title.{0}", item)), Explained(engine::Format("Desc.{0}", item)),
                      PictureOf(picture));
}

bool SharedWindowHelper::TryShowRobotCardItemInfoWindow() {
  return ShowItemInfo("RandomRobotCardGroup", SharedSpriteType::RewardIcon_RobotCards);
}
bool SharedWindowHelper::TryShowGuaranteeRandomRobotCardItemInfoWindow(int count) {
  return ShowItemInfo(Explained("Title.RandomRobotCardGroup"), Explained("Desc.RandomRobotCardGroup", count),
                      PictureOf(SharedSpriteType::RewardIcon_RobotCards));
}
bool SharedWindowHelper::TryShowPossibleRandomRobotCardItemInfoWindow(int probability) {
  return ShowItemInfo(Explained("Title.RandomRobotCardGroup"),
                      Explained("Desc.RandomPossibleRobotCardGroup", 1, engine::Format("{0}%", probability)),
                      PictureOf(SharedSpriteType::RewardIcon_RobotCards));
}
bool SharedWindowHelper::TryShowBoosterItemInfoWindow(BoosterType type) {
  const auto shared = Player<SpriteSetupController>().SharedSpriteSetup();
  return ShowItemInfo(Trans("Gameplay.Boosters." + engine::Print(type)),
                      Trans("Gameplay.BoosterEffects." + engine::Print(type)),
                      shared ? shared->GetBoosterRewardSprite(type) : nullptr);
}
bool SharedWindowHelper::TryShowCombinedBoosterItemInfoWindow() {
  return ShowItemInfo("BoosterPack", SharedSpriteType::RewardIcon_BoosterPack);
}
bool SharedWindowHelper::TryShowSoftItemInfoWindow() { return ShowItemInfo("Soft", SharedSpriteType::RewardIcon_Soft); }
bool SharedWindowHelper::TryShowSuperBarnItemInfoWindow() {
  return ShowItemInfo("SuperBarn", SharedSpriteType::RewardIcon_SuperBarn);
}
bool SharedWindowHelper::TryShowHardItemInfoWindow() {
  return ShowItemInfo("Hard", SharedSpriteType::RewardIcon_Diamonds);
}

}  // namespace Verdalis
