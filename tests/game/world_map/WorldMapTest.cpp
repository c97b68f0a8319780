#include "engine/frames/Frames.h"
#include "game/events/MetaEvents.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/MetaStarter.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/windows/StartLevelWindow.h"
#include "game/windows/shop/ShopWindow.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MapHud.h"
#include "game/world_map/MapScope.h"
#include "game/world_map/MapWindows.h"
#include "game/world_map/MetaChampionRobotsProgress.h"
#include "game/world_map/MetaFieldView.h"
#include "game/world_map/WorldMapView.h"
#include "game/world_map/ZoneView.h"
#include "tests/game/world_map/MapDriver.h"
#include "tests/game/world_map/Town.h"

namespace Verdalis {
namespace {

// A player who comes to the map after three levels.
struct WorldMapTest : testing::Test {
  MapDriver play;

  MapScope& Scope() { return play.Scope(); }
  MetaManager& Map() { return Scope().MetaManager; }
  MetaBuildManager& Builder() { return Scope().MetaBuildManager; }
  static MetaController& Meta() { return Player<MetaController>(); }
  static SoftCurrency Tokens() { return Player<BalanceController>().MetaBalanceController.MetaSoft(); }
  static int InStorage(int level = 0) { return Meta().GetStoredObjectAmount("bakery", level); }
  template <class T>
  static T* Window() {
    return VerdalisContext::Instance().WindowManager.Current<T>();
  }
  // Most quests of this group are about tokens.
  MetaQuestIndex QuestOfTokens() {
    const auto active = Scope().MetaQuestManager.GetActiveQuestsIndexes();
    return *std::ranges::find(active, 2, &MetaQuestIndex::GroupIndex);
  }
  MetaQuestIndex CompleteQuestOfTokens() {
    MetaQuestState& quest = *Meta().GetQuestState(QuestOfTokens());
    quest.Progress = quest.Target;
    quest.BalanceProgress = quest.BalanceTarget;
    return quest.QuestIndex;
  }
  float Period(GridCoords cell) { return Map().GetMetaField(play.BuildingAt(cell)->Id)->Period().Sec(); }

  const SoftCurrency Earned = Tokens();
  const int Bakeries = InStorage();
};

TEST_F(WorldMapTest, LevelsBringTokensAndBuildingsOnce) {
  RewardInfo all;
  for (int level = 0; level < 3; ++level)
    RewardInfo::Accumulate(all, *Player<FarmController>().GetMetaRewardInfo({0, level}));
  int buildings = 0, stored = 0;
  for (const auto& each : all.MetaBuildings) buildings += each.Amount;
  for (const auto& each : Meta().StoredObjectStates()) stored += each.Amount;
  EXPECT_EQ(Earned, all.MetaSoft);
  EXPECT_EQ(stored, buildings);
  play.Visit();
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
  EXPECT_EQ(Tokens(), Earned);
}

TEST_F(WorldMapTest, WhoHearsOfNewBuildingsCountsThemOnce) {
  struct Listener : engine::Living {
    std::function<int()> Count;
    int Most = 0;
    void On() { Most = std::max(Most, Count()); }
  } listener;
  listener.Count = [this] { return Scope().MetaInfoProvider.CountPossibleMerges("", 0, false); };
  VQ::Hear<Events::Meta::StoredMetaObjectsCountChanged>(&listener, &Listener::On);
  Player<GameplayController>().SetCurLevelId({1, 1});
  play.Visit();  // they come for the levels before
  EXPECT_GT(listener.Most, 0);
  EXPECT_EQ(listener.Most, listener.Count());
}

TEST_F(WorldMapTest, TheNextQuestCountsNothingOfWhatTheLastOnePaid) {
  play.DragFromStorage({0, 0});
  int begun = 0;
  for (int ended = 0; ended < 5; ++ended) {
    Meta().SetCurRewardIndex(0);  // tokens
    ASSERT_TRUE(Scope().MetaQuestManager.TryEndQuest(CompleteQuestOfTokens()));
    play.Run(1);
    play.CloseReward();
    if (Meta().GetQuestInfo(QuestOfTokens())->QuestType != QuestType::CollectMetaSoft) continue;
    ++begun;
    EXPECT_EQ(Meta().GetQuestState(QuestOfTokens())->BalanceProgress, SoftCurrency());
  }
  EXPECT_GT(begun, 0);
}

TEST_F(WorldMapTest, ABuildingIsDraggedFromItsCardToAFreePlaceOnly) {
  play.DragFromStorage({0, 0});
  ASSERT_TRUE(play.BuildingAt({0, 0}));
  EXPECT_EQ(InStorage(), Bakeries - 1);
  play.DragFromStorage({1, 2});  // overgrown
  play.DragFromStorage({0, 1});  // where the bus stops
  EXPECT_EQ(Meta().PlacedObjectStates().size(), 1);
  EXPECT_EQ(InStorage(), Bakeries - 1);
  EXPECT_FALSE(Builder().IsPlacing());
}

TEST_F(WorldMapTest, WhoAimsWithTheFingerIsRightThoughTheBuildingHangsAboveIt) {
  const engine::Vector2 finger = IsoGrid::GridToCart({1, 1}) + engine::Vector2{0, 60},
                        building{finger.X, finger.Y + 100};
  EXPECT_FALSE(play.Scope().MetaManager.IsOpenGround(IsoGrid::CartToGrid(building)));
  Spot card("Content/StoredCard");
  play.Press(card);
  for (float up = 40; up <= 280; up += 40) play.Move({card.World.X, card.World.Y + up});
  play.Move(finger);
  play.Release();
  EXPECT_TRUE(play.BuildingAt({1, 1}));
}

TEST_F(WorldMapTest, ALongPressPicksABuildingUpAndADropPutsItDown) {
  play.DragFromStorage({0, 0});
  play.Press(IsoGrid::GridToCart({0, 0}));
  play.Run(0.15F);
  EXPECT_FALSE(Builder().IsPlacing());
  play.Run(0.15F);
  EXPECT_EQ(Builder().CurMode(), BuildMode::PlacingSelected);
  const engine::Vector2 finger = IsoGrid::GridToCart({1, 1});
  play.Move(finger);
  EXPECT_LT((play.Find("Valley/MapBuilding").Position().Flat() - finger).Length(), 1);  // in the same frame
  EXPECT_TRUE(play.BuildingAt({0, 0}));                                                 // until it is put down
  play.Release();
  EXPECT_TRUE(play.BuildingAt({1, 1}));
  EXPECT_FALSE(play.BuildingAt({0, 0}));

  play.Carry({1, 1}, IsoGrid::GridToCart({3, 2}));  // overgrown
  EXPECT_TRUE(play.BuildingAt({1, 1}));
}

TEST_F(WorldMapTest, TheMapComesAlongWhenABuildingIsHeldAtTheEdgeOfTheScreen) {
  play.DragFromStorage({0, 0});
  const auto camera = [this] { return play.Find("Camera").Position().Flat(); };
  const engine::Vector2 before = camera(), edge{750, 0};
  play.Press(IsoGrid::GridToCart({0, 0}));
  play.Run(0.3F);
  EXPECT_EQ(camera(), before);
  play.Move(before + edge);
  play.Run(0.5F);
  EXPECT_GT(camera().X, before.X + 200);
  EXPECT_LT((play.Find("Valley/MapBuilding").Position().Flat() - camera() - edge).Length(), 1);
  play.Release();

  // Whoever holds it still there may only have tapped it.
  play.Find("Camera").SetPosition(IsoGrid::GridToCart({0, 0}) - edge);
  play.Run(1);
  const engine::Vector2 place = camera();
  play.Press(IsoGrid::GridToCart({0, 0}));
  play.Run(0.6F);
  EXPECT_TRUE(Builder().IsPlacing());
  EXPECT_EQ(camera(), place);
  play.Release();
}

TEST_F(WorldMapTest, ATouchOverALowRoofIsForTheBuildingBehind) {
  play.DragFromStorage({0, 0});
  play.DragFromStorage({1, 1});
  play.Run(Period({0, 0}) + 10);
  const SoftCurrency front = play.BuildingAt({0, 0})->Storage;
  play.Tap(IsoGrid::GridToCart({1, 1}));
  EXPECT_TRUE(play.BuildingAt({1, 1})->Storage.IsZero());
  EXPECT_EQ(play.BuildingAt({0, 0})->Storage, front);
}

// All 27 are full, and every sign stands before a neighbour.
TEST_F(WorldMapTest, InAFullTownASignIsForItsOwnBuilding) {
  BuildTown(24, 27);
  const auto buildings = Meta().PlacedObjectStates();
  for (const auto& each : buildings) {
    for (const auto& other : buildings) other->Storage = 1000;
    play.Find("Camera").SetPosition(IsoGrid::GridToCart(each->Coords));
    play.Run(0.1F);
    play.Tap(*play.Find<WorldMapView>("Valley").Find(each)->CashMainIconRoot);
    for (const auto& other : buildings) EXPECT_EQ(other->Storage.IsZero(), other == each) << each->Id;
  }
}

TEST_F(WorldMapTest, ATouchIsForTheBuildingThatIsSeenThere) {
  BuildTown(24, 0);
  Meta().StoreObject("florist", 5, 1);
  Meta().StoreObject("bakery", 5, 1);
  const auto build = [&](const char* type, GridCoords cell) {
    Builder().TryPlaceStorageItem(type, 5, IsoGrid::GridToCart(cell));
    Builder().TryFinishPlacing(true);
    return play.BuildingAt(cell);
  };
  const auto front = build("florist", {1, 0}), behind = build("bakery", {2, 1});
  const struct {
    engine::Vector2 FromFront;
    bool IsFront;
  } cases[] = {{{155, 590}, true}, {{-60, 520}, false}, {{0, 150}, true}};  // its tall flower, beside it, its wall
  for (const auto& each : cases) {
    play.Step();
    front->Storage = behind->Storage = 1000;
    play.Tap(IsoGrid::GridToCart(front->Coords) + each.FromFront);
    EXPECT_EQ(front->Storage.IsZero(), each.IsFront) << engine::Print(each.FromFront);
    EXPECT_EQ(behind->Storage.IsZero(), !each.IsFront) << engine::Print(each.FromFront);
  }
}

TEST_F(WorldMapTest, AChestOnNewLandIsOpenedAlsoBehindATallBuilding) {
  const GridCoords zone{2, 1};
  Meta().StoreObject("mill", 5, 1);
  Builder().TryPlaceStorageItem("mill", 5, IsoGrid::GridToCart({1, 0}));
  ASSERT_TRUE(Builder().TryFinishPlacing(true));
  Meta().OpenZone(zone);
  play.Run(0.1F);
  play.Tap(IsoGrid::GridToCart(zone) + engine::Vector2{0, 60});
  play.Run(3);
  EXPECT_TRUE(Map().IsOpenGround(zone));
}

TEST_F(WorldMapTest, TheChestOfLandThatIsForSaleStandsBehindTheHouseBeforeIt) {
  const GridCoords zone{2, 0}, front{1, 0};
  ASSERT_TRUE(Scope().MetaInfoProvider.IsZoneWithReward(zone));
  Meta().StoreObject("dairy", 5, 1);
  Builder().TryPlaceStorageItem("dairy", 5, IsoGrid::GridToCart(front));
  ASSERT_TRUE(Builder().TryFinishPlacing(true));
  play.Step();
  play.BuildingAt(front)->Storage = 1000;
  play.Tap(play.Find("Zone 2 0/OldChestRoot"));
  EXPECT_TRUE(play.BuildingAt(front)->Storage.IsZero());
}

TEST_F(WorldMapTest, WhoStrollsByIsSeenBeforeTheLandThatHePasses) {
  std::vector<const engine::Drawable*> passed;
  for (const ZoneState& each : Meta().ZoneStates()) {
    if (each.CurStatus == ZoneStatus::Closed) Meta().OpenZone(each.ZoneCoords);
    const std::string zone = engine::Format("Zone {0} {1}/", each.ZoneCoords.X, each.ZoneCoords.Y);
    passed.push_back(&play.Find<engine::SpriteRenderer>(zone + "RewardChest"));
    passed.push_back(&play.Find<engine::SpriteRenderer>(zone + "PriceSign"));
  }
  const auto place = [](const engine::Drawable& each) { return std::pair(each.Key(), each.Owner().Order()); };
  const auto& gardener = play.Find<engine::FigureRenderer>("Gardener");
  EXPECT_LT(place(gardener), place(play.Find<engine::SpriteRenderer>("Grove 12")));  // whose tops he passes first
  for (int way = 0; way < 30; ++way) {                                               // there and back
    play.Run(3);
    for (const auto* each : passed) ASSERT_GT(place(gardener), place(*each)) << each->Owner().Path() << way;
  }
}

TEST_F(WorldMapTest, WhileABuildingIsCarriedOnlyItsLikeHaveASign) {
  BuildTown(24, 27);
  const auto buildings = Meta().PlacedObjectStates();
  for (const auto& each : buildings) each->Storage = 1000;
  const auto& carried = buildings[3];
  buildings[20]->Type = carried->Type;
  buildings[20]->Level = carried->Level;
  play.Run(0.1F);
  Builder().TrySelect(carried->Id);
  play.Run(0.1F);
  for (const auto& each : buildings) {
    const MetaFieldView& view = *play.Find<WorldMapView>("Valley").Find(each);
    EXPECT_EQ(view.MatchSign->IsActive(), each == buildings[20]) << each->Id;
    EXPECT_FALSE(view.CashMainIconRoot->IsActive());
  }
}

TEST_F(WorldMapTest, ASecondFingerPutsABuildingBack) {
  play.DragFromStorage({0, 0});
  play.Press(IsoGrid::GridToCart({0, 0}));
  play.Run(0.3F);
  play.Move(IsoGrid::GridToCart({1, 0}));
  engine::Input::Press({100, 500}, 7);
  play.Step();
  EXPECT_FALSE(Builder().IsPlacing());
  engine::Input::Release(7);
  play.Release();
  EXPECT_TRUE(play.BuildingAt({0, 0}));
}

TEST_F(WorldMapTest, ABuildingIsPutAwayWithItsMoney) {
  play.DragFromStorage({0, 0});
  play.Run(Period({0, 0}) + 10);
  const SoftCurrency before = Tokens();
  play.Carry({0, 0}, play.Find("Storage").Position().Flat());
  EXPECT_FALSE(play.BuildingAt({0, 0}));
  EXPECT_EQ(InStorage(), Bakeries);
  EXPECT_EQ(Tokens(), before + 1);

  play.DragFromStorage({0, 0});
  play.Press(IsoGrid::GridToCart({0, 0}));
  play.Run(1.1F);
  play.Release();
  play.Run(0.5F);
  play.Press("StartLevelButton");
  play.Run(0.3F);
  EXPECT_EQ(Builder().SelectedPosition(), IsoGrid::GridToCart({0, 0}));  // the finger isn't for it
  play.Move(IsoGrid::GridToCart({1, 1}));
  play.Release();
  play.Run(0.5F);
  play.Tap("Storage/DropHint");
  EXPECT_FALSE(play.BuildingAt({0, 0}));
  EXPECT_EQ(InStorage(), Bakeries);
}

TEST_F(WorldMapTest, ATapOnTheMergeSignMerges) {
  play.DragFromStorage({0, 0});
  play.DragFromStorage({1, 0});
  play.Press(IsoGrid::GridToCart({0, 0}));
  play.Run(1.1F);
  play.Release();
  play.Run(0.5F);
  play.Press(*play.Find<WorldMapView>("Valley").Find(play.BuildingAt({1, 0}))->MatchSign);
  play.Run(0.3F);  // a slow one
  play.Release();
  play.Run(1);
  EXPECT_TRUE(Window<MergeWindow>());
}

// The storage is as wide as the screen, but only its cards take a building back.
TEST(WorldMapScreensTest, AMergeIsMadeWhereverItIsOffered) {
  for (const engine::Vector2 screen : {engine::Vector2{540, 960}, {720, 960}, {1600, 900}}) {
    SCOPED_TRACE(engine::Print(screen));
    MapDriver play(3, screen);
    play.DragFromStorage({0, 0});
    for (const bool isBeside : {true, false}) {
      const engine::Rect cards = engine::Layout::Of(&play.Find("Storage/Panel"))->WorldRect();
      const engine::Vector2 finger{cards.Max().X + (isBeside ? 100 : -30), cards.Center().Y};
      const engine::Vector2 twin = IsoGrid::GridToCart({0, 0}) - engine::Vector2{0, 100};
      play.Find("Camera").SetPosition(play.Find("Camera").Position().Flat() + twin - finger);
      play.Run(0.1F);
      Spot card("Content/StoredCard");
      play.Press(card);
      for (float up = 40; up <= 280; up += 40) play.Move({card.World.X, card.World.Y + up});
      play.Move(twin);
      EXPECT_EQ(play.Find("Merge/Popup").IsActive(), isBeside);
      play.Release();
      play.Run(1);
      auto* window = VerdalisContext::Instance().WindowManager.Current<MergeWindow>();
      EXPECT_EQ(window != nullptr, isBeside);
      if (window) window->Hide();
      play.Run(1);
    }
  }
}

TEST_F(WorldMapTest, TwoOfAKindAreMergedForAPrice) {
  play.DragFromStorage({0, 0});
  play.DragFromStorage({1, 0});
  play.Carry({0, 0}, IsoGrid::GridToCart({1, 0}));
  play.Run(1);
  ASSERT_TRUE(Window<MergeWindow>());
  Window<MergeWindow>()->Hide();
  play.Run(1);
  EXPECT_FALSE(Builder().IsPlacing());
  EXPECT_TRUE(play.BuildingAt({0, 0}));

  play.DragFromStorage({1, 0});  // from the storage it works as well
  play.Run(1);
  const SoftCurrency before = Tokens();
  struct Listener : engine::Living {
    std::vector<int> Levels;
    void On(const Events::Meta::MetaObjectPlaced& event) {
      if (event.Merged) Levels.push_back(event.Level);
    }
  } listener;
  VQ::Hear<Events::Meta::MetaObjectPlaced>(&listener, &Listener::On);
  play.Tap("BuyFieldButton");
  play.Run(1);
  EXPECT_EQ(Tokens(), before - 10);
  EXPECT_EQ(play.BuildingAt({1, 0})->Level, 1);
  EXPECT_EQ(InStorage(), Bakeries - 3);
  EXPECT_EQ(listener.Levels, std::vector{1});
  play.Run(0.5F);
  ASSERT_TRUE(Window<NewOpenedFieldWindow>());  // he has never had one before
}

TEST_F(WorldMapTest, AMergeThatIsRefusedLeavesBothBuildings) {
  play.DragFromStorage({0, 0});
  play.DragFromStorage({1, 0});
  play.Carry({0, 0}, IsoGrid::GridToCart({1, 0}));
  play.Run(1);
  ASSERT_TRUE(Window<MergeWindow>());
  Player<BalanceController>().MetaBalanceController.TrySubMetaSoft(Tokens(), "merge");
  play.Find<engine::Button>("BuyFieldButton").Click();
  play.Run(1);
  EXPECT_FALSE(Builder().IsPlacing());
  EXPECT_EQ(Meta().PlacedObjectStates().size(), 2);
  EXPECT_EQ(play.BuildingAt({1, 0})->Level, 0);
}

TEST_F(WorldMapTest, AMergeWaitsWhileThePlayerIsInTheShop) {
  play.DragFromStorage({0, 0});
  play.DragFromStorage({1, 0});
  play.Carry({0, 0}, IsoGrid::GridToCart({1, 0}));
  play.Run(1);
  Player<BalanceController>().MetaBalanceController.TrySubMetaSoft(Tokens(), "merge");
  play.Step();
  play.Tap("BuySoftButton");
  play.Run(1);
  ASSERT_TRUE(Window<ShopWindow>());
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(50);
  play.PressBack();
  play.Run(1);
  ASSERT_TRUE(Window<MergeWindow>());
  EXPECT_TRUE(play.Find("BuyFieldButton").IsActive());

  Window<MergeWindow>()->BuySoftButton->Click();
  play.Run(1);
  play.Visit();  // from within the shop
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasAnyActiveWindows());
  EXPECT_EQ(Meta().PlacedObjectStates().size(), 2);
}

TEST_F(WorldMapTest, AFilmLowersThePriceUntilTheMerge) {
  Meta().StoreObject("bakery", 2, 2);
  for (int i = 0; i < 2; ++i) {
    Builder().TryPlaceStorageItem("bakery", 2, IsoGrid::GridToCart({0, 0}));
    Builder().TryFinishPlacing(true);
  }
  ASSERT_EQ(Builder().CurMode(), BuildMode::Merging);
  Meta().StoreMetaDiscountState("bakery", 2);
  play.Step();
  EXPECT_EQ(play.Find<engine::Label>("Merge/Popup/Price/Text").Text(), "45");
  Scope().WindowsHelper.ShowMergeWindow();
  play.Run(1);
  const SoftCurrency before = Tokens();
  play.Tap("BuyFieldButton");
  play.Run(1);
  EXPECT_EQ(Tokens(), before - 45);
  EXPECT_FALSE(Meta().GetMetaDiscountState("bakery", 2));
}

TEST_F(WorldMapTest, WhatHasNoPictureStaysInTheStorage) {
  Meta().StoreObject("castle", 0, 1);
  Builder().TryPlaceStorageItem("castle", 0, {});
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("No picture of meta object 'castle'")));
  EXPECT_FALSE(Builder().IsPlacing());
  EXPECT_EQ(Meta().GetStoredObjectAmount("castle", 0), 1);
}

TEST_F(WorldMapTest, BuildingsEarnWhileThePlayerIsAwayAndAreEmptiedWithATap) {
  play.DragFromStorage({0, 0});
  const float period = Period({0, 0});
  engine::Clock::Advance(20 * period);
  play.Visit();
  const SoftCurrency stored = play.BuildingAt({0, 0})->Storage, before = Tokens();
  EXPECT_GE(stored, 19);
  EXPECT_LE(stored, 21);
  play.Tap(IsoGrid::GridToCart({0, 0}));
  EXPECT_EQ(Tokens(), before + stored);
  engine::Clock::Advance(20 * period);
  play.Visit();
  EXPECT_LE(play.BuildingAt({0, 0})->Storage, 21);  // no period is paid twice
  for (int pause = 0; pause < 3; ++pause) {
    engine::Frames::SetPaused(true);
    engine::Clock::Advance(2 * period);
    engine::Frames::SetPaused(false);
    play.Step();
  }
  EXPECT_LE(play.BuildingAt({0, 0})->Storage, 27);
}

TEST_F(WorldMapTest, ASlowFingerTapsTooAndLeavesTheBuildingWhereItIs) {
  play.DragFromStorage({0, 0});
  for (const auto& [seconds, to] : {std::pair(0.25F, GridCoords{0, 0}), {0.8F, {0, 0}}, {0.8F, {1, 1}}}) {
    SCOPED_TRACE(seconds);
    engine::Clock::Advance(20 * Period({0, 0}));
    play.Visit();
    const SoftCurrency stored = play.BuildingAt({0, 0})->Storage, before = Tokens();
    for (const bool isFull : {true, false}) {
      if (!isFull && to != GridCoords{0, 0}) break;
      play.Press(IsoGrid::GridToCart({0, 0}));
      play.Run(seconds);
      if (to != GridCoords{0, 0}) play.Move(IsoGrid::GridToCart(to));
      play.Release();
      EXPECT_EQ(Tokens(), before + stored);
      EXPECT_FALSE(Builder().IsPlacing());
      EXPECT_TRUE(play.BuildingAt(to));
      EXPECT_EQ(play.Find("Note/Popup").IsActive(), !isFull);
    }
  }
}

TEST_F(WorldMapTest, ABuildingGoesOnWhereItWasWhenThePlayerLeft) {
  play.DragFromStorage({0, 0});
  const auto& building = *play.BuildingAt({0, 0});
  const float most = 0.7F * Period({0, 0});
  engine::Clock::Advance(most);
  play.Visit();
  EXPECT_TRUE(building.Storage.IsZero());
  EXPECT_GE(building.PassedPeriodTime.Sec(), most);
  engine::Clock::Advance(most);
  play.Visit();
  EXPECT_EQ(building.Storage, SoftCurrency(1));
}

TEST_F(WorldMapTest, ABuildingWithNothingToCollectSaysWhatItIsUntilTheNextTouch) {
  play.DragFromStorage({0, 0});
  play.Tap(IsoGrid::GridToCart({0, 0}));
  EXPECT_TRUE(play.Find("Note/Popup").IsActive());
  EXPECT_EQ(play.Find<engine::Label>("Note/Popup/Name").Text(), "Bread hut");
  play.Tap(IsoGrid::GridToCart({1, 1}));
  EXPECT_FALSE(play.Find("Note/Popup").IsActive());
}

TEST_F(WorldMapTest, ABuildingSaysWhatItIsToOneThatItDoesntMergeWith) {
  play.DragFromStorage({0, 0});
  play.BuildingAt({0, 0})->Level = 1;
  play.DragFromStorage({0, 0});
  EXPECT_EQ(InStorage(), Bakeries - 1);
  EXPECT_TRUE(play.Find("Note/Popup").IsActive());
  EXPECT_EQ(play.Find<engine::Label>("Note/Popup/Level").Text(), "Level 2");
}

TEST_F(WorldMapTest, TwoOfTheHighestLevelSayWhyTheyDontMerge) {
  Meta().StoreObject("mill", 5, 2);
  for (const GridCoords cell : {GridCoords{0, 0}, {1, 1}}) {
    Builder().TryPlaceStorageItem("mill", 5, IsoGrid::GridToCart(cell));
    ASSERT_TRUE(Builder().TryFinishPlacing(true));
  }
  play.Step();
  play.Carry({0, 0}, IsoGrid::GridToCart({1, 1}));
  EXPECT_TRUE(play.Find("Note/Popup").IsActive());
  EXPECT_EQ(play.Find<engine::Label>("Note/Popup/Level").Text(), "Level 6, the highest");
}

TEST_F(WorldMapTest, AFingerThatIsDownWhileTheMapOpensDoesNoHarm) {
  VerdalisContext::Instance().LoadingService.LoadScene("WorldMap");
  for (int frame = 0; frame < 300; ++frame) {
    if (frame % 3 == 0) play.Press(engine::Vector2{100, 700});
    if (frame % 3 == 1) play.Move(engine::Vector2{140, 720});
    if (frame % 3 == 2) play.Release();
  }
  EXPECT_FALSE(Builder().IsPlacing());
}

TEST_F(WorldMapTest, LandIsBoughtAndFreeOnceItsChestIsEmpty) {
  const GridCoords zone{1, -1};
  EXPECT_FALSE(Map().CanOpenZone({5, 2}));
  play.Tap(IsoGrid::GridToCart({5, 2}));
  play.Run(1);
  EXPECT_FALSE(Window<UnlockZoneWindow>());
  play.Tap("Zone 1 -1/PriceSign/Hud");
  play.Run(1);
  ASSERT_TRUE(Window<UnlockZoneWindow>());
  play.Tap("BuyZoneButton");
  play.Run(1);
  EXPECT_EQ(Tokens(), Earned - Meta().GetZoneOpenPrice(zone));
  EXPECT_FALSE(Map().IsOpenGround(zone));
  play.Tap(IsoGrid::GridToCart(zone));
  play.Tap(IsoGrid::GridToCart(zone));  // in vain
  play.Run(3);
  EXPECT_TRUE(Map().IsOpenGround(zone));
  EXPECT_EQ(Player<BalanceController>().HardBalanceController.Hard(), Meta().GetZoneReward(zone)->Hard);
}

// The rules may have changed since the land was bought.
TEST_F(WorldMapTest, AnEmptyChestMakesRoomToo) {
  const auto& zones = Meta().ZoneStates();
  const GridCoords zone = std::ranges::find(zones, ZoneStatus::Closed, &ZoneState::CurStatus)->ZoneCoords;
  const_cast<ZoneInfo*>(Meta().GetZoneInfo(zone))->OpenRewardInfo = nullptr;
  Meta().OpenZone(zone);
  play.Step();
  play.Find<ZoneView>(engine::Format("Zone {0} {1}", zone.X, zone.Y)).Tap();
  play.Run(1);
  EXPECT_TRUE(Map().IsOpenGround(zone));
}

TEST_F(WorldMapTest, TheCameraFollowsTheFingerAndStaysOverTheValley) {
  const engine::Object& camera = play.Find("Camera");
  const engine::Vector2 start = camera.Position().Flat();
  play.Press(engine::Vector2{100, 700});
  play.Move(engine::Vector2{-300, 600});
  EXPECT_NEAR(camera.Position().X, start.X + 400, 2);
  EXPECT_NEAR(camera.Position().Y, start.Y + 100, 2);
  for (int i = 0; i < 20; ++i) {
    engine::Input::Move({10, 480});
    play.Step();
    engine::Input::Move({530, 480});
    play.Step();
  }
  play.Release();
  play.Run(2);
  EXPECT_GE(camera.Position().X, -760);
  const float before = play.Find<engine::Camera>("Camera").HalfHeight;
  engine::Input::TurnWheel(40);
  play.Run(4);
  EXPECT_NEAR(play.Find<engine::Camera>("Camera").HalfHeight, before / 2, 1);
}

TEST_F(WorldMapTest, TwoFingersZoomAndDontMoveTheMapAndNothingMovesBehindAWindow) {
  const engine::Object& camera = play.Find("Camera");
  const float& height = camera.Get<engine::Camera>()->HalfHeight;
  const engine::Vector3 place = camera.Position();
  const float before = height;
  engine::Input::Press({200, 400});
  play.Step();
  engine::Input::Press({340, 400}, 7);
  for (float way = 0; way < 100; way += 10) {
    engine::Input::Move({200 - way, 400});
    engine::Input::Move({340 + way, 400}, 7);
    play.Step();
  }
  engine::Input::Release(7);
  engine::Input::Release();
  play.Run(1);
  EXPECT_LT(height, 0.8F * before);
  EXPECT_EQ(camera.Position(), place);

  play.Tap("Top/SettingsButton");
  play.Run(1);
  const float zoomed = height;
  engine::Input::TurnWheel(-5);
  play.Run(1);
  EXPECT_EQ(height, zoomed);
}

TEST_F(WorldMapTest, QuestsArePaidInTurnAndFollowEachOther) {
  MetaQuestManager& quests = Scope().MetaQuestManager;
  const auto before = quests.GetActiveQuestsIndexes();
  ASSERT_EQ(before.size(), 3);
  EXPECT_FALSE(quests.TryEndQuest(before[0]));
  play.DragFromStorage({0, 0});
  play.DragFromStorage({0, 0});
  play.Run(1);
  play.Tap("BuyFieldButton");
  play.Run(2);
  play.Tap("OkButton");
  play.Run(1);
  const SoftCurrency tokens = Tokens();
  play.Tap("Quest 0/Card/Description");  // a finished card takes a touch anywhere
  play.Crash();                          // with the chest before him
  play.Run(6);
  EXPECT_EQ(Tokens(), tokens + 30);
  EXPECT_EQ(Meta().GetCompletedQuestsCount(), 1);
  EXPECT_EQ(Meta().GetCurRewardIndex(), 1);
  EXPECT_THAT(Scope().MetaQuestManager.GetActiveQuestsIndexes(), testing::Contains(MetaQuestIndex{0, 1}));
}

TEST_F(WorldMapTest, TheRewardOfAQuestCanBeTakenOnceTheNumberHasRunToItsTarget) {
  play.DragFromStorage({0, 0});
  while (Meta().GetQuestInfo(QuestOfTokens())->QuestType != QuestType::CollectMetaSoft)
    ASSERT_TRUE(Meta().TryEndQuest(CompleteQuestOfTokens()));
  play.Step();
  const SoftCurrency target = Meta().GetQuestState(QuestOfTokens())->BalanceTarget;
  const auto shown = [this] { return play.Find<engine::Label>("Quest 2/Card/ActiveRoot/Bar/Text").Text(); };
  const std::string none = "0/" + target.ToString(), all = target.ToString() + "/" + target.ToString();
  EXPECT_EQ(shown(), none);
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(target);
  play.Run(0.15F);
  EXPECT_THAT(shown(), testing::Not(testing::AnyOf(none, all)));
  EXPECT_FALSE(play.Find("Quest 2/Card/CompleteRoot").IsActive());
  play.Run(0.3F);
  EXPECT_EQ(shown(), all);
  EXPECT_TRUE(play.Find("Quest 2/Card/CompleteRoot").IsActive());
}

TEST_F(WorldMapTest, QuestCardsCloseUpWhereOneIsMissing) {
  const auto place = [&](const char* card) { return play.Find(card).Position().X - play.Find("Quests").Position().X; };
  const float step = place("Quest 2/Card") - place("Quest 1/Card");
  play.Find<MetaQuestCard>("Quest 1").GroupIndex = 9;  // which has none
  GameState::Instance().Save();
  play.Run(0.1F);
  EXPECT_NEAR(place("Quest 0/Card"), -step / 2, 1);
  EXPECT_NEAR(place("Quest 2/Card"), step / 2, 1);
}

TEST_F(WorldMapTest, AFreeChestComesEveryHour) {
  EXPECT_FALSE(Map().IsFreeChestComplete());
  engine::Clock::Advance(3700);
  play.Run(0.1F);
  ASSERT_TRUE(Map().IsFreeChestComplete());
  play.Tap("CompleteRoot/Open");
  play.CloseReward();
  EXPECT_FALSE(Map().IsFreeChestComplete());
  EXPECT_GT(Map().FreeChestTimeLeft().Sec(), 3500);
}

TEST_F(WorldMapTest, TheNextLevelStartsFromTheMap) {
  for (int tap = 0; tap < 2; ++tap) {  // the second one doesn't close the window that the first one has opened
    play.Tap("StartLevelButton");
    play.Run(0.1F);
  }
  play.Run(1);
  ASSERT_TRUE(Window<StartLevelWindow>());
  auto& boosters = Player<BoostersController>();
  boosters.TryAddBooster(BoosterType::Income, 1);
  boosters.TryAddBooster(BoosterType::Price, 1);
  const auto isTaken = [&](size_t booster) {
    return Window<StartLevelWindow>()->BoosterViews[booster]->IsBoosterEnable();
  };
  EXPECT_TRUE(isTaken(0) && isTaken(2)) << "bought to be used";
  Window<StartLevelWindow>()->BoosterViews[0]->Toggle->SetOn(false);
  Window<StartLevelWindow>()->Hide();
  play.Run(1);
  play.Tap("StartLevelButton");
  play.Run(1);
  EXPECT_TRUE(!isTaken(0) && isTaken(2)) << "as he has left it";
  Window<StartLevelWindow>()->StartLevelButton->Click();
  play.Run(5);
  EXPECT_EQ(engine::Scenes::Active()->Name(), "Farm_Earth");

  play.Visit();
  play.Tap("StartLevelButton");  // the level runs
  play.Run(5);
  EXPECT_EQ(engine::Scenes::Active()->Name(), "Farm_Earth");
}

TEST_F(WorldMapTest, WhatOnlyAFarmNeedsIsOfferedWhileThereIsALevelToPlay) {
  const LevelId last{2, 4};
  Player<GameplayController>().SetCurLevelId(last);
  Player<GameplayController>().TrySetFirstChampionRewardTaken();
  const auto isThere = [&](const char* name) { return play.Find(name).IsActive(); };
  for (const bool isPassed : {true, false}) {  // and then an update brings a level
    Player<GameplayController>().GetLevelState(last)->IsLevelPassed = isPassed;
    GameState::Instance().Save();
    play.Run(0.1F);
    EXPECT_NE(isThere("Top/Soft/Buy"), isPassed);
    EXPECT_NE(isThere("Champions/Panel"), isPassed);
    play.Tap("ShopButton");
    play.Run(1);
    ASSERT_TRUE(Window<ShopWindow>());
    EXPECT_NE(Window<ShopWindow>()->BoosterSection->IsActive(), isPassed);
    EXPECT_NE(Window<ShopWindow>()->RobotSection->IsActive(), isPassed);
    EXPECT_TRUE(Window<ShopWindow>()->MetaSection->IsActive());
    play.PressBack();
    play.Run(1);
  }
}

TEST_F(WorldMapTest, AfterTheEndNothingUselessIsDrawnAndACompleteTownSellsNoTokens) {
  const LevelId last{2, 4};
  Player<GameplayController>().SetCurLevelId(last);
  Player<GameplayController>().GetLevelState(last)->IsLevelPassed = true;
  for (int draw = 0; draw < 20; ++draw) {
    engine::Random::Script([=] { return 0.05 * draw; });
    EXPECT_TRUE(Meta().GetFreeChestReward()->Boosters.empty()) << draw;
  }
  engine::Random::Script(nullptr);

  BuildTown(99, 5);
  for (const MetaStoredObjectState& each : std::vector(Meta().StoredObjectStates()))
    for (int i = 0; i < each.Amount; ++i)
      Meta().TryReduceStoredAmount(*Meta().PrepareNewPlacedObjectState(each.Type, each.Level));
  const auto sellsTokens = [&] {
    GameState::Instance().Save();
    play.Run(0.1F);
    const bool hasWay = play.Find("ShopButton").IsActive();
    Scope().WindowsHelper.TryShowShopWindow();
    play.Run(1);
    const bool isSold = Window<ShopWindow>()->MetaSection->IsActive();
    EXPECT_EQ(hasWay, isSold);
    play.PressBack();
    play.Run(1);
    return isSold;
  };
  EXPECT_FALSE(sellsTokens());
  Meta().StoreObject("bakery", 0, 2);
  EXPECT_TRUE(sellsTokens()) << "they can be merged";
}

TEST_F(WorldMapTest, AfterTheLastLevelAFullBarOfChampionsStillPays) {
  auto& robots = Player<RobotsController>();
  const LevelId last{2, 4};
  Player<GameplayController>().SetCurLevelId(last);
  Player<GameplayController>().GetLevelState(last)->IsLevelPassed = true;
  Player<GameplayController>().TrySetFirstChampionRewardTaken();
  while (robots.GetChampionsProgress() < robots.MaxRobotWins()) robots.IncrementChampionProgress();
  GameState::Instance().Save();
  play.Run(0.1F);
  EXPECT_TRUE(play.Find("Champions/Panel").IsActive());
  play.Find<MetaChampionRobotsProgress>("Champions").SetProgressBar();
  play.Run(2);
  play.CloseReward();
  EXPECT_EQ(robots.GetChampionsProgress(), 0);
  EXPECT_FALSE(play.Find("Champions/Panel").IsActive());
}

TEST_F(WorldMapTest, NewBuildingsAreShownAndRewardedOnceThoughTheGameEndsRightAfterTheMerge) {
  const auto gems = [] { return Player<BalanceController>().HardBalanceController.Hard(); };
  Player<BalanceController>().MetaBalanceController.AddMetaSoft(1000);
  int wanted = gems();
  for (const int level : {2, 3}) {
    Meta().StoreObject("bakery", level, 2);
    for (int i = 0; i < 2; ++i) {
      Builder().TryPlaceStorageItem("bakery", level, IsoGrid::GridToCart({level - 2, 0}));
      Builder().TryFinishPlacing(true);
    }
    wanted += Meta().GetMergeReward("bakery", level + 1)->Hard;
    Scope().WindowsHelper.ShowMergeWindow();
    play.Run(1);
    play.Tap("BuyFieldButton");
    play.Run(level == 2 ? 0.5F : 0);
  }
  play.Crash();
  play.Run(6);
  for (int building = 0; building < 2; ++building) {
    ASSERT_TRUE(Window<NewOpenedFieldWindow>());
    play.Tap("OkButton");
    play.Run(1);
  }
  play.CloseReward();
  play.CloseReward();
  EXPECT_EQ(gems(), wanted);
  play.Visit();
  EXPECT_FALSE(VerdalisContext::Instance().WindowManager.HasWindows());
}

TEST_F(WorldMapTest, LevelsAlonePayForMostOfTheLandButNeverForAll) {
  const auto& farm = Player<FarmController>();
  SoftCurrency earned;
  for (int level = 0; level < farm.GetTotalLevelsNum(); ++level)
    earned += farm.GetMetaRewardInfo({level / 5, level % 5})->MetaSoft;
  std::vector<SoftCurrency> prices;
  for (const ZoneState& each : Meta().ZoneStates())
    if (Meta().GetZoneInfo(each.ZoneCoords)) prices.push_back(Meta().GetZoneOpenPrice(each.ZoneCoords));
  std::ranges::sort(prices);
  size_t bought = 0;
  while (bought < prices.size() && prices[bought] <= earned) earned -= prices[bought++];
  EXPECT_GT(bought, prices.size() / 2);
  EXPECT_LT(bought, prices.size());
}

TEST(MetaFieldTest, ABuildingWithoutNumbersDoesNothing) {
  MetaObjectInfo idle;
  idle.LevelInfos.emplace_back().Productivity = 5;  // in no time
  auto state = std::make_shared<MetaPlacedObjectState>();
  MetaField field(idle, state);
  field.Tick(VQ::TimeDelta::FromHours(100));
  EXPECT_TRUE(state->Storage.IsZero());
  EXPECT_FALSE(field.CanGetSoft() || field.CanAddSoft());
  EXPECT_TRUE(field.Period().IsZero());
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("has no production period")));
}

TEST(IsoGridTest, EveryCellIsFoundInItsDiamond) {
  for (int x = -2; x < 8; ++x)
    for (int y = -3; y < 4; ++y) {
      const engine::Vector2 middle = IsoGrid::GridToCart({x, y});
      for (const engine::Vector2 aside : {engine::Vector2{}, {290, 0}, {-290, 0}, {0, 145}, {0, -145}, {140, 70}})
        EXPECT_EQ(IsoGrid::CartToGrid(middle + aside), (GridCoords{x, y}));
    }
}

}  // namespace
}  // namespace Verdalis
