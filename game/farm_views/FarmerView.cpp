#include "game/farm_views/FarmerView.h"

#include "game/farm/Field.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

constexpr float MostDelay = 0.2F;  // by which workers differ

}  // namespace

void FarmerView::Describe(engine::Fields& f) {
  FIELDS(f, StorageStop, Figure, Load, BoosterRoot, IdleAnimationInfo, BackAnimationInfo, WorkingAnimations)
}

void FarmerView::DressAs(const std::string& workerName) {
  if (workerName == std::exchange(_workerName, workerName)) return;
  if (auto robot = Player<RobotsController>().GetRobotState(workerName))
    Dress(*Figure, *robot);
  else
    Figure->SetSkins({"farmer"});
}

void FarmerView::SetStop(engine::Vector3 stop) {
  if (stop == _stop) return;
  if (_state == State::WalkingToField) {
    _from = Owner().LocalPosition();
    _fromShare = OutwardShare(_progress);
  }
  _stop = stop;
}

float FarmerView::OutwardShare(float progress) const { return _turn > 0 ? std::min(1.0F, progress / _turn) : 1; }

std::string FarmerView::AnimationFor(State state) const {
  if (state == State::Waiting) return IdleAnimationInfo;
  if (state == State::WalkingToStorage || WorkingAnimations.empty()) return BackAnimationInfo;
  return WorkingAnimations[RandUtils::RandomIndex(WorkingAnimations.size())];
}

void FarmerView::Enter(State state) {
  if (state == std::exchange(_state, state)) return;
  const bool isBack = state == State::WalkingToStorage;
  Figure->Play(AnimationFor(state));
  const float size = std::abs(Figure->Owner().LocalScale().X);
  Figure->Owner().SetLocalScale({state == State::WalkingToField ? -size : size, size, 1});
  Load->Owner().SetActive(isBack);
}

void FarmerView::Follow(const Field& field, float farmersSpeed) {
  DressAs(field.ActiveWorkerName());
  const engine::Vector3 home = StorageStop->LocalPosition();
  const float before = std::exchange(_progress, field.NormalizedProgress());
  if (!field.IsActive()) {
    Enter(State::Waiting);
    Owner().SetLocalPosition(home);
    return;
  }
  if (_state == State::Unset || _state == State::Waiting || _progress < before) {
    _turn = std::clamp(farmersSpeed + RandUtils::GetRandValue(0.0F, MostDelay), 0.0F, 1.0F);
    _from = home;
    _fromShare = 0;
  }
  if (_progress < _turn || _turn == 1) {
    Enter(State::WalkingToField);
    const float share = _fromShare < 1 ? (OutwardShare(_progress) - _fromShare) / (1 - _fromShare) : 1;
    Owner().SetLocalPosition(_from + (_stop - _from) * share);
  } else {
    Enter(State::WalkingToStorage);
    Owner().SetLocalPosition(_stop + (home - _stop) * ((_progress - _turn) / (1 - _turn)));
  }
}

}  // namespace Verdalis
