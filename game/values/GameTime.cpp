#include "game/values/GameTime.h"

#include "engine/base/Clock.h"

namespace Verdalis {
namespace {

std::function<engine::DateTime()>& GameClock() {
  static std::function<engine::DateTime()> clock;
  return clock;
}

}  // namespace

engine::DateTime GameNow() { return GameClock() ? GameClock()() : engine::Clock::UtcNow(); }
void SetGameClock(std::function<engine::DateTime()> now) { GameClock() = std::move(now); }

}  // namespace Verdalis
