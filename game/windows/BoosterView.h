#pragma once

#include "game/events/FarmEvents.h"
#include "game/ui/View.h"
#include "game/values/Kinds.h"

namespace Verdalis {

struct SceneScope;

// One kind of booster with what the player has of it. Before a level it can be chosen; without any left one is sold.
// On the first levels there are none, and it is locked.
class BoosterView final : public View {
 public:
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::Income;
  engine::Handle<engine::Toggle> Toggle;
  engine::Handle<engine::Image> Picture;
  engine::Handle<engine::Label> BoosterName, EffectText, CounterText;
  engine::Handle<engine::Button> BuyButton;
  engine::Handle<engine::Object> CounterBase, SelectedMark, BoosterLockImage;

  void Start(SceneScope& scope);  // what the player owns is chosen, unless he has said before that he keeps it
  bool IsBoosterEnable() const { return Toggle->IsOn(); }
  void Describe(engine::Fields& f) override;

 protected:
  void Refresh() override;

 private:
  void Buy();
  void Keep(const bool& isOn);
  void OnAdded(const Events::BoosterAdded& event);
  SceneScope* _scope = nullptr;  // its window holds it
};

}  // namespace Verdalis
