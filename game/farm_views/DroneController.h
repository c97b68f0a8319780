#pragma once

#include "engine/frames/Routines.h"
#include "engine/frames/Tween.h"
#include "game/farm_views/FarmView.h"

namespace Verdalis {

// From time to time a drone crosses the farm, or a balloon. A tap on it opens what it brings. Nothing of it is saved:
// each visit of the farm waits anew.
class DroneController final : public FarmView {
 public:
  engine::Handle<engine::Object> Start, End;
  engine::Handle<engine::Button> Drone, Balloon;  // their parents fly

  // How a flight that was tapped ends: the next one comes later when a film was watched.
  void StartAfterAd();
  void StartNoAd();
  void ContinueMove();  // the balloon flies on
  void Describe(engine::Fields& f) override { FIELDS(f, Start, End, Drone, Balloon) }

 protected:
  void Init() override;

 private:
  static engine::Object& Flyer(const engine::Handle<engine::Button>& button) { return *button->Owner().Parent(); }
  void Wait(VQ::TimeDelta time);
  void Fly();
  void TapDrone();
  void TapBalloon();

  engine::Tween _flight;
  engine::Routine _waiting;
  bool _wasBalloon = false;
};

}  // namespace Verdalis
