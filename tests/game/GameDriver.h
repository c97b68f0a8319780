#pragma once

#include "game/Game.h"
#include "tests/support/Driver.h"

// The driver with the whole game in it.
class GameDriver : public Driver {
 public:
  explicit GameDriver(std::string_view scene = {}, engine::Vector2 screen = {540, 960}) : Driver({}, screen) {
    Verdalis::RegisterGame();
    if (!scene.empty()) Load(scene);
  }
};
