#pragma once

#include "engine/frames/Frames.h"
#include "engine/frames/Promise.h"
#include "engine/frames/Routines.h"
#include "engine/frames/Tween.h"
#include "engine/objects/Scenes.h"

namespace engine {

// The passes of a frame with nothing but this room in them.
struct FramesTest : testing::Test {
  FramesTest() {
    Frames::Reset();
    StartRoutines();
    StartTweens();
    StartObjects();
  }
  ~FramesTest() override {
    Scenes::DestroyAll();
    Frames::Each().End.Fire();
    Frames::Reset();
  }

  void Step(int frames = 1, float seconds = 1.0F / 60) {
    for (int i = 0; i < frames; ++i) Frames::Step(seconds);
  }
};

struct Host : Component {};

}  // namespace engine
