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
    Instance().HandlerOf<T>().Fire(event);
  }
  template <class T>
  static void Subscribe(const Watcher& watcher, typename Handler<T>::Action action) {
    Instance().HandlerOf<T>().Subscribe(watcher, std::move(action));
  }
  template <class T>
  static void Unsubscribe(const typename Handler<T>::Action& action) {
    if (HandlerBase* handler = Instance().Find(NumberOf<T>())) static_cast<Handler<T>*>(handler)->Unsubscribe(action);
  }

  std::vector<HandlerBase*> Handlers() const;  // of every event that was fired or subscribed to
  void CleanUp();                              // applies the pending removals of all events
  void CheckHandlersOnLoad();
  void ClearHandlers() { _handlers.clear(); }  // drops every subscription

 private:
  // Events are numbered as they are first used, which finds their handler in one step.
  template <class T>
  static size_t NumberOf() {
    static const size_t number = _nextNumber++;
    return number;
  }
  template <class T>
  Handler<T>& HandlerOf() {
    size_t number = NumberOf<T>();
    if (!Find(number)) {
      _handlers.resize(std::max(_handlers.size(), number + 1));
      _handlers[number] = std::make_unique<Handler<T>>();
    }
    return static_cast<Handler<T>&>(*_handlers[number]);
  }
  HandlerBase* Find(size_t number) const { return number < _handlers.size() ? _handlers[number].get() : nullptr; }

  static inline size_t _nextNumber = 0;
  std::vector<std::unique_ptr<HandlerBase>> _handlers;
};

}  // namespace VQ::Events
