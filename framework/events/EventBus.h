#pragma once

#include <string>
#include <vector>

#include "framework/core/CustomTimer.h"
#include "framework/core/Singleton.h"
#include "framework/events/Handler.h"

namespace VQ::Events {

class BaseEventBus : public engine::Living {
 public:
  BaseEventBus() = default;
  BaseEventBus(const BaseEventBus&) = delete;
  BaseEventBus& operator=(const BaseEventBus&) = delete;

  void FixWatchers();
  void CleanUp();
  bool HasWatchers() const { return const_cast<BaseEventBus*>(this)->Handler().HasWatchers(); }

 protected:
  virtual HandlerBase& Handler() = 0;
  void TryRegister();
  void TryUnregister();
};

// An event that one object offers as a public field; it lives and dies with its owner.
//   EventBus<bool> OnPause;  EventBus<> OnQuit;
//   context.OnPause.Subscribe(this, {this, &FarmStarter::OnPause});
template <class... T>
class EventBus final : public BaseEventBus {
 public:
  using Action = typename Events::Handler<T...>::Action;

  void Subscribe(const Watcher& watcher, Action action) {
    TryRegister();
    _handler.Subscribe(watcher, std::move(action));
  }
  void Unsubscribe(const Action& action) { _handler.Unsubscribe(action); }
  void Fire(const T&... argument) {
    if (_handler.Fire(argument...)) TryUnregister();
  }
  static std::string ToString() {
    if constexpr (sizeof...(T) == 0)
      return "Untyped";
    else
      return std::string(engine::TypeName<T...>());
  }

 private:
  HandlerBase& Handler() override { return _handler; }
  Events::Handler<T...> _handler;
};

// Cleans the buses that have subscribers up, every 5 s of game time and when a scene has been loaded; forgets those
// that are gone or have none left.
class EventBusManager final : public SingleBehaviour<EventBusManager> {
 public:
  void TryRegister(BaseEventBus& bus);
  void TryUnregister(const BaseEventBus& bus);  // at the next pass
  size_t BusCount() const { return _buses.size(); }

 protected:
  void Init() override;
  void WhenUpdated() override;

 private:
  struct Entry {
    engine::Handle<BaseEventBus> Bus;
    bool IsForgotten = false;
  };
  void OnSceneLoaded();
  void CheckEventBuses(void (BaseEventBus::*act)());
  Entry* Find(const BaseEventBus& bus);

  std::vector<Entry> _buses;
  CustomTimer _cleanUpTimer{5.0f};
};

}  // namespace VQ::Events
