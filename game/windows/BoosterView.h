#pragma once

#include "game/ui/View.h"

namespace Verdalis {

class SharedWindowHelper;

// One kind of booster with what the player has of it. Before a level it can be chosen; without any left it leads to the
// shop.
class BoosterView final : public View {
 public:
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;
  engine::Handle<engine::Toggle> Toggle;
  engine::Handle<engine::Image> Picture;
  engine::Handle<engine::Label> BoosterName, CounterText;
  engine::Handle<engine::Button> GoToShopButton;
  engine::Handle<engine::Object> CounterBase, SelectedMark;

  void Start(SharedWindowHelper& windows);  // what the player owns is chosen at first
  bool IsBoosterEnable() const { return Toggle->IsOn(); }
  void Describe(engine::Fields& f) override;

 protected:
  void Refresh() override;

 private:
  void GoToShop();
  SharedWindowHelper* _windows = nullptr;
};

}  // namespace Verdalis
