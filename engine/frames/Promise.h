#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/base/Base.h"

namespace engine {

ENUM(PromiseState, Pending, Resolved, Rejected)

template <class T = void>
class Promise;

namespace detail {

template <class T>
struct PromiseOf {
  using Type = Promise<T>;
};
template <class T>
struct PromiseOf<Promise<T>> {
  using Type = Promise<T>;
};

// void needs a value to be stored and passed like the others.
template <class T>
using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

template <class F, class T>
struct StepResult {
  using Type = std::invoke_result_t<F, const T&>;
};
template <class F>
struct StepResult<F, void> {
  using Type = std::invoke_result_t<F>;
};

}  // namespace detail

// A value that comes later, or the failure to get it. Settles once; continuations run in the settling call, or at once
// when it has settled. Copies share one state. Main thread only.
template <class T>
class Promise {
 public:
  using Value = detail::Stored<T>;

  Promise() : _state(std::make_shared<Shared>()) {}
  static Promise Resolved(Value value = {}) {
    Promise promise;
    promise.Resolve(std::move(value));
    return promise;
  }
  static Promise Rejected(ExceptionPtr error) {
    Promise promise;
    promise.Reject(std::move(error));
    return promise;
  }

  PromiseState State() const { return _state->State; }
  bool IsPending() const { return State() == PromiseState::Pending; }
  const Value& Result() const { return *_state->Result; }  // of a resolved one
  const ExceptionPtr& Error() const { return _state->Error; }

  // False when it had settled before.
  bool Resolve(Value value = {}) const {
    if (!IsPending()) return false;
    _state->Result.emplace(std::move(value));
    return Settle(PromiseState::Resolved);
  }
  bool Reject(ExceptionPtr error) const {
    if (!IsPending()) return false;
    _state->Error = std::move(error);
    return Settle(PromiseState::Rejected);
  }
  // Settles as the other one does.
  void Follow(const Promise& other) const {
    other.WhenSettled([self = *this](const Promise& settled) {
      if (settled.State() == PromiseState::Resolved)
        self.Resolve(settled.Result());
      else
        self.Reject(settled.Error());
    });
  }

  // The next step: gets the value, gives one, or another promise, or nothing. An exception in it rejects.
  template <class F>
  auto Then(F step) const {
    using R = typename detail::StepResult<F, T>::Type;
    using Next = typename detail::PromiseOf<R>::Type;
    Next next;
    WhenSettled([next, step = std::move(step)](const Promise& settled) mutable {
      if (settled.State() == PromiseState::Rejected) {
        next.Reject(settled.Error());
        return;
      }
      try {
        auto run = [&]() -> R {
          if constexpr (std::is_void_v<T>)
            return step();
          else
            return step(settled.Result());
        };
        if constexpr (std::is_void_v<R>) {
          run();
          next.Resolve();
        } else if constexpr (std::is_same_v<R, Next>) {
          next.Follow(run());
        } else {
          next.Resolve(run());
        }
      } catch (...) {
        next.Reject(Capture());
      }
    });
    return next;
  }

  // Hears of a failure; the promise stays rejected with the same error.
  Promise Catch(std::function<void(const ExceptionPtr&)> report) const {
    Promise next;
    WhenSettled([next, report = std::move(report)](const Promise& settled) {
      if (settled.State() == PromiseState::Rejected) Guarded([&] { report(settled.Error()); });
      next.Follow(settled);
    });
    return next;
  }

  // Runs in either case and is given the promise: one that kept it would keep a promise that never settles for ever.
  void WhenSettled(std::function<void(const Promise&)> act) const {
    if (IsPending())
      _state->Continuations.push_back(std::move(act));
    else
      Guarded([&, self = *this] { act(self); });
  }

 private:
  struct Shared {
    PromiseState State = PromiseState::Pending;
    std::optional<Value> Result;
    ExceptionPtr Error;
    std::vector<std::function<void(const Promise&)>> Continuations;
  };

  bool Settle(PromiseState state) const {
    Promise self = *this;  // a continuation may drop the last one
    _state->State = state;
    for (auto& each : std::exchange(_state->Continuations, {})) Guarded([&] { each(self); });
    return true;
  }

  std::shared_ptr<Shared> _state;
};

// The results in the order of the promises; fails with the first failure; resolved at once when there is none.
template <class T>
Promise<std::vector<T>> All(const std::vector<Promise<T>>& promises) {
  Promise<std::vector<T>> all;
  auto results = std::make_shared<std::vector<std::optional<T>>>(promises.size());
  auto left = std::make_shared<size_t>(promises.size());
  if (promises.empty()) all.Resolve({});
  for (size_t i = 0; i < promises.size(); ++i)
    promises[i].WhenSettled([=](const Promise<T>& settled) {
      if (settled.State() == PromiseState::Rejected) {
        all.Reject(settled.Error());
        return;
      }
      (*results)[i] = settled.Result();
      if (--*left > 0) return;
      std::vector<T> values;
      for (auto& each : *results) values.push_back(std::move(*each));
      all.Resolve(std::move(values));
    });
  return all;
}
Promise<> All(const std::vector<Promise<>>& promises);

// Settles as the first of them that settles.
template <class T>
Promise<T> First(const std::vector<Promise<T>>& promises) {
  Promise<T> first;
  for (const Promise<T>& each : promises) first.Follow(each);
  return first;
}

}  // namespace engine
