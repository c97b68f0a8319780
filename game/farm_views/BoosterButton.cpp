#include "game/farm_views/BoosterButton.h"

#include "game/farm/BoostersManager.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/ui/Texts.h"
#include "game/ui/tutorial/TutorialTarget.h"

namespace Verdalis {

void BoosterButton::Init() {
  Button->Clicked.Add({this, &BoosterButton::Use});
  Get<BoosterButtonTrigger>()->SetBoosterType(BoosterType);
}

void BoosterButton::Refresh() {
  const auto& boosters = Player<BoostersController>();
  const int amount = boosters.GetBoosterAmount(BoosterType);
  const bool isActive = boosters.IsBoosterActive(BoosterType),
             isSeen = amount > 0 || isActive || (!IsOnlyWhileOwned && Info().IsShopUnlocked());
  if (auto shop = Player<SpriteSetupController>().ShopSpriteSetup())
    Picture->Sprite = shop->GetBoosterSprite(BoosterType);
  const bool isOn = isSeen && boosters.CanUse(BoosterType);
  Button->SetInteractable(isOn);
  Get<engine::Group>()->SetAlpha(isSeen ? 1.0F : 0.0F);
  Amount->SetActive(!isActive);
  AmountText->SetText(amount > 0 ? engine::Print(amount) : "+");
  ActiveMark->SetActive(isActive);
  Note->SetActive(isOn && IsOnlyWhileOwned && !boosters.IsBoosterKnown(BoosterType));
  NameText->SetText(Trans(engine::Format("Gameplay.Boosters.{0}", BoosterType)));
}

void BoosterButton::Use() {
  auto& boosters = Player<BoostersController>();
  if (IsOnlyWhileOwned) boosters.SetBoosterKnown(BoosterType);  // its window tells more than the note
  if (boosters.GetBoosterAmount(BoosterType) > 0)
    Farm().FarmManager.BoostersManager().ProcessBooster(BoosterType);
  else
    Farm().WindowsHelper.TryShowConfirmBoosterPurchaseWindow(BoosterType);
}

}  // namespace Verdalis
