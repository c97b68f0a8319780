#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// A booster that can be used while the farm works. Without any it leads to the shop, once that is open.
class BoosterButton final : public FarmView {
 public:
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::TimeSkip;
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Image> Picture;
  engine::Handle<engine::Label> AmountText;
  engine::Handle<engine::Object> Amount, ActiveMark;

  void Describe(engine::Fields& f) override { FIELDS(f, BoosterType, Button, Picture, AmountText, Amount, ActiveMark) }

 protected:
  void Init() override { Button->Clicked.Add({this, &BoosterButton::Use}); }
  void Refresh() override;

 private:
  void Use();
};

}  // namespace Verdalis
