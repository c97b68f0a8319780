#pragma once

#include "engine/files/Files.h"
#include "game/Game.h"
#include "tests/support/Driver.h"

// The driver with the whole game in it: all packages are open, and the game ends with it.
class GameDriver : public Driver {
 public:
  explicit GameDriver(std::string_view scene = {}, engine::Vector2 screen = {540, 960}) : Driver({}, screen) {
    Verdalis::RegisterGame();
    for (const auto& each : std::filesystem::directory_iterator(engine::Files::ContentFolder() / "bundles/HD")) {
      auto opening = engine::Packages::Open(each.path());
      RunUntil([&] { return !opening->Done.IsPending(); });
    }
    if (!scene.empty()) Load(scene);
  }
  ~GameDriver() {
    engine::Scenes::DestroyAll();
    Verdalis::EndGame();
  }
};
