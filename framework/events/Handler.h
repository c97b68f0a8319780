#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/base/TypeName.h"
#include "framework/core/Namespaces.h"

namespace VQ::Events {

// Who subscribed. Callbacks whose watcher is a destroyed component are dropped when a scene has been loaded.
struct Watcher {
  Watcher(const engine::Living* object = nullptr);

  engine::Handle<const engine::Living> Object;
  bool IsComponent = false;
};

// A subscriber list as its owner uses it, whatever its event.
class HandlerBase {
 public:
  virtual ~HandlerBase() = default;

  virtual std::vector<Watcher> Watchers() const = 0;
  virtual bool HasWatchers() const = 0;
  virtual std::string_view EventName() const = 0;  // with its namespace
  virtual void CleanUp() = 0;                      // applies the pending removals
  virtual bool FixWatchers() = 0;                  // false when it dropped callbacks of destroyed components

 protected:
  // In a catch block: an event's callback failed.
  static void ReportFailure(std::string_view eventName);
};

// The subscribers of one event, which is T, or nothing at all. They are called in the order of subscription, within
// `Fire`; one that fails is reported and the others still run. An unsubscribed callback is never called again, but
// keeps its place until the next clean-up, in case it is subscribed again.
template <class... T>
requires(sizeof...(T) <= 1) class Handler : public HandlerBase {
 public:
  using Action = engine::Callback<const T&...>;

  void Subscribe(const Watcher& watcher, Action action) { _actions.Add(std::move(action), watcher); }
  void Unsubscribe(const Action& action) { _actions.Remove(action); }
  // False when a callback destroyed the handler.
  bool Fire(const T&... argument) {
    return _actions.Walk([] { ReportFailure(engine::ShortName(Name())); }, argument...);
  }

  std::vector<Watcher> Watchers() const override {
    std::vector<Watcher> watchers;
    for (const auto& entry : _actions.Entries()) watchers.push_back(entry.Remark);
    return watchers;
  }
  bool HasWatchers() const override { return !_actions.Entries().empty(); }
  std::string_view EventName() const override { return Name(); }
  void CleanUp() override { _actions.Tidy(); }
  bool FixWatchers() override {
    bool allFine = true;
    _actions.RemoveIf([&](const auto& entry) {
      bool isGone = entry.Remark.IsComponent && !entry.Remark.Object;
      if (isGone && !entry.IsRemoved) allFine = false;
      return isGone;
    });
    CleanUp();
    return allFine;
  }

 private:
  static constexpr std::string_view Name() {
    if constexpr (sizeof...(T) == 0)
      return "UntypedHandler";
    else
      return engine::FullTypeName<T...>();
  }

  engine::ListenerList<Watcher, const T&...> _actions;
};

}  // namespace VQ::Events
