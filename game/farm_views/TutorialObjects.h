// What the farm itself does in its tutorials.
#pragma once

#include "engine/controls/ScrollArea.h"
#include "game/shell/utils/GameComponent.h"

namespace Verdalis {

// The first steps on the farm happen on one spot: the fields don't slide away under the finger. The tutorial that leads
// to the paddock lets them go, or the end of this one if that has been.
class FarmBasicsTutorialObject final : public GameComponent {
 public:
  engine::Handle<engine::ScrollArea> ScrollRect;
  void Describe(engine::Fields& f) override { FIELDS(f, ScrollRect) }

 protected:
  void WhenFirstFrame() override;

 private:
  void OnStep(const Events::Tutorials::TutorialChangedStep& event);
  void OnFinished(const Events::Tutorials::TutorialFinished& event);
  bool _isHorizontal = true;
};

}  // namespace Verdalis
