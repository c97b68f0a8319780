#include "framework/scenes/EngineContext.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using testing::ElementsAre;

std::vector<std::string> ran;
std::vector<std::string> Ran() { return std::exchange(ran, {}); }

struct Model : engine::Living {
  std::string Name;
  std::function<void()> Act;
  explicit Model(std::string name) : Name(std::move(name)) {}
  void Run() {
    ran.push_back(Name);
    if (auto act = Act) act();
  }
  void Tell(bool status) { ran.push_back(Name + (status ? " yes" : " no")); }
};

struct EngineContextTest : FrameworkTest {
  Model A{"a"}, B{"b"}, C{"c"};
  EngineContext& Context = EngineContext::Instance();

  EngineContextTest() { ran.clear(); }
  void Add(Model& model) { Context.AddUpdateCallback({&model, &Model::Run}); }
  void Remove(Model& model) { Context.RemoveUpdateCallback({&model, &Model::Run}); }
};

TEST_F(EngineContextTest, ChangesOfTheCallbacksCountFromTheNextFrame) {
  Add(A);
  Add(B);
  Add(B);
  A.Act = [&] {
    Remove(A);
    Remove(B);
    Add(C);
  };
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("a", "b", "b"));
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("b", "c"));
}

TEST_F(EngineContextTest, AFailureEndsThePassOfThatFrame) {
  Add(A);
  Add(B);
  A.Act = [] { throw std::runtime_error("broken"); };
  Frame();
  A.Act = nullptr;
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("a", "a", "b"));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(EngineContextTest, CallbacksOfObjectsThatAreGoneAreSkipped) {
  auto gone = std::make_unique<Model>("gone");
  Add(*gone);
  Add(B);
  A.Act = [&] { gone.reset(); };
  Context.AddOnGuiCallback({&A, &Model::Run});
  Context.AddOnGuiCallback({gone.get(), &Model::Run});
  Context.AddOnGuiCallback(nullptr);
  Context.AddOnGuiCallback({&C, &Model::Run});
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("gone", "b", "a", "c"));
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("b", "a", "c"));
}

TEST_F(EngineContextTest, TheGuiPassBearsChanges) {
  A.Act = [&] {
    for (int i = 0; i < 50; ++i) Context.AddOnGuiCallback({&B, &Model::Run});
    Context.RemoveOnGuiCallback({&A, &Model::Run});
  };
  Context.AddOnGuiCallback({&A, &Model::Run});
  Context.AddOnGuiCallback({&C, &Model::Run});
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("a", "c"));
}

TEST_F(EngineContextTest, EverythingEndsAlsoWhenSomethingFails) {
  Context.AddDestroyCallback({&A, &Model::Run});
  Context.AddDestroyCallback({&B, &Model::Run});
  A.Act = [&] {
    Context.AddDestroyCallback({&C, &Model::Run});
    throw std::runtime_error("broken");
  };
  Context.OnQuit.Subscribe(&A, {&A, &Model::Run});
  Context.OnQuit.Unsubscribe({&A, &Model::Run});
  Context.Owner().Destroy();
  EXPECT_THAT(Ran(), ElementsAre("a", "b", "c"));
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_FALSE(Context.OnQuit.HasWatchers());

  EngineContext::RemoveUpdateCallbackSafe({&A, &Model::Run});
  EXPECT_FALSE(EngineContext::HasInstance());
  EngineContext::AddUpdateCallbackSafe({&B, &Model::Run});
  Frame();
  EXPECT_THAT(Ran(), ElementsAre("b"));
}

TEST_F(EngineContextTest, PassesOnWhatHappensToTheProgram) {
  Context.OnPause.Subscribe(&A, {&A, &Model::Tell});
  Context.OnFocus.Subscribe(&B, {&B, &Model::Tell});
  Context.OnQuit.Subscribe(&C, {&C, &Model::Run});
  engine::Frames::SetFocused(false);
  engine::Frames::SetPaused(true);
  engine::Frames::SetPaused(false);
  engine::Frames::Quit();
  EXPECT_THAT(Ran(), ElementsAre("b no", "a yes", "a no", "c"));
}

class Lasting : public SingleBehaviour<Lasting> {
 public:
  int Inits = 0;

 protected:
  void Init() override { ++Inits; }
};

TEST_F(EngineContextTest, ASingleComponentIsFoundOrMade) {
  EXPECT_EQ(Lasting::SafeInstance(), nullptr);
  auto* placed = engine::Object::Make("placed")->Add<Lasting>();
  EXPECT_FALSE(Lasting::HasInstance());
  EXPECT_EQ(&Lasting::Instance(), placed);
  EXPECT_EQ(placed->Inits, 0);
  placed->Owner().Destroy();
  EXPECT_EQ(Lasting::Instance().Owner().Name(), "[Lasting]");
  EXPECT_EQ(Lasting::Instance().Inits, 1);
}

class ReadsItself : public SingleInstance<ReadsItself> {
 public:
  int Value = 0;
  ReadsItself() {
    if (isReading) Instance();
  }
  static inline bool isReading = false;
};

TEST_F(EngineContextTest, ASingleObjectCannotBeReadWhileItIsBeingMade) {
  ReadsItself::isReading = true;
  EXPECT_THROW(ReadsItself::Instance(), engine::Exception);
  ReadsItself::isReading = false;
  ReadsItself& old = ReadsItself::Instance();
  old.Value = 5;
  ReadsItself::RecreateInstance();
  EXPECT_EQ(ReadsItself::Instance().Value, 0);
  EXPECT_EQ(old.Value, 5);
  ReadsItself::DropInstance();
}

}  // namespace
}  // namespace VQ
