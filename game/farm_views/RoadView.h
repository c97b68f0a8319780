#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

namespace Events {
struct BoosterActivated;
}

// The end of the road below the last field. When the level's quests are done, a car comes for the player, and the next
// level is a tap away.
class RoadView final : public FarmView {
 public:
  engine::Handle<engine::SpriteRenderer> Ground;
  engine::Handle<engine::Object> Car, StartCarPosition, FinishCarPosition;
  std::vector<engine::Handle<engine::Object>> Wheels;
  engine::Handle<engine::Button> NextLevelButton;
  engine::Handle<engine::Label> NextLevelText;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void RewardLevel();
  void OnBoosterUsed(const Events::BoosterActivated& event);
  bool IsFairLeft() const;
  void DriveOff();
  engine::Tween Drive(const engine::Object& to);
  void GoOn();
  void ShowButton(bool isShown);

  bool _isWaiting = false;  // the car stands there
};

}  // namespace Verdalis
