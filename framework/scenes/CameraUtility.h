#pragma once

#include "engine/drawing/Camera.h"
#include "framework/core/Singleton.h"
#include "framework/events/EventBus.h"

namespace VQ::Utils {

// Follows the main camera from scene to scene and tells of every change of it.
class CameraUtility final : public SingleBehaviour<CameraUtility> {
 public:
  Events::EventBus<engine::Camera*> OnCameraChanged;  // also with null, as often as none is found
  Events::EventBus<> OnCameraParamsChanged;           // its size, aspect or place

  engine::Camera* Camera();  // null while there is none

 protected:
  void WhenUpdated() override;

 private:
  void TryUpdateCamera();
  void TryUpdateCameraParams();

  engine::Handle<engine::Camera> _camera;
  float _cameraSize = 0, _cameraAspect = 0;
  engine::Vector3 _cameraPos;
};

}  // namespace VQ::Utils
