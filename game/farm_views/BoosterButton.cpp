#include "game/farm_views/BoosterButton.h"

#include "game/farm/BoostersManager.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"

namespace Verdalis {

void BoosterButton::Refresh() {
  const auto& boosters = Player<BoostersController>();
  const int amount = boosters.GetBoosterAmount(BoosterType);
  const bool isActive = boosters.IsBoosterActive(BoosterType),
             isSeen = amount > 0 || isActive || Info().IsShopUnlocked();
  if (auto shop = Player<SpriteSetupController>().ShopSpriteSetup())
    Picture->Sprite = shop->GetBoosterSprite(BoosterType);
  Button->SetInteractable(isSeen && !isActive);
  Get<engine::Group>()->SetAlpha(isSeen ? 1.0F : 0.0F);
  Amount->SetActive(!isActive);
  AmountText->SetText(amount > 0 ? engine::Print(amount) : "+");
  ActiveMark->SetActive(isActive);
}

void BoosterButton::Use() {
  if (Player<BoostersController>().GetBoosterAmount(BoosterType) > 0)
    Farm().FarmManager.BoostersManager().ProcessBooster(BoosterType);
  else
    Farm().WindowsHelper.ShowShopWindowAndScrollToBoosters();
}

}  // namespace Verdalis
