#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"

namespace engine {

// Listeners in the order of adding, each with a note. They may add and remove listeners, walk the list again and even
// destroy its owner while it is walked: an added one is still called, a removed one is not. A removed one leaves at the
// next `Tidy`, which waits for the outermost walk to end; added again before that, it keeps its place and its note.
template <class Note, class... A>
class ListenerList : public Living {
 public:
  struct Entry {
    Callback<A...> Listener;
    [[no_unique_address]] Note Remark;
    bool IsRemoved = false;
  };

  const std::vector<Entry>& Entries() const { return _entries; }

  void Add(Callback<A...> listener, Note note = {}) {
    if (Entry* entry = Find(listener))
      entry->IsRemoved = false;
    else
      _entries.push_back({std::move(listener), std::move(note)});
  }
  void Remove(const Callback<A...>& listener) {
    if (Entry* entry = Find(listener)) entry->IsRemoved = true;
  }
  template <class F>
  void RemoveIf(F&& isUnwanted) {
    for (Entry& entry : _entries) entry.IsRemoved = entry.IsRemoved || isUnwanted(entry);
  }
  void Tidy() {
    if (_walks == 0)
      std::erase_if(_entries, [](const Entry& entry) { return entry.IsRemoved || !entry.Listener.Lives(); });
  }

  // `report` is called while an exception is being handled. False when the list has gone meanwhile.
  template <class Report>
  bool Walk(Report&& report, A... arguments) {
    LifeSign self(this);
    ++_walks;
    for (size_t i = 0; i < _entries.size(); ++i) {
      if (_entries[i].IsRemoved) continue;
      try {
        _entries[i].Listener(arguments...);  // reads nothing of the entry any more once the listener runs
      } catch (...) {
        report();
      }
      if (!self.Lives()) return false;
    }
    --_walks;
    Tidy();
    return true;
  }

 private:
  Entry* Find(const Callback<A...>& listener) {
    auto found =
        std::find_if(_entries.begin(), _entries.end(), [&](const Entry& entry) { return entry.Listener == listener; });
    return found == _entries.end() ? nullptr : &*found;
  }

  std::vector<Entry> _entries;
  int _walks = 0;
};

// What the engine tells its listeners. Each is called guarded.
template <class... A>
class Signal {
 public:
  void Add(Callback<A...> listener) { _listeners.Add(std::move(listener)); }
  void Remove(const Callback<A...>& listener) {
    _listeners.Remove(listener);
    _listeners.Tidy();
  }
  void Clear() {
    _listeners.RemoveIf([](const auto&) { return true; });
    _listeners.Tidy();
  }
  bool Has(const Callback<A...>& listener) const {
    return std::any_of(_listeners.Entries().begin(), _listeners.Entries().end(),
                       [&](const auto& entry) { return !entry.IsRemoved && entry.Listener == listener; });
  }
  bool IsEmpty() const {
    return std::none_of(_listeners.Entries().begin(), _listeners.Entries().end(),
                        [](const auto& entry) { return !entry.IsRemoved && entry.Listener.Lives(); });
  }
  void Fire(A... arguments) {
    _listeners.Walk([] { Console::Report(Capture()); }, std::forward<A>(arguments)...);
  }

 private:
  struct Nothing {};
  ListenerList<Nothing, A...> _listeners;
};

}  // namespace engine
