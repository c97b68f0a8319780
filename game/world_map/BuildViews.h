// What helps the player while he carries a building.
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

// A glow on each cell of an area. Its own object stands on the nearest one.
class GridAreaView final : public GameComponent {
 public:
  std::shared_ptr<engine::Template> CellPrefab;
  void Describe(engine::Fields& f) override { FIELDS(f, CellPrefab) }

  void Show(const std::optional<GridArea>& area, engine::Color color, int order);

 private:
  std::vector<engine::Handle<engine::SpriteRenderer>> _cells;
};

// Marks where the building would stand, and where it was picked up.
class SelectedAreaView final : public MapView {
 public:
  engine::Color StartColor, NormalColor, NotAllowedColor;
  engine::Handle<GridAreaView> TargetArea, StartArea;
  void Describe(engine::Fields& f) override {
    FIELDS(f, StartColor, NormalColor, NotAllowedColor, TargetArea, StartArea)
  }

 protected:
  void Refresh() override;
};

// Over two buildings that can be merged: what it brings and what it costs.
class MergePopup final : public MapView {
 public:
  engine::Vector2 Offset;
  engine::Handle<engine::Object> Popup;
  engine::Handle<engine::Label> IncomeBoostText, PeriodBoostText, MergePrice;
  void Describe(engine::Fields& f) override { FIELDS(f, Offset, Popup, IncomeBoostText, PeriodBoostText, MergePrice) }

 protected:
  void Refresh() override;
};

// What a building on the map is and what it earns, until the next touch.
class BuildingNote final : public MapView {
 public:
  float Above = 0, Below = 0;  // the building: wherever there is more room on the screen
  engine::Handle<engine::Layout> Popup;
  engine::Handle<engine::Label> NameText, LevelText, ValueText;
  void Describe(engine::Fields& f) override { FIELDS(f, Above, Below, Popup, NameText, LevelText, ValueText) }

  void Show(const MetaPlacedObjectState& building);

 protected:
  void WhenFirstFrame() override;

 private:
  void Hide() { Popup->Owner().SetActive(false); }
};

// Stored buildings of one kind. They are dragged onto the map.
class MetaObjectCardView final : public MapView,
                                 public engine::BeginDragHandler,
                                 public engine::DragHandler,
                                 public engine::EndDragHandler,
                                 public engine::ClickHandler {
 public:
  engine::Handle<engine::Label> ObjectLevel, Amount;
  engine::Handle<engine::Object> CounterBase, AdditionalBack;  // of a pile
  engine::Handle<engine::Image> FieldImage;
  void Describe(engine::Fields& f) override { FIELDS(f, ObjectLevel, Amount, CounterBase, AdditionalBack, FieldImage) }

  void Show(const MetaStoredObjectState& stored);

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnClick(engine::PointerEvent& event) override;

 private:
  std::string _objectType;
  int _objectLevel = 0;
  engine::Tween _jump;
};

// The buildings that wait to be placed.
class StorageUI final : public MapView {
 public:
  std::shared_ptr<engine::Template> CardPrefab;
  engine::Handle<engine::Layout> Panel, Content;  // the panel is no longer than its cards need
  engine::Handle<engine::Button> DropHint;        // puts the carried building away
  engine::Handle<engine::Object> Invitation;      // to drag one onto the map
  engine::Handle<engine::Object> EmptyHint;
  engine::Handle<engine::Object> MergePlace;  // for tutorials: a building that is like one of the cards
  void Describe(engine::Fields& f) override {
    FIELDS(f, CardPrefab, Panel, Content, DropHint, Invitation, EmptyHint, MergePlace)
  }

  // Whether what is carried comes here when it is let go at this point: one from the map into the hint, which covers
  // all of the storage, a stored one back to its card.
  bool Takes(engine::Vector2 point) const;

 protected:
  void WhenFirstFrame() override;
  void Refresh() override;

 private:
  void TellOfObjects();
  std::vector<engine::Handle<MetaObjectCardView>> _cards;
};

}  // namespace Verdalis
