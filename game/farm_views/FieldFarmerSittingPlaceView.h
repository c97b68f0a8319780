#pragma once

#include "game/farm_views/DraggableObjectManager.h"

namespace Verdalis {

// Where the farmer rests as long as he works on no field.
class FieldFarmerSittingPlaceView final : public FarmView {
 public:
  engine::Handle<engine::FigureRenderer> FarmerOnChairAnimationRoot;

  void Describe(engine::Fields& f) override { FIELDS(f, FarmerOnChairAnimationRoot) }

 protected:
  void Refresh() override {
    FarmerOnChairAnimationRoot->Owner().SetActive(!Info().IsWorkerHired(WorkerName::Farmer()));
    FarmerOnChairAnimationRoot->Color.A = Farm().Dragging->AlphaAtHome(WorkerName::Farmer());
  }
};

}  // namespace Verdalis
