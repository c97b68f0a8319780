#include "game/events/FarmEvents.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::Pair;

struct MachinesTest : FarmTest {
  MachinesTest() {
    SetRisingMachines();
    engine::Clock::Stop(engine::Clock::UtcNow());
  }
  ~MachinesTest() override { engine::Clock::Run(); }

  void Open(const std::vector<WorkerName>& workers) {
    FarmTest::Open(workers);
    Enter();
  }
  Verdalis::Truck& Truck() const { return Scene->Truck(); }
  Verdalis::Conveyors& Conveyors() const { return Scene->Conveyors(); }
  std::vector<Verdalis::Field*> Fields() const {
    std::vector<Verdalis::Field*> fields;
    for (int index = 0; index < Info->GetOpenFieldsNum(); ++index) fields.push_back(Scene->GetField(index));
    return fields;
  }

  void Tick(float seconds) {
    for (Verdalis::Field* field : Fields()) field->Tick(seconds);
    Truck().Tick(seconds);
    Conveyors().Tick(seconds);
  }
  void Play(float seconds, float frame = 0.02F) {
    for (int frames = static_cast<int>(seconds / frame); frames > 0; --frames) Tick(frame);
  }
  TruckState& TruckRecord() { return *Progress().GetTruckState(Level); }
  ConveyorsState& BarnRecord() { return *Progress().GetConveyorsState(Level); }
  void OnCollected(const Events::SoftCollected& event) { Collected += event.Crop; }
  SoftCurrency Collected;
  // What the truck does until it stands still, with the field and its load at each stop.
  std::vector<std::pair<int, SoftCurrency>> Round() {
    std::vector<std::pair<int, SoftCurrency>> stops;
    for (int steps = 0; steps < 100 && (steps == 0 || Truck().CurState() != TruckPhase::Stationary); ++steps) {
      TruckPhase before = Truck().CurState();
      int field = Truck().CurDestFieldIndex();
      Truck().Tick(1000);
      EXPECT_LE(Truck().NormalizedProgress(), 1);
      if (before == TruckPhase::Loading) stops.emplace_back(field, Truck().GoldToLoad());
    }
    return stops;
  }
};

TEST_F(MachinesTest, TheFarmerWorksOneCycleForEachStart) {
  Open({"farmer"});
  Verdalis::Field& field = *Fields()[0];
  EXPECT_FALSE(field.Tick(100));
  EXPECT_TRUE(field.TryStart());
  EXPECT_FALSE(field.TryStart());
  EXPECT_FALSE(field.Tick(4));  // not before the time has passed
  EXPECT_EQ(field.NormalizedProgress(), 1);
  EXPECT_TRUE(field.Tick(0.1F));
  EXPECT_EQ(field.Storage(), 10);
  EXPECT_EQ(field.CurState(), WorkerState::State::Pending);

  field.TryStart();
  field.Advance({{1, Sec(10'000)}});
  EXPECT_EQ(field.Storage(), 20);
  EXPECT_FALSE(field.IsActive());
}

TEST_F(MachinesTest, RobotsWorkWithoutEnd) {
  AddRobot("Bob")->Speed = 2;
  FarmTest::Open({"Bob"});
  Farm.FarmInfo.Fields[0].Boosts.front().Time = Sec(10);
  Enter();
  Fields()[0]->Advance({{1, Sec(31)}});
  EXPECT_EQ(Fields()[0]->Storage(), 60);
  EXPECT_FLOAT_EQ(Fields()[0]->NormalizedProgress(), 0.2F);

  // A cycle that got shorter makes the robot faster. What it has done of the current one counts.
  Farm.FarmInfo.Fields[0].Boosts.front().Time = Sec(5);
  Progress().TryUpgradeFieldToLevel(Level, 0, 1);
  EXPECT_FLOAT_EQ(Fields()[0]->NormalizedProgress(), 0.2F);
  EXPECT_FALSE(Fields()[0]->Tick(1.9F));
  EXPECT_TRUE(Fields()[0]->Tick(0.2F));
  EXPECT_EQ(Fields()[0]->Storage(), 80);

  Activate(BoosterType::Delivery);
  EXPECT_TRUE(Fields()[0]->Tick(1.3F));
  Progress().TrySetRobot(Level, 0, "farmer");
  EXPECT_TRUE(Fields()[0]->Tick(100));  // he ends what the robot has begun
  EXPECT_FALSE(Fields()[0]->Tick(100));
}

TEST_F(MachinesTest, StoppedWorkersGoOnWhereTheyWere) {
  Open({"farmer", "Bob"});
  Fields()[0]->TryStart();
  for (int frame = 0; frame < 90; ++frame) {  // 18 s in cycles of 4
    Tick(0.2F);
    Enter();
  }
  EXPECT_EQ(Crop(), 10 + 4 * 10);
  EXPECT_FALSE(Fields()[0]->IsActive());

  // The game may be saved in the moment in which the crop is told of. Then the next cycle has just begun.
  struct Saver : engine::Living {
    const WorkerState& Worker;
    float Progress = 1;
    explicit Saver(const WorkerState& worker) : Worker(worker) {}
    void OnGrown() { Progress = Worker.Progress; }
  } saver(Progress().GetFieldState(Level, 1)->WorkerState);
  VQ::EventManager::Subscribe<Events::FieldSoftGenerated>(&saver, {&saver, &Saver::OnGrown});
  Play(4);
  EXPECT_LT(saver.Progress, 0.01F);
}

TEST_F(MachinesTest, AFieldGivesWhatItHas) {
  Open({"farmer"});
  struct View : engine::Living {
    std::vector<std::pair<SoftCurrency, SoftCurrency>> Changes;
    void OnChange(const Verdalis::Field::StorageChange& change) { Changes.emplace_back(change.Old, change.New); }
  } view;
  Fields()[0]->StorageChangedAdvancedEventBus.Subscribe(&view, {&view, &View::OnChange});
  Fields()[0]->AddToStorage(30);
  EXPECT_FALSE(Fields()[0]->TakeFromStorage(31));
  EXPECT_TRUE(Fields()[0]->TakeFromStorage(20));
  EXPECT_THAT(view.Changes, ElementsAre(Pair(0, 30), Pair(30, 10)));
}

TEST_F(MachinesTest, TheTruckLoadsUntilItIsFull) {
  Farm.FarmInfo.TruckInfo.InitProductivity = 100;
  Open({"farmer", "farmer", "farmer"});
  EXPECT_FALSE(Truck().HasSoftOnFields(3));
  Fields()[0]->AddToStorage(30);
  Fields()[1]->AddToStorage(100);
  EXPECT_THAT(Round(), ElementsAre(Pair(0, 30), Pair(1, 70), Pair(1, 30)));
  EXPECT_EQ(Conveyors().Storage(), 130);

  Activate(BoosterType::InstantTruck);
  for (const auto& field : Fields()) field->AddToStorage(50);
  EXPECT_THAT(Round(), ElementsAre(Pair(0, 50), Pair(1, 50), Pair(2, 50)));
  EXPECT_EQ(Conveyors().Storage(), 280);
}

TEST_F(MachinesTest, TheTruckTakesItsTime) {
  Open({"farmer", "farmer"});
  Fields()[1]->AddToStorage(30);
  Truck().Tick(0.1F);
  struct {
    float Seconds;
    TruckPhase Then;
  } steps[] = {{1.5F, TruckPhase::MovingToField},
               {1.5F, TruckPhase::Loading},  // half a load in half the time
               {1, TruckPhase::MovingToBarn},
               {3, TruckPhase::Unloading},  // the whole way back
               {1, TruckPhase::Stationary}};
  for (auto [seconds, then] : steps) {
    EXPECT_FALSE(Truck().Tick(seconds - 0.01F)) << engine::Print(then);
    EXPECT_TRUE(Truck().Tick(0.011F));
    EXPECT_EQ(Truck().CurState(), then);
  }
}

TEST_F(MachinesTest, WhatGrowsWhileTheTruckLoadsComesAlong) {
  Open({"farmer"});
  Fields()[0]->AddToStorage(30);
  Truck().Tick(0.1F);
  Truck().Tick(1.6F);
  Truck().Tick(0.4F);
  EXPECT_NEAR(Truck().NormalizedProgress(), 0.5F, 0.001F);
  Fields()[0]->AddToStorage(10);
  EXPECT_EQ(Truck().GoldToLoad(), 40);
  EXPECT_NEAR(Truck().NormalizedProgress(), 0.5F, 0.001F);
}

TEST_F(MachinesTest, ATruckWithoutAutomationMakesOneRoundForEachStart) {
  TruckRecord().IsAutomated = false;
  Open({"farmer"});
  Fields()[0]->AddToStorage(100);
  EXPECT_EQ(Round().size(), 1U);
  EXPECT_FALSE(Truck().Tick(100));
  Truck().TryStart();
  EXPECT_EQ(Round().size(), 1U);
  EXPECT_EQ(Conveyors().Storage(), 100);
}

// A robot that leaves may leave the truck with more on board than it can load.
TEST_F(MachinesTest, ATruckThatGotSmallerLoadsNothing) {
  Open({"farmer", "farmer"});
  TruckRecord().Storage = 90;
  TruckRecord().State = TruckPhase::MovingToField;
  Fields()[0]->AddToStorage(50);
  Truck().Tick(1000);
  EXPECT_EQ(Truck().GoldToLoad(), 0);
  Truck().Tick(1000);
  EXPECT_EQ(Truck().CurState(), TruckPhase::MovingToBarn);
  EXPECT_EQ(Fields()[0]->Storage(), 50);
}

TEST_F(MachinesTest, AStoppedTruckGoesOnWhereItWas) {
  struct {
    TruckPhase State;
    float ToItsEnd;
  } cases[] = {{TruckPhase::MovingToField, 1.5F},
               {TruckPhase::Loading, 1},
               {TruckPhase::MovingToBarn, 0},
               {TruckPhase::Unloading, 0}};
  Open({"farmer"});
  for (auto [state, toItsEnd] : cases) {
    Fields()[0]->TakeFromStorage(Fields()[0]->Storage());
    Fields()[0]->AddToStorage(60);
    TruckRecord().Storage = 0;
    TruckRecord().DestFieldIndex = 0;
    TruckRecord().State = state;
    TruckRecord().NormalizedProgress = 0.5F;
    Enter();
    if (toItsEnd > 0) {
      EXPECT_FALSE(Truck().Tick(toItsEnd - 0.01F)) << engine::Print(state);
    }
    EXPECT_TRUE(Truck().Tick(0.02F)) << engine::Print(state);
  }
}

TEST_F(MachinesTest, LinesShareTheBarn) {
  Open({"farmer"});  // two lines with boxes of 20
  const auto& lines = Conveyors().ConveyorLines();
  Conveyors().AddToStorage(30);
  Conveyors().Tick(0.1F);
  EXPECT_EQ(lines[0]->Loading(), 20);
  EXPECT_EQ(lines[1]->Loading(), 10);
  EXPECT_EQ(Conveyors().Reserved(), 30);
  EXPECT_FALSE(Conveyors().Reserve(1));
  Conveyors().AddToStorage(5);
  Play(20);
  EXPECT_EQ(Money(), 35);
  EXPECT_EQ(Conveyors().Storage(), 0);
  EXPECT_EQ(Conveyors().Reserved(), 0);
}

TEST_F(MachinesTest, AStoppedLineKeepsItsBox) {
  Open({"farmer"});
  Conveyors().AddToStorage(40);
  for (int frame = 0; frame < 70; ++frame) {  // stopped and started again at every moment
    Tick(0.2F);
    Enter();
    ASSERT_EQ(Crop(), 40) << frame;
    ASSERT_LE(Conveyors().Reserved(), Conveyors().Storage());
  }
  EXPECT_EQ(Money(), 40);

  BarnRecord().ConveyorStates[0]->State = ConveyorPhase::Loading;
  BarnRecord().ConveyorStates[0]->Loading = 7;
  Enter();
  EXPECT_THAT(TakeErrors(), ElementsAre("Couldn't reserve 7"));
  EXPECT_EQ(Conveyors().ConveyorLines()[0]->Loading(), 0);
}

TEST_F(MachinesTest, LinesWithoutAutomationDeliverOnce) {
  BarnRecord().IsAutomated = false;
  Open({"farmer"});
  Conveyors().AddToStorage(100);
  Play(60);
  EXPECT_EQ(Money(), 40);
  Progress().TryAutomateConveyors(Level);
  Play(60);
  EXPECT_EQ(Money(), 100);
}

TEST_F(MachinesTest, AnUpgradeAddsALineAndTheOthersGoOn) {
  Open({"farmer"});
  Conveyors().AddToStorage(1000);
  Conveyors().Tick(0.1F);
  Conveyors().Tick(1);
  EXPECT_FLOAT_EQ(Conveyors().ConveyorLines()[0]->NormalizedProgress(), 0.5F);
  Progress().TryUpgradeConveyorsToLevel(Level, 9);
  EXPECT_EQ(Conveyors().ConveyorLines().size(), 3U);
  EXPECT_FLOAT_EQ(Conveyors().ConveyorLines()[0]->NormalizedProgress(), 0.5F);
  Conveyors().Tick(0.1F);
  EXPECT_EQ(Conveyors().ConveyorLines()[2]->Loading(), 266);
}

// His levels carry the conveyors over the next tier, which has a line more.
TEST_F(MachinesTest, ALineComesWithTheRobotWhoseLevelsBringIt) {
  Open({"farmer"});
  AddRobot("Bob", 1, {{"conveyor_upgrade_while_working_on_conveyor", 1, {RobotInstalledPlaceType::Conveyor}}});
  Progress().TryUpgradeConveyorsToLevel(Level, 8);
  Conveyors().AddToStorage(1'000'000);
  const auto soldInAMinute = [&] {
    Play(20);  // the boxes of before are gone by then
    const SoftCurrency before = Money();
    Play(60);
    return static_cast<float>(Money() - before);
  };
  const float alone = soldInAMinute();
  Scene->RobotsManager().TryAutomateConveyor("Bob");
  EXPECT_EQ(Conveyors().ConveyorLines().size(), 3U);
  const float helped = soldInAMinute();
  EXPECT_GT(helped, 1.5F * alone);
  Enter();
  EXPECT_NEAR(soldInAMinute() / helped, 1, 0.05F);
  Scene->RobotsManager().TryRemoveRobotFromConveyor();
  EXPECT_NEAR(soldInAMinute() / alone, 1, 0.05F);
}

TEST_F(MachinesTest, InstantConveyorsSellAtOnce) {
  Open({"farmer"});
  Conveyors().AddToStorage(80);
  Conveyors().Tick(0.1F);
  Activate(BoosterType::InstantConveyor);
  Conveyors().AddToStorage(500);
  EXPECT_EQ(Money(), 500);
  EXPECT_EQ(Conveyors().Storage(), 80);
  EXPECT_EQ(Conveyors().Advance({{1, Sec(1)}}), 40);  // but for what is being loaded
  EXPECT_EQ(Conveyors().Storage(), 40);
}

TEST_F(MachinesTest, SmallStoragesAreLoadedToo) {
  Farm.FarmInfo.TruckInfo.InitProductivity = Farm.FarmInfo.ConveyorsInfo.InitProductivity = 3;
  for (auto* tier : {static_cast<BaseBoostInfo*>(&Farm.FarmInfo.TruckInfo.Boosts[0]),
                     static_cast<BaseBoostInfo*>(&Farm.FarmInfo.ConveyorsInfo.Boosts[0])})
    tier->Time = Sec(5);
  Open({"farmer"});
  Fields()[0]->AddToStorage(10);
  Play(200);
  EXPECT_EQ(Money(), 10);
}

TEST_F(MachinesTest, ADamagedSaveMayHoldAnyLevel) {
  Open({"Bob"});
  for (int level : {INT32_MIN, -2, -1, INT32_MAX}) {
    if (level >= 0) Progress().GetFieldState(Level, 0)->UpgradeLevel = level;  // below it is closed
    TruckRecord().UpgradeLevel = BarnRecord().UpgradeLevel = level;
    const SoftCurrency before = Money();
    Restart(3600);
    EXPECT_GT(Money(), before) << level;
  }
}

// --- Absence

struct AbsenceTest : MachinesTest {
  static std::vector<WorkerName> Workers() { return {"Ann", "Bob", "Cid"}; }
  SoftCurrency EarnedIn(float hours, bool isAway) {
    SoftCurrency before = Money();
    isAway ? BeAway(hours * 3600) : Play(hours * 3600);
    return Money() - before;
  }
};

// The truck finds everything grown when it comes back, and one round more or less is under way: hence the slack.
TEST_F(AbsenceTest, HoursGiveTheSameMoneyPlayedOrCredited) {
  struct {
    const char* Bottleneck;
    int FieldLevel, TruckLevel, ConveyorsLevel;
  } farms[] = {{"fields", 0, 30, 30}, {"truck", 30, 0, 49}, {"conveyors", 30, 49, 0}};
  Open(Workers());
  for (int boosters : {1, 2}) {
    if (boosters == 2) Activate(BoosterType::Income);
    for (auto [bottleneck, field, truck, conveyors] : farms) {
      for (int index = 0; index < 3; ++index) Progress().GetFieldState(Level, index)->UpgradeLevel = field;
      TruckRecord() = {};
      TruckRecord().UpgradeLevel = truck;
      BarnRecord() = {};
      BarnRecord().UpgradeLevel = conveyors;
      Enter();
      EarnedIn(0.1F, false);
      float played = static_cast<float>(EarnedIn(2, false));
      float credited = static_cast<float>(EarnedIn(2, true));
      EXPECT_NEAR(credited / played, 1, 0.01F) << bottleneck << " with boosters × " << boosters;
    }
  }
}

TEST_F(AbsenceTest, NothingIsLostOrMadeInAnyLengthOfTime) {
  Open(Workers());
  for (int index = 0; index < 3; ++index) Progress().TryUpgradeFieldToLevel(Level, index, 5 * index + 1);
  SoftCurrency total = Crop();
  for (float seconds : {0.1F, 1.0F, 4.0F, 4.1F, 7.3F, 59.0F, 1234.5F, 14400.0F, 3.0F, 14400.0F}) {
    SoftCurrency grown;
    for (const auto& field : Fields()) {
      SoftCurrency before = field->Storage();
      field->Advance({{1, Sec(seconds)}});
      grown += field->Storage() - before;
    }
    total += grown;
    std::vector<BoostedTimeDelta> times = {{1, Sec(seconds)}};
    Truck().Advance(times);
    Scene->AddMoney(Conveyors().Advance(times));
    EXPECT_EQ(Crop(), total) << seconds;
    EXPECT_GE(Conveyors().Storage(), Conveyors().Reserved());
  }
}

// Rounds that are alike are made in one step. They have to end where single steps end.
TEST_F(AbsenceTest, TheTruckComesAsFarAsStepByStep) {
  VQ::EventManager::Subscribe<Events::SoftCollected>(this,
                                                     {static_cast<MachinesTest*>(this), &MachinesTest::OnCollected});
  for (float seconds : {5.0F, 9.9F, 10.1F, 100.0F, 333.3F, 1000.0F, 5000.0F}) {
    std::vector<std::tuple<SoftCurrency, SoftCurrency, TruckPhase>> results;
    for (bool isAway : {false, true}) {
      if (!Scene) Open({"farmer", "farmer", "farmer"});
      TruckRecord() = {};
      BarnRecord() = {};
      Enter();
      for (int index = 0; index < 3; ++index) {
        Fields()[index]->TakeFromStorage(Fields()[index]->Storage());
        Fields()[index]->AddToStorage(1000 * (index + 1) + 7);
      }
      if (isAway)
        Truck().Advance({{1, Sec(seconds)}});
      else
        for (Truck().Tick(0.001F), Truck().Tick(seconds);
             Truck().Tick(0) && Truck().CurState() != TruckPhase::Stationary;) {
        }
      results.emplace_back(Conveyors().Storage(), std::exchange(Collected, SoftCurrency::Zero), Truck().CurState());
    }
    EXPECT_EQ(results[0], results[1]) << seconds;
  }
}

}  // namespace
}  // namespace Verdalis
