#include "game/ui/kit/SinMove.h"

#include <numbers>

namespace Verdalis {

void SinMove::WhenCreated() {
  GameComponent::WhenCreated();
  Reinit(TimePeriod);
}

void SinMove::Reinit(float timePeriod) {
  TimePeriod = timePeriod;
  _pivot = Owner().LocalPosition().Y;
  _seconds = 0.75F * timePeriod;
}

void SinMove::WhenUpdated() {
  engine::Vector3 position = Owner().LocalPosition();
  position.Y = _pivot + Height / 2 * (1 + std::sin(2 * std::numbers::pi_v<float> / TimePeriod * _seconds));
  Owner().SetLocalPosition(position);
  _seconds = std::fmod(_seconds + engine::Clock::FrameSeconds(), TimePeriod);
}

}  // namespace Verdalis
