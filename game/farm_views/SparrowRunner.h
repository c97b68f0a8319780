#pragma once

#include "engine/drawing/Clip.h"
#include "engine/frames/Tween.h"
#include "framework/core/CustomTimer.h"
#include "game/farm_views/FarmView.h"
#include "game/state/GameState.h"
#include "game/state/SparrowController.h"

namespace Verdalis {

// A place to sit down.
class SparrowLandPoint final : public GameComponent {
 protected:
  void WhenEnabled() override;
};

// A sparrow comes from the left, sits for a while, and leaves a small reward when it is touched. Its visits go on while
// the player is away.
class SparrowRunner final : public FarmView {
 public:
  engine::Handle<engine::ClipRenderer> Bird;
  engine::Handle<engine::Button> Touch;
  std::vector<engine::Handle<engine::Object>> LandPoints;

  void Describe(engine::Fields& f) override { FIELDS(f, Bird, Touch, LandPoints) }

 protected:
  void Init() override;
  void WhenUpdated() override;

 private:
  using State = SparrowState::State;
  static SparrowState& Saved() { return Player<SparrowController>().SparrowState; }
  static void SetState(State state);
  static void AdvanceSparrowTime(float seconds);
  void Schedule();
  void FlyIn();
  void Sit();
  void FlyAway();
  void Reward();
  void OnCurLevelChanged() { SetState(State::None); }
  void Play(const char* sequence, bool loops);

  bool _isActive = false;
  engine::Vector3 _place;
  VQ::CustomTimer _timer{1.0F};  // of the wait, or of the time it sits
};

}  // namespace Verdalis
