#pragma once

#include "engine/frames/ObjectTweens.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Life in the background: its object goes along a path, again and again.
class PathMover final : public GameComponent {
 public:
  std::vector<engine::Handle<engine::Object>> Path;  // its points
  float StartDelay = 0;                              // seconds, like the others; once
  float Duration = 1;                                // from one end to the other
  float Sleep = 0;                                   // out of sight, between two rounds
  bool MakeBackMove = true;
  bool Flip = false;  // looks to where it goes on its way back
  engine::PathKind PathType = engine::PathKind::CatmullRom;
  void Describe(engine::Fields& f) override {
    FIELDS(f, Path, StartDelay, Duration, Sleep, MakeBackMove, Flip, PathType)
  }

 protected:
  void WhenFirstFrame() override;
};

}  // namespace Verdalis
