#pragma once

#include <functional>
#include <memory>

#include "engine/objects/Component.h"

namespace engine {

// What takes time: a step function that is called at once and then once a frame until it says that it is done. Ends
// with its host, also from inside itself; an exception is reported and ends it.
class Routine {
 public:
  Routine() = default;
  void Stop();

 private:
  friend class RoutineList;
  struct Entry;
  std::shared_ptr<Entry> _entry;
};

Routine Run(Component& host, std::function<bool()> isDone);
// Scaled time; never within this call.
Routine After(Component& host, float seconds, std::function<void()> act);

void StartRoutines();  // the engine's start calls it

}  // namespace engine
