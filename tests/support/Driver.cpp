#include "tests/support/Driver.h"

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/controls/Input.h"
#include "engine/frames/Frames.h"

using namespace engine;

namespace {

Vector2 ToScreen(Spot spot) {
  const Camera* camera = Camera::Main();
  return camera ? camera->ToScreen(spot.World) : spot.World;
}

// By the end of its path. Names are compared one by one, since tests that play by the screen ask for everything on it.
bool IsCalled(const Object& object, std::string_view name) {
  const Object* each = &object;
  for (; each && name.ends_with(each->Name()); each = each->Parent()) {
    name.remove_suffix(each->Name().size());
    if (name.empty()) return true;
    if (!name.ends_with('/')) return false;
    name.remove_suffix(1);
  }
  return false;
}

Object* FindBelow(const std::vector<Object*>& objects, std::string_view name, bool isActive) {
  for (Object* each : objects) {
    if (IsCalled(*each, name) && each->IsActive() == isActive) return each;
    if (Object* found = FindBelow(each->Children(), name, isActive)) return found;
  }
  return nullptr;
}

Object& FindObject(std::string_view name) {
  for (bool isActive : {true, false})
    if (Object* found = FindBelow(Scenes::Roots(), name, isActive)) return *found;
  throw Exception("There is no object " + std::string(name));
}

}  // namespace

Spot::Spot(const char* name) : Spot(FindObject(name)) {}

Spot::Spot(const Object& object) : World(object.Position().Flat()) {
  if (const Layout* layout = Layout::Of(&object)) World = object.ToWorld().Apply(layout->LocalRect().Center());
}

Driver::Driver(std::string_view scene, Vector2 screen) {
  Random::Seed(1);
  Start({.IsHeadless = true});
  SetTime(DateTime::Of(2024, 5, 15, 12));
  Screen::SetSize(static_cast<int>(screen.X), static_cast<int>(screen.Y));
  if (!scene.empty()) Load(scene);
}

Driver::~Driver() {
  Stop();
  Random::Script(nullptr);
}

void Driver::Step(float seconds) { Frames::Step(seconds); }

void Driver::Run(float seconds) {
  for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) Step();
}

void Driver::SetTime(DateTime utcNow) { Clock::Stop(utcNow); }

void Driver::Load(std::string_view scene) {
  Scenes::Load(std::string(scene));
  Step();  // it comes up at the end of this frame
  Step();
}

Canvas& Driver::MakeStage(CanvasKind kind) {
  Object::Make("Camera")->Add<Camera>()->HalfHeight = Screen::Size().Y / 2;
  Canvas& canvas = *Object::Make("Canvas")->Add<Canvas>();
  canvas.SetKind(kind);
  canvas.SetSize(Screen::Size());
  return canvas;
}

Object& Driver::Find(std::string_view name) { return FindObject(name); }

void Driver::Press(Spot spot) {
  Input::Press(ToScreen(spot));
  Step();
}

void Driver::Move(Spot spot) {
  Input::Move(ToScreen(spot));
  Step();
}

void Driver::Release() {
  Input::Release();
  Step();
}

void Driver::Tap(Spot spot) {
  Press(spot);
  Release();
}

void Driver::Drag(Spot from, Spot to, int moves) {
  Press(from);
  for (int i = 1; i <= moves; ++i) Move(Lerp(from.World, to.World, static_cast<float>(i) / static_cast<float>(moves)));
  Release();
}

void Driver::PressBack() {
  Input::PressBack();
  Step();
}

Picture Driver::Shot() { return Screen::Take(); }

Color Driver::PixelAt(Spot spot) { return Shot().At(ToScreen(spot)); }
