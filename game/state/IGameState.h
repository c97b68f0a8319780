#pragma once

namespace VQ {
class IConfigsLoader;
}

namespace Verdalis {

// The player's game as its controllers see it.
class IGameState {
 public:
  virtual ~IGameState() = default;

  virtual bool Save() = 0;
  virtual void TryRefreshConfigs() = 0;     // every controller takes its configurations anew
  virtual bool IsFirstSession() const = 0;  // nothing has been saved yet
};

// Where the controllers take their configurations from.
class IGameStateContext {
 public:
  virtual ~IGameStateContext() = default;
  virtual VQ::IConfigsLoader& ConfigsLoader() = 0;
};

// Tells the player's device from others.
class IUserIdSource {
 public:
  virtual ~IUserIdSource() = default;
  virtual std::string UserId() const = 0;
};

}  // namespace Verdalis
