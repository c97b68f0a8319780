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

void WindowBackground::StandAbove(const engine::Object* window) {
  const auto place = [&] { return window ? window->Place() + (window->Place() < Owner().Place()) : 0; };
  const int from = Owner().Place();
  if (place() == from) return;
  if (_isShown) {
    auto* look = Get<engine::Image>();
    auto* shade = engine::Object::Make("Shade", Owner().Parent())->Add<engine::Image>();
    shade->Bounds().SetSize(look->Bounds().Size());
    shade->Sprite = look->Sprite;
    shade->Color = look->Color;
    shade->Color.A *= Group->Alpha();
    shade->CatchesPointer = false;
    shade->Owner().SetPlace(from);
    engine::FadeTo(*shade, 0, FadeTime).SetEase(engine::Ease::InQuad).OnComplete([shade] { shade->Owner().Destroy(); });
    Group->SetAlpha(0);
    FadeTo(1, false);
  }
  Owner().SetPlace(place());
}

void WindowBackground::FadeTo(float alpha, bool atOnce) {
  _fade.Kill();
  _fade =
      engine::FadeTo(*Group, alpha, FadeTime).SetDelay(WaitTime).OnComplete([this] { Owner().SetActive(_isShown); });
  if (atOnce) _fade.Complete(true);
}

}  // namespace Verdalis
