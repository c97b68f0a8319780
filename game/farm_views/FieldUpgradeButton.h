#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// The badge with a field's level. It opens into the offer of its next levels.
class FieldUpgradeButton final : public FarmView {
 public:
  int FieldIndex = 0;
  engine::Handle<engine::Object> SmallRoot, FullRoot, Arrow, PriceLayout, PriceBooster, MaxLevelText;
  engine::Handle<engine::Label> LevelText, CurLevelText, AddonLevelText, PriceText;
  engine::Handle<engine::Image> CurrentLevelBar, UpgradeLevelBarBase, UpgradeLevelBarGlow;
  engine::Handle<engine::Button> SmallButton, UpgradeButton;
  engine::Handle<engine::Group> Fade;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Open() { _isOpen = true; }
  void Buy();
  void ShowBars(const FarmFieldInfo& field, int level);

  bool _isOpen = false;
  UpgradePriceInfo _offer;  // as the player sees it
};

}  // namespace Verdalis
