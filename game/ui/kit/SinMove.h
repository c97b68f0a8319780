#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets its object float up and down, beginning below.
class SinMove final : public GameComponent {
 public:
  float TimePeriod = 2, Height = 30;

  void Reinit(float timePeriod);
  void Describe(engine::Fields& f) override { FIELDS(f, TimePeriod, Height) }

 protected:
  void WhenCreated() override;
  void WhenUpdated() override;

 private:
  float _pivot = 0, _seconds = 0;
};

}  // namespace Verdalis
