#pragma once

#include "game/farm_views/FarmView.h"
#include "game/ui/kit/DeselectionActionRunner.h"

namespace Verdalis {

// The badge with the level of a field, the truck or the conveyors. It opens into the offer of the next levels, and
// closes when anything else is tapped, but for the switch that changes the offer.
class MachineUpgradeButton final : public FarmView {
 public:
  AreaType Machine = AreaType::Field;  // or Truck, or Conveyor
  int FieldIndex = -1;
  engine::Handle<engine::Object> SmallRoot, FullRoot, Arrow, PriceLayout, PriceBooster, MaxLevelText, SmallButtonArrow;
  engine::Handle<engine::Label> LevelText, CurLevelText, AddonLevelText, PriceText, NextTierText;
  engine::Handle<engine::Image> StageIcon;  // of the truck and the conveyors; a field has its sign
  engine::Handle<engine::Image> CurrentLevelBar, UpgradeLevelBarBase, UpgradeLevelBarGlow;
  engine::Handle<engine::Button> SmallButton, Button;
  engine::Handle<engine::ParticleGraphic> Effect;
  engine::Handle<DeselectionActionRunner> DeselectHolder;
  std::shared_ptr<engine::Sprite> PlainSprite, WantedSprite;  // wanted: the quest asks for this machine

  void Open();  // where it can be read
  void Close();
  bool IsOpen() const { return _isOpen; }
  bool IsWanted() const;  // the quest asks for it
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  // What is offered, as the player sees it. Levels count from 0.
  struct Offer {
    int Level = -1, Bonus = 0;  // what robots add counts for the tiers
    bool IsMax = false;
    UpgradePriceInfo Next;
    std::vector<BaseBoostInfo> Tiers;
    auto NextTier() const { return std::ranges::upper_bound(Tiers, Level + Bonus, {}, &BaseBoostInfo::UpgradeLevel); }
  };
  Verdalis::Machine Upgraded() const { return {Machine, FieldIndex}; }
  Offer GetOffer() const;
  void Buy();
  void OnHiderDisabled();
  std::shared_ptr<engine::Sprite> GetStageIcon() const;
  bool HasLightning() const;
  void ShowBars();

  bool _isOpen = false;
  Offer _offer;
};

}  // namespace Verdalis
