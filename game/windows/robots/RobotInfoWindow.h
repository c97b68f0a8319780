#pragma once

#include "game/ui/kit/Switcher.h"
#include "game/windows/FarmWindow.h"
#include "game/windows/robots/RobotWidgets.h"

namespace Verdalis {

// A robot with all that it can do. It gets better for tokens, by one level or by as many as there are tokens for, and
// can be taken apart for some.
class RobotInfoWindow final : public FarmWindow {
 public:
  std::string RobotName;

  engine::Handle<engine::Label> NameText, UpgradePriceText, DecompileDescriptionText, DecompileMetaText;
  engine::Handle<engine::Object> UpgradePriceIcon;
  engine::Handle<RobotStatsInfoBlock> CurrentRobotStats;
  engine::Handle<RobotActiveAbilityDescription> Description;
  engine::Handle<Switcher> MinMaxSwitcher;
  engine::Handle<engine::Button> UpgradeRobotButton, DecompileStateButton, DecompileRobotButton, CancelDecompileButton;
  engine::Handle<engine::Object> UpgradePanelRect, DecompileRect;
  void Describe(engine::Fields& f) override;
  bool ComesBack() const override { return true; }

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  int Levels() const;  // to buy at once
  void Upgrade();
  template <bool IsOn>
  void ToggleDecompileState() {
    _isDecompiling = IsOn;
  }
  void Decompile();

  bool _isDecompiling = false;  // asks whether it shall
};

}  // namespace Verdalis
