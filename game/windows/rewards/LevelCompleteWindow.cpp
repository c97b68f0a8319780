#include "game/windows/rewards/LevelCompleteWindow.h"

#include "game/farm_views/FarmScope.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/ui/Texts.h"
#include "game/values/GamePlaces.h"

namespace Verdalis {

void LevelCompleteWindow::WhenOpened() {
  const int level = Farm().FarmInfoProvider.LevelId().GlobalIndex() + 1,
            period = Player<DefsController>().CheckpointPeriod();
  _isCheckpoint = period != 0 && level % period == 0;
  Title->SetText(TransFormat("Common.LevelTitle", level));
  const bool isLast = Player<FarmController>().IsLastLevel(Farm().FarmInfoProvider.LevelId());
  WhatStays->SetText(
      Trans(isLast ? "Gameplay.LevelCompleteWindow.LastLevel" : "Gameplay.LevelCompleteWindow.WhatStays"));
  CommonChest->Owner().SetActive(!_isCheckpoint);
  CheckpointChest->Owner().SetActive(_isCheckpoint);
  for (const auto& each : {TakeRewardButton, ChestButton}) each->Clicked.Add({this, &LevelCompleteWindow::Open});
  SetHidingCallback([this] { GiveReward(); });
}

// The chest's content comes while the window goes, so that the farm stays dark between them; after it only when a
// present is still closing.
void LevelCompleteWindow::Open() {
  SetHidingCallback({});
  if (!GiveReward()) SetHidingCallback([this] { GiveReward(); });
  Hide();
}

bool LevelCompleteWindow::GiveReward() {
  FarmScope& farm = Farm();
  // Who skips the fair has had the reward before it.
  if (WithEndLevel && farm.FarmInfoProvider.IsCurLevelRewardTaken()) {
    farm.FarmManager.TryEndLevel(nullptr);
    return true;
  }
  const auto reward = farm.FarmInfoProvider.GetCurLevelCompleteReward();
  const auto note = [&farm](const RewardInfo&) { farm.FarmManager.TrySetLevelRewardTakenState(); };
  const auto go = [&farm, withEndLevel = WithEndLevel](const RewardInfo& taken) {
    if (withEndLevel) farm.FarmManager.TryEndLevel(&taken);
  };
  return farm.WindowsHelper.TryShowRewardWindow(reward ? *reward : RewardInfo(), GamePlaces::LevelComplete, note,
                                                _isCheckpoint ? "golden" : "bronze", true, go);
}

}  // namespace Verdalis
