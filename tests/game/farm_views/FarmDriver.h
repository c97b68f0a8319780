#pragma once

#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "tests/game/GameDriver.h"

// A player on the farm.
struct FarmDriver : GameDriver {
  explicit FarmDriver(std::string_view scene = "Farm_Earth", engine::Vector2 screen = {540, 960})
      : GameDriver(scene, screen) {}
  Verdalis::FarmScope& Scope() { return Verdalis::FarmStarter::Of(Find("Farm")).Scope(); }
};
