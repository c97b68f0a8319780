#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets its camera show the whole width of the scene on screens of every shape, and the canvas fill what the camera
// shows. A wide screen shows more at the sides.
class AspectUtility final : public GameComponent {
 public:
  float Width = 1530, MaxAspectRatio = 0.75F;
  engine::Handle<engine::Canvas> Canvas;

  float FittedHalfHeight() const;
  void SetCamera();
  void Describe(engine::Fields& f) override;

 protected:
  void WhenEnabled() override { SetCamera(); }
  void WhenUpdated() override;

 private:
  float _aspect = 0;
};

}  // namespace Verdalis
