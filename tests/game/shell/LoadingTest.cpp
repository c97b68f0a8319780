#include <malloc.h>

#include "engine/files/Files.h"
#include "framework/core/ProjectContext.h"
#include "game/Game.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/windows/QuitWindow.h"
#include "tests/support/Driver.h"

namespace Verdalis {
namespace {

// The program as the player starts it: no package is open before the game opens it. He has met the mayor.
struct LoadingTest : testing::Test {
  LoadingTest() {
    RegisterGame();
    VerdalisContext::Instance().TryCreateGame();
    Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::MetaIntroTutorial));
    play.Load("EntryPoint");
  }
  ~LoadingTest() override {
    engine::Scenes::DestroyAll();
    EndGame();
  }

  static LoadingService& Loading() { return VerdalisContext::Instance().LoadingService; }
  bool Arrives(std::string_view scene) {
    return play.RunUntil([&] { return !Loading().IsActive() && engine::Scenes::Active()->Name() == scene; });
  }
  static size_t CountObjects() {
    size_t count = 0;
    const std::function<void(const engine::Object&)> visit = [&](const engine::Object& object) {
      ++count;
      for (const engine::Object* each : object.Children()) visit(*each);
    };
    for (const engine::Object* each : engine::Scenes::Roots()) visit(*each);
    return count;
  }

  Driver play;
};

TEST_F(LoadingTest, ThePlayerComesToTheFarmThroughItsLoadingScene) {
  EXPECT_TRUE(play.RunUntil([] { return engine::Scenes::Active()->Name() == "Loading_Farm_Earth"; }));
  EXPECT_TRUE(Arrives("Farm_Earth"));
}

TEST_F(LoadingTest, ACrashReportSaysOfWhichGameItTells) {
  play.Run(0.1F);
  EXPECT_THAT(engine::Files::Read(play.Folder() / "crash_report.txt"),
              testing::HasSubstr("Client version: " + VQ::ProjectContextResolver::Version().ClientVerString()));
}

TEST_F(LoadingTest, OneChangeAtATimeAndOnlyToScenesThatExist) {
  Loading().LoadScene("WorldMap");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("LoadScene: already in progress!")));
  ASSERT_TRUE(Arrives("Farm_Earth"));
  Loading().LoadScene("Farm_Moon");
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("LoadScene: target scene is invalid!")));
}

TEST_F(LoadingTest, WindowsEndWithTheirSceneStillThere) {
  ASSERT_TRUE(Arrives("Farm_Earth"));
  WindowManager& windows = VerdalisContext::Instance().WindowManager;
  std::string sceneAtTheEnd;
  ASSERT_TRUE(windows.ShowWindow<QuitWindow>([&](QuitWindow& window) {
    window.SetHidingCallback([&] { sceneAtTheEnd = engine::Scenes::Active()->Name(); });
  }));
  Loading().LoadScene("WorldMap");
  EXPECT_EQ(sceneAtTheEnd, "Farm_Earth");
  EXPECT_FALSE(windows.HasAnyActiveWindows());
  EXPECT_TRUE(Arrives("WorldMap"));
}

TEST_F(LoadingTest, TheBackKeyClosesTheWindowThatItHasOpened) {
  ASSERT_TRUE(Arrives("Farm_Earth"));
  WindowManager& windows = VerdalisContext::Instance().WindowManager;
  Player<TutorialController>().SetTutorialCompleted(std::string(TutorialManager::FarmBasicTutorial));
  play.PressBack();
  play.Run(3);
  EXPECT_FALSE(windows.HasWindows()) << "the farm was still coming nearer";
  play.PressBack();
  play.Run(1);
  EXPECT_TRUE(windows.Current<QuitWindow>());
  play.PressBack();
  play.Run(1);
  EXPECT_FALSE(windows.HasAnyActiveWindows());
}

TEST_F(LoadingTest, NothingGrowsOnTheWayToAndFro) {
  ASSERT_TRUE(Arrives("Farm_Earth"));
  size_t objects = 0, memory = 0;
  for (int round = 0; round < 100; ++round) {
    for (const char* scene : {"WorldMap", "Farm_Earth"}) {
      VerdalisContext::Instance().WindowManager.ShowWindow<QuitWindow>();
      Loading().LoadScene(scene);
      ASSERT_TRUE(Arrives(scene)) << round;
      play.Step();
    }
    if (round == 1) objects = CountObjects();
    if (round == 20) memory = mallinfo2().uordblks;
  }
  EXPECT_EQ(CountObjects(), objects);
  EXPECT_LT(mallinfo2().uordblks, memory + 160 * 100) << "less than a forgotten listener for each visit";
}

}  // namespace
}  // namespace Verdalis
