#include "game/windows/StartLevelWindow.h"

#include "game/shell/starters/SceneScope.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/ui/Texts.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/values/LogTags.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void StartLevelWindow::Describe(engine::Fields& f) {
  FIELDS(f, WindowTitle, DescText, StartLevelButton, SmallChest, BigChest, ProgressCells, BoosterViews)
}

void StartLevelWindow::WhenOpened() {
  const int level = Player<GameplayController>().CurLevelId().GlobalIndex();
  const int count = static_cast<int>(ProgressCells.size()), place = count == 0 ? level : level % count;
  const bool isLast = place + 1 == count;
  if (const int period = Player<DefsController>().CheckpointPeriod(); period != count)
    VQ::Log::TraceErrorFormat(
        VerdalisLogTag::Behaviour,
        "Checkpoint period {0} doesn't equal to the cells count {1}. This can cause visual problems", period, count);
  for (int i = 0; i < count; ++i) {
    const engine::Object& cell = *ProgressCells[static_cast<size_t>(i)];
    cell.Find("Completed")->SetActive(i < place);
    cell.Find("Active")->SetActive(i == place);
  }
  SmallChest->SetActive(!isLast);
  BigChest->SetActive(isLast);
  WindowTitle->SetText(TransFormat("Common.LevelTitle", level + 1));
  DescText->SetText(Trans(isLast ? "Gameplay.StartLevelWindow.RewardDesc1" : "Gameplay.StartLevelWindow.RewardDesc0"));
  for (const auto& each : BoosterViews) each->Start(*Scope);
  if (TutorialManager::IsPregameTutorialActive()) Controller().StartAnim = StartAnimType::NoAnim;
  StartLevelButton->Clicked.Add({this, &StartLevelWindow::Go});
  if (!GoToLevel)
    SetHidingCallback([this] {
      TryStartBoosters();
      TryGetMigrationReward();
    });
}

void StartLevelWindow::Go() {
  Hide();
  if (!GoToLevel) return;
  TryStartBoosters();
  GoToLevel();
}

void StartLevelWindow::TryStartBoosters() {
  for (const auto& each : BoosterViews)
    if (each->IsBoosterEnable()) Player<BoostersController>().TryActivateBooster(each->BoosterType);
}

// For players of an older game, once they are as far as it was changed.
void StartLevelWindow::TryGetMigrationReward() {
  auto& gameplay = Player<GameplayController>();
  const auto& defs = Player<DefsController>();
  if (gameplay.CurLevelId().GlobalIndex() + 1 != defs.MigrationInfo().DelayedRewardLevel ||
      gameplay.OldLevelProgress() == LevelId::Invalid)
    return;
  if (auto reward = defs.GetDelayedMigrationReward(gameplay.OldLevelProgress()))
    Scope->Windows().TryShowEnqueueRewardWindow(*reward, "delayed_migration_reward", [](const RewardInfo&) {
      Player<GameplayController>().SetOldLevelProgress(LevelId::Invalid);
    });
}

}  // namespace Verdalis
