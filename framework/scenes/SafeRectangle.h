#pragma once

#include "engine/objects/Component.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// Keeps the rectangle of its object within the part of the screen that nothing covers. Looks again when the screen is
// turned.
class SafeRectangle final : public engine::Component {
 public:
  static engine::Rect SafeScreen();
  static engine::Rect FullScreen();
  // The corners of the safe area in shares of the screen.
  static engine::Vector2 GetMinAnchor(engine::Rect screen, engine::Rect safeArea) {
    return {safeArea.Min().X / screen.Width, safeArea.Min().Y / screen.Height};
  }
  static engine::Vector2 GetMaxAnchor(engine::Rect screen, engine::Rect safeArea) {
    return {safeArea.Max().X / screen.Width, safeArea.Max().Y / screen.Height};
  }

 protected:
  void WhenCreated() override { TryUpdateSafeRectangle(); }
  void WhenUpdated() override { TryUpdateSafeRectangle(); }

 private:
  void TryUpdateSafeRectangle();
  std::optional<bool> _wasUpright;
};

}  // namespace VQ::Utils
