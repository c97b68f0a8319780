#include "game/windows/rewards/LevelCompleteWindow.h"

#include "game/farm_views/FarmScope.h"
#include "game/state/DefsController.h"
#include "game/ui/Texts.h"
#include "game/values/GamePlaces.h"

namespace Verdalis {

void LevelCompleteWindow::WhenOpened() {
  auto farm = std::static_pointer_cast<FarmScope>(Scope);
  const int level = farm->FarmInfoProvider.LevelId().GlobalIndex() + 1,
            period = Player<DefsController>().CheckpointPeriod();
  const bool isCheckpoint = period != 0 && level % period == 0;
  Title->SetText(TransFormat("Common.LevelTitle", level));
  CommonChest->Owner().SetActive(!isCheckpoint);
  CheckpointChest->Owner().SetActive(isCheckpoint);
  TakeRewardButton->Clicked.Add({this, &LevelCompleteWindow::Hide});
  SetHidingCallback([farm, isCheckpoint, withEndLevel = WithEndLevel] {
    // Who skips the fair has had the reward before it.
    if (withEndLevel && farm->FarmInfoProvider.IsCurLevelRewardTaken()) return farm->FarmManager.TryEndLevel(nullptr);
    auto reward = farm->FarmInfoProvider.GetCurLevelCompleteReward();
    farm->WindowsHelper.TryShowRewardWindow(
        reward ? *reward : RewardInfo(), GamePlaces::LevelComplete,
        [farm = farm.get(), withEndLevel](const RewardInfo& taken) {
          if (withEndLevel)
            farm->FarmManager.TryEndLevel(&taken);
          else
            farm->FarmManager.TrySetLevelRewardTakenState();
        },
        isCheckpoint ? "golden" : "bronze", true);
  });
}

}  // namespace Verdalis
