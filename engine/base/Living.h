#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/TypeName.h"

namespace engine {

class Living;

// Tells whether a Living is still there. Main thread only, like everything that is Living.
class LifeSign {
 public:
  LifeSign() = default;
  explicit LifeSign(const Living* living);
  LifeSign(const LifeSign& other) : _record(other._record) {
    if (_record) ++_record->Holders;
  }
  LifeSign(LifeSign&& other) noexcept : _record(std::exchange(other._record, nullptr)) {}
  LifeSign& operator=(LifeSign other) noexcept {
    std::swap(_record, other._record);
    return *this;
  }
  ~LifeSign() { Release(); }

  bool Lives() const { return _record && _record->Lives; }
  bool WasGiven() const { return _record != nullptr; }
  bool operator==(const LifeSign& other) const { return _record == other._record; }

 private:
  friend class Living;
  struct Record {
    uint32_t Holders = 1;
    bool Lives = true;
  };
  void Release() {
    if (_record && --_record->Holders == 0) delete _record;
  }
  Record* _record = nullptr;
};

// Base of whoever is held by a Handle or subscribes with a Callback. A copy is a new life.
class Living {
 public:
  Living() = default;
  Living(const Living&) {}
  Living& operator=(const Living&) { return *this; }
  virtual ~Living() { EndLife(); }

  bool IsDestroyed() const { return _destroyed; }

 protected:
  // Every handle reads null and every callback is skipped from here on, although the memory stays for a while.
  void EndLife() {
    _destroyed = true;
    if (_sign._record) _sign._record->Lives = false;
  }

 private:
  friend class LifeSign;
  mutable LifeSign _sign;
  bool _destroyed = false;
};

inline LifeSign::LifeSign(const Living* living) {
  if (!living) return;
  if (!living->_sign._record) {
    living->_sign._record = new Record;
    living->_sign._record->Lives = !living->_destroyed;
  }
  _record = living->_sign._record;
  ++_record->Holders;
}

[[noreturn]] void ThrowDeadHandle(std::string_view typeName, bool wasGiven);

// The only way to keep an engine object beyond a call: reads null once the object is destroyed.
template <class T>
class Handle {
 public:
  using Target = T;

  Handle() = default;
  Handle(std::nullptr_t) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Handle(U* target) : _sign(target), _target(target) {}
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Handle(const Handle<U>& other)
      : Handle(other.Get()) {}

  explicit operator bool() const { return _sign.Lives(); }
  T* Get() const { return _sign.Lives() ? _target : nullptr; }
  T* operator->() const {
    if (!_sign.Lives()) ThrowDeadHandle(TypeName<T>(), _sign.WasGiven());
    return _target;
  }
  T& operator*() const { return *operator->(); }
  bool operator==(const Handle& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  LifeSign _sign;
  T* _target = nullptr;
};

}  // namespace engine
