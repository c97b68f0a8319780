#include "engine/objects/Scenes.h"

#include "engine/frames/Frames.h"
#include "engine/objects/Life.h"

namespace engine {
namespace {

std::vector<std::unique_ptr<Scene>> scenes;  // those that are up, the active one last
std::unique_ptr<Scene> lasting;

void BringUpEmpty(std::unique_ptr<Scene>& scene) {
  scene = std::make_unique<Scene>("");
  Life::BringUp(*scene);
}

}  // namespace

Scene::~Scene() {
  for (Object* each : _roots) delete each;
}

Scene& Life::Lasting() {
  if (!lasting) BringUpEmpty(lasting);
  return *lasting;
}

namespace Scenes {

Scene* Active() {
  if (scenes.empty()) BringUpEmpty(scenes.emplace_back());
  return scenes.back().get();
}

std::vector<Scene*> Loaded() {
  std::vector<Scene*> all;
  for (const auto& each : scenes) all.push_back(each.get());
  return all;
}

std::vector<Object*> Roots() {
  std::vector<Object*> all;
  for (const auto& each : scenes) all.insert(all.end(), each->Roots().begin(), each->Roots().end());
  if (lasting) all.insert(all.end(), lasting->Roots().begin(), lasting->Roots().end());
  return all;
}

void DestroyAll() {
  while (!scenes.empty()) {
    Life::End(scenes.back());
    scenes.pop_back();
  }
  if (lasting) Life::End(lasting);
  Life::Free();
}

}  // namespace Scenes

void StartObjects() {
  Frames::Passes& frame = Frames::Each();
  frame.Update.Add(&Life::Update);
  frame.LateUpdate.Add(&Life::LateUpdate);
  frame.Gui.Add(&Life::Gui);
  frame.End.Add(&Life::Free);
  Frames::PauseChanged().Add(&Life::TellPaused);
  Frames::FocusChanged().Add(&Life::TellFocused);
  Frames::Quitting().Add(&Life::TellQuitting);
}

}  // namespace engine
