// The bases of the game's own scene components and data assets.
#pragma once

#include "engine/objects/Scenes.h"
#include "engine/objects/Template.h"

namespace Verdalis {

// An override of a moment calls its base's.
class GameComponent : public engine::Component {
 protected:
  // Reports what the authors got wrong beyond references, which the engine checks itself.
  virtual void CheckDescription() {}
  void WhenCreated() override { CheckDescription(); }
};

using GameDataAsset = engine::DataAsset;  // which has a `CheckDescription` too

// One for the whole run, placed in a scene that may be loaded again: it survives scene loads, and later ones go at
// once.
template <class T>
class ImmortalSingleton : public GameComponent {
 public:
  static T* Instance() { return _instance.Get(); }  // null before a scene has brought it

 protected:
  virtual void AfterLevelStarted() = 0;  // when it comes to life and after every scene load

  void WhenCreated() override {
    if (_instance && _instance.Get() != this) {
      Owner().Destroy();
      return;
    }
    GameComponent::WhenCreated();
    Owner().SurviveSceneLoads();
    _instance = static_cast<T*>(this);
    AfterLevelStarted();
  }
  void WhenEnabled() override { engine::Scenes::WasLoaded().Add({this, &ImmortalSingleton::OnSceneLoaded}); }
  void WhenDisabled() override { engine::Scenes::WasLoaded().Remove({this, &ImmortalSingleton::OnSceneLoaded}); }

 private:
  void OnSceneLoaded(engine::Scene&, engine::SceneMode) { AfterLevelStarted(); }

  static inline engine::Handle<T> _instance;
};

}  // namespace Verdalis
