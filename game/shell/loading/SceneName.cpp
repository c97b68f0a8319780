#include "game/shell/loading/SceneName.h"

#include "game/state/BundleController.h"
#include "game/state/GameState.h"

namespace Verdalis {

SceneType SceneName::GetSceneType(std::string_view name) {
  if (name == "EntryPoint") return SceneType::EntryPoint;
  if (name == "WorldMap") return SceneType::WorldMap;
  if (name.starts_with("Loading_")) return SceneType::Loading;
  if (name.starts_with("Common_")) return SceneType::Common;
  if (name.starts_with("Farm_")) return SceneType::Farm;
  throw engine::Exception(engine::Format("Unknown scene: '{0}'", name));
}

bool SceneName::IsScenePresentInBundles(std::string_view name) {
  return !Player<BundleController>().GetBundleForScene(name).empty();
}

SceneName SceneName::GetScene(const std::string& name) {
  if (name != "EntryPoint" && !IsScenePresentInBundles(name)) return {};
  return {GetSceneType(name), name};
}

SceneName SceneName::GetLoading() const { return IsValid() ? GetScene("Loading_" + Value) : SceneName(); }
SceneName SceneName::GetCommon() const { return IsValid() ? GetScene("Common_" + engine::Print(Type)) : SceneName(); }
std::string SceneName::GetBundle() const {
  return IsValid() ? Player<BundleController>().GetBundleForScene(Value) : std::string();
}

}  // namespace Verdalis
