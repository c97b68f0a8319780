#include "tests/support/StepUntil.h"

#include <thread>

#include "engine/frames/Frames.h"

bool StepUntil(const std::function<bool()>& condition) {
  auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    engine::Frames::Step(1.0f / 60);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}
