#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"

namespace engine {

// Listeners in the order of adding, each with a note. They may add and remove listeners, walk the list again and even
// destroy its owner while it is walked: an added one is still called, a removed one is not. A removed one leaves at the
// next `Tidy`, which waits for the outermost walk to end; added again before that, it keeps its place and its note.
template <class Note, class... A>
class ListenerList {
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
    if (Entry* entry = Find(listener)) entry->IsRemoved = _isUntidy = true;
  }
  template <class F>
  void RemoveIf(F&& isUnwanted) {
    for (Entry& entry : _entries)
      if (isUnwanted(entry)) entry.IsRemoved = _isUntidy = true;
  }
  void Tidy() {
    if (_walk.IsEnded) return;
    std::erase_if(_entries, [](const Entry& entry) { return entry.IsRemoved || !entry.Listener.Lives(); });
    _isUntidy = false;
  }

  // `report` is called while an exception is being handled. False when the list has gone meanwhile.
  template <class Report>
  bool Walk(Report&& report, A... arguments) {
    bool isEnded = false;
    bool* outer = std::exchange(_walk.IsEnded, &isEnded);
    for (size_t i = 0; i < _entries.size(); ++i) {
      const Entry& entry = _entries[i];
      if (!entry.Listener.Lives()) _isUntidy = true;
      if (entry.IsRemoved) continue;
      try {
        entry.Listener(arguments...);  // the entry may go while its listener runs: nothing of it is read any more
      } catch (...) {
        report();
      }
      if (isEnded) {
        if (outer) *outer = true;
        return false;
      }
    }
    _walk.IsEnded = outer;
    if (_isUntidy) Tidy();
    return true;
  }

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

  Entry* Find(const Callback<A...>& listener) {
    auto found =
        std::find_if(_entries.begin(), _entries.end(), [&](const Entry& entry) { return entry.Listener == listener; });
    return found == _entries.end() ? nullptr : &*found;
  }

  std::vector<Entry> _entries;
  Running _walk;
  bool _isUntidy = false;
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
