#pragma once

#include "engine/controls/Image.h"
#include "game/ui/windows/BaseWindow.h"
#include "game/values/Places.h"

namespace Verdalis {

// Sells a piece of land.
class UnlockZoneWindow final : public BaseWindow {
 public:
  GridCoords Zone;

  engine::Handle<engine::Label> DescriptionText, PriceText, NotEnoughText;
  engine::Handle<engine::Object> Chest;
  engine::Handle<engine::Button> BuyZoneButton;
  void Describe(engine::Fields& f) override {
    FIELDS(f, DescriptionText, PriceText, NotEnoughText, Chest, BuyZoneButton)
  }

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  void Buy();
};

// Makes one building of the next level out of two.
class MergeWindow final : public BaseWindow {
 public:
  std::string TargetId, OtherId;

  engine::Handle<engine::Label> NameText, PriceText, NotEnoughText;
  engine::Handle<engine::Image> OldPicture, NewPicture;
  engine::Handle<engine::Button> BuyFieldButton;
  void Describe(engine::Fields& f) override {
    FIELDS(f, NameText, PriceText, NotEnoughText, OldPicture, NewPicture, BuyFieldButton)
  }

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  void Merge();
  SoftCurrency _price;
};

}  // namespace Verdalis
