#pragma once

#include "game/farm_views/FarmView.h"
#include "game/shell/sprites/FieldSpriteSetup.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {

class Field;

// A field of the level: overgrown and waiting for its quests, then with its crop, whoever works on it, and what he has
// piled up for the truck.
class FieldView final : public FarmView {
 public:
  int FieldIndex = 0;
  engine::Handle<engine::Object> OpenRoot, ClosedRoot, FieldTypeViewRoot, TruckStop, StorageStop, FieldStop, Pile;
  engine::Handle<engine::SpriteRenderer> Ground, ClosedGround, AppearingGround, Road, FieldTypeImage;
  engine::Handle<engine::SpriteMask> Wipe;
  engine::Handle<engine::Button> OpenFieldSoftButton, TryStartButton;
  engine::Handle<engine::Object> TryStartHint, UpgradeEffect;
  engine::Handle<engine::FigureRenderer> Worker;
  engine::Handle<BalanceUpdateAnimation> StorageBalanceText;
  engine::Handle<engine::Group> StorageBalanceRoot;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void Open();
  void Work();
  void OnRobotPlaced(const Events::RobotPlacedOnField& event);
  void OnFieldUpgraded(const Events::FieldUpgraded& event);
  void OnSoftGenerated(const Events::FieldSoftGenerated& event);
  void ShowClosedGround();
  void ShowCrop(const Field* field);
  void ShowWorker(const Field* field);
  void ShowPile(const Field* field);

  std::string _type;
  std::vector<std::vector<engine::Handle<engine::Object>>> _rows;  // each in its three steps
  SpritePtr _closedLook;
  bool _isWalkingOut = false;
  std::string _workerName;
};

}  // namespace Verdalis
