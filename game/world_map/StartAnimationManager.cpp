#include "game/world_map/StartAnimationManager.h"

#include "engine/controls/Control.h"
#include "engine/drawing/Camera.h"
#include "engine/frames/ObjectTweens.h"
#include "game/events/MetaEvents.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {
namespace {

constexpr float ToStopDuration = 5, ToEndDuration = 10, WalkingToHandshakeSpeed = 7, SmoothSpeed = 5;

void Face(engine::FigureRenderer& who, bool toTheRight) {
  const float size = std::abs(who.Owner().LocalScale().X);
  who.Owner().SetLocalScale({toTheRight ? size : -size, size, 1});
}

}  // namespace

void StartAnimationManager::Describe(engine::Fields& f) {
  FIELDS(f, UI, BusTransform, BusPathStop, BusPathEnd, Farmer, Mayor, Dog, HandshakeFarmerPos, HandshakeMayorPos,
         ToFarmFarmerFinishPos, ToFarmMayorFinishPos, ToFarmDogFinishPos, SkipButton)
}

void StartAnimationManager::WhenFirstFrame() {
  const bool isShown = Player<MetaController>().IsStartAnimationShown();
  Setup(isShown);
  VQ::Hear<Events::StartAnimationSkip>(this, &StartAnimationManager::TrySkip);
  VQ::Hear<Events::Tutorials::TutorialChangedStep>(this, &StartAnimationManager::OnTutorialStep);
  SkipButton->Clicked.Add({this, &StartAnimationManager::TrySkip});
  if (isShown) return;
  if (Player<GameplayController>().MigrationRewardCollected())
    Animate();
  else
    VQ::Hear<Events::Meta::MigrationRewardCollected>(this, &StartAnimationManager::Animate);
}

void StartAnimationManager::Setup(bool isShown) {
  _dogPlace = Dog->Owner().Position();
  BusTransform->SetActive(!isShown);
  SkipButton->Owner().SetActive(false);
  Farmer->Owner().SetPosition(HandshakeFarmerPos->Position());
  Mayor->Owner().SetActive(!isShown);
  Farmer->Owner().SetActive(isShown);
  Dog->Owner().SetActive(isShown);
  Farmer->Play(Map().MetaInfoProvider.CurLevelIndex() == 0 ? "idle" : "wave");
}

engine::Tween StartAnimationManager::Walk(engine::FigureRenderer& who, const engine::Object& to, float seconds) {
  return MoveTo(who.Owner(), to.Position(), seconds).SetEase(engine::Ease::Linear);
}

void StartAnimationManager::Animate() {
  _isArriving = true;
  _opening.Take();
  UI->SetActive(false);
  SkipButton->Owner().SetActive(true);
  Mayor->Play("walk");
  Face(*Mayor, false);
  engine::Camera::Main()->Owner().SetPosition(BusTransform->Position());
  _arrival = engine::Sequence(*this);
  _arrival.Append(MoveTo(*BusTransform, BusPathStop->Position(), ToStopDuration))
      .Join(Walk(*Mayor, *HandshakeMayorPos, WalkingToHandshakeSpeed))
      .InsertCallback(ToStopDuration, [this] { GetOff(); })
      .InsertCallback(WalkingToHandshakeSpeed, [this] { ShakeHands(); })
      .Append(MoveTo(*BusTransform, BusPathEnd->Position(), ToEndDuration).SetEase(engine::Ease::InSine))
      .AppendCallback([this] { BusTransform->SetActive(false); });
}

// They come out from behind the bus.
void StartAnimationManager::GetOff() {
  _isArriving = false;
  for (engine::FigureRenderer* each : {&*Farmer, &*Dog}) {
    each->Owner().SetActive(true);
    each->Owner().SetPosition(BusPathStop->Position() + engine::Vector3{-40, -80, 0});
    each->Play("walk");
    Face(*each, true);
  }
  Walk(*Farmer, *HandshakeFarmerPos, 1.6F);
  MoveTo(Dog->Owner(), _dogPlace, 1.9F).SetEase(engine::Ease::Linear).OnComplete([this] { Dog->Play("idle"); });
}

void StartAnimationManager::ShakeHands() {
  Farmer->Play("shake");
  Mayor->Play("shake");
  UI->SetActive(true);
  SkipButton->Owner().SetActive(false);
  _opening.Free();
  Player<MetaController>().SetStartAnimationShown();
}

// Everything that was still to come happens now, in its order.
void StartAnimationManager::TrySkip() {
  if (!_arrival.IsAlive()) return;
  _arrival.Complete(true);
  Farmer->Owner().SetPosition(HandshakeFarmerPos->Position());
  engine::Tweens::KillAll(Dog->Owner());
  Dog->Owner().SetPosition(_dogPlace);
  Dog->Play("idle");
  engine::Camera::Main()->Owner().SetPosition(BusPathStop->Position());
}

void StartAnimationManager::WhenLateUpdated() {
  if (!_isArriving) return;
  engine::Object& camera = engine::Camera::Main()->Owner();
  const float share = std::min(engine::Clock::FrameSeconds() * SmoothSpeed, 1.0F);
  camera.SetPosition(Lerp(camera.Position(), BusTransform->Position(), share));
}

void StartAnimationManager::OnTutorialStep(const Events::Tutorials::TutorialChangedStep& event) {
  if (event.TutorialName == TutorialManager::MetaIntroTutorial && event.StepNum == 1) WalkToFarm();
}

void StartAnimationManager::WalkToFarm() {
  constexpr float Seconds = 4;
  for (engine::FigureRenderer* each : {&*Farmer, &*Mayor, &*Dog}) {
    engine::Tweens::KillAll(each->Owner());
    each->Owner().SetActive(true);
    each->Play("walk");
    Face(*each, false);
  }
  engine::Sequence(*this)
      .Append(Walk(*Farmer, *ToFarmFarmerFinishPos, Seconds))
      .Join(Walk(*Mayor, *ToFarmMayorFinishPos, Seconds))
      .Join(Walk(*Dog, *ToFarmDogFinishPos, Seconds))
      .OnComplete([this] {
        for (engine::FigureRenderer* each : {&*Farmer, &*Mayor, &*Dog}) each->Play("idle");
        Face(*Farmer, true);
      });
}

}  // namespace Verdalis
