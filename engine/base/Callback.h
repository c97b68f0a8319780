#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Living.h"

namespace engine {

// What can be said of a callback without knowing its arguments: lists of listeners hold these, so that an event more
// costs the compiler next to nothing.
class AnyCallback {
 public:
  AnyCallback() = default;

  explicit operator bool() const { return _invoke != nullptr; }
  bool Lives() const { return _invoke && (!_sign.WasGiven() || _sign.Lives()); }
  // Calls it with the places of its arguments, which must be those of its own type.
  void Invoke(const void* const* arguments) const { _invoke(*this, arguments); }

  bool operator==(const AnyCallback& other) const {
    // The sign tells an object from one that was at the same address before.
    return _sign == other._sign && _object == other._object && _invoke == other._invoke && _function == other._function;
  }

 protected:
  using Invoker = void (*)(const AnyCallback&, const void* const*);

  template <class F>
  AnyCallback(const Living* living, const void* object, F function, Invoker invoke)
      : _sign(living), _object(const_cast<void*>(object)), _invoke(invoke) {
    static_assert(sizeof(F) <= sizeof(_function));
    std::memcpy(_function.data(), &function, sizeof(F));
  }
  template <class F>
  F Function() const {
    F function;
    std::memcpy(&function, _function.data(), sizeof(F));
    return function;
  }

  LifeSign _sign;
  void* _object = nullptr;
  alignas(void*) std::array<std::byte, 2 * sizeof(void*)> _function{};
  Invoker _invoke = nullptr;
};

// An object and one of its member functions, or a free function: {this, &FieldView::OnQuestEnded}.
// Equal when both are, so that it can be taken back; allocates nothing; skipped once its object is gone.
// A member function may leave out the arguments.
template <class... A>
class Callback : public AnyCallback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class T, class M>
  requires(std::is_member_function_pointer_v<M>&& std::is_base_of_v<Living, T> &&
           (std::is_invocable_v<M, T*, A...> || std::is_invocable_v<M, T*>)) Callback(T* object, M method)
      : AnyCallback(object, object, method, &InvokeMethod<T, M>) {}

  Callback(void (*function)(A...)) : AnyCallback(nullptr, nullptr, function, &InvokeFunction) {}

  void operator()(A... arguments) const {
    const void* const places[] = {std::addressof(arguments)..., nullptr};
    if (Lives()) Invoke(places);
  }

 private:
  template <class T, class M>
  static void InvokeMethod(const AnyCallback& self, const void* const* arguments) {
    const Callback& callback = static_cast<const Callback&>(self);
    T* object = static_cast<T*>(callback._object);
    M method = callback.template Function<M>();
    if constexpr (std::is_invocable_v<M, T*, A...>)
      Spread([&](A... each) { (object->*method)(std::forward<A>(each)...); }, arguments);
    else
      (object->*method)();
  }
  static void InvokeFunction(const AnyCallback& self, const void* const* arguments) {
    Spread(static_cast<const Callback&>(self).template Function<void (*)(A...)>(), arguments);
  }
  template <class F>
  static void Spread(F&& function, const void* const* arguments) {
    [&]<size_t... I>(std::index_sequence<I...>) {
      function(*static_cast<std::remove_reference_t<A>*>(const_cast<void*>(arguments[I]))...);
    }
    (std::index_sequence_for<A...>());
  }
};

// Wraps a closure that may outlive the object it works on: WhileLives(*this, [this] { … }).
template <class F>
auto WhileLives(const Living& owner, F closure) {
  return [sign = LifeSign(&owner), closure = std::move(closure)]<class... A>(A&&... arguments) mutable {
    if (sign.Lives()) closure(std::forward<A>(arguments)...);
  };
}

}  // namespace engine
