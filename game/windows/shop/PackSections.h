// Sections that the shop's window could have: coins, and chests.
#pragma once

#include "game/ui/View.h"
#include "game/ui/windows/BaseWindow.h"
#include "game/windows/shop/Bundles.h"
#include "game/windows/shop/ShopCard.h"

namespace Verdalis {

// What the farm would earn in some hours, the shortest time first.
class ShopSoftPackViewsController final : public View {
 public:
  std::vector<engine::Handle<ShopCard>> SoftPackViews;
  void Describe(engine::Fields& f) override { FIELDS(f, SoftPackViews) }
  void Start(SceneScope& scope) { _scope = &scope; }

 protected:
  void Refresh() override;

 private:
  SceneScope* _scope = nullptr;  // which outlives the window
};

class ShopChestViewsController final : public View {
 public:
  std::vector<engine::Handle<ShopCard>> ChestViews;
  void Describe(engine::Fields& f) override { FIELDS(f, ChestViews) }
  void Start(SceneScope& scope) { _scope = &scope; }

 protected:
  void Refresh() override;

 private:
  SceneScope* _scope = nullptr;
};

// What a kind of chest holds.
class ShopChestWindow final : public BaseWindow {
 public:
  std::string ChestType;
  ShopChestInfo Chest;

  engine::Handle<engine::Label> ChestTypeText, ChestPriceText;
  engine::Handle<engine::Image> ChestTypeIcon;
  engine::Handle<engine::Button> BuyChestButton;
  engine::Handle<Verdalis::RewardViewsContainer> RewardViewsContainer;
  void Describe(engine::Fields& f) override {
    FIELDS(f, ChestTypeText, ChestPriceText, ChestTypeIcon, BuyChestButton, RewardViewsContainer)
  }

 protected:
  void WhenOpened() override;
};

}  // namespace Verdalis
