#pragma once

#include <functional>
#include <vector>

#include "framework/core/Singleton.h"

namespace VQ::Utils {

// Gives memory back that nobody needs at the moment. What could free some registers to be asked first.
class MemoryManager final : public SingleBehaviour<MemoryManager> {
 public:
  void RegisterForBeforeMemoryWarning(std::function<void(bool force)> callback);
  // False, and nothing done, within 10 seconds after the start or the system's last warning, unless it is forced.
  bool TrySafeClearMemory(bool force);
  void OnMemoryWarning();  // the system runs out of memory

 private:
  double _lastFreeTime = 0;
  std::vector<std::function<void(bool)>> _beforeCallbacks;
};

}  // namespace VQ::Utils
