#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Keeps its object so far above the lower edge of what the camera shows, however far the scene is scrolled.
class CameraRelativePosition final : public GameComponent {
 public:
  float ReferenceCameraSize = 0;
  void Describe(engine::Fields& f) override { FIELDS(f, ReferenceCameraSize) }

 protected:
  void WhenLateUpdated() override {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    engine::Vector3 place = Owner().Position();
    place.Y = camera->WorldRect().Y + ReferenceCameraSize;
    Owner().SetPosition(place);
  }
};

}  // namespace Verdalis
