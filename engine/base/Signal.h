#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"

namespace engine {

// Listeners in the order of adding; each is called guarded. They may add and remove listeners, and even destroy the
// signal's owner, while it fires: an added one is still called, a removed one is not.
template <class... A>
class Signal : public Living {
 public:
  void Add(Callback<A...> listener) {
    if (!Has(listener)) _listeners.push_back(std::move(listener));
  }
  void Remove(const Callback<A...>& listener) {
    for (auto& each : _listeners)
      if (each == listener) each = nullptr;
    Tidy();
  }
  void Clear() {
    for (auto& each : _listeners) each = nullptr;
    Tidy();
  }
  bool Has(const Callback<A...>& listener) const {
    return std::find(_listeners.begin(), _listeners.end(), listener) != _listeners.end();
  }
  bool IsEmpty() const {
    return std::none_of(_listeners.begin(), _listeners.end(), [](const auto& each) { return each.Lives(); });
  }

  void Fire(A... arguments) {
    LifeSign self(this);
    ++_depth;
    for (size_t i = 0; i < _listeners.size(); ++i) {
      Callback<A...> listener = _listeners[i];
      Guarded([&] { listener(arguments...); });
      if (!self.Lives()) return;
    }
    --_depth;
    Tidy();
  }

 private:
  void Tidy() {
    if (_depth == 0) std::erase_if(_listeners, [](const auto& each) { return !each.Lives(); });
  }
  std::vector<Callback<A...>> _listeners;
  int _depth = 0;
};

}  // namespace engine
