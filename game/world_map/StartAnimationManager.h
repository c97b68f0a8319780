#pragma once

#include "engine/drawing/Figure.h"
#include "engine/frames/Tween.h"
#include "game/events/TutorialEvents.h"
#include "game/ui/Attention.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

// How the farmer comes to the valley: a bus brings him, the mayor shakes his hand, and in the introduction's second
// step they walk to the farm together. Afterwards he waits at the stop whenever the map is open.
class StartAnimationManager final : public MapView {
 public:
  engine::Handle<engine::Object> UI;  // away while he arrives
  engine::Handle<engine::Object> BusTransform, BusPathStop, BusPathEnd;
  engine::Handle<engine::FigureRenderer> Farmer, Mayor, Dog;
  engine::Handle<engine::Object> HandshakeFarmerPos, HandshakeMayorPos;
  engine::Handle<engine::Object> ToFarmFarmerFinishPos, ToFarmMayorFinishPos, ToFarmDogFinishPos;
  engine::Handle<engine::Button> SkipButton;  // for whoever knows it all
  void Describe(engine::Fields& f) override;

 protected:
  void WhenFirstFrame() override;
  void WhenLateUpdated() override;

 private:
  void Setup(bool isShown);
  void Animate();
  void GetOff();
  void ShakeHands();
  void TrySkip();
  void OnTutorialStep(const Events::Tutorials::TutorialChangedStep& event);
  void WalkToFarm();
  engine::Tween Walk(engine::FigureRenderer& who, const engine::Object& to, float seconds);

  engine::Sequence _arrival;
  Attention _opening;
  bool _isArriving = false;   // the camera follows the bus
  engine::Vector3 _dogPlace;  // beside the farmer
};

}  // namespace Verdalis
