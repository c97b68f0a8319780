#include "engine/base/Signal.h"

#include <algorithm>
#include <utility>

#include "engine/base/Console.h"

namespace engine {

void ReportToConsole(std::string_view source) { Console::Report(Capture(), source); }

void ListenerList::Add(AnyCallback listener, Handle<const Living> watcher, bool endsWithWatcher) {
  for (Entry& entry : _entries)
    if (entry.Listener == listener) {
      entry.IsRemoved = false;
      return;
    }
  _entries.push_back({std::move(listener), std::move(watcher), endsWithWatcher});
}

void ListenerList::Remove(const AnyCallback& listener) {
  for (Entry& entry : _entries)
    if (entry.Listener == listener) entry.IsRemoved = _isUntidy = true;
}

void ListenerList::RemoveAll() {
  for (Entry& entry : _entries) entry.IsRemoved = _isUntidy = true;
}

bool ListenerList::RemoveUnwatched() {
  bool any = false;
  for (Entry& entry : _entries)
    if (entry.EndsWithWatcher && !entry.Watcher) {
      any |= !entry.IsRemoved;
      entry.IsRemoved = _isUntidy = true;
    }
  return any;
}

void ListenerList::Tidy() {
  if (_walk.IsEnded) return;
  std::erase_if(_entries, [](const Entry& entry) { return entry.IsRemoved || !entry.Listener.Lives(); });
  _isUntidy = false;
}

bool ListenerList::Walk(const void* const* arguments, Report report, std::string_view name) {
  bool isEnded = false;
  bool* outer = std::exchange(_walk.IsEnded, &isEnded);
  for (size_t i = 0; i < _entries.size(); ++i) {
    const Entry& entry = _entries[i];
    if (!entry.Listener.Lives()) {
      _isUntidy = true;
      continue;
    }
    if (entry.IsRemoved) continue;
    try {
      entry.Listener.Invoke(arguments);  // the entry may go while its listener runs: nothing of it is read any more
    } catch (...) {
      report(name);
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

}  // namespace engine
