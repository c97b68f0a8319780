/*
 * Lets components create, destroy, hide and move objects at random from inside their own lifecycle
 * moments, destructors, tweens and waits, to show that the engine survives changes made while it
 * is at work. Ten seeded runs of 300 frames pass if no Wild is left after Stop and no error was
 * added.
 */
#include "engine/Engine.h"
#include "engine/controls/Image.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/drawing/Camera.h"
#include "engine/frames/Frames.h"
#include "engine/frames/ObjectTweens.h"
#include "engine/frames/Routines.h"
#include "engine/objects/Scenes.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {
namespace {

int Pick(int count) { return Random::Int(0, count); }

// Starts at a random root and goes one level deeper with a chance of two in three. Gives null only
// when there are no roots.
Object* PickObject() {
  std::vector<Object*> objects = Scenes::Roots();
  Object* picked = nullptr;
  while (!objects.empty() && (!picked || Pick(3) > 0)) {
    picked = objects[static_cast<size_t>(Pick(static_cast<int>(objects.size())))];
    objects = picked->Children();
  }
  return picked;
}

// May do anything to anybody in each of its moments, and in its destructor.
class Wild : public Component {
 public:
  static inline int Living = 0, Depth = 0;

  Wild() { ++Living; }
  ~Wild() override {
    --Living;
    // Acts only if WhenCreated ran, so one that never came to life stays quiet.
    if (_wasCreated) Act();
  }

  static void Act() {
    // Any action can set off moments that call Act again, so the depth is limited, and three calls
    // in four do nothing.
    if (Depth > 5 || Pick(4) > 0) return;
    ++Depth;
    // Handles, because either object may be destroyed by what an action sets off. With nothing to
    // pick, the switch falls to case 0 and makes a new object.
    Handle<Object> some = PickObject(), other = PickObject();
    switch (some ? Pick(10) : 0) {
      case 0:
      case 1:
      case 2: Grow(Object::Make("wild", other.Get())); break;
      case 3: some->Destroy(); break;
      case 4: some->SetActive(!some->IsActiveSelf()); break;
      case 5: some->SetParent(other.Get(), Pick(2) ? KeepPlace::World : KeepPlace::Local); break;
      case 6: some->SetPlace(Pick(5)); break;
      case 7:
        if (!some->Parent()) some->SurviveSceneLoads();
        break;
      case 8: Sequence(*some).Append(MoveTo(*some, Vector3(100, 0), 0.1f)).AppendCallback(&Act); break;
      case 9:
        if (auto* host = some->Get<Wild>()) After(*host, 0.1f, &Act);
        break;
    }
    --Depth;
  }

 protected:
  void WhenCreated() override {
    _wasCreated = true;
    Act();
  }
  void WhenEnabled() override { Act(); }
  void WhenFirstFrame() override { Act(); }
  void WhenUpdated() override { Act(); }
  void WhenLateUpdated() override { Act(); }
  void WhenDisabled() override { Act(); }
  void WhenDestroyed() override { Act(); }

 private:
  static void Grow(Handle<Object> object) {
    int kind = Pick(5);
    if (kind == 0) object->Add<Image>();
    if (kind == 1) object->Add<VerticalGroup>();
    if (kind == 2) object->Add<Canvas>()->SetKind(CanvasKind::Screen);
    if (kind == 3) object->Add<Camera>();
    object->Add<Wild>();
    // The first Wild may have destroyed the object in its own moments, so the handle is asked
    // again.
    if (object) object->Add<Wild>();
  }

  bool _wasCreated = false;
};

}  // namespace

TEST(Life, NothingThatMomentsDoBreaksItOrOutlivesTheEnd) {
  TemporaryFolder folder;
  int errors = Console::ErrorCount();
  for (uint64_t seed = 1; seed <= 10; ++seed) {
    // A fixed seed repeats the same run, so a failure can be found again by its number.
    Random::Seed(seed);
    Start({.IsHeadless = true});
    for (int frame = 0; frame < 300; ++frame) {
      while (Scenes::Roots().size() < 10) Object::Make("wild")->Add<Wild>();
      // Clears the scene every 50 frames. Destroying one root may take others with it, hence the
      // handles and the check.
      if (frame % 50 == 49)
        for (Handle<Object> each : Scenes::Roots())
          if (each) each->Destroy();
      Frames::Step(0.05f);
      for (const Object* each : Scenes::Roots()) each->ToWorld();
    }
    Stop();
    EXPECT_EQ(Wild::Living, 0) << "seed " << seed;
  }
  EXPECT_EQ(Console::ErrorCount(), errors);
}

}  // namespace engine
