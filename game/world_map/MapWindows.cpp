#include "game/world_map/MapWindows.h"

#include "game/records/RewardInfo.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BalanceController.h"
#include "game/state/GameplayController.h"
#include "game/ui/Texts.h"
#include "game/ui/TimeDeltaExtensions.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/values/GamePlaces.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {
namespace {

const SoftCurrency& Tokens() { return Player<BalanceController>().MetaBalanceController.MetaSoft(); }

std::string NameOf(const std::string& type, int level) {
  return Trans(engine::Format("Gameplay.Meta.FieldNames.{0}.level{1}", type, level));
}

void ShowBuilding(engine::Image& image, const std::string& type, int level) {
  if (const auto pictures = Player<SpriteSetupController>().MetaObjectsSetup())
    image.Sprite = pictures->GetCardIcon(type, level);
}

}  // namespace

MapScope& MapWindow::Map() const {
  if (auto* map = dynamic_cast<MapScope*>(Scope.get())) return *map;
  throw engine::Exception("A MapWindow can be opened only on the map");
}

// --- Land

void UnlockZoneWindow::WhenOpened() {
  LandAndChestBlockRoot->SetActive(Map().MetaInfoProvider.IsZoneWithReward(Zone));
  BuyZoneButton->Clicked.Add({this, &UnlockZoneWindow::Buy});
  BuySoftButton->Clicked.Add({&Scope->Windows(), &SharedWindowHelper::ShowShopWindowAndScrollToTokens});
}

void UnlockZoneWindow::Refresh() {
  const SoftCurrency price = Player<MetaController>().GetZoneOpenPrice(Zone);
  const bool isEnough = price <= Tokens(), hasChest = Map().MetaInfoProvider.IsZoneWithReward(Zone);
  DescriptionText->SetText(
      Trans(hasChest ? "Gameplay.UnlockZoneWindow.Desc" : "Gameplay.UnlockZoneWindow.DescNoChest"));
  DescriptionText->Owner().SetActive(isEnough);
  NotEnoughMoneyText->SetText(TransFormat("Gameplay.UnlockZoneWindow.NotEnoughMoney", (price - Tokens()).ToString()));
  NotEnoughMoneyText->Owner().SetActive(!isEnough);
  PriceText->SetText(price.ToString());
  BuyZoneButton->Owner().SetActive(isEnough);
  BuySoftButton->Owner().SetActive(!isEnough);
}

void UnlockZoneWindow::Buy() {
  Hide();
  Map().MetaManager.TryOpenZone(Zone);
}

// --- A merge

void MergeChangeElement::Init(const std::string& before, const std::string& after) {
  Owner().SetActive(before != after);
  OldText->SetText(before);
  NewText->SetText(after);
}

void MergeWindow::Describe(engine::Fields& f) {
  FIELDS(f, FieldTypeText, FieldLevelText, PriceText, NotEnoughMoneyText, AdText, OldImage, FieldImage, Productivity,
         Period, MaxCurrency, AvailableRoot, UnavailableRoot, BuyFieldButton, BuySoftButton, AdButton)
}

bool MergeWindow::ComesBack() const { return Map().MetaBuildManager.CurMode() == BuildMode::Merging; }

void MergeWindow::WhenOpened() {
  _target = Map().MetaBuildManager.PlaceableOverlapped();
  if (Map().MetaBuildManager.CurMode() != BuildMode::Merging) return Withdraw();
  _type = _target->Type;
  _level = _target->Level;
  const MetaInfoProvider& info = Map().MetaInfoProvider;
  const ObjectLevelInfo &now = *info.GetLevelInfo(_type, _level), &next = *info.GetLevelInfo(_type, _level + 1);
  FieldTypeText->SetText(NameOf(_type, _level + 1));
  FieldLevelText->SetText(TransFormat("Gameplay.MergeWindow.LevelHeader", _level + 2));
  Productivity->Init(now.Productivity.ToString(), next.Productivity.ToString());
  Period->Init(TimeDeltaExtensions::PrettySec(now.ProductionPeriod),
               TimeDeltaExtensions::PrettySec(next.ProductionPeriod));
  MaxCurrency->Init(now.MaxCurrency.ToString(), next.MaxCurrency.ToString());
  ShowBuilding(*OldImage, _type, _level);
  ShowBuilding(*FieldImage, _type, _level + 1);
  const int discount = info.GetMergeDiscount(_type, _level);
  AdText->SetText(discount == 100 ? Trans("Gameplay.MergeWindow.Free")
                                  : TransFormat("Gameplay.MergeWindow.Discount", discount));
  AdButton->Offer(
      GamePlaces::Merge, [this] { Player<MetaController>().StoreMetaDiscountState(_type, _level); },
      [this](bool isRewarded) { OnAdClosed(isRewarded); });
  BuyFieldButton->Clicked.Add({this, &MergeWindow::Buy});
  BuySoftButton->Clicked.Add({this, &MergeWindow::OpenShop});
  SetHidingCallback([this] { PutBack(); });
}

void MergeWindow::Refresh() {
  const MetaInfoProvider& info = Map().MetaInfoProvider;
  const MergePriceState state = info.GetMergePriceState(_type, _level);
  const SoftCurrency price = info.GetMergePrice(_type, _level, state);
  const bool isEnough = price <= Tokens();
  AvailableRoot->SetActive(isEnough);
  UnavailableRoot->SetActive(!isEnough);
  PriceText->SetText(price.ToString());
  NotEnoughMoneyText->SetText(
      isEnough ? std::string() : TransFormat("Gameplay.MergeWindow.NotEnoughMoney", (price - Tokens()).ToString()));
  AdButton->Owner().SetActive(!isEnough && state == MergePriceState::Full && info.GetMergeDiscount(_type, _level) > 0);
}

// What costs nothing now needs no other tap.
void MergeWindow::OnAdClosed(bool isRewarded) {
  const MetaInfoProvider& info = Map().MetaInfoProvider;
  if (isRewarded && info.GetMergePrice(_type, _level, info.GetMergePriceState(_type, _level)).IsZero()) Buy();
}

void MergeWindow::Buy() { Merge(Map().MetaInfoProvider.GetMergePriceState(_type, _level)); }

// The carried building goes only when the merge has been paid.
void MergeWindow::Merge(MergePriceState state) {
  MapScope& map = Map();
  const auto carried = map.MetaBuildManager.SelectedObject();
  const bool isMerged = carried && map.MetaManager.TryMerge(_target->Id, *carried, state);
  if (isMerged) {
    if (state != MergePriceState::Full) Player<MetaController>().TryRemoveMetaDiscountState(_type, _level);
    map.MetaBuildManager.MergeObjects();
  }
  Hide();
  if (!isMerged || !map.MetaManager.IsFirstMerge(_type, _level)) return;
  Player<GameplayController>().AddMergeRewardState({_type, _level + 1});
  if (TutorialManager::IsTutorialActive()) {  // which explains it
    map.WindowsHelper.ShowNewOpenedFieldWindow(_type, _level + 1);
    return;
  }
  constexpr int FramesToAdmireIt = 60;
  const auto show = [&map, type = _type, level = _level + 1] {
    map.WindowsHelper.ShowOrEnqueueNewOpenedFieldWindow(type, level);
  };
  DelayedActionExecutor::Instance().AddAction(engine::WhileLives(map, show), FramesToAdmireIt);
}

void MergeWindow::OpenShop() {
  _isInShop = true;
  if (!Scope->Windows().ShowShopWindowAndScrollToTokens()) _isInShop = false;
}

void MergeWindow::PutBack() {
  if (!_isInShop && Map().MetaBuildManager.IsPlacing()) Map().MetaBuildManager.TryFinishPlacing(false);
}

// --- A new building

void NewOpenedFieldWindow::WhenOpened() {
  ShowBuilding(*FieldImage, FieldType, FieldLevel);
  NameText->SetText(NameOf(FieldType, FieldLevel));
  OkButton->Clicked.Add({this, &NewOpenedFieldWindow::Hide});
  SetHidingCallback([this] {
    const auto seen = [building = MergeRewardState{FieldType, FieldLevel}](const RewardInfo&) {
      Player<GameplayController>().RemoveMergeRewardState(building);
    };
    const auto reward = Player<MetaController>().GetMergeReward(FieldType, FieldLevel);
    if (!reward || reward->IsEmpty()) return seen({});
    Scope->Windows().TryShowEnqueueRewardWindow(*reward, GamePlaces::Merge, seen,  // or after the next start
                                                NameOf(FieldType, FieldLevel));
  });
}

}  // namespace Verdalis
