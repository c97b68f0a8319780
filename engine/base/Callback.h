#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <type_traits>

#include "engine/base/Living.h"

namespace engine {

// An object and one of its member functions, or a free function: {this, &FieldView::OnQuestEnded}.
// Equal when both are, so that it can be taken back; allocates nothing; skipped once its object is gone.
// A member function may leave out the arguments.
template <class... A>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class T, class M>
    requires(std::is_member_function_pointer_v<M> && std::is_base_of_v<Living, T> &&
             (std::is_invocable_v<M, T*, A...> || std::is_invocable_v<M, T*>))
  Callback(T* object, M method) : _sign(object), _object(const_cast<std::remove_const_t<T>*>(object)) {
    static_assert(sizeof(M) <= sizeof(_function));
    std::memcpy(_function.data(), &method, sizeof(M));
    _invoke = &InvokeMethod<T, M>;
  }

  Callback(void (*function)(A...)) {
    std::memcpy(_function.data(), &function, sizeof(function));
    _invoke = &InvokeFunction;
  }

  explicit operator bool() const { return _invoke != nullptr; }
  bool Lives() const { return _invoke && (!_sign.WasGiven() || _sign.Lives()); }

  void operator()(A... arguments) const {
    if (Lives()) _invoke(*this, std::forward<A>(arguments)...);
  }

  bool operator==(const Callback& other) const {
    // The sign tells an object from one that was at the same address before.
    return _sign == other._sign && _object == other._object && _invoke == other._invoke &&
           _function == other._function;
  }

 private:
  template <class T, class M>
  static void InvokeMethod(const Callback& self, A... arguments) {
    M method;
    std::memcpy(&method, self._function.data(), sizeof(M));
    T* object = static_cast<T*>(self._object);
    if constexpr (std::is_invocable_v<M, T*, A...>)
      std::invoke(method, object, std::forward<A>(arguments)...);
    else
      std::invoke(method, object);
  }
  static void InvokeFunction(const Callback& self, A... arguments) {
    void (*function)(A...);
    std::memcpy(&function, self._function.data(), sizeof(function));
    function(std::forward<A>(arguments)...);
  }

  LifeSign _sign;
  void* _object = nullptr;
  alignas(void*) std::array<std::byte, 2 * sizeof(void*)> _function{};
  void (*_invoke)(const Callback&, A...) = nullptr;
};

// Wraps a closure that may outlive the object it works on: WhileLives(*this, [this] { … }).
template <class F>
auto WhileLives(const Living& owner, F closure) {
  return [sign = LifeSign(&owner), closure = std::move(closure)]<class... A>(A&&... arguments) mutable {
    if (sign.Lives()) closure(std::forward<A>(arguments)...);
  };
}

}  // namespace engine
