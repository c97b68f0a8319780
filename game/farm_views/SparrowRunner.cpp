#include "game/farm_views/SparrowRunner.h"

#include "game/events/FarmEvents.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sound/SoundHelper.h"

namespace Verdalis {
namespace {

constexpr float FlyTime = 2, LandTime = 0.4F;
constexpr engine::Vector3 Down{1500, -180, 0}, Up{1500, 180, 0};  // its ways

}  // namespace

void SparrowLandPoint::WhenEnabled() { VQ::EventManager::Fire(Events::SparrowLandPointEnabled{}); }

void SparrowRunner::Init() {
  _isActive = Info().LevelId().GlobalIndex() + 1 >= Player<SparrowController>().GetMinLevel() && !LandPoints.empty();
  if (!_isActive) return;
  Touch->Clicked.Add({this, &SparrowRunner::Reward});
  VQ::Hear<Events::CurLevelChanged>(this, &SparrowRunner::OnCurLevelChanged);
  AdvanceSparrowTime(Farm().TimeAway.Sec());
  _place = LandPoints.front()->LocalPosition();
  if (Saved().CurState == State::Sitting)
    Sit();
  else if (Saved().CurState == State::Flying)
    FlyIn();
  else
    Schedule();
}

void SparrowRunner::SetState(State state) {
  if (Saved().CurState != state) Saved() = {state, 0};
}

// While the player is away it waits and sits as long as always; only its flights take no time.
void SparrowRunner::AdvanceSparrowTime(float seconds) {
  const auto& sparrow = Player<SparrowController>();
  while (seconds > 0 && Saved().CurState != State::None) {
    if (Saved().CurState == State::Flying) SetState(State::Sitting);
    const bool isSitting = Saved().CurState == State::Sitting;
    const float whole = isSitting ? sparrow.GetSittingTime().Sec() : sparrow.GenerateDelayTime();
    const float left = whole * (1 - Saved().Progress);
    if (seconds < left) {
      Saved().Progress += seconds / whole;
      return;
    }
    seconds -= left;
    SetState(isSitting ? State::Spawning : State::Sitting);
    if (!isSitting) return;
  }
}

void SparrowRunner::Schedule() {
  _place =
      LandPoints[static_cast<size_t>(engine::Random::Int(0, static_cast<int>(LandPoints.size())))]->LocalPosition();
  const float delay = Player<SparrowController>().GenerateDelayTime();
  _timer.Reset(delay * Saved().Progress, delay);
  SetState(State::Spawning);
}

void SparrowRunner::WhenUpdated() {
  if (!_isActive || IsResting() || Saved().CurState == State::Flying || Saved().CurState == State::None) return;
  const bool isSitting = Saved().CurState == State::Sitting;
  if (!_timer.DeltaTick())
    Saved().Progress = _timer.Timer() / _timer.Interval();
  else if (isSitting)
    FlyAway();
  else
    FlyIn();
}

void SparrowRunner::Play(const char* sequence, bool loops) {
  Bird->Owner().SetActive(true);
  Bird->Loops = loops;
  Bird->Play(sequence);
  Bird->Play();
}

void SparrowRunner::FlyIn() {
  SetState(State::Flying);
  Touch->SetInteractable(false);
  Bird->Owner().SetLocalPosition(_place - Down);
  Play("fly", true);
  engine::Sequence(*this)
      .Append(MoveTo(Bird->Owner(), _place, FlyTime, engine::Space::Local).SetEase(engine::Ease::Linear))
      .AppendCallback([this] { Play("land", false); })
      .AppendInterval(LandTime)
      .AppendCallback([this] { Sit(); });
}

void SparrowRunner::Sit() {
  SetState(State::Sitting);
  const float time = Player<SparrowController>().GetSittingTime().Sec();
  _timer.Reset(time * Saved().Progress, time);
  Bird->Owner().SetLocalPosition(_place);
  Touch->SetInteractable(true);
  SoundHelper::PlaySound({"sparrow"}, Bird->Owner());
  Play("idle", true);
}

// Its visit is over at once: who goes and comes back doesn't meet it again.
void SparrowRunner::FlyAway() {
  SetState(State::None);
  Touch->SetInteractable(false);
  Play("take off", false);
  engine::Sequence(*this)
      .AppendInterval(LandTime)
      .AppendCallback([this] { Play("fly", true); })
      .Append(MoveTo(Bird->Owner(), _place + Up, FlyTime, engine::Space::Local).SetEase(engine::Ease::Linear))
      .AppendCallback([this] {
        Bird->Owner().SetActive(false);
        Schedule();
        VQ::EventManager::Fire(Events::SparrowFlyEnded{});
      });
}

void SparrowRunner::Reward() {
  const RewardInfo reward = Player<SparrowController>().GenerateReward();
  Farm().FarmManager.CollectReward(reward, "sparrow");
  Farm().RewardFlights.ShowReward(reward, &Bird->Owner());
  FlyAway();
  VQ::EventManager::Fire(Events::SparrowTapped{});
}

}  // namespace Verdalis
