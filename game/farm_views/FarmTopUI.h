#pragma once

#include "game/farm_views/FarmView.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {

// The bar at the top of the farm: what the player owns, the level and the settings.
class FarmTopUI final : public FarmView {
 public:
  engine::Handle<BalanceUpdateAnimation> CurSoftBalanceText, CurHardBalanceText, CurMetaBalanceText;
  engine::Handle<engine::Label> LevelText;
  engine::Handle<engine::Button> BuySoftCurrencyButton, BuyHardCurrencyButton, BuyMetaCurrencyButton;  // with the shop

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;
};

}  // namespace Verdalis
