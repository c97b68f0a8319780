#pragma once

#include "engine/controls/Input.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/GameplayController.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MapScope.h"
#include "tests/game/GameDriver.h"

// A player on the map, after some levels, with their rewards taken.
struct MapDriver : GameDriver {
  explicit MapDriver(int levels = 3, engine::Vector2 screen = {540, 960}) : GameDriver("EntryPoint", screen) {
    Run(6);
    Verdalis::Player<Verdalis::GameplayController>().StopLevel();
    Verdalis::Player<Verdalis::GameplayController>().SetCurLevelId({levels / 5, levels % 5});
    Visit();
    if (levels > 0) Tap("CollectButton");
    Run(1);
  }

  void Visit() {
    Verdalis::VerdalisContext::Instance().LoadingService.LoadScene("WorldMap");
    Run(5);
  }
  void CloseReward() {
    Run(2);
    Tap("ChestImage");
    Run(6);
    Tap("ContinueButton");
    Run(1);
  }

  Verdalis::MapScope& Scope() { return Verdalis::MetaStarter::Of(Find("Valley")).Scope(); }
  static Verdalis::MetaBuildManager::Building BuildingAt(Verdalis::GridCoords cell) {
    for (const auto& each : Verdalis::Player<Verdalis::MetaController>().PlacedObjectStates())
      if (each->Coords == cell) return each;
    return nullptr;
  }

  // The first kind in the storage. The building hangs a little above the finger.
  void DragFromStorage(Verdalis::GridCoords cell) {
    Spot card("Content/StoredCard");
    Press(card);
    for (float up = 40; up <= 280; up += 40) Move({card.World.X, card.World.Y + up});
    Move(Verdalis::IsoGrid::GridToCart(cell) - engine::Vector2{0, 100});
    Release();
    Step();
  }
  void Carry(Verdalis::GridCoords cell, engine::Vector2 to) {
    Press(Verdalis::IsoGrid::GridToCart(cell));
    Run(0.4F);
    Move(to);
    Release();
    Step();
  }
};
