#include "game/farm_views/DroneController.h"

#include "engine/device/Device.h"
#include "game/events/FarmEvents.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"

namespace Verdalis {
namespace {

const DroneConfig& Config() { return Player<DefsController>().DroneInfo(); }

// The drone brings coins; when all quests are done, only the fair still counts them.
bool IsDroneOfUse() { return Player<GameplayController>().GetUnfinishedQuestsNum() > 0; }

}  // namespace

void DroneController::Init() {
  Drone->Clicked.Add({this, &DroneController::TapDrone});
  Balloon->Clicked.Add({this, &DroneController::TapBalloon});
  if (Info().LevelId().GlobalIndex() + 1 >= std::min(Config().StartLevelDrone, Config().StartLevelBalloon))
    Wait(Config().StartTime);
}

void DroneController::Wait(VQ::TimeDelta time) {
  _flight.Kill();
  Flyer(Drone).SetActive(false);
  Flyer(Balloon).SetActive(false);
  _waiting.Stop();
  _waiting = engine::After(*this, time.Sec(), [this] { Fly(); });
}

// A balloon never comes twice in a row, nor without a network: its gifts are for films.
void DroneController::Fly() {
  const bool canBeBalloon = !_wasBalloon && Info().LevelId().GlobalIndex() + 1 >= Config().StartLevelBalloon &&
                            engine::Device::Current().IsOnline();
  _wasBalloon = canBeBalloon && Config().BallonProbability * 100 > static_cast<float>(engine::Random::Int(0, 100));
  if (_wasBalloon)
    Farm().DroneManager.RegenerateBalloonReward();
  else if (!IsDroneOfUse())
    return StartNoAd();

  engine::Object& flyer = Flyer(_wasBalloon ? Balloon : Drone);
  flyer.SetActive(true);
  flyer.SetLocalPosition(Start->LocalPosition());
  _flight = MoveTo(flyer, End->LocalPosition(), _wasBalloon ? Config().BalloonDuration : Config().DroneDuration,
                   engine::Space::Local)
                .SetEase(engine::Ease::Linear)
                .OnComplete([this] { StartNoAd(); });
  if (!_wasBalloon) SoundHelper::PlaySound({"drone"}, Owner());
  VQ::EventManager::Fire(Events::BotDroneStarted{});
}

void DroneController::StartAfterAd() { Wait(Config().RepeatFlyAd); }
void DroneController::StartNoAd() { Wait(Config().RepeatFlyNoAd); }
void DroneController::ContinueMove() { _flight.Play(); }

void DroneController::TapDrone() {
  if (!IsDroneOfUse()) return;  // it flies on
  _flight.Pause();
  if (Farm().WindowsHelper.ShowDroneRewardWindow(*this))
    Flyer(Drone).SetActive(false);
  else
    ContinueMove();
}

void DroneController::TapBalloon() {
  _flight.Pause();
  if (!Farm().WindowsHelper.ShowBalloonRewardWindow(*this)) ContinueMove();
}

}  // namespace Verdalis
