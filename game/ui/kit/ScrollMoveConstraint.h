#pragma once

#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets the scroll area on its object be pulled beyond its ends, but no further than these limits. They are shares of the
// way that it scrolls, given in units of the whole content: 300 of 3000 are a tenth. Stands before the area.
class ScrollMoveConstraint final : public GameComponent {
 public:
  float TopElasticLimit = 0, BottomElasticLimit = 0, LeftElasticLimit = 0, RightElasticLimit = 0;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenFirstFrame() override;              // what rolls on by itself is held after the area has moved it,
  void WhenLateUpdated() override { Hold(); }  // what the finger pulls before the area takes its speed

 private:
  void Hold();
};

}  // namespace Verdalis
