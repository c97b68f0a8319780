#include "game/world_map/MapWindows.h"

#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BalanceController.h"
#include "game/ui/Texts.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {
namespace {

// Shows whether the price can be paid, and what is missing.
void ShowPrice(const SoftCurrency& price, engine::Button& button, engine::Label& missingText, std::string_view textId) {
  const auto& balance = Player<BalanceController>().MetaBalanceController;
  const bool isEnough = balance.IsEnoughMetaSoft(price);
  button.SetInteractable(isEnough);
  missingText.SetText(isEnough ? std::string() : TransFormat(textId, (price - balance.MetaSoft()).ToString()));
}

}  // namespace

void UnlockZoneWindow::WhenOpened() {
  const bool hasChest = Player<MetaController>().GetZoneReward(Zone) != nullptr;
  DescriptionText->SetText(
      Trans(hasChest ? "Gameplay.UnlockZoneWindow.Desc" : "Gameplay.UnlockZoneWindow.DescNoChest"));
  Chest->SetActive(hasChest);
  BuyZoneButton->Clicked.Add({this, &UnlockZoneWindow::Buy});
}

void UnlockZoneWindow::Refresh() {
  const SoftCurrency price = Player<MetaController>().GetZoneOpenPrice(Zone);
  PriceText->SetText(price.ToString());
  ShowPrice(price, *BuyZoneButton, *NotEnoughText, "Gameplay.UnlockZoneWindow.NotEnoughMoney");
}

void UnlockZoneWindow::Buy() {
  Hide();
  if (static_cast<MapScope&>(*Scope).MetaManager.TryOpenZone(Zone))
    SoundHelper::PlaySound(SoundHelper::ZoneUnlockSoundId);
}

void MergeWindow::WhenOpened() {
  const auto state = Player<MetaController>().GetPlacedObjectState(TargetId);
  if (!state) return Withdraw();
  _price = static_cast<MapScope&>(*Scope).MetaManager.GetMergePrice(*state);
  if (const auto buildings = Player<SpriteSetupController>().MetaObjectsSetup()) {
    OldPicture->Sprite = buildings->GetCardIcon(state->Type, state->Level);
    NewPicture->Sprite = buildings->GetCardIcon(state->Type, state->Level + 1);
  }
  NameText->SetText(Trans(engine::Format("Gameplay.Meta.FieldNames.{0}.level{1}", state->Type, state->Level + 1)));
  BuyFieldButton->Clicked.Add({this, &MergeWindow::Merge});
}

void MergeWindow::Refresh() {
  PriceText->SetText(_price.ToString());
  ShowPrice(_price, *BuyFieldButton, *NotEnoughText, "Gameplay.MergeWindow.NotEnoughMoney");
}

void MergeWindow::Merge() {
  Hide();
  if (static_cast<MapScope&>(*Scope).MetaManager.TryMerge(TargetId, OtherId))
    SoundHelper::PlaySound(SoundHelper::MergeSoundId);
}

}  // namespace Verdalis
