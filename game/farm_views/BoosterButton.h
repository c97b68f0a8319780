#pragma once

#include "game/farm_views/FarmView.h"

namespace Verdalis {

// A booster that can be used while the farm works. Without any it sells one, once the shop is open, or isn't there at
// all. Then it says its name until the player has looked at it.
class BoosterButton final : public FarmView {
 public:
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::TimeSkip;
  bool IsOnlyWhileOwned = false;
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Image> Picture;
  engine::Handle<engine::Label> AmountText, NameText;
  engine::Handle<engine::Object> Amount, ActiveMark, Note;

  void Describe(engine::Fields& f) override {
    FIELDS(f, BoosterType, IsOnlyWhileOwned, Button, Picture, AmountText, NameText, Amount, ActiveMark, Note)
  }

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Use();
};

}  // namespace Verdalis
