#include "engine/Engine.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Types.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> journal;
std::vector<std::string> Journal() { return std::exchange(journal, {}); }

class Witness : public Component {
 public:
  ~Witness() override { journal.push_back("freed " + _name); }

 protected:
  void WhenCreated() override { Note("created "); }
  void WhenEnabled() override { Note("enabled "); }
  void WhenFirstFrame() override { Note("first frame "); }
  void WhenDestroyed() override { Note("destroyed "); }

 private:
  void Note(std::string moment) { journal.push_back(moment + (_name = Owner().Name())); }
  std::string _name;
};

struct ScenesTest : testing::Test {
  TemporaryFolder Folder;

  ScenesTest() {
    Folder.Write("resources/Farm.scene.xml", "<scene><Witness name='a'/><Witness name='b'/></scene>");
    Folder.Write("resources/Common.scene.xml", "<scene><Witness name='c'/></scene>");
    Files::SetContentFolder(Folder.Path());
    Start({.IsHeadless = true});
    Types::Add<Witness>();
    Scenes::WasLoaded().Add(&OnLoaded);
    Scenes::ActiveChanged().Add(&OnActiveChanged);
  }
  ~ScenesTest() override {
    Stop();
    Files::SetContentFolder({});
    journal.clear();
  }

  static void OnLoaded(Scene& scene, SceneMode mode) {
    journal.push_back("loaded " + scene.Name() + " " + Print(mode));
  }
  static void OnActiveChanged(Scene& scene) { journal.push_back("active " + scene.Name()); }
  static void Frame() { Frames::Step(0.02f); }
};

TEST_F(ScenesTest, AllAreEnabledThenTheNoticesComeThenTheFirstFrames) {
  Scenes::Load("Farm");
  EXPECT_THAT(Journal(), IsEmpty());
  Frame();
  EXPECT_THAT(Journal(),
              ElementsAre("created a", "enabled a", "created b", "enabled b", "loaded Farm Replace", "active Farm"));
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("first frame a", "first frame b"));
}

TEST_F(ScenesTest, AnotherSceneComesWhenTheOldOneIsGoneTheStarterLast) {
  Object* lasting = Object::Make("lasting");
  lasting->Add<Witness>();
  lasting->SurviveSceneLoads();
  Scenes::Load("Farm");
  Frame();
  Journal();
  Scenes::Load("Common");
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("first frame a", "first frame b", "destroyed b", "destroyed a", "freed b",
                                     "freed a", "created c", "enabled c", "loaded Common Replace", "active Common"));
  EXPECT_FALSE(lasting->IsDestroyed());
}

TEST_F(ScenesTest, WhatDestructorsMakeJoinsTheSceneThatComes) {
  struct Heir : Component {
    ~Heir() override { Object::Make("heir")->Add<Witness>(); }
  };
  Object::Make("old")->Add<Heir>();
  Scenes::Load("Common");
  Frame();
  EXPECT_EQ(Scenes::Active()->Name(), "Common");
  EXPECT_EQ(Scenes::Active()->Roots().size(), 2u);
  EXPECT_THAT(Journal(), testing::IsSupersetOf({"created heir", "created c"}));
}

TEST_F(ScenesTest, LoadsInTheOrderOfAskingOneAFrameAndIsReadyInTheFrameBefore) {
  auto farm = Scenes::LoadAsync("Farm", SceneMode::Replace);
  auto common = Scenes::LoadAsync("Common", SceneMode::Beside);
  std::vector<std::pair<float, float>> progress;
  for (int i = 0; i < 4; ++i) {
    progress.emplace_back(farm->Progress, common->Progress);
    Frame();
  }
  EXPECT_THAT(progress,
              ElementsAre(std::pair(0.0f, 0.0f), std::pair(0.9f, 0.0f), std::pair(1.0f, 0.9f), std::pair(1.0f, 1.0f)));
  EXPECT_EQ(Scenes::Roots().size(), 3u);
  EXPECT_EQ(Scenes::Active()->Name(), "Farm");
}

TEST_F(ScenesTest, AnUnknownSceneLeavesTheOldOneAndFails) {
  Scenes::Load("Farm");
  Frame();
  auto loading = Scenes::LoadAsync("Moon", SceneMode::Replace);
  Frame(), Frame();
  EXPECT_THAT(TakeErrors(), ElementsAre("There is no scene \"Moon\""));
  EXPECT_TRUE(loading->IsDone && loading->Failed);
  EXPECT_EQ(Scenes::Active()->Name(), "Farm");
}

TEST_F(ScenesTest, APackageGivesItsScenesAndAssetsWhileItIsOpen) {
  std::string folder = (Folder / "bundles/meadow").string();
  Folder.Write("bundles/meadow/Meadow.scene.xml", "<scene><object template='Cow'/></scene>");
  Folder.Write("bundles/meadow/animals/Cow.xml", "<Witness name='Cow'/>");
  Folder.Write("bundles/meadow/animals/Ant.xml", "<object/>");
  Folder.Write("bundles/meadow/notes.txt", "no asset");
  EXPECT_FALSE(Packages::Find<Witness>("Cow"));

  auto opening = Packages::Open(folder);
  EXPECT_EQ(Packages::Open(folder), opening);
  EXPECT_TRUE(opening->Done.IsPending());
  Frame();
  ASSERT_EQ(opening->Done.State(), PromiseState::Resolved);
  EXPECT_EQ(opening->Progress, 1);
  std::shared_ptr<Package> meadow = opening->Done.Result();
  EXPECT_EQ(Packages::Open(folder)->Done.Result(), meadow);
  EXPECT_EQ(meadow->Name(), "meadow");

  EXPECT_TRUE(meadow->Load<Witness>("Cow"));
  EXPECT_TRUE(meadow->Load<Template>("animals/Cow"));
  EXPECT_FALSE(meadow->Load<Witness>("Ant"));
  EXPECT_FALSE(meadow->Load<Template>("forests/Cow"));
  EXPECT_EQ(meadow->LoadAll<Witness>().size(), 1u);
  std::vector<std::string> names;
  for (const auto& each : meadow->LoadAll<Template>()) names.push_back(each->Name());
  EXPECT_THAT(names, ElementsAre("Ant", "Cow"));

  Scenes::Load("Meadow");
  Frame();
  EXPECT_NE(Scenes::Find<Witness>(), nullptr);
  Packages::Close(folder);
  EXPECT_FALSE(Packages::Find<Witness>("Cow"));
}

TEST_F(ScenesTest, AFolderThatIsNotThereIsNoPackage) {
  EXPECT_EQ(Packages::Open((Folder / "nowhere").string())->Done.State(), PromiseState::Rejected);
}

TEST_F(ScenesTest, ABigPackageIsLoadedOverSeveralFrames) {
  Packages::AddLoader(".slow", [](const std::string&) -> std::shared_ptr<Asset> {
    Clock::Advance(0.005);
    return nullptr;
  });
  for (int i = 0; i < 3; ++i) Folder.Write("big/" + Print(i) + ".slow", "");
  auto opening = Packages::Open((Folder / "big").string());
  Frame();
  EXPECT_FLOAT_EQ(opening->Progress, 2 / 3.0f);
  EXPECT_TRUE(opening->Done.IsPending());
  Frame();
  EXPECT_FALSE(opening->Done.IsPending());
}

}  // namespace
}  // namespace engine
