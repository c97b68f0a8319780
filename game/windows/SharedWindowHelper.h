#pragma once

#include "game/ui/windows/WindowManager.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

class MessageWindow;
struct PurchaseResult;
struct RewardInfo;
struct RobotState;
struct SaleInfo;
struct SceneScope;
struct ShopMetaPackInfo;
struct ShopSoftPackInfo;
enum class SharedSpriteType : int32_t;
enum class ShopSection : int32_t;

// Opens the windows that both scenes have: one operation for each, which gives the window what it shows. The scenes'
// own helpers derive from it. Where an opening is refused (see WindowManager), nobody but the caller learns of it.
//
//   Farm().WindowsHelper.ShowQuitWindow();
class SharedWindowHelper : public engine::Living {
 public:
  explicit SharedWindowHelper(SceneScope& scope);

  bool IsAnyWindowActive() const { return _windows.HasAnyActiveWindows(); }
  template <class T>
  bool IsWindowActive() const {
    return _windows.Current<T>() != nullptr;
  }
  bool TryHideWindow() { return _windows.TryToHideByBackButton(); }
  void ResumeWindows() { _windows.ResumeWindows(); }

  // One that needs nothing but its scene, by the name of its class: what a WindowOpener beside a button does.
  bool ShowWindow(std::string_view name) { return _windows.ShowWindow(name, InScope<BaseWindow>({})); }
  bool ShowQuitWindow();
  bool TryShowAbilitySelectionWindow(const std::string& robotName);
  bool ShowMigrationInformationWindow();
  bool ShowOrEnqueueSurveyWindow();  // where there is a page with questions: see OutsideLinks.h
  bool ShowOrEnqueueSurveyCompleteWindow();

  // Rewards. What is random in them is drawn here, so that the player gets what he sees. He has it as soon as the
  // window opens: `whenPaid` notes in the same frame that it has been paid. `whenTaken` is told when the window has
  // gone, with what films have added. Of several that wait from one source, each says what it is `about`.
  using OnReward = std::function<void(const RewardInfo&)>;
  bool TryShowRewardWindow(const RewardInfo& reward, std::string_view source, OnReward whenPaid = {},
                           std::string_view chestType = "bronze", bool skipsChest = false, OnReward whenTaken = {});
  bool TryShowEnqueueRewardWindow(const RewardInfo& reward, std::string_view source, OnReward whenPaid = {},
                                  std::string_view about = {});
  bool TryShowRewardWindowViewOnly(const RewardInfo& reward, std::string_view chestType = "bronze");

  // The shop
  bool TryShowShopWindow();
  bool TryShowNonSingleShopWindow();  // in place of whatever is open
  bool ShowOrEnqueueShopWindow();
  bool ShowShopWindowAndScrollToHard();
  bool ShowShopWindowAndScrollToTokens();
  bool ShowShopWindowAndScrollToBoosters();
  bool ShowShopRefreshWindow();  // asks whether other robots are to come
  bool ShowConfirmRobotPurchaseWindow(std::shared_ptr<RobotState> robot, int price);
  bool TryShowBoosterQuantitySelectionWindow(BoosterType type);
  bool TryShowConfirmBoosterPurchaseWindow(BoosterType type);  // a single one
  bool TryShowConfirmMetaSoftPackPurchaseWindow(const ShopMetaPackInfo& pack, std::shared_ptr<engine::Sprite> picture);
  bool TryShowConfirmSoftPackPurchaseWindow(const ShopSoftPackInfo& pack, const SoftCurrency& value,
                                            std::shared_ptr<engine::Sprite> picture);
  bool TryShowShopChestWindow(const std::string& chestType);
  bool TryShowSuccessfulBoosterPurchaseWindow(BoosterType type, int quantity);
  bool TryShowSuccessfulRobotPurchaseWindow(std::shared_ptr<const RobotState> robot);
  bool TryShowSuccessfulHardPackPurchaseWindow(int hard, std::shared_ptr<engine::Sprite> picture);
  bool ShowFailedPurchaseWindow();
  bool TryTellPurchase(const PurchaseResult& result);  // above the shop, elsewhere once the player is free for it
  bool TryShowNoInternetWindow();
  bool ShowSaleWindow(const SaleInfo& sale);

  // What things are, for whoever taps their picture
  bool TryShowRobotCardItemInfoWindow();
  bool TryShowGuaranteeRandomRobotCardItemInfoWindow(int count);
  bool TryShowPossibleRandomRobotCardItemInfoWindow(int probability);  // in percent
  bool TryShowCombinedBoosterItemInfoWindow();
  bool TryShowBoosterItemInfoWindow(BoosterType type);
  bool TryShowSoftItemInfoWindow();
  bool TryShowSuperBarnItemInfoWindow();
  bool TryShowHardItemInfoWindow();

 protected:
  template <class T>
  using Filling = WindowManager::Filling<T>;

  // On top of the others.
  template <class T>
  bool ShowWindow(Filling<T> fill = {}) {
    return _windows.ShowWindow<T>(InScope(std::move(fill)));
  }
  // Only if there is no other.
  template <class T>
  bool ShowSingleWindow(Filling<T> fill = {}) {
    return _windows.ShowSingleWindow<T>(InScope(std::move(fill)));
  }
  // An offer: when the player is free for it, unless another one waits already.
  template <class T>
  bool ShowOrEnqueueWindow(Filling<T> fill = {}) {
    return _windows.ShowOrEnqueueSingleWindow<T>(InScope(std::move(fill)));
  }
  // When the player is free for it: what must not be lost.
  template <class T>
  bool EnqueueWindow(Filling<T> fill = {}, std::string_view about = {}) {
    return _windows.EnqueueWindow<T>(InScope(std::move(fill)), about);
  }
  // In place of all others, which may come back after it.
  template <class T>
  bool ShowFullscreenWindow(Filling<T> fill = {}) {
    return _windows.ShowFullscreenWindow<T>(InScope(std::move(fill)));
  }

  static WindowManager::Filling<MessageWindow> About(std::string_view subject);

  SceneScope& _scope;

 private:
  bool ShowShopAt(ShopSection section);
  bool ShowMessage(std::string_view about);
  bool ShowItemInfo(const std::string& title, const std::string& desc, std::shared_ptr<engine::Sprite> picture);
  bool ShowItemInfo(std::string_view item, SharedSpriteType picture);
  bool ShowBought(const std::string& text, std::shared_ptr<engine::Sprite> picture, const RewardInfo& money);
  std::shared_ptr<SceneScope> Scope() const;
  template <class T>
  Filling<T> InScope(Filling<T> fill) {
    return [this, fill = std::move(fill)](T& window) {
      window.Scope = Scope();
      if (fill) fill(window);
    };
  }

  WindowManager& _windows;
};

}  // namespace Verdalis
