#include "game/ui/windows/WindowBackground.h"

namespace Verdalis {

void WindowBackground::Describe(engine::Fields& f) { FIELDS(f, WaitTime, FadeTime, Button, Group) }

void WindowBackground::Show(bool atOnce) {
  if (std::exchange(_isShown, true)) return;
  if (!Owner().IsActiveSelf()) Group->SetAlpha(0);
  Owner().SetActive(true);
  FadeTo(1, atOnce);
}

void WindowBackground::Hide(bool atOnce) {
  if (std::exchange(_isShown, false)) FadeTo(0, atOnce);
}

void WindowBackground::FadeTo(float alpha, bool atOnce) {
  _fade.Kill();
  _fade =
      engine::FadeTo(*Group, alpha, FadeTime).SetDelay(WaitTime).OnComplete([this] { Owner().SetActive(_isShown); });
  if (atOnce) _fade.Complete(true);
}

}  // namespace Verdalis
