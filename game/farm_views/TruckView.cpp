#include "game/farm_views/TruckView.h"

#include "game/farm/Truck.h"

namespace Verdalis {
namespace {

constexpr float LoadHeightDown = 104, LoadHeightUp = 116;  // above the wheels

template <class T>
const T& AtMost(const std::vector<T>& list, int index) {
  return list[static_cast<size_t>(std::clamp(index, 0, static_cast<int>(list.size()) - 1))];
}

}  // namespace

void TruckView::Describe(engine::Fields& f) {
  FIELDS(f, BarnTruckStop, Fields, Picture, Load, ProgressBar, StorageText, Front, Back, Loads)
}

void TruckView::Init() {
  _from = BarnTruckStop->Position();
  Farm().FarmManager.Truck().StateChangedEventBus.Subscribe(this, {this, &TruckView::OnStateChanged});
}

// It starts each way where it stands: also when it turns back empty between two fields.
void TruckView::OnStateChanged(const TruckPhase&) { _from = Owner().Position(); }

engine::Vector3 TruckView::StopAt(int fieldIndex) const {
  const engine::Object* stop = Fields->GetTruckStop(fieldIndex);
  return stop ? stop->Position() : BarnTruckStop->Position();
}

void TruckView::WhenUpdated() {
  if (IsResting()) return;
  const Truck& truck = Farm().FarmManager.Truck();
  const TruckPhase state = truck.CurState();
  const bool isUp = state == TruckPhase::MovingToBarn || state == TruckPhase::Unloading;
  const bool isLoading = state == TruckPhase::Loading || state == TruckPhase::Unloading;
  engine::Vector3 place = BarnTruckStop->Position();
  if (state == TruckPhase::MovingToField)
    place = _from + (StopAt(truck.CurDestFieldIndex()) - _from) * truck.NormalizedProgress();
  else if (state == TruckPhase::Loading)
    place = StopAt(truck.CurDestFieldIndex());
  else if (state == TruckPhase::MovingToBarn)
    place = _from + (place - _from) * truck.NormalizedProgress();
  Owner().SetPosition(place);

  const int stage = Info().GetCurTruckStage();
  Picture->Sprite = AtMost(isUp ? Back : Front, stage);
  Picture->Owner().SetActive(!truck.IsInstantTruckActive());
  ProgressBar->Owner().Parent()->SetActive(isLoading && !truck.IsInstantTruckActive());
  ProgressBar->Fill = truck.NormalizedProgress();
  ShowLoad(truck, isUp);
}

void TruckView::ShowLoad(const Truck& truck, bool isUp) {
  SoftCurrency load = truck.Storage();
  if (truck.CurState() == TruckPhase::Loading) load += truck.GoldToLoad() * truck.NormalizedProgress();
  if (truck.CurState() == TruckPhase::Unloading) load -= load * truck.NormalizedProgress();
  const float share = truck.StorageSize().IsZero() ? 0 : SoftCurrency::DivideFloat(load, truck.StorageSize());
  const int size = static_cast<int>(share * static_cast<float>(Loads.size()));
  Load->Sprite = load.IsZero() ? nullptr : AtMost(Loads, size);
  Load->Owner().SetLocalPosition({0, isUp ? LoadHeightUp : LoadHeightDown, 0});
  StorageText->SetNextValue(load);
  StorageText->Owner().Parent()->SetActive(!load.IsZero());
}

}  // namespace Verdalis
