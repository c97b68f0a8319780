#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "game/farm_views/FarmView.h"

namespace Verdalis {

// Leads to the sale for as long as there is one.
class SaleButton final : public FarmView {
 public:
  engine::Handle<engine::Object> ButtonRoot;
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Label> TimerText;
  void Describe(engine::Fields& f) override { FIELDS(f, ButtonRoot, Button, TimerText) }

 protected:
  void Init() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void OpenSale();
};

}  // namespace Verdalis
