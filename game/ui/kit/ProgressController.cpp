#include "game/ui/kit/ProgressController.h"

#include "engine/base/Clock.h"

namespace Verdalis {

void ConstantProgressController::SetProgress(float progress) { _progress = std::clamp(progress, 0.0F, 1.0F); }

float ConstantProgressController::UpdateProgress() {
  SetProgress(_seconds > 0 ? _progress + engine::Clock::FrameSeconds() / _seconds : 1);
  return _progress;
}

}  // namespace Verdalis
