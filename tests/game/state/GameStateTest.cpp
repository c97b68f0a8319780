#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/files/SettingsStore.h"
#include "engine/frames/Frames.h"
#include "framework/core/ProjectContext.h"
#include "framework/scenes/EngineContext.h"
#include "framework/xml/EncodingUtils.h"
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
#include "tests/game/state/OldSaves.h"
#include "tests/game/state/ShippedConfigs.h"
#include "tests/game/state/StateTest.h"
#include "tests/game/state/TestRobots.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A controller of another room. It tells of every step, and may do something in it.
struct Probe final : BaseStateController {
  using Action = std::function<void(std::string_view step)>;
  Action Act;

  Probe(IGameState& owner, Action act) : BaseStateController(owner), Act(std::move(act)) { Act("make"); }
  void PostLoad() override { Act("load"); }
  void PostProcess() override { Act("process"); }
  void Update() override { Act("update"); }
  void Save(VQ::XmlElement) override { Act("save"); }
  void OnAppPause(bool) override { Act("pause"); }
};

struct GameStateTest : VQ::FrameworkTest {
  TestConfigs Configs;
  Probe::Action Act = [](std::string_view) {};

  GameStateTest() {
    engine::Files::SetDataFolder(Folder.Path());
    engine::Clock::Stop(engine::DateTime::Of(2026, 5, 4));
    VQ::ProjectContextResolver::Register([] { return VQ::ProjectContext{.Version = {0, 22, 0, 4}}; });
    engine::Device::Current().Reachability = [] { return engine::Reachability::NotReachable; };
    FarmRegionInfo& region = Configs.Edit<FarmConfig>().FarmInfo.Regions.emplace_back();
    region.Levels.resize(3);
    Configs.Edit<LocaleConfig>("English");
    for (int index = 0; FarmLevelInfo & level : region.Levels) level.LevelId = {0, index++};
  }
  ~GameStateTest() override {
    GameState::DropInstance();
    engine::Clock::Run();
  }

  GameState& Start() { return Start(Configs); }
  GameState& Start(TestConfigs& configs) {
    GameState::DropInstance();
    GameState::TryCreate({configs,
                          VQ::EngineContext::Instance(),
                          [](const RobotsController&) { return std::make_unique<TestGenerator>(); },
                          {{"analytics", [this](GameState& game) { return std::make_unique<Probe>(game, Act); }}}});
    return GameState::Instance();
  }
  // Saved with its frame.
  static void AddHard(int hard) {
    Hard().AddHard(hard, "free");
    Frame();
  }
  static HardSubBalanceController& Hard() {
    return GameState::Instance().Get<BalanceController>().HardBalanceController;
  }

  // As the last save leaves it.
  std::filesystem::path File(std::string_view name) const {
    GameStateSerializer::Finish();
    return Folder.Path() / name;
  }
  std::string Read(std::string_view name) const { return engine::Files::Read(File(name)); }
  void Write(std::string_view name, std::string_view content) const { engine::Files::Write(File(name), content); }
  void WriteSave(std::string_view xml) const { Write("save.xml", VQ::EncodingUtils::StringToBase64(xml)); }
};

TEST_F(GameStateTest, ANewGameStartsWithoutAWord) {
  GameState& game = Start();
  EXPECT_TRUE(game.IsFirstSession());
  EXPECT_TRUE(game.IsFirstAction());
  EXPECT_FALSE(game.IsFirstAction());
  EXPECT_FALSE(std::filesystem::exists(File("save.xml.corrupted")));

  EXPECT_TRUE(game.SaveNow());
  EXPECT_FALSE(game.IsFirstSession());
  std::shared_ptr<VQ::XmlDocument> save = VQ::XmlUtils::LoadXmlDocumentFromSave("save.xml", true, 0).Document;
  std::vector<std::string> parts;
  for (VQ::XmlNode part : save->FirstChild("root").Children()) parts.emplace_back(part.Name());
  EXPECT_THAT(parts, ElementsAre("geo_information", "time_controller", "ab_tests_state", "farm", "version_info",
                                 "bundle", "scene", "defs", "locale", "balance", "gameplay", "sprites", "robots",
                                 "boosters", "advertisement", "sound", "inAppTime", "Iap", "settings", "ad_integration",
                                 "rate_settings", "notifications", "meta", "shop", "tutorials", "analytics", "sparrow",
                                 "helpshift", "compensation", "deep_link"));
}

TEST_F(GameStateTest, AReloadGivesNewControllersWhileOldOnesStillAnswer) {
  GameState& game = Start();
  HardSubBalanceController& old = Hard();
  AddHard(7);
  EXPECT_TRUE(game.Reload());
  EXPECT_NE(&old, &Hard());
  EXPECT_EQ(Hard().Hard(), 7);
  EXPECT_EQ(old.Hard(), 7);
}

TEST_F(GameStateTest, AReloadMayComeFromAController) {
  bool isAsked = true;
  Act = [&](std::string_view step) {
    if (step == "update" && std::exchange(isAsked, false)) GameState::Instance().Reload();
  };
  engine::Handle<BaseStateController> old(&Start().Get<BalanceController>());
  Frame();
  EXPECT_FALSE(isAsked);
  EXPECT_TRUE(old);
  engine::Scene next("next");
  engine::Scenes::WasLoaded().Fire(next, engine::SceneMode::Replace);
  EXPECT_FALSE(old);  // nobody of the scene that went can hold it any more
}

TEST_F(GameStateTest, NothingIsSavedBeforeTheGameHasBeenLoaded) {
  Start();
  AddHard(5);
  std::string save = Read("save.xml");
  std::vector<std::string> saved;
  Act = [&](std::string_view step) {
    if (step == "load" && GameState::Instance().SaveNow()) saved.emplace_back(step);
    if (step == "process") throw engine::Exception("A bad start");
  };
  EXPECT_THROW(Start(), engine::Exception);
  EXPECT_THAT(saved, IsEmpty());
  EXPECT_EQ(Hard().Hard(), 5);

  Act = [](std::string_view) { throw engine::Exception("Not even that"); };
  EXPECT_THROW(Start(), engine::Exception);
  EXPECT_FALSE(GameState::Instance().SaveNow());
  EXPECT_EQ(Read("save.xml"), save);
}

TEST_F(GameStateTest, AFailedSaveLeavesTheOldOne) {
  GameState& game = Start();
  EXPECT_TRUE(game.SaveNow());
  std::string save = Read("save.xml");
  std::filesystem::remove(File("localSave.xml"));
  game.Get<Probe>().Act = [](std::string_view step) {
    if (step == "save") throw engine::Exception("No");
  };
  EXPECT_FALSE(game.SaveNow());
  EXPECT_EQ(Read("save.xml"), save);
  EXPECT_TRUE(std::filesystem::exists(File("localSave.xml")));
  GameStateSerializer::Finish();
  EXPECT_EQ(engine::SettingsStore::GetText("save.xml_latest_result"), "Exception");
  EXPECT_EQ(engine::SettingsStore::GetText("localSave.xml_latest_result"), "success");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to save state: 'save.xml'.")));
}

TEST_F(GameStateTest, ASaveThatTheDiskRefusesIsNoticed) {
  GameState& game = Start();
  std::atomic<bool> isFull = true;
  engine::Files::Script([&](engine::FileAct act, const std::filesystem::path& path) {
    return isFull && act == engine::FileAct::Write && path.filename() == "save.xml" ? ENOSPC : 0;
  });
  EXPECT_FALSE(game.SaveNow());
  EXPECT_EQ(engine::SettingsStore::GetText("save.xml_latest_result"), "NotEnoughDiskSpaceException");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to save state: 'save.xml'.")));
  isFull = false;
  EXPECT_TRUE(game.SaveNow());
  EXPECT_TRUE(std::filesystem::exists(Folder.Path() / "save.xml"));
  engine::Files::Script(nullptr);
}

TEST_F(GameStateTest, TheNewestSaveIsWrittenLast) {
  Start();
  for (int i = 0; i < 50; ++i) AddHard(1);
  EXPECT_TRUE(GameStateSerializer::Finish());
  Start();
  EXPECT_EQ(Hard().Hard(), 50);
}

TEST_F(GameStateTest, IsSavedAtAPauseAndAtTheEndAfterAllWhoListen) {
  Start();
  struct Payer : engine::Living {
    void OnPause(const bool&) { Hard().AddHard(1, "free"); }
    void OnQuit() { Hard().AddHard(1, "free"); }
  } payer;
  VQ::EngineContext::Instance().OnPause.Subscribe(&payer, {&payer, &Payer::OnPause});
  VQ::EngineContext::Instance().OnQuit.Subscribe(&payer, {&payer, &Payer::OnQuit});
  engine::Frames::SetPaused(true);
  GameState::Instance().Reload();
  EXPECT_EQ(Hard().Hard(), 1);
  engine::Frames::Quit();
  GameState::Instance().Reload();
  EXPECT_EQ(Hard().Hard(), 2);
}

TEST_F(GameStateTest, AMissingSaveIsReportedWhereTheGameHasBeenPlayed) {
  VQ::ProjectContextResolver::DeviceStorage()->SetString("last_installed_version", "1");
  Start();
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("/save.xml', previousSaveResult: 'unknown'")));
  Write("save.xml.tmp", "half a sa");
  Start();
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("/save.xml', previousSaveResult: 'started'")));
}

TEST_F(GameStateTest, SavesOfAllVersionsGoOnWithTheGamesOwnRules) {
  ShippedConfigs shipped;
  struct {
    std::string_view Save;
    int Hard;
    LevelId Level;
  } const cases[] = {{OldSaves::Version0, 0, {}},
                     {OldSaves::Version5, 40, {1, 2}},
                     {OldSaves::Version6, 40, {}},
                     {OldSaves::Version7, 40, {2, 0}}};
  for (const auto& each : cases) {
    WriteSave(each.Save);
    GameState& game = Start(shipped);
    EXPECT_FALSE(std::filesystem::exists(File("save.xml.corrupted"))) << each.Save;
    EXPECT_EQ(Hard().Hard(), each.Hard) << each.Save;
    EXPECT_EQ(game.Get<GameplayController>().CurLevelId(), each.Level) << each.Save;
    EXPECT_TRUE(game.SaveNow());
    auto parts = [&] { return game.GetStateString().substr(game.GetStateString().find("<ab_tests_state")); };
    std::string saved = parts();  // but for the clock
    EXPECT_TRUE(game.Reload());
    EXPECT_EQ(parts(), saved);
  }
}

TEST_F(GameStateTest, FallsBackFromCopyToCopy) {
  Start();
  AddHard(1);
  Start();  // keeps the one that it has loaded
  AddHard(1);
  GameStateSerializer::Finish();
  AddHard(1);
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
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("Failed to load state from")).Times(testing::Ge(6)));
}

TEST_F(GameStateTest, ASaveThatCantBeReadNowIsNotOverwritten) {
  Start();
  for (int i = 0; i < 3; ++i) {
    AddHard(1);
    GameStateSerializer::Finish();
  }
  const std::string newest = Read("save.xml");
  GameState::DropInstance();
  engine::Files::Script([](engine::FileAct act, const std::filesystem::path& path) {
    return act == engine::FileAct::Read && path.filename() == "save.xml" ? EIO : 0;
  });
  Start();
  engine::Files::Script(nullptr);
  EXPECT_EQ(Hard().Hard(), 2);
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("Failed to load state from")));
  for (int i = 0; i < 3; ++i) {
    AddHard(1);
    GameStateSerializer::Finish();
  }
  EXPECT_EQ(Read("save.xml.corrupted"), newest);
}

TEST_F(GameStateTest, OneReadingOfTheSaveIsEnough) {
  Start();
  for (int i = 0; i < 2; ++i) {
    AddHard(1);
    GameStateSerializer::Finish();
  }
  GameState::DropInstance();
  int readings = 0;
  engine::Files::Script([&](engine::FileAct act, const std::filesystem::path& path) {
    return act == engine::FileAct::Read && path.filename() == "save.xml" && ++readings > 1 ? EIO : 0;
  });
  Start();
  GameStateSerializer::Finish();
  engine::Files::Script(nullptr);
  EXPECT_EQ(Hard().Hard(), 2);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("save.xml"))) << "there is no copy of it";
}

TEST_F(GameStateTest, AGameThatCantBeLoadedGivesWayToTheSaveBeforeIt) {
  Start();
  AddHard(1);
  Start();  // keeps the one that it has loaded
  AddHard(1);
  std::filesystem::copy_file(File("save.xml"), File("save.xml.bac"), std::filesystem::copy_options::overwrite_existing);
  WriteSave(R"(<root version="10"><gameplay><level_state/></gameplay></root>)");  // a nameless level
  Start();
  EXPECT_EQ(Hard().Hard(), 2);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to load state: 'save.xml'")));
}

TEST_F(GameStateTest, GoesOnWhenItsFolderHasVanished) {
  GameState& game = Start();
  EXPECT_TRUE(game.SaveNow());
  std::filesystem::remove_all(Folder.Path());
  std::ofstream(Folder.Path()) << "no folder";
  AddHard(1);
  EXPECT_FALSE(game.SaveNow());
  EXPECT_FALSE(TakeErrors().empty());
  std::filesystem::remove(Folder.Path());
  EXPECT_TRUE(game.SaveNow());
  std::filesystem::remove_all(Folder.Path());
  std::ofstream(Folder.Path()) << "no folder";
  GameState::DropInstance();
}

TEST_F(GameStateTest, OnlyTheGameItselfTellsOfANewerClient) {
  Write("localSave.xml", VQ::EncodingUtils::StringToBase64(R"(<root client="1000000000" version="99"/>)"));
  EXPECT_FALSE(Start().IsFromFuture());
}

TEST_F(GameStateTest, ASaveOfANewerClientIsLeftAlone) {
  WriteSave(R"(<root client="1000000000" version="99"><balance hard="5"/></root>)");
  const std::string newer = Read("save.xml");
  GameState& game = Start();
  EXPECT_TRUE(game.IsFromFuture());
  EXPECT_EQ(Hard().Hard(), 0);
  EXPECT_FALSE(game.SaveNow());
  EXPECT_FALSE(game.ReplaceSave(R"(<root version="10"><gameplay><level_state/></gameplay></root>)"));
  EXPECT_FALSE(TakeErrors().empty());
  EXPECT_EQ(Read("save.xml"), newer);
}

TEST_F(GameStateTest, AFrameIsSavedOnceAndAsAWhole) {
  int saves = 0;
  Act = [&](std::string_view step) { saves += step == "save"; };
  Start();
  Hard().AddHard(1, "free");
  Hard().AddHard(1, "free");
  EXPECT_EQ(saves, 0);
  Frame();
  Frame();
  EXPECT_EQ(saves, 1);
}

TEST_F(GameStateTest, AGroupOfChangesIsSavedWithItsLastFrame) {
  GameState& game = Start();
  {
    UnsaveGroup outer = game.BeginUnsaveGroup();
    {
      UnsaveGroup inner = game.BeginUnsaveGroup();
      AddHard(1);
      inner.Dispose();
      inner.Dispose();
    }
    Frame();
    EXPECT_FALSE(game.SaveNow());
    EXPECT_TRUE(game.IsFirstSession());
  }
  Frame();
  EXPECT_FALSE(game.IsFirstSession());
}

TEST_F(GameStateTest, OnlyASaveReplacesTheSave) {
  GameState& game = Start();
  AddHard(4);
  std::string old = Read("save.xml");
  EXPECT_FALSE(game.ReplaceSave("<root"));
  EXPECT_FALSE(game.ReplaceSave("<other/>"));
  EXPECT_EQ(Read("save.xml"), old);
  EXPECT_FALSE(
      game.ReplaceSave(R"(<root version="10"><gameplay><level_state/></gameplay></root>)"));  // a nameless level
  EXPECT_EQ(Hard().Hard(), 4);

  std::string state = game.GetStateString();
  Hard().AddHard(1, "free");
  EXPECT_TRUE(game.ReplaceSave(state));
  EXPECT_EQ(Hard().Hard(), 4);
  EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr("The new state is no save")).Times(2));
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
  Hard().AddHard(1, "free");
  game.ResetProfile();
  Frame();
  EXPECT_TRUE(game.IsFirstSession());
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
  EXPECT_THAT(TakeErrors(), ElementsAre("Not found state for booster Unknown"));
  Frame();
  game.Reload();
  EXPECT_EQ(game.Get<BalanceController>().CoreSoftBalanceController.GetSoft({0, 2}), 100);
  EXPECT_EQ(game.Get<BalanceController>().MetaBalanceController.MetaSoft(), 20);
  EXPECT_EQ(*Hard().HardCurrencyDistribution().Find("unknown"), 5);
  EXPECT_TRUE(game.Get<BoostersController>().IsBarnBoosterActive());
  EXPECT_EQ(game.Get<BoostersController>().GetBoosterAmount(BoosterType::Price), 2);
  EXPECT_EQ(game.Get<MetaController>().GetStoredObjectAmount("barn", 1), 1);
  EXPECT_TRUE(game.Get<RobotsController>().HasRobot("Bolo"));
}

// Numbers of three controllers that always grow together, by chance and as fast as they can be, until the process is
// killed: while it loads, plays or saves.
TEST_F(GameStateTest, NoKillCostsWhatWasWritten) {
  struct Progress {
    int Reached = 0;
    int Written = 0;  // that is known to be on the disk
  };
  int reached = 0;
  for (int round = 0; round < 25; ++round) {
    int done[2];
    ASSERT_EQ(pipe(done), 0);
    GameState::DropInstance();
    auto lifetime = static_cast<useconds_t>(engine::Random::Int(0, 150'000));
    pid_t player = fork();
    if (player == 0) {
      GameState& game = Start();
      auto tell = [&](const Progress& progress) {
        if (write(done[1], &progress, sizeof(progress)) < 0) _exit(1);
      };
      for (Progress total{reached, reached};;) {
        int growth = engine::Random::Int(1, 10);
        total.Reached += growth;
        tell(total);
        Hard().AddHard(growth, "free");
        game.Get<BalanceController>().MetaBalanceController.AddMetaSoft(growth);
        for (int i = 0; i < growth; ++i) game.Get<RobotsController>().IncrementChampionProgress();
        Frame();
        if (engine::Random::Int(0, 3) > 0 || !GameStateSerializer::Finish()) continue;
        total.Written = total.Reached;
        tell(total);
      }
    }
    close(done[1]);
    Progress last{reached, reached};
    if (round % 2 == 1)  // until something is written, however long a busy machine takes
      while (last.Written == reached && read(done[0], &last, sizeof(last)) > 0) {
      }
    usleep(lifetime);
    kill(player, SIGKILL);
    waitpid(player, nullptr, 0);
    while (read(done[0], &last, sizeof(last)) > 0) {
    }
    close(done[0]);

    GameState& game = Start();
    reached = Hard().Hard();
    EXPECT_GE(reached, last.Written);
    EXPECT_LE(reached, last.Reached);
    EXPECT_EQ(game.Get<BalanceController>().MetaBalanceController.MetaSoft(), reached);
    EXPECT_EQ(game.Get<RobotsController>().GetChampionsProgress(), reached);
  }
  EXPECT_GT(reached, 0);
}

}  // namespace
}  // namespace Verdalis
