#include "game/farm_views/StepAlphaAnimation.h"

namespace Verdalis {

void StepAlphaAnimation::Describe(engine::Fields& f) {
  f("Steps", Steps, {.Optional = true});
  FIELDS(f, ActiveState, AppearingState)
}

SpritePtr StepAlphaAnimation::At(float step) const {
  return step < 0 || Steps.empty() ? nullptr : Steps[std::min(static_cast<size_t>(step), Steps.size() - 1)];
}

void StepAlphaAnimation::Show(float step) {
  const float active = std::floor(step);
  ActiveState->Sprite = At(active);
  AppearingState->Sprite = At(active + 1);
  AppearingState->Color.A = step - active;
}

}  // namespace Verdalis
