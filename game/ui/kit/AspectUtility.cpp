#include "game/ui/kit/AspectUtility.h"

namespace Verdalis {

void AspectUtility::Describe(engine::Fields& f) {
  FIELDS(f, Width, MaxAspectRatio)
  f("Canvas", Canvas, {.Optional = true});
}

float AspectUtility::FittedHalfHeight() const { return Width / 2 / std::min(_aspect, MaxAspectRatio); }

void AspectUtility::SetCamera() {
  auto* camera = Get<engine::Camera>();
  const float aspect = camera->Aspect();
  if (!(aspect > 0) || !std::isfinite(aspect)) return;  // a window that is folded away
  _aspect = aspect;
  camera->HalfHeight = FittedHalfHeight();
  if (Canvas) Canvas->SetSize({std::max(Width, 2 * FittedHalfHeight() * aspect), 2 * FittedHalfHeight()});
}

void AspectUtility::WhenUpdated() {
  if (Get<engine::Camera>()->Aspect() != _aspect) SetCamera();
}

}  // namespace Verdalis
