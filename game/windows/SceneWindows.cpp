#include "game/windows/SceneWindows.h"

#include "game/shell/context/OutsideLinks.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/MetaController.h"
#include "game/ui/Texts.h"
#include "game/windows/InformationWindows.h"
#include "game/windows/ItemInfoWindow.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/SharedWindowHelper.h"
#include "game/windows/rewards/MetaRewardWindow.h"
#include "game/windows/shop/SaleWindow.h"

namespace Verdalis {
namespace {

WindowManager& Windows() { return VerdalisContext::Instance().WindowManager; }

template <class T>
WindowManager::Filling<T> In(SceneScope& scope, WindowManager::Filling<T> fill = {}) {
  return [scope = scope.weak_from_this(), fill = std::move(fill)](T& window) {
    window.Scope = scope.lock();
    if (fill) fill(window);
  };
}

bool ShowOrEnqueueMessage(SceneScope& scope, const std::string& about) {
  return Windows().ShowOrEnqueueSingleWindow<MessageWindow>(
      In<MessageWindow>(scope, [about](MessageWindow& window) { window.About = about; }));
}

}  // namespace

// --- News

bool ShowMigrationInformationWindow(SceneScope& scope) {
  return Windows().ShowWindow<MigrationInformationWindow>(In<MigrationInformationWindow>(scope));
}
bool ShowOrEnqueueSurveyWindow(SceneScope& scope) {
  return HasOutsideLink(OutsideLink::Survey) &&
         Windows().ShowOrEnqueueSingleWindow<SurveyWindow>(In<SurveyWindow>(scope));
}
bool ShowOrEnqueueSurveyCompleteWindow(SceneScope& scope) {
  return ShowOrEnqueueMessage(scope, "SurveyCompleteWindow");
}
bool ShowOrEnqueueRateMeWindow(SceneScope& scope) {
  return HasOutsideLink(OutsideLink::Store) &&
         Windows().ShowOrEnqueueSingleWindow<RateMeWindow>(In<RateMeWindow>(scope));
}
bool ShowDeeplinkEndQuestWindow(SceneScope& scope) {
  return HasOutsideLink(OutsideLink::SiblingGame) &&
         Windows().ShowOrEnqueueSingleWindow<DeeplinkQuestCompleteWindow>(In<DeeplinkQuestCompleteWindow>(scope));
}
bool ShowOrEnqueueCompleteAllLevelsWindow(SceneScope& scope) {
  const bool isShown = ShowOrEnqueueMessage(scope, "CompleteAllLevelsWindow");
  if (isShown) Player<MetaController>().SetCompleteGameMessageShown();
  return isShown;
}

bool ShowOrEnqueueMetaRewardWindow(SceneScope& scope, const RewardInfo& reward, std::string_view source,
                                   std::function<void(const RewardInfo&)> whenTaken) {
  if (reward.MetaBuildings.empty())
    return scope.Windows().TryShowEnqueueRewardWindow(reward, source, std::move(whenTaken));
  return Windows().ShowOrEnqueueSingleWindow<MetaRewardWindow>(In<MetaRewardWindow>(
      scope, [ready = WithReadyRobots(reward), source = std::string(source), whenTaken](MetaRewardWindow& window) {
        window.Reward = ready;
        window.Source = source;
        window.WhenTaken = whenTaken;
      }));
}

// --- The sale

bool IsSold(const PurchaseableItem& item) {
  return !Player<PurchasesController>().GetPriceString(item.PurchaseTag).empty();
}

const SaleInfo* GetActiveSale() {
  const auto& shop = Player<ShopController>();
  const SaleInfo* sale = shop.HasActiveSale() ? shop.GetActiveSaleInfo() : nullptr;
  return sale && IsSold(*sale) ? sale : nullptr;
}

bool ShowSaleWindow(SceneScope& scope, const SaleInfo& sale) {
  return Windows().ShowWindow<SaleWindow>(In<SaleWindow>(scope, [sale](SaleWindow& window) { window.Sale = sale; }));
}

// --- What things are

namespace {

bool ShowItemInfo(SceneScope& scope, const std::string& title, const std::string& desc,
                  const std::shared_ptr<engine::Sprite>& picture) {
  return Windows().ShowWindow<ItemInfoWindow>(In<ItemInfoWindow>(scope, [=](ItemInfoWindow& window) {
    window.Title = title;
    window.Desc = desc;
    window.Picture = picture;
  }));
}

template <class... A>
std::string About(std::string_view text, const A&... arguments) {
  return TransFormat(engine::Format("Gameplay.ItemInfoWindow.{0}", text), arguments...);
}
std::shared_ptr<engine::Sprite> PictureOf(SharedSpriteType type) {
  const auto shared = Player<SpriteSetupController>().SharedSpriteSetup();
  return shared ? shared->GetSharedSprite(type) : nullptr;
}

}  // namespace

bool TryShowRobotCardItemInfoWindow(SceneScope& scope) {
  return ShowItemInfo(scope, About("Title.RandomRobotCardGroup"), About("Desc.RandomRobotCardGroup"),
                      PictureOf(SharedSpriteType::RewardIcon_RobotCards));
}
bool TryShowGuaranteeRandomRobotCardItemInfoWindow(SceneScope& scope, int count) {
  return ShowItemInfo(scope, About("Title.RandomRobotCardGroup"), About("Desc.RandomRobotCardGroup", count),
                      PictureOf(SharedSpriteType::RewardIcon_RobotCards));
}
bool TryShowPossibleRandomRobotCardItemInfoWindow(SceneScope& scope, int probability) {
  return ShowItemInfo(scope, About("Title.RandomRobotCardGroup"),
                      About("Desc.RandomPossibleRobotCardGroup", 1, engine::Format("{0}%", probability)),
                      PictureOf(SharedSpriteType::RewardIcon_RobotCards));
}
bool TryShowCombinedBoosterItemInfoWindow(SceneScope& scope) {
  return ShowItemInfo(scope, About("Title.BoosterPack"), About("Desc.BoosterPack"),
                      PictureOf(SharedSpriteType::RewardIcon_BoosterPack));
}
bool TryShowBoosterItemInfoWindow(SceneScope& scope, BoosterType type) {
  const std::string& name = Trans("Gameplay.Boosters." + engine::Print(type));
  const auto shared = Player<SpriteSetupController>().SharedSpriteSetup();
  return ShowItemInfo(scope, About("Title.Booster", name), About("Desc.Booster", name),
                      shared ? shared->GetBoosterRewardSprite(type) : nullptr);
}
bool TryShowSoftItemInfoWindow(SceneScope& scope) {
  return ShowItemInfo(scope, About("Title.Soft"), About("Desc.Soft"), PictureOf(SharedSpriteType::RewardIcon_Soft));
}
bool TryShowSuperBarnItemInfoWindow(SceneScope& scope) {
  return ShowItemInfo(scope, About("Title.SuperBarn"), About("Desc.SuperBarn"),
                      PictureOf(SharedSpriteType::RewardIcon_SuperBarn));
}
bool TryShowHardItemInfoWindow(SceneScope& scope) {
  return ShowItemInfo(scope, About("Title.Hard"), About("Desc.Hard"), PictureOf(SharedSpriteType::RewardIcon_Diamonds));
}

}  // namespace Verdalis
