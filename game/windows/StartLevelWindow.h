#pragma once

#include "game/ui/windows/BaseWindow.h"
#include "game/windows/BoosterView.h"

namespace Verdalis {

// Before a level: how far it is to the next big chest, and which boosters the player takes along.
class StartLevelWindow final : public BaseWindow {
 public:
  // On the map: goes to the level. On the farm the player is there already, and the boosters start however it closes.
  std::function<void()> GoToLevel;

  engine::Handle<engine::Label> WindowTitle, DescText;
  engine::Handle<engine::Button> StartLevelButton;
  engine::Handle<engine::Object> SmallChest, BigChest;
  std::vector<engine::Handle<engine::Object>> ProgressCells;  // each with the pictures "Completed" and "Active"
  std::vector<engine::Handle<BoosterView>> BoosterViews;

  void Describe(engine::Fields& f) override;
  bool ComesBack() const override { return true; }

 protected:
  void WhenOpened() override;

 private:
  void Go();
  void TryStartBoosters();
  void TryGetMigrationReward();
};

}  // namespace Verdalis
