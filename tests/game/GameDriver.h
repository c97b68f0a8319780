#pragma once

#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "game/Game.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/MetaController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "tests/support/Driver.h"

// The driver with the whole game in it: all packages are open, and the game ends with it. Its player has seen the
// tutorials.
class GameDriver : public Driver {
 public:
  explicit GameDriver(std::string_view scene = {}, engine::Vector2 screen = {540, 960}) : Driver({}, screen) {
    Verdalis::RegisterGame();
    for (const auto& each : std::filesystem::directory_iterator(engine::Files::ContentFolder() / "bundles/HD")) {
      auto opening = engine::Packages::Open(each.path());
      RunUntil([&] { return !opening->Done.IsPending(); });
    }
    if (!scene.empty()) Begin(scene);
  }
  void Begin(std::string_view scene) {
    Verdalis::VerdalisContext::Instance().TryCreateGame();
    for (const std::string& each : Verdalis::Player<Verdalis::DefsController>().Tutorials())
      Verdalis::Player<Verdalis::TutorialController>().SetTutorialCompleted(each);
    Verdalis::Player<Verdalis::MetaController>().SetStartAnimationShown();
    auto pictures = Verdalis::Player<Verdalis::SpriteSetupController>().OnSceneLoad();
    RunUntil([&] { return !pictures.IsPending(); });
    Load(scene);
  }
  // The game is ended, and started again later.
  void Restart(double secondsLater = 0) {
    Verdalis::GameState::Instance().SaveNow();
    Crash(secondsLater);
  }
  // The same without notice: what hasn't been saved by now is lost.
  void Crash(double secondsLater = 0) {
    EndWith(Verdalis::GameStateSerializer::ReadSave());
    engine::Clock::Advance(secondsLater);
    Load("EntryPoint");
  }
  // The next start finds this save.
  void EndWith(const std::string& save) {
    engine::Scenes::DestroyAll();
    Verdalis::GameState::DropInstance();
    Verdalis::VerdalisContext::DropInstance();
    engine::Files::Write(Folder() / "save.xml", save);
  }
  void BeAway(double seconds) {
    engine::Frames::SetPaused(true);
    engine::Clock::Advance(seconds);
    engine::Frames::SetPaused(false);
  }
  ~GameDriver() {
    engine::Scenes::DestroyAll();
    Verdalis::EndGame();
  }
};

namespace Verdalis {

// The window on top if it is one of these.
template <class T>
T* CurrentWindow() {
  return VerdalisContext::Instance().WindowManager.Current<T>();
}

}  // namespace Verdalis
