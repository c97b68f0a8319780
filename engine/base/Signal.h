#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {

// Listeners in the order of adding, each with who added it. They may add and remove listeners, walk the list again and
// even destroy its owner while it is walked: an added one is still called, a removed one is not. A removed one leaves
// at the next `Tidy`, which waits for the outermost walk to end; added again before that, it keeps its place.
class ListenerList {
 public:
  struct Entry {
    AnyCallback Listener;
    Handle<const Living> Watcher;
    bool EndsWithWatcher = false;
    bool IsRemoved = false;
  };
  // Called while an exception of a listener is being handled.
  using Report = void (*)(std::string_view name);

  const std::vector<Entry>& Entries() const { return _entries; }

  void Add(AnyCallback listener, Handle<const Living> watcher = {}, bool endsWithWatcher = false);
  void Remove(const AnyCallback& listener);
  void RemoveAll();
  bool RemoveUnwatched();  // whose watcher is gone and was to end them; true when there was one
  void Tidy();

  // False when the list has gone meanwhile. The name is what `report` gets.
  bool Walk(const void* const* arguments, Report report, std::string_view name = {});

 private:
  // The running walk learns here that the list has gone. A copy of the list is not being walked.
  struct Running {
    bool* IsEnded = nullptr;
    Running() = default;
    Running(const Running&) {}
    Running& operator=(const Running&) { return *this; }
    ~Running() {
      if (IsEnded) *IsEnded = true;
    }
  };

  std::vector<Entry> _entries;
  Running _walk;
  bool _isUntidy = false;
};

// In a catch block.
void ReportToConsole(std::string_view source);

// What the engine tells its listeners. Each is called guarded.
template <class... A>
class Signal {
 public:
  void Add(Callback<A...> listener) { _listeners.Add(std::move(listener)); }
  void Remove(const Callback<A...>& listener) {
    _listeners.Remove(listener);
    _listeners.Tidy();
  }
  void Set(Callback<A...> listener) {  // in place of all others
    Clear();
    Add(std::move(listener));
  }
  void Clear() {
    _listeners.RemoveAll();
    _listeners.Tidy();
  }
  void Fire(A... arguments) {
    const void* const places[] = {std::addressof(arguments)..., nullptr};
    _listeners.Walk(places, &ReportToConsole);
  }

 private:
  ListenerList _listeners;
};

}  // namespace engine
