#include "engine/controls/ControlTweens.h"

namespace engine {

Tween FadeTo(Group& group, float alpha, float seconds) {
  return TweenTo(
      group, [&] { return group.Alpha(); }, [&](float value) { group.SetAlpha(value); }, alpha, seconds);
}
Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return TweenTo(
      graphic, [&] { return graphic.Color.A; }, [&](float value) { graphic.Color.A = value; }, alpha, seconds);
}
Tween ValueTo(Slider& slider, float value, float seconds) {
  return TweenTo(
      slider, [&] { return slider.Value(); }, [&](float now) { slider.SetValue(now); }, value, seconds);
}

Tween MoveTo(Layout& layout, Vector2 anchoredPosition, float seconds) {
  return TweenTo(
      layout, [&] { return layout.AnchoredPosition(); }, [&](Vector2 value) { layout.SetAnchoredPosition(value); },
      anchoredPosition, seconds);
}
Tween Shake(Layout& layout, Vector2 strength, float seconds, Swings swings) {
  return TweenPunch(
      layout, [&] { return layout.AnchoredPosition(); }, [&](Vector2 value) { layout.SetAnchoredPosition(value); },
      strength, seconds, swings);
}

Tween ScrollHorizontallyTo(ScrollArea& area, float position, float seconds) {
  return TweenTo(
      area, [&] { return area.Position().X; }, [&](float value) { area.SetHorizontalPosition(value); }, position,
      seconds);
}
Tween ScrollVerticallyTo(ScrollArea& area, float position, float seconds) {
  return TweenTo(
      area, [&] { return area.Position().Y; }, [&](float value) { area.SetVerticalPosition(value); }, position,
      seconds);
}

}  // namespace engine
