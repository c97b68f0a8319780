#include "engine/objects/Scenes.h"

#include "engine/frames/Frames.h"
#include "engine/objects/ContentFile.h"
#include "engine/objects/Life.h"
#include "engine/objects/Packages.h"

namespace engine {
namespace {

std::vector<std::unique_ptr<Scene>> scenes;  // the active one first
std::unique_ptr<Scene> lasting;

struct Request {
  std::shared_ptr<SceneLoading> Loading;
  SceneMode Mode = SceneMode::Replace;
};
std::deque<Request> requests;

void BringUpEmpty(std::unique_ptr<Scene>& scene) {
  scene = std::make_unique<Scene>("");
  Life::BringUp(*scene);
}

void DestroyScenes() {
  while (!scenes.empty()) {
    Life::End(scenes.back());
    scenes.pop_back();
  }
}

void BringUp(const ContentFile& file, const std::string& name, SceneMode mode) {
  if (mode == SceneMode::Replace) DestroyScenes();
  Scene& scene = *scenes.emplace_back(std::make_unique<Scene>(name));
  Life::Free();  // what destructors may still make needs a scene, which must not come before this one
  file.Build(scene);
  Life::BringUp(scene);
  Scenes::WasLoaded().Fire(scene, mode);
  if (mode == SceneMode::Replace) Scenes::ActiveChanged().Fire(scene);
}

// What a load reports in the frame at whose end its scene comes up.
constexpr float ready = 0.9f;

// One scene a frame. The next one in the queue is ready in the frame after that.
void ChangeScenes() {
  if (requests.empty()) return;
  if (requests.front().Loading->Progress == ready) {
    auto [loading, mode] = requests.front();
    requests.pop_front();
    std::shared_ptr<SceneFile> file = Packages::Find<SceneFile>(loading->Name);
    if (file)
      BringUp(file->File, loading->Name, mode);
    else
      Console::Write(LogType::Error, "Scenes", "There is no scene \"" + loading->Name + "\"");
    loading->Failed = !file;
    loading->IsDone = true;
    loading->Progress = 1;
  }
  if (!requests.empty()) requests.front().Loading->Progress = ready;
}

}  // namespace

Scene::~Scene() {
  std::for_each(_roots.rbegin(), _roots.rend(), [](Object* each) { delete each; });  // the starter last
}

Scene& Life::Lasting() {
  if (!lasting) BringUpEmpty(lasting);
  return *lasting;
}

namespace Scenes {

Scene* Active() {
  if (scenes.empty()) BringUpEmpty(scenes.emplace_back());
  return scenes.front().get();
}

std::vector<Object*> Roots() {
  std::vector<Object*> all;
  const auto add = [&](const Scene& scene) {
    std::copy_if(scene.Roots().begin(), scene.Roots().end(), std::back_inserter(all),
                 [](const Object* each) { return !each->IsDying(); });
  };
  for (const auto& each : scenes) add(*each);
  if (lasting) add(*lasting);
  return all;
}

void Load(std::string name) {
  LoadAsync(std::move(name), SceneMode::Replace);
  requests.back().Loading->Progress = ready;
}

std::shared_ptr<const SceneLoading> LoadAsync(std::string name, SceneMode mode) {
  auto loading = std::make_shared<SceneLoading>();
  loading->Name = std::move(name);
  requests.push_back({loading, mode});
  return loading;
}

Signal<Scene&, SceneMode>& WasLoaded() {
  static Signal<Scene&, SceneMode> signal;
  return signal;
}
Signal<Scene&>& ActiveChanged() {
  static Signal<Scene&> signal;
  return signal;
}

Signal<>& WillFree() {
  static Signal<> signal;
  return signal;
}

void DestroyAll() {
  requests.clear();
  DestroyScenes();
  // Last moments and destructors may still make objects. These two scenes take them and never come up, nor do they.
  scenes.push_back(std::make_unique<Scene>(""));
  if (lasting) Life::End(lasting);
  lasting = std::make_unique<Scene>("");
  Life::Free();
  DestroyScenes();
  Life::End(lasting);
  Life::Free();
  WasLoaded().Clear();
  ActiveChanged().Clear();
  WillFree().Clear();
}

}  // namespace Scenes

void StartObjects() {
  Frames::Passes& frame = Frames::Each();
  frame.Update.Add(&Life::Update);
  frame.LateUpdate.Add(&Life::LateUpdate);
  frame.Gui.Add(&Life::Gui);
  frame.End.Add(&Life::Free);
  frame.End.Add(&ChangeScenes);
  Frames::PauseChanged().Add(&Life::TellPaused);
  Frames::FocusChanged().Add(&Life::TellFocused);
  Frames::Quitting().Add(&Life::TellQuitting);
}

}  // namespace engine
