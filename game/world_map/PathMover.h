#pragma once

#include "engine/base/Signal.h"
#include "engine/frames/ObjectTweens.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Takes its object along a path: life in the background.
class PathMover final : public GameComponent {
 public:
  std::vector<engine::Handle<engine::Object>> Path;  // its points
  float StartDelay = 0;                              // seconds, like the others; once, before it begins by itself
  float Delay = 0, Sleep = 0;                        // out of sight, before and after each run
  float Duration = 0;                                // from one end to the other
  bool Looped = true;
  bool PlayOnStart = true, PlayOnEnable = false;
  bool TeleportToStart = false;  // otherwise the way begins where the object is
  bool MakeBackMove = true;
  bool Flip = false;           // looks to where it goes on its way back
  bool ApplyRotation = false;  // turns as the points do
  bool Local = false;          // the points' places count from their parents, its own one from its own
  engine::PathKind PathType = engine::PathKind::CatmullRom;
  void Describe(engine::Fields& f) override{FIELDS(f, Path, StartDelay, Delay, Sleep, Duration, Looped, PlayOnStart,
                                                   PlayOnEnable, TeleportToStart, MakeBackMove, Flip, ApplyRotation,
                                                   Local, PathType)}

  engine::Signal<> OnReplay;  // a run begins

  void Play(std::function<void()> whenDone = {});  // at once, from the beginning; tells of the end of each run
  void PlayWithDelay();
  void Reset();  // it stays where it is

 protected:
  void WhenEnabled() override;
  void WhenFirstFrame() override;

 private:
  void DisableFor(float seconds);
  engine::Sequence _run;
};

}  // namespace Verdalis
