#include "engine/Engine.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Object.h"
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

// Writes down its moments with its object's name, and can act in one of them.
class Probe : public Component {
 public:
  std::string ActsWhen;
  std::function<void(Probe&)> Act;

  bool UpdatesFirst() const override { return Owner().Name() == "first"; }

 protected:
  void WhenCreated() override { Note("created"); }
  void WhenEnabled() override { Note("enabled"); }
  void WhenFirstFrame() override { Note("first frame"); }
  void WhenUpdated() override { Note("updated"); }
  void WhenLateUpdated() override { Note("late"); }
  void WhenDisabled() override { Note("disabled"); }
  void WhenDestroyed() override { Note("destroyed"); }

 private:
  void Note(std::string_view moment) {
    journal.push_back(Owner().Name() + " " + std::string(moment));
    if (Act && moment == ActsWhen) Act(*this);
  }
};

class Other : public Component {};

struct ObjectTest : testing::Test {
  TemporaryFolder Folder;

  ObjectTest() { Start({.IsHeadless = true}); }
  ~ObjectTest() override {
    Stop();
    journal.clear();
  }

  void Frame() { Frames::Step(0.02f); }
  // One that waits for its object to be switched on, so that a test can set it up.
  Probe* MakeWaiting(std::string name, std::string when, std::function<void(Probe&)> act, Object* parent = nullptr) {
    Object* object = Object::Make(std::move(name), parent);
    object->SetActive(false);
    Probe* probe = object->Add<Probe>();
    probe->ActsWhen = std::move(when);
    probe->Act = std::move(act);
    return probe;
  }
};

TEST_F(ObjectTest, GivesMomentsAsTheStateAsks) {
  Object* object = Object::Make("a");
  Probe* probe = object->Add<Probe>();
  EXPECT_THAT(Journal(), ElementsAre("a created", "a enabled"));
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("a first frame", "a updated", "a late"));
  probe->SetEnabled(false);
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("a disabled"));
  object->SetActive(false);
  probe->SetEnabled(true);
  Frame();
  EXPECT_THAT(Journal(), IsEmpty());
  object->SetActive(true);
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("a enabled", "a updated", "a late"));
  object->Destroy();
  object->Destroy();
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("a disabled", "a destroyed"));
}

TEST_F(ObjectTest, OneThatWasNeverActiveGetsNeitherCreatedNorDestroyed) {
  Object* parent = Object::Make("parent");
  parent->SetActive(false);
  Object::Make("child", parent)->Add<Probe>();
  parent->Destroy();
  EXPECT_THAT(Journal(), IsEmpty());
}

TEST_F(ObjectTest, WhatIsMadeDuringTheUpdatesHasItsFirstFrameInTheNextOne) {
  MakeWaiting("maker", "updated",
              [](Probe& self) {
                self.Act = nullptr;
                Object::Make("made")->Add<Probe>();
              })
      ->Owner()
      .SetActive(true);
  Journal();
  Frame();
  EXPECT_THAT(Journal(),
              ElementsAre("maker first frame", "maker updated", "made created", "made enabled", "maker late"));
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("made first frame", "maker updated", "made updated", "maker late", "made late"));
}

TEST_F(ObjectTest, UpdatesThoseFirstThatAskForIt) {
  Object::Make("a")->Add<Probe>();
  Object::Make("first")->Add<Probe>();
  Frame();
  Journal();
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("first updated", "a updated", "a late", "first late"));
}

TEST_F(ObjectTest, MayDestroyItselfInAnyMoment) {
  for (std::string moment : {"created", "enabled", "first frame", "updated", "disabled", "destroyed"}) {
    Probe* probe = MakeWaiting("a", moment, [](Probe& self) { self.Owner().Destroy(); });
    Handle<Probe> sibling = probe->Owner().Add<Probe>();
    Handle<Object> object = &probe->Owner();
    object->SetActive(true);
    if (object) Frame();
    if (object) object->Destroy();
    EXPECT_FALSE(object) << moment;
    EXPECT_FALSE(sibling);
    auto happened = Journal();
    // The sibling that was not reached gets nothing; whoever was created is told of the end, once.
    EXPECT_EQ(std::count(happened.begin(), happened.end(), "a created"),
              std::count(happened.begin(), happened.end(), "a destroyed"))
        << moment;
    Frame();
    EXPECT_THAT(Journal(), IsEmpty()) << moment;
  }
}

TEST_F(ObjectTest, AnObjectThatIsDestroyedWhileAComponentIsAddedGivesNone) {
  class Fleeting : public Component {
    void WhenCreated() override { Owner().Destroy(); }
  };
  EXPECT_EQ(Object::Make("a")->Add<Fleeting>(), nullptr);
}

TEST_F(ObjectTest, SwitchingOffWhileBeingCreatedLeavesItCreatedAndOff) {
  Probe* probe = MakeWaiting("a", "created", [](Probe& self) { self.Owner().SetActive(false); });
  probe->Owner().SetActive(true);
  EXPECT_THAT(Journal(), ElementsAre("a created"));
  probe->Owner().SetActive(true);
  EXPECT_THAT(Journal(), ElementsAre("a enabled"));
}

TEST_F(ObjectTest, DestroyRunsAllDisabledThenAllDestroyedMomentsWhichStillSeeWhatIsBelow) {
  Probe* top = MakeWaiting(
      "top", "destroyed",
      [](Probe& self) {
        EXPECT_NE(self.GetBelow<Other>(), nullptr);
        EXPECT_NE(self.Owner().Find("child"), nullptr);
        EXPECT_EQ(Scenes::Find<Other>(), nullptr);  // seen from outside it is gone
        self.Owner().Parent()->Destroy();           // what is above may go in the same breath
      },
      Object::Make("above"));
  Handle<Object> above = top->Owner().Parent();
  Object* child = Object::Make("child", &top->Owner());
  child->Add<Other>();
  child->Add<Probe>();
  top->Owner().SetActive(true);
  EXPECT_NE(Scenes::Find<Other>(), nullptr);
  Journal();
  top->Owner().Destroy();
  EXPECT_FALSE(above);
  EXPECT_THAT(Journal(), ElementsAre("child disabled", "top disabled", "child destroyed", "top destroyed"));
}

TEST_F(ObjectTest, AFailingMomentIsReportedAndTheNextOneRuns) {
  Probe* probe = MakeWaiting("a", "created", [](Probe&) { throw Exception("No seeds"); });
  probe->Owner().SetActive(true);
  const auto lines = TakeLines();
  EXPECT_THAT(Journal(), ElementsAre("a created", "a enabled"));
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_EQ(lines[0].Type, LogType::Exception);
  EXPECT_EQ(lines[0].Source, "a, Probe");
}

TEST_F(ObjectTest, KeepsItsPlaceInTheWorldOrBelowItsParent) {
  Object* mirrored = Object::Make("mirrored");
  mirrored->SetLocalPosition({100, 50, 3});
  mirrored->SetLocalRotation({0, 180, 30});
  mirrored->SetLocalScale({2, 2, 1});
  Object* object = Object::Make("object");
  object->SetLocalPosition({7, 8, 1});
  object->SetLocalRotation({0, 0, 20});
  Matrix before = object->ToWorld();

  object->SetParent(mirrored);
  const Matrix& after = object->ToWorld();
  for (float Matrix::*part : {&Matrix::A, &Matrix::B, &Matrix::C, &Matrix::D, &Matrix::X, &Matrix::Y})
    EXPECT_NEAR(std::abs(after.*part), std::abs(before.*part), 1e-4);
  EXPECT_FLOAT_EQ(object->Position().Z, 1);
  EXPECT_FLOAT_EQ(object->LocalPosition().Z, -2);

  Vector3 local = object->LocalPosition();
  object->SetParent(nullptr, KeepPlace::Local);
  EXPECT_EQ(object->Position(), local);
}

TEST_F(ObjectTest, APlaceFollowsWhatIsAbove) {
  Object* top = Object::Make("top");
  Object* leaf = Object::Make("leaf", Object::Make("middle", top));
  EXPECT_EQ(leaf->Position(), Vector3());
  top->SetLocalPosition({5, 0});
  EXPECT_EQ(leaf->Position(), Vector3(5, 0));
}

TEST_F(ObjectTest, ComponentsAreFoundBelowAndAbove) {
  Object *top = Object::Make("top"), *off = Object::Make("off", top), *last = Object::Make("last", top);
  Other *inOff = off->Add<Other>(), *inLast = last->Add<Other>();
  off->SetActive(false);
  EXPECT_THAT(top->GetAllBelow<Other>(), ElementsAre(inOff, inLast));
  EXPECT_THAT(top->GetAllBelow<Other>(false), ElementsAre(inLast));
  EXPECT_EQ(top->GetBelow<Other>(false), inLast);
  EXPECT_EQ(Object::Make("leaf", last)->GetAbove<Other>(), inLast);
  EXPECT_EQ(top->GetAbove<Other>(), nullptr);
}

TEST_F(ObjectTest, OrderFollowsTheHierarchy) {
  Object *a = Object::Make("a"), *b = Object::Make("b"), *inA = Object::Make("in a", a);
  EXPECT_LT(a->Order(), inA->Order());
  EXPECT_LT(inA->Order(), b->Order());
  b->SetFirst();
  EXPECT_LT(b->Order(), a->Order());
  b->SetPlace(99);
  EXPECT_LT(a->Order(), b->Order());
}

TEST_F(ObjectTest, AtTheEndScenesGoFirstThenLastingObjectsTheNewestFirst) {
  for (std::string name : {"old", "new"}) {
    Object* lasting = Object::Make(name);
    lasting->Add<Probe>();
    lasting->SurviveSceneLoads();
  }
  Object::Make("in scene")->Add<Probe>();
  Journal();
  Scenes::DestroyAll();
  auto happened = Journal();
  std::erase_if(happened, [](const std::string& each) { return !each.ends_with("destroyed"); });
  EXPECT_THAT(happened, ElementsAre("in scene destroyed", "new destroyed", "old destroyed"));
}

TEST_F(ObjectTest, WhatIsCopiedBelowADyingObjectNeverLives) {
  Types::Add<Probe>();
  Folder.Write("barn/Crate.xml", "<object><Probe name='apple'/></object>");
  Packages::Open((Folder / "barn").string());
  Frame();
  Object& top = MakeWaiting("top", "destroyed", [](Probe& self) {
                  Packages::Find<Template>("Crate")->Copy(&self.Owner());
                })->Owner();
  top.SetActive(true);
  Journal();
  top.Destroy();
  Frame();
  EXPECT_THAT(Journal(), ElementsAre("top disabled", "top destroyed"));
}

TEST_F(ObjectTest, WhatLastMomentsMakeAtTheEndNeverLives) {
  Object& lasting = MakeWaiting("lasting", "destroyed", [](Probe&) {
                      Object* late = Object::Make("late");
                      late->SurviveSceneLoads();
                      late->Add<Probe>();
                      Object::Make("latest")->Add<Probe>();
                    })->Owner();
  lasting.SurviveSceneLoads();
  lasting.SetActive(true);
  Journal();
  Scenes::DestroyAll();
  EXPECT_THAT(Journal(), ElementsAre("lasting disabled", "lasting destroyed"));
  EXPECT_THAT(Scenes::Roots(), IsEmpty());
}

}  // namespace
}  // namespace engine
