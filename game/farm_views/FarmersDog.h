#pragma once

#include "engine/drawing/Figure.h"
#include "game/farm/Truck.h"
#include "game/farm_views/FarmView.h"

namespace Verdalis {

// The farmer's dog sits beside his chair. While no truck has to be driven, the farmer has time for it.
class FarmersDog final : public FarmView {
 public:
  engine::Handle<engine::FigureRenderer> Farmer;  // in his chair

  void Describe(engine::Fields& f) override { FIELDS(f, Farmer) }

 protected:
  void Refresh() override {
    const char* animation = Farm().FarmManager.Truck().IsInstantTruckActive() ? "pet" : "sit";
    if (Farmer->Animation() != animation) Farmer->Play(animation);
  }
};

}  // namespace Verdalis
