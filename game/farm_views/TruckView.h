#pragma once

#include "game/farm_views/FieldPlacesController.h"
#include "game/shell/sprites/Catalogue.h"

namespace Verdalis {

// The truck on its way between the barn and the fields: seen from the front on its way down, from behind on its way up,
// with its load in crates.
class TruckView final : public FarmView {
 public:
  engine::Handle<engine::Object> BarnTruckStop;
  engine::Handle<FieldPlacesController> Fields;
  engine::Handle<engine::SpriteRenderer> Picture, Load;
  engine::Handle<engine::Image> ProgressBar;
  engine::Handle<BalanceUpdateAnimation> StorageText;
  std::vector<SpritePtr> Front, Back, Loads;  // by the truck's stage; the loads from the smallest

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void WhenUpdated() override;

 private:
  void OnStateChanged(const TruckPhase& state);
  engine::Vector3 StopAt(int fieldIndex) const;  // the barn's above the first field
  void ShowLoad(const Truck& truck, bool isUp);

  engine::Vector3 _from;
};

}  // namespace Verdalis
