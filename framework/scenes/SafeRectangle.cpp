/*
 * Turns the device's safe area into layout anchors for the object, as shares of the full screen.
 * Creation and each update run the same check, which goes on only when the screen has changed
 * between upright and wide.
 */
#include "framework/scenes/SafeRectangle.h"

#include "engine/controls/Layout.h"
#include "engine/device/Device.h"
#include "engine/drawing/Screen.h"

namespace VQ::Utils {

engine::Rect SafeRectangle::SafeScreen() { return engine::Device::Current().SafeArea(); }

engine::Rect SafeRectangle::FullScreen() { return {0, 0, engine::Screen::Size().X, engine::Screen::Size().Y}; }

void SafeRectangle::TryUpdateSafeRectangle() {
  bool isUpright = engine::Screen::Height() >= engine::Screen::Width();
  // Still empty at the first call, which differs from both true and false, so the anchors are set
  // at least once.
  if (_wasUpright == isUpright) return;
  _wasUpright = isUpright;
  engine::Rect screen = FullScreen(), safeArea = SafeScreen();
  engine::Layout::MakeFor(Owner()).SetAnchor({GetMinAnchor(screen, safeArea), GetMaxAnchor(screen, safeArea)});
}

}  // namespace VQ::Utils
