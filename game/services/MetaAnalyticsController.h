#pragma once

#include <memory>

#include "game/farm/BoostersInfoProvider.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {

class GameState;

// Reports what happens on the world map, and keeps the properties of its players up to date.
class MetaAnalyticsController {
 public:
  explicit MetaAnalyticsController(GameState& gameState);
  ~MetaAnalyticsController();
  void Deinit();  // it follows no more events

 private:
  struct Listener;
  void UpdateUserProperties() const;

  GameState& _gameState;
  const MetaInfoProvider _metaInfoProvider;
  const BoostersInfoProvider _boostersInfoProvider;
  std::unique_ptr<Listener> _listener;
};

}  // namespace Verdalis
