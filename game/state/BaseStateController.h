#pragma once

#include "engine/base/Fields.h"
#include "engine/base/Living.h"
#include "framework/xml/XmlNode.h"
#include "game/state/IGameState.h"

namespace Verdalis {

// One part of the player's game. The game state makes all of them anew at every load and calls each step on all before
// the next: Init, PostInit, then Load with the part's element where the save has one, PostLoad, PostProcess; from then
// on Update once a frame and Save whenever the game is written. Reset is the last call that an outgoing one gets: it
// stops listening, and goes on answering the scene that is still open.
class BaseStateController : public engine::Living {
 public:
  explicit BaseStateController(IGameState& owner) : _owner(owner) {}

  IGameState& Owner() const { return _owner; }
  virtual std::string DebugName() const { return engine::TypeName(typeid(*this)); }

  virtual void Init() {}
  virtual void PostInit() {}
  // What is saved of it: f("last_level", _lastLevel). What an older save lacks keeps the value that it was made with.
  virtual void Describe(engine::Fields&) {}
  virtual void Load(VQ::XmlNode node);
  virtual void PostLoad() {}
  virtual void LocalLoad(VQ::XmlNode) {}
  virtual void PostLocalLoad() {}
  virtual void Save(VQ::XmlElement element);
  virtual void LocalSave(VQ::XmlElement) {}
  virtual void PostProcess() {}
  virtual void TryRefreshConfig() {}
  virtual void Update() {}
  virtual void Reset() {}
  virtual void OnAppFocus(bool /*inFocus*/) {}
  virtual void OnAppPause(bool /*isPaused*/) {}
  virtual void OnAppQuit() {}

 private:
  IGameState& _owner;
};

}  // namespace Verdalis
