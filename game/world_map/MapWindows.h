#pragma once

#include "engine/controls/Image.h"
#include "game/ads/WatchAdButton.h"
#include "game/ui/windows/BaseWindow.h"
#include "game/world_map/MetaBuildManager.h"
#include "game/world_map/MetaManager.h"

namespace Verdalis {

struct MapScope;

class MapWindow : public BaseWindow {
 protected:
  MapScope& Map() const;
};

// Sells a piece of land.
class UnlockZoneWindow final : public MapWindow {
 public:
  GridCoords Zone;

  engine::Handle<engine::Label> DescriptionText, NotEnoughMoneyText, PriceText;
  engine::Handle<engine::Object> LandAndChestBlockRoot;
  engine::Handle<engine::Button> BuyZoneButton, BuySoftButton;
  void Describe(engine::Fields& f) override {
    FIELDS(f, DescriptionText, NotEnoughMoneyText, PriceText, LandAndChestBlockRoot, BuyZoneButton, BuySoftButton)
  }
  bool ComesBack() const override { return true; }

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  void Buy();
};

// What a value is now and what it will be. Not there when it stays as it is.
class MergeChangeElement final : public GameComponent {
 public:
  engine::Handle<engine::Label> OldText, NewText;
  void Describe(engine::Fields& f) override { FIELDS(f, OldText, NewText) }
  void Init(const std::string& before, const std::string& after);
};

// Makes one building of the next level out of the carried one and the one below it. A film lowers the price, which then
// stays low until the two have been merged.
class MergeWindow final : public MapWindow {
 public:
  engine::Handle<engine::Label> FieldTypeText, FieldLevelText, PriceText, NotEnoughMoneyText, AdText;
  engine::Handle<engine::Image> OldImage, FieldImage;
  engine::Handle<MergeChangeElement> Productivity, Period, MaxCurrency;
  engine::Handle<engine::Object> AvailableRoot, UnavailableRoot;
  engine::Handle<engine::Button> BuyFieldButton, BuySoftButton;
  engine::Handle<WatchAdButton> AdButton;
  void Describe(engine::Fields& f) override;
  bool ComesBack() const override;

 protected:
  void WhenOpened() override;
  void Refresh() override;

 private:
  void Buy();
  void OpenShop();
  void Merge(MergePriceState state);
  void OnAdClosed(bool isRewarded);
  void PutBack();

  MetaBuildManager::Building _target;
  std::string _type;
  int _level = 0;          // before the merge
  bool _isInShop = false;  // from here, to buy what is missing: the building stays in hand
};

// The player has a building that he never had before, for which there may be a reward. Until he has seen it and got
// that, it is shown at the next visit again.
class NewOpenedFieldWindow final : public BaseWindow {
 public:
  std::string FieldType;
  int FieldLevel = 0;

  engine::Handle<engine::Button> OkButton;
  engine::Handle<engine::Image> FieldImage;
  engine::Handle<engine::Label> NameText;
  void Describe(engine::Fields& f) override { FIELDS(f, OkButton, FieldImage, NameText) }

 protected:
  void WhenOpened() override;
};

}  // namespace Verdalis
