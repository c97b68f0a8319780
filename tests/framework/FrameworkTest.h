#pragma once

#include "engine/Engine.h"
#include "engine/frames/Frames.h"
#include "framework/Framework.h"
#include "tests/support/TemporaryFolder.h"

namespace VQ {

// The engine without a window and the foundation as at a program's start.
struct FrameworkTest : testing::Test {
  TemporaryFolder Folder;

  FrameworkTest() {
    engine::Start({.IsHeadless = true});
    ResetFramework();
  }
  ~FrameworkTest() override {
    ResetFramework();
    engine::Stop();
  }

  static void Frame(float seconds = 0.02f) { engine::Frames::Step(seconds); }
};

}  // namespace VQ
