#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Input.h"
#include "engine/controls/Pointer.h"
#include "tests/game/Possessions.h"
#include "tests/support/Driver.h"

namespace Verdalis {

// A hand that is faster than the eye: it touches what it saw a moment ago. Whatever has come there meanwhile must not
// cost the player anything.
class QuickFingers {
 public:
  struct Aim {
    engine::Vector2 At;  // on the screen
    engine::Handle<engine::Object> On;
  };

  explicit QuickFingers(Driver& driver) : _play(driver) {}

  // All that a tap can reach now.
  static std::vector<Aim> Look() {
    std::vector<Aim> seen;
    const engine::Camera* camera = engine::Camera::Main();
    const engine::Vector2 screen = engine::Screen::Size();
    for (const engine::Object* root : engine::Scenes::Roots())
      for (const engine::Graphic* each : root->GetAllBelow<engine::Graphic>(false)) {
        if (!camera || !each->CatchesPointer) continue;
        const engine::Vector2 at = camera->ToScreen(Spot(*each).World);
        if (!engine::Rect{0, 0, screen.X, screen.Y}.Contains(at)) continue;
        engine::Object* on = WhoHearsTapsAt(at);
        if (on && !std::ranges::count(seen, on, [](const Aim& aim) { return aim.On.Get(); })) seen.push_back({at, on});
      }
    return seen;
  }

  void Tap(const Aim& aim, float seconds) { Drag(aim, aim.At, seconds); }
  void Drag(const Aim& aim, engine::Vector2 to, float seconds) {
    const bool isStillThere = aim.On && WhoHearsTapsAt(aim.At) == aim.On.Get();
    const std::string name = aim.On ? aim.On->Path() : "something that has gone";
    const auto* button = isStillThere ? aim.On->Get<engine::Button>() : nullptr;
    const bool mayCost = !button || button->Stakes == engine::Stakes::Costly;
    const Possessions before = Possessions::OfPlayer();
    engine::Input::Press(aim.At);
    _play.Run(seconds);
    engine::Input::Move(to);
    _play.Step();
    _play.Release();
    const Possessions now = Possessions::OfPlayer();
    EXPECT_TRUE(mayCost || now.HasAllOf(before)) << name << " is costly and doesn't say so: " << now - before;
    EXPECT_TRUE(isStillThere || now.HasAllOf(before)) << "a tap meant for " << name << ": " << now - before;
  }

 private:
  static engine::Object* WhoHearsTapsAt(engine::Vector2 point) {
    const auto touched = engine::Pointer::AllAt(point);
    return touched.empty() ? nullptr : engine::Pointer::HandlerOf<engine::ClickHandler>(touched.front().Target.Get());
  }

  Driver& _play;
};

}  // namespace Verdalis
