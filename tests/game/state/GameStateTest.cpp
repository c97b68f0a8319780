#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "framework/core/EngineContext.h"
#include "game/configs/FarmConfig.h"
#include "game/configs/LocaleConfig.h"
#include "game/records/RewardInfo.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/state/RewardCollector.h"
#include "game/state/RobotsController.h"
#include "tests/game/state/StateTest.h"
#include "tests/game/state/TestRobots.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct GameStateTest : VQ::FrameworkTest {
  TestConfigs Configs;

  GameStateTest() {
    engine::Files::SetDataFolder(Folder.Path());
    engine::Device::Current().Reachability = [] { return engine::Reachability::NotReachable; };
    FarmRegionInfo& region = Configs.Edit<FarmConfig>().FarmInfo.Regions.emplace_back();
    region.Levels.resize(3);
    Configs.Edit<LocaleConfig>("English");
    for (int index = 0; FarmLevelInfo & level : region.Levels) level.LevelId = {0, index++};
  }
  ~GameStateTest() override { GameState::DropInstance(); }

  GameState& Start() {
    GameState::DropInstance();
    GameState::TryCreate({Configs, VQ::EngineContext::Instance(),
                          [](const RobotsController&) { return std::make_unique<TestGenerator>(); }});
    return GameState::Instance();
  }
  static HardSubBalanceController& Hard() {
    return GameState::Instance().Get<BalanceController>().HardBalanceController;
  }

  std::filesystem::path File(std::string_view name) const { return Folder.Path() / name; }
  std::string Read(std::string_view name) const { return engine::Files::Read(File(name)); }
  void Write(std::string_view name, std::string_view content) const { engine::Files::Write(File(name), content); }
  int ErrorCount() const { return static_cast<int>(Lines.size()); }
};

TEST_F(GameStateTest, ANewGameStartsWithoutAWord) {
  GameState& game = Start();
  EXPECT_THAT(Messages(), IsEmpty());
  EXPECT_TRUE(game.IsFirstSession());
  EXPECT_TRUE(game.IsFirstAction());
  EXPECT_FALSE(game.IsFirstAction());
  EXPECT_FALSE(std::filesystem::exists(File("save.xml.corrupted")));

  EXPECT_TRUE(game.Save());
  EXPECT_FALSE(game.IsFirstSession());
  VQ::XmlNode root = VQ::XmlUtils::LoadXmlDocumentFromSave("save.xml", true, 0).Document->FirstChild("root");
  std::vector<std::string> parts;
  for (VQ::XmlNode part : root.Children()) parts.emplace_back(part.Name());
  EXPECT_THAT(parts, ElementsAre("geo_information", "time_controller", "ab_tests_state", "farm", "version_info",
                                 "bundle", "scene", "defs", "locale", "balance", "gameplay", "sprites", "robots",
                                 "boosters", "advertisement", "sound", "inAppTime", "Iap", "settings", "ad_integration",
                                 "rate_settings", "notifications", "meta", "shop", "tutorials", "analytics", "sparrow",
                                 "helpshift", "compensation", "deep_link"));
}

TEST_F(GameStateTest, AReloadGivesNewControllersWhileOldOnesStillAnswer) {
  GameState& game = Start();
  HardSubBalanceController& old = Hard();
  old.AddHard(7, "free");
  EXPECT_TRUE(game.Reload());
  EXPECT_NE(&old, &Hard());
  EXPECT_EQ(Hard().Hard(), 7);
  EXPECT_EQ(old.Hard(), 7);
}

TEST_F(GameStateTest, FallsBackFromCopyToCopy) {
  Start();
  Hard().AddHard(1, "free");
  Start();  // keeps the one that it has loaded
  Hard().AddHard(1, "free");
  Hard().AddHard(1, "free");
  Write("localSave.xml", "damaged");
  Start();
  EXPECT_EQ(Hard().Hard(), 3);  // the local file holds nothing

  Write("save.xml", "damaged");
  Start();
  EXPECT_EQ(Hard().Hard(), 2);  // the save before it

  for (std::string_view name : {"save.xml", "save.xml.bac"}) Write(name, "damaged");
  Start();
  EXPECT_EQ(Hard().Hard(), 2);  // the one that was loaded last
  EXPECT_EQ(Read("save.xml.corrupted"), "damaged");

  for (std::string_view name : {"save.xml", "save.xml.bac", "save.xml.latest", "save.xml.latest.bac"})
    Write(name, "damaged");
  Start();
  EXPECT_EQ(Hard().Hard(), 0);
}

TEST_F(GameStateTest, ASaveOfANewerClientIsLeftAlone) {
  std::string newer = R"(<root client="1000000000" version="99"><balance hard="5"/></root>)";
  Write("save.xml", newer);
  GameState& game = Start();
  EXPECT_TRUE(game.IsFromFuture());
  EXPECT_EQ(Hard().Hard(), 0);
  EXPECT_FALSE(game.Save());
  EXPECT_EQ(Read("save.xml"), newer);
}

TEST_F(GameStateTest, AGroupOfChangesIsSavedOnce) {
  GameState& game = Start();
  {
    UnsaveGroup outer = game.BeginUnsaveGroup();
    {
      UnsaveGroup inner = game.BeginUnsaveGroup();
      Hard().AddHard(1, "free");
      inner.Dispose();
      inner.Dispose();
    }
    EXPECT_FALSE(game.Save());
    EXPECT_TRUE(game.IsFirstSession());
  }
  EXPECT_FALSE(game.IsFirstSession());
}

TEST_F(GameStateTest, OnlyASaveReplacesTheSave) {
  GameState& game = Start();
  Hard().AddHard(4, "free");
  std::string old = Read("save.xml");
  EXPECT_FALSE(game.ReplaceSave("<root"));
  EXPECT_FALSE(game.ReplaceSave("<other/>"));
  EXPECT_EQ(Read("save.xml"), old);
  EXPECT_EQ(Hard().Hard(), 4);

  std::string state = game.GetStateString();
  Hard().AddHard(1, "free");
  EXPECT_TRUE(game.ReplaceSave(state));
  EXPECT_EQ(Hard().Hard(), 4);
}

TEST_F(GameStateTest, AStashComesBackWhateverItsName) {
  GameState& game = Start();
  Hard().AddHard(4, "free");
  game.StashSave("my_save");
  Hard().AddHard(1, "free");
  Write("save.xml.old", "");
  GameStateSerializer::UnstashSave("my_save");
  EXPECT_FALSE(std::filesystem::exists(File("save.xml.old")));
  EXPECT_TRUE(std::filesystem::exists(File("my_save")));
  game.Reload();
  EXPECT_EQ(Hard().Hard(), 4);
  game.ResetProfile();
  game.Reload();
  EXPECT_EQ(Hard().Hard(), 0);
}

TEST_F(GameStateTest, ARewardIsGrantedWhole) {
  GameState& game = Start();
  game.Get<GameplayController>().SetCurLevelId({0, 2});
  RewardInfo reward;
  reward.Soft = 100;
  reward.MetaSoft = 20;
  reward.Hard = 5;
  reward.SuperBarn = true;
  reward.Boosters = {{BoosterType::Unknown, 1}, {BoosterType::Price, 2}};
  reward.MetaBuildings.emplace_back().Type = "barn";
  reward.RobotStates = {std::make_shared<RobotState>("Bolo")};
  RewardCollector(game).CollectReward(reward, "");
  game.Reload();
  EXPECT_EQ(game.Get<BalanceController>().CoreSoftBalanceController.GetSoft({0, 2}), 100);
  EXPECT_EQ(game.Get<BalanceController>().MetaBalanceController.MetaSoft(), 20);
  EXPECT_EQ(*Hard().HardCurrencyDistribution().Find("unknown"), 5);
  EXPECT_TRUE(game.Get<BoostersController>().IsBarnBoosterActive());
  EXPECT_EQ(game.Get<BoostersController>().GetBoosterAmount(BoosterType::Price), 2);
  EXPECT_EQ(game.Get<MetaController>().GetStoredObjectAmount("barn", 1), 1);
  EXPECT_TRUE(game.Get<RobotsController>().HasRobot("Bolo"));
}

// Three numbers that always change together are saved as fast as possible, until the process is killed.
TEST_F(GameStateTest, NoKillCostsMoreThanTheSaveThatItHits) {
  int reached = 0;
  for (int round = 0; round < 25; ++round) {
    int done[2];
    ASSERT_EQ(pipe(done), 0);
    GameState::DropInstance();
    pid_t player = fork();
    if (player == 0) {
      GameState& game = Start();
      for (int count = reached + 1;; ++count) {
        {
          UnsaveGroup group = game.BeginUnsaveGroup();
          Hard().AddHard(1, "free");
          game.Get<BalanceController>().MetaBalanceController.AddMetaSoft(1);
          game.Get<RobotsController>().IncrementChampionProgress();
        }
        if (write(done[1], &count, sizeof(count)) < 0) _exit(1);
      }
    }
    close(done[1]);
    int saved = reached;
    if (read(done[0], &saved, sizeof(saved)) < 0) break;  // it has started
    usleep(static_cast<useconds_t>(engine::Random::Int(0, 15'000)));
    kill(player, SIGKILL);
    waitpid(player, nullptr, 0);
    while (read(done[0], &saved, sizeof(saved)) > 0) {
    }
    close(done[0]);

    GameState& game = Start();
    reached = Hard().Hard();
    EXPECT_GE(reached, saved);
    EXPECT_LE(reached, saved + 1);
    EXPECT_EQ(game.Get<BalanceController>().MetaBalanceController.MetaSoft(), reached);
    EXPECT_EQ(game.Get<RobotsController>().GetChampionsProgress(), reached);
  }
  EXPECT_GT(reached, 25);
}

}  // namespace
}  // namespace Verdalis
