#pragma once

#include "engine/base/Base.h"

namespace engine {

class Object;

// What an object can do. The engine calls the moments below, each guarded: an exception is reported and the next moment
// runs. A component lives as long as its object; keep it in a Handle beyond a call.
class Component : public Living {
 public:
  Object& Owner() const;

  bool IsEnabled() const { return _isEnabled; }  // its own switch
  void SetEnabled(bool isEnabled);
  bool IsActiveAndEnabled() const;  // the switch is on, and so are the object and all above it

  // The fields that scenes and templates can set.
  virtual void Describe(Fields&) {}

  // Shorthands for the owner's.
  template <class T>
  T* Get() const;
  template <class T>
  T* GetBelow() const;

 protected:
  // Once, when the object is first active. May destroy anything, itself included.
  virtual void WhenCreated() {}
  virtual void WhenEnabled() {}
  // Once, before the first update.
  virtual void WhenFirstFrame() {}
  // Every frame while active and enabled. A class that does not override these costs nothing.
  virtual void WhenUpdated() { _wantsUpdates = false; }
  virtual void WhenLateUpdated() { _wantsLateUpdates = false; }
  virtual void WhenGui() { _wantsGui = false; }
  virtual void WhenDisabled() {}
  // Once, if it was created. Its own children and handles can still be read.
  virtual void WhenDestroyed() {}

  virtual void WhenPaused(bool /*isPaused*/) {}
  virtual void WhenFocused(bool /*inFocus*/) {}
  virtual void WhenQuitting() {}

  // Updated before all others: the models tick before the views read them.
  virtual bool UpdatesFirst() const { return false; }

 private:
  friend class Object;
  friend class Life;  // gives every component the moment that its state asks for

  Object* _owner = nullptr;
  bool _isEnabled = true;
  bool _wantsUpdates = true, _wantsLateUpdates = true, _wantsGui = true;
  bool _wasCreated = false, _isOn = false, _hadFirstFrame = false;
};

}  // namespace engine
