#pragma once

#include "game/windows/FarmWindow.h"
#include "game/windows/robots/RobotWidgets.h"

namespace Verdalis {

// An ability that can be chosen, with all that there is to know about it.
class SelectAbilityView final : public BaseAbilityView {
 public:
  engine::Handle<engine::Label> AbilityDescription;
  engine::Handle<engine::Button> SelectButton;

  void Init(std::shared_ptr<BaseAbilityState> ability);
  void Describe(engine::Fields& f) override;

 private:
  void Select();
  std::shared_ptr<BaseAbilityState> _ability;
};

// What a robot may learn next. The offer stays the same until the player has chosen, also when he closes the window.
class SelectAbilityWindow final : public FarmWindow {
 public:
  std::string RobotName;

  engine::Handle<RobotAvatar> Avatar;
  std::vector<engine::Handle<SelectAbilityView>> AbilityViews;
  void Select(const std::shared_ptr<BaseAbilityState>& ability);
  void Describe(engine::Fields& f) override { FIELDS(f, Avatar, AbilityViews) }

 protected:
  void WhenOpened() override;
};

}  // namespace Verdalis
