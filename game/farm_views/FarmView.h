#pragma once

#include "game/farm_views/FarmScope.h"
#include "game/ui/View.h"

namespace Verdalis {

class RegionSpriteSetup;

// Shows a part of the farm level. It rests once the level has ended: the farm is still on the screen then, and its
// information is that of the next level.
class FarmView : public View {
 protected:
  // Once, when the level's managers are there: in the scene's first frame, or at once for what is made later. An
  // override of a moment calls its base's.
  virtual void Init() {}

  FarmScope& Farm() const;  // from then on
  const FarmInfoProvider& Info() const { return Farm().FarmInfoProvider; }
  std::shared_ptr<const RegionSpriteSetup> RegionLook() const;  // null when its pictures are missing
  bool IsResting() const override;
  void Refresh() override {}
  void WhenEnabled() override;
  void WhenFirstFrame() override { TryInit(); }

 private:
  void TryInit();
  bool _isInit = false;
  mutable FarmScope* _farm = nullptr;
};

}  // namespace Verdalis
