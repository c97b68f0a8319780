#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Where the farmer rests as long as he works on no field.
class FieldFarmerSittingPlaceView final : public FarmView {
 public:
  engine::Handle<engine::Object> FarmerOnChairAnimationRoot;

  void Describe(engine::Fields& f) override { FIELDS(f, FarmerOnChairAnimationRoot) }

 protected:
  void Refresh() override { FarmerOnChairAnimationRoot->SetActive(!Info().IsWorkerHired(WorkerName::Farmer())); }
};

}  // namespace Verdalis
