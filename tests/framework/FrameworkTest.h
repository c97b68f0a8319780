#pragma once

#include "engine/Engine.h"
#include "engine/frames/Frames.h"
#include "framework/Framework.h"
#include "tests/support/TemporaryFolder.h"

namespace VQ {

// The engine without a window and the foundation as at a program's start. Keeps the console's lines.
struct FrameworkTest : testing::Test {
  TemporaryFolder Folder;
  std::vector<engine::ConsoleLine> Lines;

  FrameworkTest() {
    engine::Start({.IsHeadless = true, .DataFolder = {}});
    ResetFramework();
    engine::Console::Listen([this](const engine::ConsoleLine& line) { Lines.push_back(line); });
  }
  ~FrameworkTest() override {
    ResetFramework();
    engine::Stop();
    engine::Console::Listen(nullptr);
  }

  static void Frame(float seconds = 0.02f) { engine::Frames::Step(seconds); }
  std::vector<std::string> Messages() const {
    std::vector<std::string> messages;
    for (const auto& line : Lines) messages.push_back(line.Message);
    return messages;
  }
};

}  // namespace VQ
