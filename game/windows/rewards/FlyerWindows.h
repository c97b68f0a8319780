// What the drone and the balloon bring that fly over the farm.
#pragma once

#include "game/farm_views/DroneController.h"
#include "game/windows/FarmWindow.h"
#include "game/windows/rewards/RewardCard.h"

namespace Verdalis {

// Money in any case, which is the player's as soon as it opens; more after a film.
class DroneRewardWindow final : public FarmWindow {
 public:
  engine::Handle<DroneController> Drone;

  engine::Handle<engine::Label> AvailableRawIncome, DescText, AdIncome, AdButtonText;
  engine::Handle<WatchAdButton> AdButton;
  engine::Handle<engine::Button> CollectButton;
  engine::Handle<engine::Object> ItemsSpawnPoint;
  void Describe(engine::Fields& f) override {
    FIELDS(f, AvailableRawIncome, DescText, AdIncome, AdButtonText, AdButton, CollectButton, ItemsSpawnPoint)
  }
  bool HoldsCounters() const override { return true; }

 protected:
  void WhenOpened() override;

 private:
  void Pay(const SoftCurrency& money);
  void CollectAtOnce();
  void SendDroneOn();
  bool _isCollected = false;
  SoftCurrency _paid;
};

// One of its gifts, for a film.
class BalloonRewardWindow final : public FarmWindow {
 public:
  engine::Handle<DroneController> Balloon;

  std::vector<engine::Handle<RewardCard>> Slots;
  void Describe(engine::Fields& f) override { FIELDS(f, Slots) }
  bool HoldsCounters() const override { return _isTaken; }

 protected:
  void WhenOpened() override;

 private:
  void Take(size_t index);
  void ShowTaken(size_t index);
  std::vector<RewardInfo> _offered;  // by slot
  bool _isTaken = false;
};

}  // namespace Verdalis
