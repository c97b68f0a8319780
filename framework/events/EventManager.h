#pragma once

#include <memory>
#include <vector>

#include "framework/core/Singleton.h"
#include "framework/events/Handler.h"

namespace VQ::Events {

// The game's events travel through here, each as a plain record of its own type:
//   EventManager::Fire(FieldUpgraded{level, index, upgradeLevel});
//   EventManager::Subscribe<FieldUpgraded>(this, {this, &FieldView::OnFieldUpgraded});
//   EventManager::Unsubscribe<FieldUpgraded>({this, &FieldView::OnFieldUpgraded});
// They are delivered within `Fire`, in the order of subscription. Write the member function the same way when taking it
// back. Main thread only.
class EventManager final : public SingleInstance<EventManager> {
 public:
  static constexpr float CleanUpInterval = 10;

  EventManager();

  template <class T>
  static void Fire(const T& event = {}) {
    engine::Changes::Note();
    const void* const places[] = {&event, nullptr};
    HandlerOf(_kindOf<T>).Fire(places);
  }
  template <class T>
  static void Subscribe(const Watcher& watcher, engine::Callback<const T&> action) {
    HandlerOf(_kindOf<T>).Subscribe(watcher, std::move(action));
  }
  template <class T>
  static void Unsubscribe(const engine::Callback<const T&>& action) {
    HandlerOf(_kindOf<T>).Unsubscribe(action);
  }

  std::vector<HandlerBase*> Handlers() const;  // of every event that was fired or subscribed to
  void CleanUp();                              // applies the pending removals of all events
  void CheckHandlersOnLoad();
  void ClearHandlers() { _handlers.clear(); }  // drops every subscription

 private:
  // Events are numbered as they are first used, which finds their handler in one step.
  struct Kind {
    std::string_view Name;
    size_t Number = 0;
  };
  template <class T>
  static inline constinit Kind _kindOf{engine::FullTypeName<T>()};

  static HandlerBase& HandlerOf(Kind& kind);

  std::vector<std::unique_ptr<HandlerBase>> _handlers;
};

// The short form for who listens as long as it lives: Hear<FieldUpgraded>(this, &FieldView::ShowUpgrade)
template <class T, class Listener, class Method>
void Hear(Listener* listener, Method method) {
  EventManager::Subscribe<T>(listener, {listener, method});
}

}  // namespace VQ::Events
