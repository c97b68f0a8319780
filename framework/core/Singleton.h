#pragma once

#include <cassert>
#include <memory>
#include <string>

#include "engine/base/Exception.h"
#include "engine/base/Platform.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scenes.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// One plain object for the whole process, made at its first use and never destroyed, since others still take back
// their subscriptions while the program ends. Its constructor must not read it.
template <class IT, class T = IT>
class SingleInstance {
 public:
  virtual ~SingleInstance() = default;
  SingleInstance(const SingleInstance&) = delete;

  static T& Instance() {
    assert(engine::IsMainThread());
    if (!_instance) RecreateInstance();
    return *_instance;
  }
  // Whoever holds the old one may go on using it.
  static void RecreateInstance() {
    if (_isBeingMade) throw engine::Exception(std::string(engine::TypeName<T>()) + " is read while it is being made");
    struct Making {
      Making() { _isBeingMade = true; }
      ~Making() { _isBeingMade = false; }
    } making;
    auto made = std::make_unique<T>();
    static_cast<SingleInstance&>(*made)._replaced.reset(_instance);
    _instance = made.release();
  }
  // For tests: the next use makes a new one.
  static void DropInstance() { delete std::exchange(_instance, nullptr); }

 protected:
  SingleInstance() = default;
  static inline T* _instance = nullptr;

 private:
  static inline bool _isBeingMade = false;
  std::unique_ptr<T> _replaced;
};

// One component for the whole process: found in the scenes or made at its first use; it survives scene loads. One that
// was found is taken as it is, without `Init`, so place none in a scene.
template <class T, class IT = T>
class SingleBehaviour : public engine::Component {
 public:
  static IT& Instance() {
    assert(engine::IsMainThread());
    if (!_instance) _instance = engine::Scenes::Find<T>();
    if (!_instance) _instance = Create();
    return *_instance;
  }
  static IT* SafeInstance() { return _instance.Get(); }  // null when there is none; makes none
  static bool HasInstance() { return static_cast<bool>(_instance); }

 protected:
  static T* Create() {
    T* made = engine::Object::Make("[" + std::string(engine::TypeName<T>()) + "]")->template Add<T>();
    static_cast<SingleBehaviour*>(made)->Init();
    return made;
  }
  virtual void Init() {}
  void WhenCreated() override { Owner().SurviveSceneLoads(); }

  static inline engine::Handle<T> _instance;
};

}  // namespace VQ::Utils
