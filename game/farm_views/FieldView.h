#pragma once

#include "game/events/FarmEvents.h"
#include "game/events/RobotEvents.h"
#include "game/farm_views/FarmView.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {

class ClosedFieldStates;
class FarmerView;
class Field;
class FieldViewContent;
class MachineUpgradeButton;

// A field of the level: closed until its quests are done, then with its crop, whoever works on it, and the pile that
// waits for the truck.
class FieldView final : public FarmView {
 public:
  static constexpr float SweepSeconds = 0.5F;  // of the belt over one field

  int FieldIndex = 0;
  engine::Handle<engine::Object> OpenRoot, ClosedRoot, FieldTypeViewRoot, TruckStop;
  engine::Handle<engine::SpriteRenderer> Ground, Mark, FieldTypeImage, RoadPatch, ClosedFenceSprite,
      LaneGrass;                                  // where there is no road yet
  engine::Handle<engine::SpriteMask> GroundMask;  // opens the field
  engine::Handle<Verdalis::ClosedFieldStates> ClosedFieldStates;
  engine::Handle<engine::Button> OpenFieldSoftButton, TryStartButton;
  engine::Handle<engine::Object> TryStartHint;
  engine::Handle<MachineUpgradeButton> FieldUpgradeButton;
  engine::Handle<Verdalis::FarmerView> FarmerView;
  std::vector<engine::Handle<engine::SpriteRenderer>> StorageLayers;  // of the pile, the lowest first
  engine::Handle<engine::SpriteRenderer> IncomeGlow;                  // under the pile while the booster runs
  engine::Handle<BalanceUpdateAnimation> StorageBalanceText;
  engine::Handle<engine::Group> StorageBalanceRoot;
  std::vector<engine::Handle<engine::SpriteRenderer>> Coins;  // that jump out of it, as many as can be in the air
  engine::Handle<engine::ParticleRenderer> Harvest;           // when the player has begun one
  engine::Handle<engine::ClipRenderer> UpgradeAnimation, RoadPatchAnimation;
  engine::Handle<engine::Object> BeltEnd;

  static void RunBelt(engine::ClipRenderer& belt);  // all pieces of it are in step
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void Open() { Farm().FarmManager.TryOpenFieldSoft(FieldIndex); }
  bool CanCallFarmer(const Field& field) const;
  void Start();
  void MakeContent();
  bool IsBoosted(BoosterType type) const { return Info().BoostersInfoProvider.IsBoosterActive(type); }

  void OnFieldOpened(const Events::FieldOpened& event);
  void OnFieldUpgraded(const Events::FieldUpgraded& event);
  void OnRobotPlaced(const Events::RobotPlacedOnField& event);
  void OnSoftGenerated(const Events::FieldSoftGenerated& event);
  void OnBoosterActivated(const Events::BoosterActivated& event);

  void SweepRoad();
  void ShowRoad();
  void ShowPile(const Field& field);
  float PileHeight(const SoftCurrency& stock) const;

  engine::Handle<FieldViewContent> _content;
  SoftCurrency _storageMaximum;
  bool _hasShownDelivery = false;
  float _amountAlpha = 0;
  engine::Sequence _opening, _sweep, _delivery;  // while they run
  engine::Tween _jolt;                           // of a crate
};

}  // namespace Verdalis
