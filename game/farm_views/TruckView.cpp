#include "game/farm_views/TruckView.h"

#include "game/events/FarmEvents.h"
#include "game/farm/Truck.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/RegionSpriteSetup.h"

namespace Verdalis {
namespace {

constexpr float LoadHeightDown = 104, LoadHeightUp = 116;  // above the wheels
constexpr float BeltSpeed = 266;                           // units a second, as its clip runs

}  // namespace

void TruckView::Describe(engine::Fields& f) {
  FIELDS(f, BarnTruckStop, Fields, Body, TopRoadElementAnimator, AppearingTruckBoosterAnimation, Load, Dust,
         ProgressBar, StorageText, BoxPrefab)
}

void TruckView::Init() {
  VQ::Hear<Events::TruckUpgraded>(this, &TruckView::OnUpgraded);
  if (const auto region = RegionLook()) region->DressRoadBelt(*TopRoadElementAnimator);
}

void TruckView::OnUpgraded() {
  if (!_isReplaced) Jolt(false);
}

// True when it is another one than before.
bool TruckView::TakeLook() {
  const int stage = Info().GetCurTruckStage();
  if (stage == std::exchange(_stage, stage)) return false;
  engine::Object* look = Info().TruckInfoProvider.GetTruckViewContentInstance();
  if (!look) return false;
  const bool isFirst = !_picture;
  if (!isFirst) _picture->Owner().Destroy();
  _picture = look->Get<engine::ClipRenderer>();
  look->SetParent(&*Body, engine::KeepPlace::Local);
  look->SetFirst();
  return !isFirst;
}

engine::Vector3 TruckView::StopAt(int fieldIndex) const {
  const engine::Object* stop = Fields->GetTruckStop(fieldIndex);
  return stop ? stop->Position() : BarnTruckStop->Position();
}

void TruckView::WhenUpdated() {
  if (IsResting()) return;
  const Truck& truck = Farm().FarmManager.Truck();
  if (!truck.IsInstantTruckActive()) return Drive(truck);
  if (!std::exchange(_isReplaced, true)) GiveWay();
  MoveBoxes();
}

void TruckView::Drive(const Truck& truck) {
  const TruckPhase state = truck.CurState();
  const bool isUp = state == TruckPhase::MovingToBarn || state == TruckPhase::Unloading;
  const bool isLoading = state == TruckPhase::Loading || state == TruckPhase::Unloading;
  if (truck.CurDestFieldIndex() >= 0) _field = truck.CurDestFieldIndex();
  engine::Vector3 place = BarnTruckStop->Position();
  if (state == TruckPhase::MovingToField)
    place = Lerp(StopAt(_field - 1), StopAt(_field), truck.NormalizedProgress());
  else if (state == TruckPhase::Loading)
    place = StopAt(_field);
  else if (state == TruckPhase::MovingToBarn)
    place = Lerp(StopAt(_field), place, truck.NormalizedProgress());
  const bool isMoving = state == TruckPhase::MovingToField || state == TruckPhase::MovingToBarn;
  Owner().SetPosition(place);

  if (std::exchange(_isStanding, state == TruckPhase::Stationary) && isMoving)
    SoundHelper::PlaySound({"truck_engine"}, Owner());
  const bool isBetter = TakeLook();
  if (!_picture) return;  // its package lacks it, which has been reported
  if (isBetter) SoundHelper::PlaySound({"truck_horn"}, Owner());
  const char* sequence = isUp ? (isMoving ? "move up" : "stay up") : isMoving ? "move down" : "stay down";
  const bool isTurning = isUp != _picture->Sequence().ends_with("up"), isOther = _picture->Sequence() != sequence;
  if (isOther) _picture->Play(sequence);
  if (isOther || isBetter) Jolt(isTurning || isBetter);
  Dust->IsEmitting = isMoving;
  ProgressBar->Owner().Parent()->SetActive(isLoading);
  ProgressBar->Fill = truck.NormalizedProgress();
  ShowLoad(truck, isUp);
}

// With all that is on it.
void TruckView::GiveWay() {
  Dust->IsEmitting = false;
  Load->Show(-1);
  ProgressBar->Owner().Parent()->SetActive(false);
  StorageText->Owner().Parent()->SetActive(false);
  _jolt.Kill();
  _jolt = ScaleTo(*Body, {0, 0, 1}, 0.3F).SetEase(engine::Ease::InBack).OnComplete([this] { Body->SetActive(false); });
}

// It turns round in a moment, and brakes and starts with all its weight.
void TruckView::Jolt(bool isTurning) {
  Body->SetLocalScale(isTurning ? engine::Vector3{0.6F, 1.06F, 1} : engine::Vector3{1.03F, 0.95F, 1});
  _jolt.Kill();
  _jolt = ScaleTo(*Body, {1, 1, 1}, 0.25F).SetEase(engine::Ease::OutBack);
}

// They come from the last open field, in the distance of one field, once the belt has reached the barn.
void TruckView::MoveBoxes() {
  const int fields = Info().GetOpenFieldsNum();
  if (fields == 0) return;
  _beltSeconds += engine::Clock::FrameSeconds();
  while (static_cast<int>(_boxes.size()) < fields) _boxes.emplace_back(&BoxPrefab.Copy(&Owner())->Owner());
  const engine::Vector3 start = StopAt(fields - 1), way = BarnTruckStop->Position() - start;
  const double gap = FieldPlacesController::FieldHeight, length = gap * static_cast<double>(_boxes.size());
  const double run = (_beltSeconds - FieldView::SweepSeconds * fields) * BeltSpeed;
  if (run >= 0 && !TopRoadElementAnimator->Owner().IsActiveSelf()) AppearingTruckBoosterAnimation->Play("light1");
  AppearingTruckBoosterAnimation->Owner().SetActive(AppearingTruckBoosterAnimation->IsPlaying);
  TopRoadElementAnimator->Owner().SetActive(run >= 0);
  if (run >= 0) FieldView::RunBelt(*TopRoadElementAnimator);
  for (size_t i = 0; i < _boxes.size(); ++i) {
    const double passed = run - gap * static_cast<double>(i);
    _boxes[i]->SetActive(passed >= 0);
    if (passed >= 0) _boxes[i]->SetPosition(start + way * static_cast<float>(std::fmod(passed, length) / length));
  }
}

// The load changes in step with the loading.
void TruckView::ShowLoad(const Truck& truck, bool isUp) {
  SoftCurrency load = truck.Storage(), end = load;
  if (truck.CurState() == TruckPhase::Loading) end += truck.GoldToLoad();
  if (truck.CurState() == TruckPhase::Unloading) end = SoftCurrency::Zero;
  const float progress = truck.NormalizedProgress();
  Load->Show(engine::Lerp(LoadStep(truck, load), LoadStep(truck, end), progress));
  Load->Owner().SetLocalPosition({0, isUp ? LoadHeightUp : LoadHeightDown, 0});
  load += (end - load) * progress;
  StorageText->SetNextValue(load);
  StorageText->Owner().Parent()->SetActive(!load.IsZero());
}

// Any load at all shows the first crate.
float TruckView::LoadStep(const Truck& truck, const SoftCurrency& load) const {
  if (load.IsZero() || truck.StorageSize().IsZero()) return -1;
  const auto steps = static_cast<float>(Load->Steps.size());
  return std::clamp(std::floor(SoftCurrency::DivideFloat(load, truck.StorageSize()) * (steps + 1)) - 1, 0.0F,
                    steps - 1);
}

}  // namespace Verdalis
