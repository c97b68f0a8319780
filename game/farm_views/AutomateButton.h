#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Truck and conveyors run by themselves, but in old games they may wait for a tap. Then this is on them: it starts one
// round, or lets them run for good.
class AutomateButton final : public FarmView {
 public:
  AreaType Machine = AreaType::Truck;  // or Conveyor
  engine::Handle<engine::Object> Root;
  engine::Handle<engine::Button> StartButton, Button;
  engine::Handle<engine::Label> PriceText;

  void Describe(engine::Fields& f) override { FIELDS(f, Machine, Root, StartButton, Button, PriceText) }

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Start();
  void Buy();
};

}  // namespace Verdalis
