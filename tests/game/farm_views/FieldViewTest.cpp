#include "game/farm/FarmQuestsManager.h"
#include "game/farm/Field.h"
#include "game/farm/RobotsManager.h"
#include "game/farm/Truck.h"
#include "game/farm_views/FarmerView.h"
#include "game/farm_views/FieldViewContent.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/ui/kit/ScrollRectController.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

struct FieldViewTest : testing::Test {
  explicit FieldViewTest(engine::Vector2 screen = {540, 960}) : play("Farm_Earth", screen) { play.Run(2.5F); }

  FarmDriver play;
  FarmScope& Farm() { return play.Scope(); }
  Field& FirstField() { return *Farm().FarmManager.GetField(0); }
  bool IsShown(const char* name) { return play.Find(name).IsActive(); }
  void OpenFirstField() {
    play.Tap("Field 0/Field/ClosedRoot/Open/OpenFieldSoftButton");
    play.Run(1.5F);
  }
  static void Activate(BoosterType type) {
    auto& boosters = Player<BoostersController>();
    EXPECT_TRUE(boosters.TryAddBooster(type, 1) && boosters.TryActivateBooster(type));
  }
  void StartFarmer() { play.Tap("Field 0/Field/OpenRoot/Touch/TryStartButton"); }
};

// On screens of every shape
struct FieldOnScreens : FieldViewTest, testing::WithParamInterface<engine::Vector2> {
  FieldOnScreens() : FieldViewTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Screens, FieldOnScreens,
                         testing::Values(engine::Vector2{540, 960}, engine::Vector2{720, 960},
                                         engine::Vector2{432, 960}));

TEST_P(FieldOnScreens, ATapOpensTheFirstFieldAndAnotherOneTurnsItsCropIntoMoney) {
  EXPECT_TRUE(IsShown("FarmersChair/FarmerOnChairAnimationRoot"));
  OpenFirstField();
  EXPECT_FALSE(IsShown("FarmersChair/FarmerOnChairAnimationRoot"));
  EXPECT_FALSE(IsShown("Field 0/Field/ClosedRoot"));
  EXPECT_TRUE(IsShown("Field 0/Field/OpenRoot/Hud/TryStartHint"));

  StartFarmer();
  play.Step();
  EXPECT_FALSE(IsShown("Field 0/Field/OpenRoot/Hud/TryStartHint"));
  const auto& pile = play.Find<engine::SpriteRenderer>("Field 0/Field/OpenRoot/Storage/Layers/1");
  EXPECT_EQ(pile.Color.A, 0);
  EXPECT_TRUE(play.RunUntil([&] { return pile.Color.A == 1; }));
  EXPECT_EQ(FirstField().Storage(), FirstField().Productivity());
  EXPECT_TRUE(play.RunUntil([&] { return pile.Color.A > 0 && pile.Color.A < 1; }));  // the truck loads it
  EXPECT_TRUE(play.RunUntil([&] { return pile.Color.A == 0; }));
}

TEST_F(FieldViewTest, TheWorkerGoesOutAndComesBackInStepWithTheCycle) {
  OpenFirstField();
  engine::Random::Script([] { return 0.5; });  // he turns round at half of the cycle
  const engine::Object& worker = play.Find("Field 0/Field/OpenRoot/FarmerView");
  const float home = worker.Position().X, stop = play.Find("Crops/Stops/1").Position().X;
  StartFarmer();
  std::vector<float> shares;
  for (float progress : {0.25F, 0.5F, 0.75F, 0.99F}) {
    play.RunUntil([&] { return FirstField().NormalizedProgress() >= progress; });
    shares.push_back((worker.Position().X - home) / (stop - home));
  }
  engine::Random::Script(nullptr);
  EXPECT_THAT(shares, testing::Pointwise(testing::FloatNear(0.03F), {0.5F, 1.0F, 0.5F, 0.02F}));
}

TEST_F(FieldViewTest, TheWorkerDoesOneOfSeveralThingsOnHisWayOut) {
  OpenFirstField();
  auto& worker = play.Find<FarmerView>("Field 0/Field/OpenRoot/FarmerView");
  worker.WorkingAnimations = {"reap", "wave"};
  worker.BackAnimationInfo = "shake";
  for (const auto& [chance, work] : {std::pair{0.0, "reap"}, {0.9, "wave"}}) {
    engine::Random::Script([chance = chance] { return chance; });
    StartFarmer();
    play.Step();
    EXPECT_EQ(worker.Figure->Animation(), work);
    EXPECT_TRUE(play.RunUntil([&] { return worker.Figure->Animation() == "shake"; }));
    EXPECT_TRUE(play.RunUntil([&] { return worker.Figure->Animation() == "idle"; }));
  }
  engine::Random::Script(nullptr);
}

TEST_F(FieldViewTest, AWorkerMayWalkOneWayOnly) {
  OpenFirstField();
  engine::Random::Script([] { return 0; });
  auto& worker = play.Find<FarmerView>("Field 0/Field/OpenRoot/FarmerView");
  const float home = worker.Owner().Position().X, stop = play.Find("Crops/Stops/1").Position().X;
  for (const auto& [speed, share] : {std::pair{1.0F, 0.5F}, {0.0F, 0.5F}}) {
    FirstField().TryStart();
    worker.Follow(FirstField(), speed);
    play.RunUntil([&] { return FirstField().NormalizedProgress() >= 0.5F; });
    EXPECT_NEAR((worker.Owner().Position().X - home) / (stop - home), share, 0.03F) << speed;
    play.RunUntil([&] { return !FirstField().IsActive(); });
  }
  engine::Random::Script(nullptr);
}

TEST_F(FieldViewTest, UpgradesAddRowsAndLengthenTheWalk) {
  auto* content = engine::Packages::Find<engine::Template>("Crops")->Copy<FieldViewContent>();
  const auto look = [&](int level) {
    content->Refresh(level);
    play.Run(0.5F);
    const engine::Object& second = content->Blocks[1]->Owner();
    return engine::Format("{0} {1} {2}", second.IsActive() ? 2 : 1, second.LocalScale().X,
                          content->CurFarmersStop().Name());
  };
  const std::pair<int, const char*> looks[] = {{0, "1 0 1"},     {1, "2 0.84 1"},  {2, "2 0.84 2"},
                                               {24, "2 0.92 8"}, {48, "2 0.92 8"}, {49, "2 1 8"}};
  for (const auto& [level, expected] : looks) EXPECT_EQ(look(level), expected) << level;
}

TEST_F(FieldViewTest, ARobotGetsItsNewLookAfterTheEffectOfTheDeliveryBooster) {
  OpenFirstField();
  const auto robot = Player<RobotsController>().GenerateRobotState(1);
  Player<RobotsController>().TryAddRobotState(robot);
  Farm().FarmManager.RobotsManager().TryAutomateField(robot->Name, 0);
  Activate(BoosterType::Delivery);
  play.Run(0.6F);
  EXPECT_FALSE(IsShown("Field 0/Field/OpenRoot/FarmerView/BoosterRoot"));
  play.Run(0.2F);
  EXPECT_TRUE(IsShown("Field 0/Field/OpenRoot/FarmerView/BoosterRoot"));
  Farm().FarmManager.RobotsManager().TryRemoveFromOldPlace(robot->Name);
  play.Run(0.1F);
  EXPECT_FALSE(IsShown("Field 0/Field/OpenRoot/FarmerView/BoosterRoot")) << "the farmer works as ever";
}

TEST_F(FieldViewTest, TheLightOfARichHarvestComesAndGoesWithTheCrate) {
  OpenFirstField();
  Activate(BoosterType::Income);
  play.Run(0.1F);
  const auto& light = play.Find<engine::SpriteRenderer>("Field 0/Field/OpenRoot/Storage/IncomeGlow");
  EXPECT_TRUE(light.Owner().IsActive());
  EXPECT_EQ(light.Color.A, 0);
  StartFarmer();
  EXPECT_TRUE(play.RunUntil([&] { return light.Color.A == 1; }));
  EXPECT_GT(FirstField().Storage(), SoftCurrency::Zero);
  EXPECT_TRUE(play.RunUntil([&] { return light.Color.A == 0; }));  // the truck has been there
}

// Also in the frame in which the truck begins to load.
TEST_F(FieldViewTest, AFullPileKeepsItsTopLayerUntilItSinks) {
  OpenFirstField();
  Player<GameplayController>().GetCurFieldState(0)->Storage = FirstField().Productivity() * 9;
  const auto& top = play.Find<engine::SpriteRenderer>("Field 0/Field/OpenRoot/Storage/Layers/5");
  StartFarmer();
  const Truck& truck = Farm().FarmManager.Truck();
  while (truck.CurState() != TruckPhase::Loading) {
    play.Step();
    EXPECT_GT(top.Color.A, 0.9F);
  }
  play.Run(0.5F);
  EXPECT_LT(top.Color.A, 0.9F);
}

TEST_F(FieldViewTest, TheToolTakesTheRewardsOfItsQuestsAndTheLastOneOpensTheField) {
  OpenFirstField();
  const auto& ground =
      play.Find<engine::SpriteRenderer>("Field 1/Field/ClosedRoot/ClosedFieldStates/ClosedFieldSprite");
  std::set<SpritePtr> looks = {ground.Sprite};
  const int quests = Farm().FarmInfoProvider.GetFieldQuestNum(1);
  for (int quest = 0; quest < quests; ++quest) {
    EXPECT_EQ(Farm().FarmInfoProvider.GetOpenFieldsNum(), 1);
    Farm().FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
    play.Step();
    play.Tap("Field 1/Field/ClosedRoot/ClosedFieldStates/InstrumentRoot");
    play.Run(1);
    looks.insert(ground.Sprite);
  }
  EXPECT_EQ(looks.size(), 5);
  EXPECT_EQ(Farm().FarmInfoProvider.GetOpenFieldsNum(), 2);
  EXPECT_TRUE(IsShown("Field 1/Field/OpenRoot"));
}

TEST_F(FieldViewTest, AFingerBeforeAllElseShowsWhoWaitsHowTheRewardIsTaken) {
  OpenFirstField();
  Farm().FarmManager.FarmQuestsManager().CompleteAllActiveQuests();
  const std::string land = "Field 1/Field/ClosedRoot/";
  const auto& finger = play.Find<engine::Image>(
      (land + "ClosedFieldStates/InstrumentRoot/TutorialFieldNotification/Pointer/Hand/Picture").c_str());
  play.Run(31);
  ASSERT_TRUE(finger.IsActiveAndEnabled());
  EXPECT_GT(finger.Key(), play.Find<engine::Image>("Quest/Card").Key());
  EXPECT_GT(finger.Key(), play.Find<engine::SpriteRenderer>((land + "ClosedFenceSprite").c_str()).Key());
}

TEST_F(FieldViewTest, NumbersVanishWhereTheUpperBarCoversThem) {
  Player<GameplayController>().SetCurLevelId({2, 4});
  play.Load("Farm_Earth");
  play.Run(2.5F);
  OpenFirstField();
  const auto& number = play.Find<engine::Group>("Field 0/Field/OpenRoot/Hud/StorageBalanceRoot/Amount");
  EXPECT_EQ(number.Alpha(), 1);
  play.Find<ScrollRectController>("Farm/Main").ScrollBy(-1200, 0);
  play.Step();
  EXPECT_EQ(number.Alpha(), 0);
}

TEST_F(FieldViewTest, WhoClearsLandFastNeverSeesItGrowBack) {
  OpenFirstField();
  const std::string states = "Field 1/Field/ClosedRoot/ClosedFieldStates/";
  const auto &land = play.Find<engine::SpriteRenderer>(states + "ClosedFieldSprite"),
             &cleared = play.Find<engine::SpriteRenderer>(states + "AppearingFieldSprite");
  const auto endQuest = [this] {
    Farm().FarmManager.FarmQuestsManager().EndAllActiveQuests();
    play.Run(0.05F);
  };
  while (!cleared.Sprite) endQuest();
  const SpritePtr first = cleared.Sprite;
  while (cleared.Sprite == first) endQuest();
  EXPECT_EQ(land.Sprite, first);
}

TEST_F(FieldViewTest, TheRoadIsFreeOnceAllQuestsHaveEnded) {
  OpenFirstField();
  const auto& rocks = play.Find<engine::SpriteRenderer>("ClosedRoad/ClosedFieldSprite");
  EXPECT_TRUE(rocks.Sprite);
  Farm().FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  play.Run(1);
  EXPECT_FALSE(rocks.Sprite);
  EXPECT_FALSE(IsShown("ClosedRoad/InstrumentRoot"));
}

TEST_F(FieldViewTest, ABeltReplacesTheRoadWhileNoTruckIsNeeded) {
  OpenFirstField();
  Activate(BoosterType::InstantTruck);
  play.Run(1);
  EXPECT_EQ(play.Find<engine::ClipRenderer>("Field 0/Field/RoadPatchAnimation").Sequence(), "run");
  EXPECT_TRUE(IsShown("Field 0/Field/RoadPatchAnimation"));
}

TEST_F(FieldViewTest, ABeltHasTheLookOfItsRegion) {
  const auto clip = [&] { return play.Find<engine::ClipRenderer>("Field 0/Field/RoadPatchAnimation").Clip; };
  const auto usual = clip();
  Player<GameplayController>().SetCurLevelId({1, 0});
  VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
  play.Run(3);
  EXPECT_TRUE(clip());
  EXPECT_NE(clip(), usual);
}

}  // namespace
}  // namespace Verdalis
