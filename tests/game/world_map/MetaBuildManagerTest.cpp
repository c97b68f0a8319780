#include "game/world_map/MetaBuildManager.h"
#include "game/world_map/MetaInfoProvider.h"
#include "game/world_map/MetaManager.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

// A valley with four open cells in a square, and with barns that are two columns wide.
struct MetaBuildManagerTest : FarmTest {
  MetaController& Meta = Player<MetaController>();
  MetaInfoProvider Facts{Player<FarmController>(), Meta, Player<BalanceController>(), Progress()};
  std::unique_ptr<MetaManager> Map;
  std::unique_ptr<MetaBuildManager> Builder;

  MetaBuildManagerTest() {
    for (const auto& [type, size] : {std::pair("barn", GridCoords{2, 1}), std::pair("hut", GridCoords{1, 1})}) {
      MetaObjectInfo& info = MapRules.ObjectInfos.emplace_back();
      info.Type = type;
      info.Size = size;
      for (int productivity : {1, 2}) {
        ObjectLevelInfo& level = info.LevelInfos.emplace_back();
        level.Productivity = productivity;
        level.ProductionPeriod = Sec(10);
      }
    }
    for (GridCoords cell : {GridCoords{2, 0}, GridCoords{2, 1}}) {
      Meta.OpenZone(cell);
      Meta.SetZoneRewardCollected(cell);
    }
  }
  const std::string& Place(const char* type, GridCoords cell, bool isFlipped = false) {
    const auto building = std::make_shared<MetaPlacedObjectState>();
    building->Type = type;
    building->Id = engine::Format("{0} {1}", type, Meta.PlacedObjectStates().size());
    Meta.TryPlacePurchasable(building, cell, isFlipped);
    return building->Id;
  }
  void Visit() {
    Builder.reset();
    Map = std::make_unique<MetaManager>(GameState::Instance(), Facts, *Info);
    Builder = std::make_unique<MetaBuildManager>(GameState::Instance(), *Map);
  }
  bool TryMove(const std::string& id, GridCoords cell) {
    Builder->TrySelect(id);
    Builder->TryPlaceSelectedObject(IsoGrid::GridToCart(cell));
    return Builder->TryFinishPlacing(true);
  }
};

TEST_F(MetaBuildManagerTest, ALargeBuildingNeedsAllOfItsCells) {
  const std::string barn = Place("barn", {1, 1}), hut = Place("hut", {1, 0});
  Visit();
  EXPECT_EQ(Builder->BuildingAt({2, 1})->Id, barn);
  EXPECT_FALSE(TryMove(hut, {2, 1}));
  EXPECT_FALSE(TryMove(barn, {2, 1}));  // half of it in the wilderness
  EXPECT_FALSE(TryMove(barn, {0, 0}));  // half of it on the hut
  EXPECT_TRUE(TryMove(hut, {0, 0}));
  EXPECT_TRUE(TryMove(barn, {1, 0}));
  EXPECT_EQ(Builder->BuildingAt({2, 0})->Id, barn);
  EXPECT_FALSE(Builder->BuildingAt({2, 1}));
}

TEST_F(MetaBuildManagerTest, AMirroredOneCoversRowsInsteadOfColumns) {
  const std::string barn = Place("barn", {1, 0}, true);
  Visit();
  EXPECT_TRUE(Builder->BuildingAt({1, 1}));
  EXPECT_FALSE(Builder->BuildingAt({2, 0}));
  EXPECT_TRUE(TryMove(barn, {2, 0}));
}

TEST_F(MetaBuildManagerTest, WhatOverlapsIsPutAwayAndWhatIsAlikeIsMerged) {
  const std::string first = Place("barn", {1, 0}), second = Place("barn", {2, 0}), third = Place("barn", {1, 1});
  Visit();
  EXPECT_FALSE(Meta.ContainsPlacedObject(second));
  EXPECT_EQ(Meta.GetStoredObjectAmount("barn", 0), 1);
  EXPECT_FALSE(TryMove(third, {0, 0}));  // touches the other one with its far end
  EXPECT_EQ(Builder->CurMode(), BuildMode::Merging);
  EXPECT_EQ(Builder->PlaceableOverlapped()->Id, first);
}

TEST_F(MetaBuildManagerTest, ALongBuildingIsBehindWhatStandsAlongItsNearSides) {
  const GridArea barn{{1, 0}, {3, 0}};
  for (GridCoords near : {GridCoords{0, 0}, GridCoords{1, -1}, GridCoords{3, -1}}) EXPECT_TRUE(barn.IsBehind(near));
  for (GridCoords other : {GridCoords{2, 0}, GridCoords{0, 1}, GridCoords{4, -1}, GridCoords{3, 1}})
    EXPECT_FALSE(barn.IsBehind(other));
}

TEST_F(MetaBuildManagerTest, OnlyAsManyBuildingsEarnAsThereIsLand) {
  for (int i = 0; i < 9; ++i) Meta.StoreObject("hut", i % 2, 1);
  EXPECT_EQ(Facts.GetTimeWarpMoney(Sec(25)), SoftCurrency(4 * 5 + 2));  // 5 pieces of land: 4 of the better ones
}

}  // namespace
}  // namespace Verdalis
