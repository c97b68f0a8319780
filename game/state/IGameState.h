#pragma once

#include <string>
#include <utility>

#include "engine/base/Time.h"

namespace VQ {
class IConfigsLoader;
}

namespace Verdalis {

class CheatGroup;
class UnsaveGroup;

// The player's game as its controllers see it.
class IGameState {
 public:
  virtual ~IGameState() = default;

  virtual void Save() = 0;                   // at the end of the frame, with all that changes until then
  virtual bool SaveNow() = 0;                // true when the game is on the disk
  virtual engine::DateTime Now() const = 0;  // by the game's own clock, which all timers, sales and absences follow
  virtual void TryRefreshConfigs() = 0;      // every controller takes its configurations anew
  virtual bool IsFirstSession() const = 0;   // nothing has been saved yet

  UnsaveGroup BeginUnsaveGroup();
  int UnsaveCount() const { return _unsaveCount; }
  bool IsUnsaveMode() const { return _unsaveCount > 0; }
  CheatGroup BeginCheatGroup();
  int CheatCount() const { return _cheatCount; }
  bool IsCheatMode() const { return _cheatCount > 0; }

 private:
  friend class CheatGroup;
  friend class UnsaveGroup;
  int _unsaveCount = 0;
  int _cheatCount = 0;
};

// For changes that belong together and take longer than a frame: while a group lives nothing is written. The game is
// saved in the frame in which the outermost one ends.
class UnsaveGroup {
 public:
  explicit UnsaveGroup(IGameState& owner) : _owner(&owner) { ++owner._unsaveCount; }
  UnsaveGroup(const UnsaveGroup&) = delete;
  UnsaveGroup& operator=(const UnsaveGroup&) = delete;
  ~UnsaveGroup() { Dispose(); }

  void Dispose() {
    IGameState* owner = std::exchange(_owner, nullptr);
    if (owner && --owner->_unsaveCount == 0) owner->Save();
  }

 private:
  IGameState* _owner;
};

// While one lives, what happens is a developer's doing.
class CheatGroup {
 public:
  explicit CheatGroup(IGameState& owner) : _owner(&owner) { ++owner._cheatCount; }
  CheatGroup(const CheatGroup&) = delete;
  CheatGroup& operator=(const CheatGroup&) = delete;
  ~CheatGroup() { Dispose(); }

  void Dispose() {
    if (IGameState* owner = std::exchange(_owner, nullptr)) --owner->_cheatCount;
  }

 private:
  IGameState* _owner;
};

inline CheatGroup IGameState::BeginCheatGroup() { return CheatGroup(*this); }
inline UnsaveGroup IGameState::BeginUnsaveGroup() { return UnsaveGroup(*this); }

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
