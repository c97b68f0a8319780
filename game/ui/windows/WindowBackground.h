#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Dims everything behind the windows that want it. One for the whole run: it stays while one window follows another.
class WindowBackground : public GameComponent {
 public:
  float WaitTime = 0.15F, FadeTime = 0.5F;
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Group> Group;

  void Show(bool atOnce);
  void Hide(bool atOnce);
  // Over this window, or below all. What it leaves gets light while the rest gets dark.
  void StandAbove(const engine::Object* window);
  void Describe(engine::Fields& f) override;

 private:
  void FadeTo(float alpha, bool atOnce);
  bool _isShown = false;
  engine::Tween _fade;
};

}  // namespace Verdalis
