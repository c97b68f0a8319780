#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Base.h"
#include "engine/controls/Canvas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/objects/Scenes.h"
#include "tests/support/TemporaryFolder.h"

// Where a finger goes: a point of the world, or the middle of an object, which can be told by its name.
struct Spot {
  engine::Vector2 World;

  Spot(engine::Vector2 world) : World(world) {}
  Spot(float x, float y) : World{x, y} {}
  Spot(const engine::Object& object);
  Spot(const engine::Component& component) : Spot(component.Owner()) {}
  Spot(const char* name);
};

// A clean engine without a window, played by a test: the clock stands at noon, chance is the same in every run, saves
// and settings go to a folder that vanishes with it.
//
//   Driver play("Farm_Earth");
//   play.Tap("Menu/Start");
//   play.Run(0.5f);
//   EXPECT_EQ(play.Find<Label>("Score").Text(), "1");
class Driver {
 public:
  explicit Driver(std::string_view scene = {}, engine::Vector2 screen = {540, 960});
  ~Driver();
  Driver(const Driver&) = delete;
  Driver& operator=(const Driver&) = delete;

  // --- Time
  void Step(float seconds = 1 / 60.0f);  // one frame of that length
  void Run(float seconds);               // frames of 1/60 s
  template <class F>
  bool RunUntil(F&& isDone, float atMostSeconds = 10) {
    for (int left = static_cast<int>(atMostSeconds * 60); left > 0 && !isDone(); --left) Step();
    return isDone();
  }
  void SetTime(engine::DateTime utcNow);

  // --- Scenes and objects
  void Load(std::string_view scene);  // in place of all others, and runs its first frame
  // A camera that shows a pixel for each unit, and a canvas that fills it, for what a test builds by hand.
  engine::Canvas& MakeStage(engine::CanvasKind kind = engine::CanvasKind::World);
  // By name or by the end of the path, in all scenes; an active one if there is any. Throws when there is none.
  engine::Object& Find(std::string_view name);
  template <class T>
  T& Find(std::string_view name) {
    if (T* found = Find(name).Get<T>()) return *found;
    throw engine::Exception(std::string(name) + " has no " + std::string(engine::TypeName<T>()));
  }

  // --- The hand. Each of the first three is one frame.
  void Press(Spot spot);
  void Move(Spot spot);
  void Release();
  void Tap(Spot spot);
  void Drag(Spot from, Spot to, int moves = 10);
  void PressBack();  // the phone's back key

  // --- What came of it
  engine::Picture Shot();
  engine::Color PixelAt(Spot spot);  // of a new picture; take a `Shot` to look at several
  std::filesystem::path Folder() const { return _folder.Path(); }

 private:
  TemporaryFolder _folder;
};
