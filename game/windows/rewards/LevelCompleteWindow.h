#pragma once

#include "game/windows/FarmWindow.h"

namespace Verdalis {

// The level is done. However it closes, a chest with the level's reward follows.
class LevelCompleteWindow final : public FarmWindow {
 public:
  bool WithEndLevel = true;  // otherwise the player stays: the fair is still to come
  engine::Handle<engine::Label> Title, WhatStays;
  engine::Handle<engine::Image> CommonChest, CheckpointChest;
  engine::Handle<engine::Button> TakeRewardButton, ChestButton;  // either opens it

  void Describe(engine::Fields& f) override {
    FIELDS(f, Title, WhatStays, CommonChest, CheckpointChest, TakeRewardButton, ChestButton)
  }

 protected:
  void WhenOpened() override;

 private:
  void Open();
  bool GiveReward();  // unless another reward is still there
  bool _isCheckpoint = false;
};

}  // namespace Verdalis
