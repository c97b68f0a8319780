#include "game/dev_menus/SharedCheats.h"

#include "engine/files/Files.h"
#include "engine/objects/Packages.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

void SharedCheats::EndTutorial() {
  if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->FinishTutorial();
}

// As when the program starts. Nothing of this scene runs in the changed game any more.
void SharedCheats::LoadEntryScene() {
  VerdalisContext::Instance().WindowManager.EndWindows();
  engine::Scenes::Load("EntryPoint");
}

void SharedCheats::Restart() {
  GameState::Instance().TryRefreshConfigs();
  Player<GameplayController>().StopLevel();
  LoadEntryScene();
}

void SharedCheats::ResetProgress() {
  Player<GameplayController>().StopLevel();
  GameState::Instance().ResetProfile();
  GameState::Instance().Reload();
  EndTutorial();
  LoadEntryScene();
}

void SharedCheats::JumpToLevel(std::string_view number) {
  EndTutorial();
  int wanted = 0;
  if (!engine::Parse(number, wanted)) wanted = 0;
  auto& gameplay = Player<GameplayController>();
  const LevelId before = gameplay.CurLevelId();
  gameplay.SetCurLevelId({0, 0});
  while (!Player<FarmController>().IsLastLevel(gameplay.CurLevelId()) &&
         gameplay.CurLevelId().GlobalIndex() + 1 != std::max(wanted, 0))
    gameplay.TryEndLevel(true);

  const LevelId reached = gameplay.CurLevelId();
  if (!Player<FarmController>().IsLastLevel(reached)) {
    gameplay.TryResetAllLevels(reached);
    gameplay.SetCurLevelId(reached);
  } else if (wanted < reached.GlobalIndex() + 1) {
    gameplay.SetCurLevelId(before);
  }
  GameState::Instance().Save();
}

void SharedCheats::OpenAdExample(const std::string& scene) {
  engine::Packages::Open(engine::Files::ContentFolder() / "examples")->Done.Then([scene](const auto&) {
    VerdalisContext::Instance().WindowManager.EndWindows();
    engine::Scenes::Load(scene);
  });
}

}  // namespace Verdalis
