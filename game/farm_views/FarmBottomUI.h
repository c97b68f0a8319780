#pragma once

#include "game/farm_views/FarmView.h"
#include "game/ui/kit/Animations.h"

namespace Verdalis {

// The bar at the bottom of the farm: how much each upgrade buys, the shop and the way to the map. What isn't open yet
// has a lock.
class FarmBottomUI final : public FarmView {
 public:
  engine::Handle<engine::Button> Switcher, ShopButton, BackToMetaButton;
  engine::Handle<engine::Label> SwitcherText;
  engine::Handle<Pulse> SwitcherPulse;  // until the player has tried it
  engine::Handle<engine::Object> ShopLock, MetaLock;
  engine::Handle<engine::Image> Ground;  // fields fade into it where the buttons stand

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Switch();
  bool CanUseSwitcher() const;
  void OpenShop();
  void GoToMap();
};

}  // namespace Verdalis
