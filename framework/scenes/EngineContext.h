#pragma once

#include <vector>

#include "framework/core/Singleton.h"
#include "framework/events/EventBus.h"

namespace VQ {

// Callbacks without arguments that run at the engine's moments. One that fails ends its pass for this frame, but not
// the last one, at the destruction.
class MBCallback {
 public:
  using Action = engine::Callback<>;

  void AddUpdateCallback(Action act) { _updateCallbacks.push_back(std::move(act)); }
  void RemoveUpdateCallback(const Action& act) { RemoveFirst(_updateCallbacks, act); }
  void AddOnGuiCallback(Action act) { _onGuiCallbacks.push_back(std::move(act)); }
  void RemoveOnGuiCallback(const Action& act) { RemoveFirst(_onGuiCallbacks, act); }
  void AddDestroyCallback(Action act) { _destroyCallbacks.push_back(std::move(act)); }

 protected:
  void RunUpdatePass() { RunPass(_updateCallbacks); }
  void RunGuiPass() { RunPass(_onGuiCallbacks); }
  void RunDestroyPass();

 private:
  static void RemoveFirst(std::vector<Action>& callbacks, const Action& act);
  void RunPass(std::vector<Action>& callbacks);

  std::vector<Action> _updateCallbacks, _onGuiCallbacks, _destroyCallbacks;
  std::vector<Action> _running;  // a pass walks a copy: what changes takes effect in the next one
};

// Hands the engine's moments to plain objects: callbacks once a frame, before the components' own updates, and the
// buses below. Also the host of routines that outlive a scene. Lives as long as the process.
class EngineContext final : public SingleBehaviour<EngineContext>, public MBCallback {
 public:
  Events::EventBus<> OnQuit;
  Events::EventBus<bool> OnPause;
  Events::EventBus<bool> OnFocus;

  static void ReloadIfDead();
  static void AddUpdateCallbackSafe(Action act) { Instance().AddUpdateCallback(std::move(act)); }
  static void RemoveUpdateCallbackSafe(const Action& act) {
    if (HasInstance()) SafeInstance()->RemoveUpdateCallback(act);
  }
  static void AddDestroyCallbackSafe(Action act) { Instance().AddDestroyCallback(std::move(act)); }

 protected:
  bool UpdatesFirst() const override { return true; }
  void WhenUpdated() override { RunUpdatePass(); }
  void WhenGui() override { RunGuiPass(); }
  void WhenPaused(bool isPaused) override { OnPause.Fire(isPaused); }
  void WhenFocused(bool inFocus) override { OnFocus.Fire(inFocus); }
  void WhenQuitting() override { OnQuit.Fire(); }
  void WhenDestroyed() override;
};

}  // namespace VQ
