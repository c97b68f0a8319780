#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets the particles on its object fall for a while now and then.
class ParticlesView final : public GameComponent {
 public:
  float DelaySec = 60, EmitSec = 5;

  void Describe(engine::Fields& f) override { FIELDS(f, DelaySec, EmitSec) }

 protected:
  void WhenUpdated() override {
    _seconds = std::fmod(_seconds + engine::Clock::FrameSeconds(), EmitSec + DelaySec);
    Get<engine::ParticleRenderer>()->IsEmitting = _seconds < EmitSec;
  }

 private:
  float _seconds = 0;
};

}  // namespace Verdalis
