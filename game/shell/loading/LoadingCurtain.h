#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// What is seen while a scene loads. It outlasts the loading scene and fades over the next one, so that a quick change
// isn't a flash.
class LoadingCurtain final : public GameComponent {
 public:
  float FadeTime = 0.4F;
  void Describe(engine::Fields& f) override { FIELDS(f, FadeTime) }

 protected:
  void WhenFirstFrame() override;

 private:
  void Rise(engine::Scene& next, engine::SceneMode mode);
};

}  // namespace Verdalis
