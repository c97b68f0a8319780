#pragma once

#include <memory>
#include <string>

namespace Tovarel::AdSystem {
class IAdSystem;
}

namespace Verdalis {

class BaseAdProvider;
class GameState;
class IMediation;
struct ConfigSettings;

// Our own ads and those of our network, with all that they ask and tell of this game. Lives as long as the program; the
// player's game starts and ends it. What it asks before there is a game is answered with no.
class AdSystemInitializer {
 public:
  // `serverAddress`: of newer ads; without one those serve that come with the game.
  AdSystemInitializer(const ConfigSettings& settings, const std::string& serverAddress);
  ~AdSystemInitializer();

  Tovarel::AdSystem::IAdSystem& AdSystem() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

// Who shows the ads of a player's game. Without a mediation, as on a desktop, all are our own.
std::unique_ptr<BaseAdProvider> CreateAdProvider(GameState& game, Tovarel::AdSystem::IAdSystem& adSystem,
                                                 std::shared_ptr<IMediation> mediation = nullptr);

}  // namespace Verdalis
