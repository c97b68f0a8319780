#include "game/farm_views/CameraZoom.h"

#include "game/events/TutorialEvents.h"
#include "game/ui/kit/AspectUtility.h"

namespace Verdalis {

void CameraZoom::ShowAnim() {
  auto& camera = *Get<engine::Camera>();
  const float fitted = Get<AspectUtility>()->FittedHalfHeight();
  camera.HalfHeight = fitted / ZoomValue;
  RaycastBlocker->SetActive(true);
  _opening.Take();
  engine::Sequence(*this)
      .AppendCallback([] { VQ::EventManager::Fire(Events::Tutorials::CameraZoomStarted{}); })
      .Append(ZoomTo(camera, fitted, AnimDuration))
      .AppendCallback([this] {
        RaycastBlocker->SetActive(false);
        _opening.Free();
        VQ::EventManager::Fire(Events::Tutorials::CameraZoomCompleted{});
      });
}

}  // namespace Verdalis
