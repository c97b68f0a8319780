#include "framework/device/MemoryManager.h"

#include <malloc.h>

#include "engine/base/Clock.h"
#include "framework/log/Log.h"

namespace VQ::Utils {

void MemoryManager::RegisterForBeforeMemoryWarning(std::function<void(bool force)> callback) {
  _beforeCallbacks.push_back(std::move(callback));
}

bool MemoryManager::TrySafeClearMemory(bool force) {
  constexpr double maxFreeInterval = 10;
  if (!force && engine::Clock::SinceStart() < _lastFreeTime + maxFreeInterval) return false;
  for (size_t i = 0; i < _beforeCallbacks.size(); ++i) {
    auto callback = _beforeCallbacks[i];  // it may register another one
    try {
      callback(force);
    } catch (...) {
      Log::TraceException(engine::Capture(), true);
    }
  }
  // Assets go with their last user; what is left are the gaps that they leave in the heap.
  malloc_trim(0);
  return true;
}

void MemoryManager::OnMemoryWarning() {
  TrySafeClearMemory(true);
  _lastFreeTime = engine::Clock::SinceStart();
}

}  // namespace VQ::Utils
