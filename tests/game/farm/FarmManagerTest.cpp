#include "engine/device/Device.h"
#include "engine/frames/Frames.h"
#include "engine/web/Datagram.h"
#include "game/events/FarmEvents.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/NetworkTimeCtrl.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct FarmManagerTest : FarmTest {
  FarmManagerTest() { Enter(); }
};

// Away from the game

struct OfflineIncomeTest : FarmManagerTest {
  OfflineIncomeTest() {
    LevelInfo().Quests = {Quest(QuestType::UpgradeTruck, 9)};  // there is something left to do
    Scene->TryOpenFieldSoft(0);
    AddRobot("Bolo", 1);
  }
};

TEST_F(OfflineIncomeTest, IsPaidAtOnceAndToldWhenItsWindowComes) {
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  BeAway(1000);
  EXPECT_THAT(WhatWasAsked(), ElementsAre("offline income"));
  EXPECT_NEAR(static_cast<float>(Money()), 10'000, 100);
  BeAway(1000);  // while the window waits behind another one, the player may leave again
  EXPECT_THAT(WhatWasAsked(), IsEmpty());
  EXPECT_NEAR(static_cast<float>(Scene->TakeOfflineIncome().Money), 20'000, 200);
  EXPECT_EQ(Scene->TakeOfflineIncome().Money, 0);
  EXPECT_NEAR(static_cast<float>(Money()), 20'000, 200);
  engine::Frames::SetPaused(true);  // and the game is stopped
  Restart();
  EXPECT_NEAR(static_cast<float>(Money()), 20'000, 200);
}

TEST_F(OfflineIncomeTest, IsToldWholeWhateverBroughtIt) {
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  for (BoosterType booster : {BoosterType::InstantTruck, BoosterType::InstantConveyor}) {
    Activate(booster);
    const SoftCurrency before = Money();
    BeAway(1000);
    EXPECT_NEAR(static_cast<float>(Scene->TakeOfflineIncome().Money), 10'000, 100) << engine::Print(booster);
    EXPECT_NEAR(static_cast<float>(Money() - before), 10'000, 100) << engine::Print(booster);
    EXPECT_THAT(WhatWasAsked(), ElementsAre("offline income")) << engine::Print(booster);
  }
}

TEST_F(OfflineIncomeTest, IsPaidAtOnceWhenThereIsLittleToTell) {
  BeAway(1000);
  EXPECT_EQ(Money(), 0);  // the farmer waits to be started
  Scene->GetField(0)->TryStart();
  BeAway(1000);
  EXPECT_EQ(Money(), 10);
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  BeAway(100);
  EXPECT_NEAR(static_cast<float>(Money()), 1000, 50);
  Farm.FarmInfo.CommonInfo.OfflineIncomeStartLevel = 2;
  BeAway(1000);
  EXPECT_NEAR(static_cast<float>(Money()), 11'000, 150);
  EXPECT_THAT(WhatWasAsked(), IsEmpty());
}

TEST_F(OfflineIncomeTest, ComesForTheTimeSinceTheLastSaveButNotForMoreThanAllowed) {
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  struct {
    float Away, Paid;
  } cases[] = {{-5000, 0}, {0, 0}, {1000, 10'000}, {4 * 3600, 144'000}, {9 * 3600, 144'000}};
  for (auto [away, paid] : cases) {
    Restart(away);
    EXPECT_NEAR(static_cast<float>(Scene->TakeOfflineIncome().Money), paid, 100 + paid / 100) << away;
    Scene->RobotsManager().TryAutomateField("farmer", 0);  // saves
    Scene->RobotsManager().TryAutomateField("Bolo", 0);
  }
}

TEST_F(OfflineIncomeTest, ComesOnceTheNetworkTellsThatTheDeviceWasLate) {
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  std::promise<std::string> answer;
  engine::Datagram::Script([&](const std::string&) { return answer.get_future(); });
  engine::Device::Current().Reachability = [] { return engine::Reachability::LocalNetwork; };
  Restart();
  const SoftCurrency before = Money();
  // An hour later, as the servers write it: seconds since 1900
  const auto now = static_cast<uint32_t>(engine::Clock::UtcNow().UnixSeconds() + 2'208'988'800 + 3600);
  std::string text(48, '\0');
  for (size_t i = 0; i < 4; ++i) text[NtpTime::ServerReplyTime + i] = static_cast<char>(now >> (24 - 8 * i));
  answer.set_value(text);
  for (int frame = 0; frame < 5; ++frame) Frame(0.1F);
  EXPECT_NEAR(static_cast<float>(Money() - before), 36'000, 400);
  EXPECT_THAT(WhatWasAsked(), ElementsAre("offline income"));
  engine::Datagram::Script(nullptr);
}

TEST_F(OfflineIncomeTest, LeavesOutWhatHasBeenPlayed) {
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  for (int frame = 0; frame < 100; ++frame) Frame(0.1F);
  SoftCurrency played = Money();
  Enter();  // as on the way back from the world map
  EXPECT_NEAR(static_cast<float>(Money()), static_cast<float>(played), 10);
}

TEST_F(OfflineIncomeTest, IsMultipliedByTheBoosters) {
  Scene->RobotsManager().TryAutomateField("Bolo", 0);
  Player<BoostersController>().TryAddBooster(BoosterType::Income, 1);
  Scene->BoostersManager().ProcessBooster(BoosterType::Income);
  Player<BoostersController>().TryActiveBarnBooster();
  BeAway(1000);
  EXPECT_NEAR(static_cast<float>(Scene->TakeOfflineIncome().Money), 60'000, 600);
}

// Upgrades

TEST_F(FarmManagerTest, AnUpgradeIsPaidAndSavedAsOne) {
  for (auto& tier : Farm.FarmInfo.TruckInfo.Boosts) tier.Hard = 4;
  Soft().AddSoft(Level, 1000);
  EXPECT_TRUE(Scene->TryUpgradeTruckSoft(1, 100));
  EXPECT_EQ(Hard().Hard(), 0);
  Restart();
  EXPECT_EQ(Progress().GetTruckUpgradeLevel(Level), 1);
  EXPECT_EQ(Money(), 900);
  EXPECT_TRUE(Scene->TryUpgradeTruckSoft(29, 900));  // reaches a tier
  Restart();
  EXPECT_EQ(Hard().Hard(), 4);
  EXPECT_EQ(Money(), 0);
}

TEST_F(FarmManagerTest, AnUpgradeThatCantBeMadeCostsNothing) {
  Scene->TryOpenFieldSoft(0);
  Soft().AddSoft(Level, 1000);
  EXPECT_FALSE(Scene->TryUpgradeFieldSoft(0, 1, 1001));
  EXPECT_FALSE(Scene->TryUpgradeFieldSoft(0, 31, 10));
  EXPECT_FALSE(Scene->TryUpgradeFieldSoft(1, 1, 10));  // is closed
  EXPECT_FALSE(Scene->TryUpgradeConveyorSoft(0, 10));
  EXPECT_EQ(TakeErrors().size(), 2U);  // of those that a player can't ask for
  EXPECT_EQ(Money(), 1000);
  EXPECT_TRUE(Scene->TryUpgradeFieldSoft(0, 30, 10));
}

TEST_F(FarmManagerTest, LevelsCanBeFree) {
  Scene->TryOpenFieldSoft(0);
  Scene->TryOpenFieldSoft(1);
  const auto levels = [] {
    return std::vector{Progress().GetFieldUpgradeLevel(Level, 0), Progress().GetFieldUpgradeLevel(Level, 1),
                       Progress().GetTruckUpgradeLevel(Level), Progress().GetConveyorsUpgradeLevel(Level)};
  };
  using enum LevelObjectToUpgrade;
  Scene->ApplyBonus({AllObjects, 1}, -1);
  EXPECT_THAT(levels(), ElementsAre(1, 1, 1, 1));
  Scene->ApplyBonus({CurrentField, 2}, 1);
  Scene->ApplyBonus({Truck, 3}, -1);
  Scene->ApplyBonus({Conveyor, 4}, -1);
  EXPECT_THAT(levels(), ElementsAre(1, 3, 4, 5));
  Scene->ApplyBonus({None, 4}, -1);
  EXPECT_EQ(TakeErrors().back(), "Unsupported instant bonus type None");
  Scene->UpgradeForFree(RobotInstalledPlaceType::Field, 5);
  EXPECT_THAT(levels(), ElementsAre(6, 8, 4, 5));
}

// Fields and scenes

TEST_F(FarmManagerTest, AFieldOpensInItsTurnWithTheFarmerAndAFixedPrice) {
  LevelInfo().Fields[0].ManagerPrice = 70;
  EXPECT_FALSE(Scene->TryOpenFieldSoft(2));
  EXPECT_EQ(TakeErrors().size(), 1U);
  EXPECT_EQ(Scene->GetField(0), nullptr);
  EXPECT_TRUE(Scene->TryOpenFieldSoft(0));
  EXPECT_FALSE(Scene->TryOpenFieldSoft(0));
  Restart();
  ASSERT_TRUE(Scene->GetField(0));
  EXPECT_EQ(Scene->GetField(1), nullptr);
  EXPECT_EQ(Scene->GetField(-1), nullptr);
  EXPECT_TRUE(Progress().GetFieldRobotName(Level, 0) == "farmer");
  EXPECT_EQ(Info->GetAutomatePriceSoft(0), 70);
  // What a farm of one field earns in that time
  LevelInfo().Fields[1].ManagerTime = VQ::TimeDelta::FromSec(10);
  Scene->CalcAutomatePriceForField(1);
  Scene->TryUpgradeFieldSoft(0, 5, 0);
  Scene->CalcAutomatePriceForField(1);
  EXPECT_EQ(Info->GetAutomatePriceSoft(1), 100);
}

TEST_F(FarmManagerTest, TheEndOfItsLastQuestOpensAFieldAndThoseWithoutQuests) {
  using enum QuestType;
  LevelInfo().Fields[1].Quests = {Quest(CollectSoft, 10), Quest(CollectSoft, 10)};
  Enter();
  Scene->TryOpenFieldSoft(0);
  Soft().AddSoft(Level, 10);
  Scene->FarmQuestsManager().EndAllCompletedQuests();
  EXPECT_EQ(Info->GetOpenFieldsNum(), 1);
  Soft().AddSoft(Level, 10);
  Scene->FarmQuestsManager().EndAllCompletedQuests();
  EXPECT_EQ(Info->GetOpenFieldsNum(), Info->GetFieldsNum());
  EXPECT_TRUE(Scene->GetField(Info->GetFieldsNum() - 1));
}

TEST_F(FarmManagerTest, ALevelEndsOnceItsQuestsHave) {
  Open(3);
  LevelInfo().Quests = {Quest(QuestType::UpgradeTruck, 1)};
  Enter();
  EXPECT_FALSE(Scene->TryEndLevel(nullptr));
  EXPECT_EQ(TakeErrors().back(), "Can't end level");
  Scene->BoostersManager().CompleteLevel();
  EXPECT_TRUE(Scene->TryEndLevel(nullptr));
  EXPECT_THAT(WhatWasAsked(), ElementsAre("farm"));
  EXPECT_FALSE(Scene->IsActive());
  Frame();  // it goes on until the next scene is there
  EXPECT_EQ(Progress().CurLevelId(), NextLevel);

  Progress().SetCurLevelId(Level);
  Defs.CommonInfo.MaxLevelWithoutMeta = 1;
  Progress().StartLevel();
  Enter();
  Progress().GetLevelState(Level)->IsLevelPassed = false;
  Scene->TryEndLevel(nullptr);
  EXPECT_THAT(WhatWasAsked(), ElementsAre("world map"));
}

TEST_F(FarmManagerTest, TheOpenFarmOutlivesAReload) {
  Open(1);
  TakeErrors();
  GameState::Instance().Reload();
  for (int frame = 0; frame < 10; ++frame) Frame(1);
}

TEST_F(FarmManagerTest, ALevelThatIsntConfiguredStaysEmpty) {
  Progress().SetCurLevelId({7, 7});
  Enter();
  EXPECT_EQ(TakeErrors().back(), "Can't get field infos for farm (7, 7)");
  Frame();
}

TEST_F(FarmManagerTest, DevelopersFindTheStartOfTheLevel) {
  Scene.reset();
  FarmServices services = Services();
  services.IsProduction = false;
  Scene = std::make_unique<FarmManager>(*Info, GameState::Instance(), services);
  EXPECT_TRUE(GameStateSerializer::HaveSave("level0.xml"));
  Scene->TryOpenFieldSoft(0);
  Scene->GetField(0)->TryStart();
  VQ::EventManager::Fire(Events::SimulationTimePassed{1.5F});
  EXPECT_EQ(Scene->GetField(0)->Storage(), 10);
}

}  // namespace
}  // namespace Verdalis
