#include "game/windows/SharedWindowHelper.h"

#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/DefsController.h"
#include "game/ui/Texts.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/SettingsWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/robots/SelectAbilityWindow.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "game/windows/shop/ShopWindow.h"

namespace Verdalis {

SharedWindowHelper::SharedWindowHelper(SceneScope& scope)
    : _scope(scope), _windows(VerdalisContext::Instance().WindowManager) {}

std::shared_ptr<SceneScope> SharedWindowHelper::Scope() const { return _scope.shared_from_this(); }

bool SharedWindowHelper::ShowQuitWindow() { return ShowWindow<QuitWindow>(); }

bool SharedWindowHelper::TryShowSettingsWindow() { return ShowWindow<SettingsWindow>(); }

bool SharedWindowHelper::TryShowAbilitySelectionWindow(const std::string& robotName) {
  return ShowWindow<SelectAbilityWindow>([=](SelectAbilityWindow& window) { window.RobotName = robotName; });
}

bool SharedWindowHelper::ShowMessage(std::string_view about) {
  return ShowWindow<MessageWindow>([about = std::string(about)](MessageWindow& window) { window.About = about; });
}
bool SharedWindowHelper::ShowFailedPurchaseWindow() { return ShowMessage("FailedPurchaseWindow"); }
bool SharedWindowHelper::TryShowNoInternetWindow() { return ShowMessage("NoInternetWindow"); }

// --- Rewards

namespace {

auto FillReward(const RewardInfo& reward, std::string_view source, SharedWindowHelper::WhenTaken whenTaken,
                std::string_view chestType, bool skipsChest) {
  return [ready = WithReadyRobots(reward), source = std::string(source), whenTaken = std::move(whenTaken),
          chestType = std::string(chestType), skipsChest](RewardWindow& window) {
    window.Reward = ready;
    window.Source = source;
    window.WhenTaken = whenTaken;
    window.ChestType = chestType;
    window.SkipsChest = skipsChest;
  };
}

}  // namespace

bool SharedWindowHelper::TryShowRewardWindow(const RewardInfo& reward, std::string_view source, WhenTaken whenTaken,
                                             std::string_view chestType, bool skipsChest) {
  return ShowWindow<RewardWindow>(FillReward(reward, source, std::move(whenTaken), chestType, skipsChest));
}

bool SharedWindowHelper::TryShowEnqueueRewardWindow(const RewardInfo& reward, std::string_view source,
                                                    WhenTaken whenTaken, std::string_view chestType, bool skipsChest) {
  return ShowOrEnqueueWindow<RewardWindow>(FillReward(reward, source, std::move(whenTaken), chestType, skipsChest));
}

bool SharedWindowHelper::TryShowRewardWindowViewOnly(const RewardInfo& reward, std::string_view chestType) {
  return ShowWindow<RewardWindow>([reward, chestType = std::string(chestType)](RewardWindow& window) {
    window.Reward = reward;
    window.ChestType = chestType;
    window.IsViewOnly = true;
  });
}

// --- The shop

bool SharedWindowHelper::ShowShop(ShopSection section) {
  if (auto* shop = _windows.Current<ShopWindow>()) {
    shop->ScrollTo(section);
    return true;
  }
  return ShowWindow<ShopWindow>([section](ShopWindow& window) { window.Section = section; });
}
bool SharedWindowHelper::TryShowShopWindow() { return ShowShop(ShopSection::Top); }
bool SharedWindowHelper::ShowShopWindowAndScrollToHard() { return ShowShop(ShopSection::Gems); }
bool SharedWindowHelper::ShowShopWindowAndScrollToTokens() { return ShowShop(ShopSection::Tokens); }
bool SharedWindowHelper::ShowShopWindowAndScrollToBoosters() { return ShowShop(ShopSection::Boosters); }

bool SharedWindowHelper::TryShowBoosterQuantitySelectionWindow(BoosterType type) {
  return ShowWindow<ShopQuantitySelectionWindow>(
      [type](ShopQuantitySelectionWindow& window) { window.BoosterType = type; });
}

bool SharedWindowHelper::ShowShopRefreshWindow() {
  return ShowWindow<ConfirmPurchaseWindow>([this](ConfirmPurchaseWindow& window) {
    const int price = Player<DefsController>().GetShopRobotInfo().RefreshRobotsPrice;
    window.Title = Trans("Gameplay.ShopWindow.ShopRobotsRefreshWindow.Title");
    window.Desc = Trans("Gameplay.ShopWindow.ShopRobotsRefreshWindow.Description");
    window.Picture = engine::Packages::Find<engine::Sprite>("thing-robot");
    window.Price = price;
    window.WhenConfirmed = engine::WhileLives(_scope, [this, price] { _scope.ShopManager.TryBuyRobotRefresh(price); });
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
      ShowBought(TransFormat("Gameplay.SuccessfulPurchaseWindow.RouletteTokens", pack.Meta.ToString(), name), picture);
    });
  });
}

bool SharedWindowHelper::ShowBought(const std::string& text, std::shared_ptr<engine::Sprite> picture,
                                    std::shared_ptr<const RobotState> robot) {
  return ShowWindow<SuccessfulPurchaseWindow>([=](SuccessfulPurchaseWindow& window) {
    window.Text = text;
    window.Picture = picture;
    window.BoughtRobot = robot;
  });
}
bool SharedWindowHelper::TryShowSuccessfulBoosterPurchaseWindow(BoosterType type, int quantity) {
  const std::string& name = Trans("Gameplay.Boosters." + engine::Print(type));
  return ShowBought(TransFormat("Gameplay.SuccessfulPurchaseWindow.Booster",
                                quantity > 1 ? engine::Format("{0} x{1}", name, quantity) : name),
                    Player<SpriteSetupController>().ShopSpriteSetup()->GetBoosterSprite(type));
}
bool SharedWindowHelper::TryShowSuccessfulRobotPurchaseWindow(std::shared_ptr<const RobotState> robot) {
  return ShowBought(TransFormat("Gameplay.ShopWindow.ShopRobots.Name", robot->Name), nullptr, robot);
}
bool SharedWindowHelper::TryShowSuccessfulHardPackPurchaseWindow(int hard, std::shared_ptr<engine::Sprite> picture) {
  return ShowWindow<SuccessfulPurchaseWindow>([=](SuccessfulPurchaseWindow& window) {
    window.Text = TransFormat("Gameplay.SuccessfulPurchaseWindow.HardPack", hard);
    window.Picture = picture;
    window.BoughtMoney.Hard = hard;
  });
}

}  // namespace Verdalis
