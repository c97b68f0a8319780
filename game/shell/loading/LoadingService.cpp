#include "game/shell/loading/LoadingService.h"

#include "game/content/GameContent.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BundleController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"

namespace Verdalis {

LoadingService::LoadingService(GameContent& content)
    : _content(content), _batchLoader(*content.BundlesLoader, content.SpaceResolver) {
  VQ::Hear<VQ::Bundles::Loading_BundleProgressChange>(this, &LoadingService::OnBundleProgress);
}

void LoadingService::LoadScene(const SceneName& target) {
  if (_state) {
    VQ::Log::TraceError(VerdalisLogTag::Loading, "LoadScene: already in progress!");
    return;
  }
  if (!target.IsValid()) {
    VQ::Log::TraceError(VerdalisLogTag::Loading, "LoadScene: target scene is invalid!");
    return;
  }
  _state = State{.Target = target};
  WindowManager& windows = VerdalisContext::Instance().WindowManager;
  windows.EndWindows();
  const SceneName loading = target.GetLoading(), common = target.GetCommon();

  OpenScene(loading, engine::SceneMode::Replace)
      .Then([=, this] {
        GameState::Instance().TryRefreshConfigs();
        _content.ConfigsLoader->DownloadNewestConfigs();  // for the next time
        _state->IsOpeningPackages = true;
        return _batchLoader.Download(BundlesFor({target, loading, common}));
      })
      .Then([] { return Player<SpriteSetupController>().OnSceneLoad(true); })
      .Then([=, this, &windows] {
        windows.PrepareForSceneLoading();
        return OpenScene(target, engine::SceneMode::Replace);
      })
      .Then([=, this] { return OpenScene(common, engine::SceneMode::Beside); })
      .Catch([](const engine::ExceptionPtr& error) {
        VQ::Log::TraceErrorFormat(VerdalisLogTag::Loading, "LoadScene failed: {0}", error->Describe());
      })
      .WhenSettled([this](const auto&) { _state.reset(); });
}

engine::Promise<> LoadingService::OpenScene(const SceneName& scene, engine::SceneMode mode) {
  if (!scene.IsValid()) return engine::Promise<>::Resolved();
  const auto load = [=, this] {
    engine::Promise<> loaded;
    auto loading = engine::Scenes::LoadAsync(scene.Value, mode);
    engine::Run(_content.EngineContext, [=, this] {
      if (_state && scene == _state->Target) {
        _state->SceneProgress = loading->Progress;
        TellProgress();
      }
      if (loading->Failed)
        loaded.Reject(std::make_shared<engine::Exception>("There is no scene " + scene.Value));
      else if (loading->IsDone)
        loaded.Resolve();
      return !loaded.IsPending();
    });
    return loaded;
  };
  const std::string bundle = scene.GetBundle();
  if (bundle.empty()) return load();
  return _content.BundlesLoader->DownloadBundle(bundle).Then([=](const auto&) { return load(); });
}

// Everything that is embedded, and the packages of the scenes, without those of other regions.
std::set<std::string> LoadingService::BundlesFor(const std::vector<SceneName>& scenes) const {
  const auto& bundles = Player<BundleController>();
  std::set<std::string> names;
  for (const SceneName& scene : scenes)
    if (std::string bundle = scene.GetBundle(); !bundle.empty()) {
      names.insert(bundle);
      if (BundleTag tag = bundles.GetTagForBundle(bundle); tag.IsValid())
        for (const std::string& each : bundles.GetBundlesForTag(tag)) names.insert(each);
    }
  for (const std::string& each : bundles.GetEmbeddedBundles()) names.insert(each);

  const int region = Player<FarmController>().GetRegionSpritesIndex(Player<GameplayController>().CurLevelId());
  const std::string ownRegion = engine::Format("farm_region_{0}_", region);
  std::erase_if(names, [&](const std::string& name) {
    return name.starts_with("farm_region_") && !name.starts_with(ownRegion) && !name.starts_with("farm_region_0_");
  });
  return names;
}

void LoadingService::OnBundleProgress(const VQ::Bundles::Loading_BundleProgressChange& event) {
  if (!_state) return;
  float progress = _batchLoader.UpdateProgress(event);
  if (!_state->IsOpeningPackages) return;
  _state->BundlesProgress = progress;
  TellProgress();
}

void LoadingService::TellProgress() const {
  VQ::EventManager::Fire(
      Events::LoadingProgressChanged{(_state->BundlesProgress + _state->SceneProgress) / 2, _batchLoader.TotalSize()});
}

}  // namespace Verdalis
