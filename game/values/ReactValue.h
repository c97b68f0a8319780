#pragma once

#include "framework/events/EventBus.h"

namespace Verdalis {

// A value that tells of every assignment, also of one that changes nothing.
template <class T>
class ReactValue {
 public:
  ReactValue() = default;
  explicit ReactValue(T startValue) : _value(std::move(startValue)) {}

  VQ::EventBus<T> OnValueChanged;

  const T& Value() const { return _value; }
  operator const T&() const { return _value; }
  ReactValue& operator=(T value) {
    _value = std::move(value);
    OnValueChanged.Fire(_value);
    return *this;
  }

 private:
  T _value{};
};

}  // namespace Verdalis
