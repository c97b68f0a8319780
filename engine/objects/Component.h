#pragma once

#include "engine/base/Base.h"

namespace engine {

class Object;
class Pass;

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
  // Every frame while active and enabled. A class that does not override these costs nothing: the first call of one
  // here is the last, so an override never calls it.
  virtual void WhenUpdated() { _updates = Turn::None; }
  virtual void WhenLateUpdated() { _lateUpdates = Turn::None; }
  virtual void WhenGui() { _gui = Turn::None; }
  virtual void WhenDisabled() {}
  // Once, if it was created. Its own children and handles can still be read.
  virtual void WhenDestroyed() {}

  virtual void WhenPaused(bool /*isPaused*/) {}
  virtual void WhenFocused(bool /*inFocus*/) {}
  virtual void WhenQuitting() {}

  // Updated before all others: the models tick before the views read them.
  virtual bool UpdatesFirst() const { return false; }

 private:
  friend class Life;  // gives every component the moment that its state asks for
  friend class Pass;
  friend class Object;

  Object* _owner = nullptr;
  bool _isEnabled = true;
  enum class Stage : uint8_t { New, BeingCreated, Created, Gone } _stage = Stage::New;
  enum class Turn : uint8_t { None, Wanted, Listed };  // in one of the passes of a frame
  Turn _updates = Turn::Wanted, _lateUpdates = Turn::Wanted, _gui = Turn::Wanted;
  bool _isOn = false, _hadFirstFrame = false;
};

}  // namespace engine
