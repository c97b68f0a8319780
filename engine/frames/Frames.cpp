#include "engine/frames/Frames.h"

namespace engine::Frames {
namespace {

struct State {
  Passes Each;
  bool IsPaused = false, IsFocused = true, IsQuitting = false;
  Signal<bool> PauseChanged, FocusChanged;
  Signal<> Quitting;
};

State& Now() {
  static State state;
  return state;
}

void Change(bool& value, bool to, Signal<bool>& changed) {
  if (value == to) return;
  value = to;
  changed.Fire(to);
}

}  // namespace

Passes& Each() { return Now().Each; }

void Step(float unscaledSeconds) {
  if (IsPaused()) return;
  Clock::BeginFrame(unscaledSeconds);
  Passes& each = Each();
  for (Signal<>* pass : {&each.Input, &each.Pointer, &each.Update, &each.Routines, &each.Tweens, &each.LateUpdate,
                         &each.Layout, &each.Draw, &each.Gui, &each.End})
    pass->Fire();
}

void SetPaused(bool isPaused) { Change(Now().IsPaused, isPaused, PauseChanged()); }
void SetFocused(bool inFocus) { Change(Now().IsFocused, inFocus, FocusChanged()); }

void Quit() {
  if (std::exchange(Now().IsQuitting, true)) return;
  Quitting().Fire();
}

bool IsPaused() { return Now().IsPaused; }
bool IsFocused() { return Now().IsFocused; }
bool IsQuitting() { return Now().IsQuitting; }

Signal<bool>& PauseChanged() { return Now().PauseChanged; }
Signal<bool>& FocusChanged() { return Now().FocusChanged; }
Signal<>& Quitting() { return Now().Quitting; }

void Reset() { Now() = {}; }

}  // namespace engine::Frames
