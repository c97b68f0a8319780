/*
 * Polls the main camera on each update and on each request for it, and compares its size, aspect
 * and position with the last stored ones. A newly found camera is announced before its values are
 * compared.
 */
#include "framework/scenes/CameraUtility.h"

#include <cfloat>

namespace VQ::Utils {
namespace {

bool AreClose(float a, float b) {
  // The tolerance grows with the values, about 0.001 at 1000. The tiny second term lets two zeros
  // count as close, since 0 < 0 would fail.
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * FLT_TRUE_MIN);
}

bool AreClose(engine::Vector3 a, engine::Vector3 b) {
  engine::Vector3 way = a - b;
  return way.X * way.X + way.Y * way.Y + way.Z * way.Z < 9.9999994e-11f;
}

template <class T>
bool Follow(T& known, T now) {
  if (AreClose(known, now)) return false;
  known = now;
  return true;
}

}  // namespace

engine::Camera* CameraUtility::Camera() {
  TryUpdateCamera();
  return _camera.Get();
}

void CameraUtility::WhenUpdated() {
  TryUpdateCamera();
  TryUpdateCameraParams();
}

void CameraUtility::TryUpdateCamera() {
  if (_camera) return;
  _camera = engine::Camera::Main();
  OnCameraChanged.Fire(_camera.Get());
  TryUpdateCameraParams();
}

void CameraUtility::TryUpdateCameraParams() {
  if (!_camera) return;
  // Joined with |= and not ||, so that each stored value is refreshed even when an earlier one has
  // changed.
  bool hasChanged = Follow(_cameraSize, _camera->HalfHeight);
  hasChanged |= Follow(_cameraAspect, _camera->Aspect());
  hasChanged |= Follow(_cameraPos, _camera->Owner().Position());
  if (hasChanged) OnCameraParamsChanged.Fire();
}

}  // namespace VQ::Utils
