#pragma once

#include <set>

#include "game/farm_views/FarmScope.h"
#include "game/world_map/MapScope.h"
#include "tests/game/GameDriver.h"

// The game of a player who has come some way, in one of its scenes: there is something of everything to be seen.
class Stage : public GameDriver {
 public:
  Stage(const std::string& scene, engine::Vector2 screen);

  void GoTo(const std::string& scene);
  Verdalis::FarmScope& Farm();    // in "Farm_Earth"
  Verdalis::SceneScope& Scope();  // of either
  Verdalis::SharedWindowHelper& Windows() { return Scope().Windows(); }
  Verdalis::MapScope& Map();                                          // in "WorldMap"
  static void Set(std::string_view setting, std::string_view value);  // of the device
  void OpenStore();                                                   // in which nobody pays, and a sale
  void BeginSeason();                                                 // two days ago, whose special the shop has
  void AskForBooster(Verdalis::BoosterType type);
  // Nothing but this template, on a canvas or in the world, served by the farm's managers; or nothing but this scene.
  void ShowAlone(const std::string& name);
};

struct Sample {
  std::string Name;   // of the window or scene, and of the picture
  std::string Scene;  // in which it is seen; empty for a window of the farm and the map
  std::function<void(Stage&)> Open = {};
  float Seconds = 1;  // from there to the picture

  std::string Window() const { return Name.substr(0, Name.find(',')); }
};

const std::vector<Sample>& Samples();  // at least one of each window
std::set<std::string> WindowNames();
