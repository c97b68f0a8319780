#include "engine/files/Files.h"
#include "game/Game.h"
#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/BundleController.h"
#include "game/state/DefsController.h"
#include "game/ui/tutorial/HoleScreen.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/ui/tutorial/TutorialPrerequisites.h"
#include "game/ui/tutorial/TutorialStepView.h"
#include "game/ui/tutorial/TutorialWatchers.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

using namespace Events::Tutorials;
using testing::ElementsAre;
using testing::IsEmpty;

// Tutorials that the test writes, in a game without a scene.
struct TutorialManagerTest : FarmTest {
  std::vector<std::string> Happened;

  TutorialManagerTest() {
    RegisterGame();
    engine::Object::Make("Camera")->Add<engine::Camera>();
    Controllers["tutorials"] = [](GameState& game) {
      return std::make_unique<TutorialController>(game, *VerdalisContext::Instance().Content.BundlesLoader,
                                                  game.Get<DefsController>(), game.Get<BundleController>());
    };
    Configs.Edit<BundleConfig>().Bundles["tutorials_farm"] = {"tutorials_farm", {"embedded"}, {}};
    engine::Packages::Find<engine::Template>("Tutorials")->Copy();
    engine::Files::SetContentFolder(Folder.Path());
    std::filesystem::create_directories(Folder / "bundles/HD/tutorials_farm");
    std::filesystem::create_directories(Folder / "bundles/HD/HD");
    engine::Files::Write(Folder / "bundles/HD/HD/AssetBundleManifest.xml", "<AssetBundleManifest/>");

    VQ::Hear<TutorialChangedStep>(this, &TutorialManagerTest::OnStep);
    VQ::Hear<TutorialStarted>(this, &TutorialManagerTest::OnStarted);
    VQ::Hear<TutorialFinished>(this, &TutorialManagerTest::OnFinished);
    VQ::Hear<Events::PendingTutorialAdded>(this, &TutorialManagerTest::OnWaits);
  }
  ~TutorialManagerTest() override {
    engine::Scenes::DestroyAll();
    GameState::DropInstance();
    VerdalisContext::DropInstance();
    engine::Files::SetContentFolder({});
  }

  static TutorialManager& Manager() { return *TutorialManager::Instance(); }
  std::vector<std::string> WhatHappened() { return std::exchange(Happened, {}); }

  void Write(const std::string& name, const std::string& content) {
    engine::Files::Write(Folder / "bundles/HD/tutorials_farm" / (name + ".xml"),
                         "<TutorialDesc TutorialName=\"" + name + "\" " + content + "</TutorialDesc>");
    Defs.Tutorials.push_back(name);
  }
  void Begin() {
    Start();
    const engine::Promise<> loaded = Player<TutorialController>().OnSceneLoad("Farm_Earth");
    for (int frame = 0; frame < 100 && loaded.IsPending(); ++frame) Frame();
    ASSERT_EQ(loaded.State(), engine::PromiseState::Resolved) << testing::PrintToString(TakeErrors());
    Manager().Activate();
    engine::Object::Make("Watcher")->Add<TutorialTriggerWatcher>();
    Frame();
  }

 private:
  void OnStep(const TutorialChangedStep& event) { Happened.push_back(engine::Format("step {0}", event.StepNum)); }
  void OnStarted(const TutorialStarted& event) {
    EXPECT_TRUE(Player<TutorialController>().IsTutorialStateFinished(event.TutorialName));
    Happened.push_back("started " + event.TutorialName);
  }
  void OnFinished(const TutorialFinished& event) {
    EXPECT_FALSE(TutorialManager::IsTutorialActive());
    Happened.push_back("finished " + event.TutorialName);
  }
  void OnWaits(const Events::PendingTutorialAdded& event) {
    Happened.push_back("waits " + event.TutorialDesc->TutorialName);
  }
};

constexpr const char* TwoSteps = R"(> <Trigger Type="FieldOpened" Param="1"/> <Steps>
  <step> <Holes> <hole Event="SoftAdded"/> <hole Event="WorkerStart" EventParam="2"/> </Holes> </step>
  <step> <Holes> <hole Event="PointerUp"/> </Holes> </step> </Steps>)";

TEST_F(TutorialManagerTest, ATutorialGoesFromItsTriggerThroughTheEventsOfItsSteps) {
  Write("First", TwoSteps);
  Begin();
  VQ::EventManager::Fire(Events::FieldOpened{Level, 0});
  EXPECT_THAT(WhatHappened(), IsEmpty());
  VQ::EventManager::Fire(Events::FieldOpened{Level, 1});
  EXPECT_THAT(WhatHappened(), ElementsAre("step 0", "started First"));

  VQ::EventManager::Fire(Events::WorkerStart{1});
  VQ::EventManager::Fire(Events::WorkerStart{2});
  EXPECT_TRUE(HoleScreen::Instance()->IsActive());
  VQ::EventManager::Fire(Events::BalanceSoftAdded{});
  EXPECT_THAT(WhatHappened(), ElementsAre("step 1"));
  VQ::EventManager::Fire(TutorialPointerUp{"anything"});
  EXPECT_THAT(WhatHappened(), ElementsAre("finished First"));
  EXPECT_FALSE(HoleScreen::Instance()->IsActive());

  VQ::EventManager::Fire(Events::FieldOpened{Level, 1});
  EXPECT_THAT(WhatHappened(), IsEmpty());
}

TEST_F(TutorialManagerTest, AScenesCueFollowsTheFirstBuildingThatIsPlaced) {
  for (const char* name : {"Town", "Village"})
    Write(name, engine::Format(R"(> <Trigger Type="AnimationComplete" Param="{0}"/>
      <Steps> <step> <Holes> <hole Event="SoftAdded"/> </Holes> </step> </Steps>)",
                               name));
  Begin();
  auto& cue = *engine::Object::Make("Cue")->Add<DebugTutorialTrigger>();
  cue.AnimationName = "Town";
  Frame();
  for (const char* started : {"Town", ""}) {
    VQ::EventManager::Fire(TutorialFieldPlaced{});
    for (int frame = 0; frame < 3; ++frame) Frame();
    EXPECT_EQ(TutorialManager::CurTutorialName(), started);
    VQ::EventManager::Fire(Events::BalanceSoftAdded{});
    cue.AnimationName = "Village";
  }
}

TEST_F(TutorialManagerTest, WhatMayWaitStartsWhenItCanTheLastOneFirst) {
  constexpr const char* Waiting = R"( CanWait="true"> <Trigger Type="FieldOpened"/>
    <Prerequisites> <item Type="HasFreeRobots"/> </Prerequisites>
    <Steps> <step> <Holes> <hole Event="SoftAdded"/> </Holes> </step> </Steps>)";
  Write("A", Waiting);
  Write("B", Waiting);
  Write("Impatient", R"(> <Trigger Type="FieldOpened"/> <Prerequisites> <item Type="HasFreeRobots"/> </Prerequisites>
    <Steps> <step> <Holes> <hole Event="SoftAdded"/> </Holes> </step> </Steps>)");
  Begin();
  for (int i = 0; i < 2; ++i) VQ::EventManager::Fire(Events::FieldOpened{Level, 0});
  EXPECT_THAT(WhatHappened(), ElementsAre("waits A", "waits B"));
  AddRobot("Rusty", 1);
  WhatHappened();
  EXPECT_TRUE(Manager().TryStartPendingTutorial());
  EXPECT_EQ(TutorialManager::CurTutorialName(), "B");
  VQ::EventManager::Fire(Events::BalanceSoftAdded{});
  EXPECT_TRUE(Manager().TryStartPendingTutorial());
  EXPECT_EQ(TutorialManager::CurTutorialName(), "A");
}

TEST_F(TutorialManagerTest, OneForTheSceneWaitsForTheFingerAndOneForAWindowIsGoneWithIt) {
  constexpr const char* OnFieldOpened = R"(> <Trigger Type="FieldOpened"/> <Prerequisites> {0} </Prerequisites>
    <Steps> <step> <Holes> <hole Event="SoftAdded"/> </Holes> </step> </Steps>)";
  Write("InScene", engine::Format(OnFieldOpened, R"(<item Type="NoWindows"/>)"));
  Write("InWindow", engine::Format(OnFieldOpened, R"(<item Type="LevelIndex" Param="0"/>)"));
  Begin();
  engine::Input::SetMultiTouch(true);
  engine::Input::TurnWheel(1);  // two fingers, of whose end nobody hears
  Frame();
  VQ::EventManager::Fire(Events::FieldOpened{Level, 0});
  EXPECT_FALSE(Manager().TryStartPendingTutorial());
  EXPECT_THAT(WhatHappened(), ElementsAre("waits InScene"));
  while (!engine::Input::Fingers().empty()) Frame();
  EXPECT_TRUE(Manager().TryStartPendingTutorial());
  EXPECT_EQ(TutorialManager::CurTutorialName(), "InScene");
}

TEST_F(TutorialManagerTest, WhoLosesSightOfWhatItIsAboutIsLedBackThere) {
  Write("Cake", R"(> <Trigger Type="FieldOpened"/> <Prerequisites> <item Type="HasFreeRobots"/> </Prerequisites> <Steps>
    <step> <Holes> <hole Target="Custom" TargetParam="Door"/> </Holes> </step>
    <step> <Holes> <hole Event="PointerUp"/> </Holes> </step>
    <step> <Holes> <hole Target="Custom" TargetParam="Cake"/> </Holes> </step> </Steps>)");
  Begin();
  AddRobot("Rusty", 1);
  const auto make = [](const char* name) -> engine::Object& {
    auto& target = *engine::Object::Make(name)->Add<TutorialTarget>();
    target.TargetParam = name;
    return target.Owner();
  };
  engine::Object &door = make("Door"), &cake = make("Cake");
  const auto goToCake = [&] {
    VQ::EventManager::Fire(TutorialClick{"Door"});
    VQ::EventManager::Fire(TutorialPointerUp{"anything"});
    EXPECT_EQ(TutorialManager::CurrentStep(), 2);
    Frame(2);
    EXPECT_EQ(TutorialManager::CurrentStep(), 2);
    WhatHappened();
  };
  VQ::EventManager::Fire(Events::FieldOpened{Level, 0});
  goToCake();
  cake.SetActive(false);
  engine::Input::Press({100, 100});  // he may be on his way with it
  Frame(2);
  engine::Input::ReleaseAll();
  Frame(0.9F);
  EXPECT_THAT(WhatHappened(), IsEmpty());
  Frame(0.2F);
  EXPECT_THAT(WhatHappened(), ElementsAre("step 0"));

  cake.SetActive(true);
  goToCake();
  cake.SetPosition({5000, 0});  // beside the screen
  Frame(1.1F);
  EXPECT_THAT(WhatHappened(), ElementsAre("step 0"));
  door.SetActive(false);
  Frame(1.9F);
  EXPECT_THAT(WhatHappened(), IsEmpty()) << "it may have yet to appear";
  Frame(0.2F);
  EXPECT_THAT(WhatHappened(), ElementsAre("finished Cake"));
}

TEST_F(TutorialManagerTest, ABoostersButtonCountsAsClickedOnceItIsTouched) {
  Write("Hurry", R"(> <Trigger Type="FieldOpened"/> <Steps>
    <step> <Holes> <hole Target="WindowBoosterButton" TargetParam="TimeSkip"/> </Holes> </step> </Steps>)");
  Begin();
  auto& button = *engine::Object::Make("Button")->Add<BoosterButtonTrigger>();
  button.SetBoosterType(BoosterType::TimeSkip);
  VQ::EventManager::Fire(Events::FieldOpened{Level, 0});
  EXPECT_THAT(WhatHappened(), ElementsAre("step 0", "started Hurry"));
  engine::PointerEvent touch;
  button.OnPointerDown(touch);
  EXPECT_THAT(WhatHappened(), ElementsAre("finished Hurry"));
}

TEST_F(TutorialManagerTest, ATapBesideTheHolesEndsItAfterFiveSecondsOnAStep) {
  Write("First", TwoSteps);
  Write("Strict", R"(> <Trigger Type="FieldOpened" Param="2"/>
    <Steps> <step DisableSafeTimerOnThisStep="true"> <Holes> <hole Event="SoftAdded"/> </Holes> </step> </Steps>)");
  Begin();
  const auto tapBeside = [] { HoleScreen::Instance()->OnTap.Fire({500, 500}); };
  VQ::EventManager::Fire(Events::FieldOpened{Level, 1});
  Frame(4.9F);
  tapBeside();
  EXPECT_TRUE(TutorialManager::IsTutorialActive());
  Frame(0.2F);
  tapBeside();
  EXPECT_FALSE(TutorialManager::IsTutorialActive());

  VQ::EventManager::Fire(Events::FieldOpened{Level, 2});
  Frame(6);
  tapBeside();
  EXPECT_EQ(TutorialManager::CurTutorialName(), "Strict");
}

TEST_F(TutorialManagerTest, PrerequisitesAskTheGame) {
  Write("Any", TwoSteps);
  Begin();
  Open(1);
  AddRobot("Rusty", 1);
  const struct {
    const char *Type, *Param;
    bool Holds;
  } cases[] = {{"LevelIndex", "0", true},
               {"LevelIndex", "1", false},
               {"LevelIndexGreater", "0", false},
               {"FieldOpened", "0", true},
               {"FieldOpened", "1", false},
               {"FieldOpened", "x", false},
               {"HasFreeRobots", "", true},
               {"PlayerHasNoRobots", "", false},
               {"HasRobotsForFair", "", true},
               {"AllRobotsIsChampions", "", false},
               {"HasAnyBooster", "", false},
               {"CanMerge", "", false},
               {"HadFirstMerge", "False", true},
               {"HadFirstMerge", "true", false},
               {"TutorialNotCompleted", "Any", true},
               {"NoWindows", "", true},
               {"ShopWindowDidntAppear", "", true},
               {"CanAutomateField", "1", false},
               {"OldPlayerUpdate", "", false},
               {"CanEndLevel", "", true},
               {"CanUseBooster", "Income", false}};
  for (const auto& each : cases) {
    TutorialPrerequisite prerequisite;
    prerequisite.Param = each.Param;
    ASSERT_TRUE(engine::Parse(each.Type, prerequisite.Type)) << each.Type;
    EXPECT_EQ(IsPrerequisiteCompleted(prerequisite, *Info), each.Holds) << each.Type << " " << each.Param;
  }
  EXPECT_EQ(IsPrerequisiteCompleted({TutorialPrerequisiteType::PlayerSelectedRobot, {}}, *Info), std::nullopt);
}

TEST_F(TutorialManagerTest, ProgressIsSavedAndWhatIsOffCountsAsFinished) {
  Write("First", TwoSteps);
  Begin();
  auto& tutorials = Player<TutorialController>();
  EXPECT_FALSE(tutorials.IsTutorialFinished("First", "First"));
  EXPECT_TRUE(tutorials.IsTutorialFinished("Old", "Old"));
  EXPECT_FALSE(tutorials.IsTutorialStateFinished("Old"));
  tutorials.SetTutorialCompleted("First");
  EXPECT_THAT(tutorials.ActiveTutorials(), IsEmpty());

  VQ::XmlDocument save;
  tutorials.Save(save.AddChild("tutorials"));
  EXPECT_EQ(save.OuterXml(), R"(<tutorials><tutorial name="First" value="true"/></tutorials>)");
  tutorials.Reset();
  save.Parse(
      R"(<tutorials><tutorial name="A" value="false"/><tutorial name="B"/><tutorial name="C" value="true"/></tutorials>)");
  tutorials.Load(save.FirstChild());
  EXPECT_FALSE(tutorials.IsTutorialStateFinished("A"));
  EXPECT_FALSE(tutorials.IsTutorialStateFinished("B"));
  EXPECT_TRUE(tutorials.IsTutorialStateFinished("C"));
}

TEST_F(TutorialManagerTest, ThreeHolesLetTapsThrough) {
  Begin();
  HoleScreen& screen = *HoleScreen::Instance();
  EXPECT_EQ(screen.ShowHole({.Center = {0, 0}, .RadiusX = 200, .RadiusY = 100, .IsSquare = true}), 0);
  EXPECT_EQ(screen.ShowHole({.Center = {500, 0}, .RadiusX = 50}), 1);
  EXPECT_EQ(screen.ShowHole({.Center = {0, 500}, .RadiusX = 50, .RadiusY = 20}), 2);
  EXPECT_EQ(screen.ShowHole({}), -1);
  EXPECT_EQ(TakeErrors().size(), 1U);
  const struct {
    engine::Vector2 Point;
    bool IsCaught;
  } cases[] = {{{99, 49}, false}, {{101, 0}, true},  {{0, 51}, true},  {{550, 0}, false},
               {{540, 40}, true}, {{540, 0}, false}, {{0, 530}, true}, {{40, 500}, false}};
  for (const auto& [point, isCaught] : cases)
    EXPECT_EQ(screen.Catches(engine::Camera::Main()->ToScreen(point)), isCaught) << engine::Print(point);

  screen.HideHole(1);
  EXPECT_EQ(screen.ShowHole({}), 1);
  screen.HideAllHoles();
  EXPECT_FALSE(screen.IsActive());
}

}  // namespace
}  // namespace Verdalis
