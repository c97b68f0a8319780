#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Group.h"
#include "engine/controls/Image.h"
#include "engine/controls/ScrollArea.h"
#include "engine/frames/Tween.h"

// Tweens of the UI. Their owner is the component.
namespace engine {

Tween FadeTo(Group& group, float alpha, float seconds);
Tween FadeTo(Graphic& graphic, float alpha, float seconds);
Tween ValueTo(Slider& slider, float value, float seconds);

Tween MoveTo(Layout& layout, Vector2 anchoredPosition, float seconds);
Tween Shake(Layout& layout, Vector2 strength, float seconds, Swings swings = {});

Tween ScrollHorizontallyTo(ScrollArea& area, float position, float seconds);
Tween ScrollVerticallyTo(ScrollArea& area, float position, float seconds);

}  // namespace engine
