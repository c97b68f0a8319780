#pragma once

#include "engine/controls/PointerEvents.h"
#include "engine/controls/ScrollArea.h"
#include "game/shell/sprites/Catalogue.h"
#include "game/ui/View.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {

// Shows a part of the world map.
class MapView : public View {
 protected:
  MapScope& Map() const;
  void Refresh() override {}
};

class WorldMapView;

// One cell of the map: ground, a building that can be emptied with a tap and carried when it is held, or land that is
// still to be bought.
class MapCellView final : public MapView,
                          public engine::PointerDownHandler,
                          public engine::PointerUpHandler,
                          public engine::BeginDragHandler,
                          public engine::DragHandler,
                          public engine::EndDragHandler {
 public:
  GridCoords Cell;
  engine::Handle<WorldMapView> Board;

  engine::Handle<engine::SpriteRenderer> Tile, Building, Sign, Chest;
  engine::Handle<engine::Label> PriceText, MoneyText;
  engine::Handle<engine::Object> Money;
  void Describe(engine::Fields& f) override { FIELDS(f, Tile, Building, Sign, Chest, PriceText, MoneyText, Money) }

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 protected:
  void WhenUpdated() override;
  void Refresh() override;

 private:
  void Tap();
  bool _isPressed = false, _isCarried = false;
  double _pressedAt = 0;
};

// The whole map. Cells in front are drawn over those behind.
class WorldMapView final : public MapView {
 public:
  engine::Handle<engine::Object> Cells;
  engine::Handle<engine::ScrollArea> Area;
  engine::Handle<engine::SpriteRenderer> Carried;
  TemplatePtr CellPrefab;
  void Describe(engine::Fields& f) override { FIELDS(f, Cells, Area, Carried, CellPrefab) }

  void Drop(GridCoords from, engine::Vector2 point);

 protected:
  void WhenFirstFrame() override;
  void WhenUpdated() override;

 private:
  void TakeLevelRewards();
};

// Buildings of one kind that wait to be placed. A tap puts one on free ground.
class StoredBuildingView final : public MapView {
 public:
  std::string Type;
  int Level = 0;
  engine::Handle<engine::Button> Button;
  engine::Handle<engine::Image> Picture;
  engine::Handle<engine::Label> AmountText;
  void Describe(engine::Fields& f) override { FIELDS(f, Button, Picture, AmountText) }

 protected:
  void WhenCreated() override;

 private:
  void Place();
};

// What lies around the map: money, stored buildings, the way back to the farm.
class MapHud final : public MapView {
 public:
  engine::Handle<BalanceUpdateAnimation> HardText, MetaText;
  engine::Handle<engine::Button> StartLevelButton, ShopButton, SettingsButton;
  engine::Handle<engine::Label> StartLevelText;
  std::vector<engine::Handle<StoredBuildingView>> StoredBuildings;
  void Describe(engine::Fields& f) override {
    FIELDS(f, HardText, MetaText, StartLevelButton, ShopButton, SettingsButton, StartLevelText, StoredBuildings)
  }

 protected:
  void WhenCreated() override;
  void Refresh() override;

 private:
  void StartLevel();
  void OpenShop();
  void OpenSettings();
};

}  // namespace Verdalis
