#include "framework/scenes/EngineContext.h"

#include <algorithm>

namespace VQ {

void MBCallback::RemoveFirst(std::vector<Action>& callbacks, const Action& act) {
  if (auto found = std::find(callbacks.begin(), callbacks.end(), act); found != callbacks.end()) callbacks.erase(found);
}

void MBCallback::RunPass(std::vector<Action>& callbacks) {
  std::erase_if(callbacks, [](const Action& act) { return !act.Lives(); });
  _running = callbacks;
  for (const Action& act : _running) act();
}

void MBCallback::RunDestroyPass() {
  // What ends here must end, a worker's thread above all: a failure stops no other.
  for (size_t i = 0; i < _destroyCallbacks.size(); ++i) engine::Guarded([act = _destroyCallbacks[i]] { act(); });
}

void EngineContext::ReloadIfDead() {
  if (!HasInstance()) _instance = Create();
}

void EngineContext::WhenDestroyed() {
  RunDestroyPass();
  OnPause.CleanUp();
  OnFocus.CleanUp();
  OnQuit.CleanUp();
}

}  // namespace VQ
