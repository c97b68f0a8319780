#pragma once

#include "engine/controls/Image.h"
#include "engine/controls/Performers.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// A robot with what it can do. It gets better for tokens, and on some levels the player chooses a new ability for it.
class RobotInfoWindow final : public BaseWindow {
 public:
  std::string RobotName;

  engine::Handle<engine::FigureGraphic> Robot;
  engine::Handle<engine::Label> NameText, LevelText, IncomeText, SpeedText, PriceText, HintText;
  engine::Handle<engine::Button> UpgradeButton;
  std::vector<engine::Handle<engine::Image>> Abilities;
  std::vector<engine::Handle<engine::Button>> Choices;  // each with "Icon" and "Title"
  engine::Handle<engine::Object> ChoiceRoot;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  void Upgrade();
  template <size_t Index>
  void Choose() {
    ChooseAbility(Index);
  }
  void ChooseAbility(size_t index);
};

}  // namespace Verdalis
