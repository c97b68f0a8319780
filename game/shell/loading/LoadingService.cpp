#include "game/shell/loading/LoadingService.h"

#include "game/content/GameContent.h"
#include "game/events/ApplicationEvents.h"
#include "game/shell/context/InternetConnection.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BundleController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/state/TimeController.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/ui/windows/WindowManager.h"

namespace Verdalis {

LoadingService::LoadingService(GameContent& content, WindowManager& windows)
    : _content(content), _windows(windows), _batchLoader(*content.BundlesLoader, content.SpaceResolver) {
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
  _change.Take();
  _reportsSteps = std::exchange(_isFirstLoad, false) && GameState::Instance().IsFirstSession();
  _windows.EndWindows();
  const SceneName loading = target.GetLoading(), common = target.GetCommon();
  const std::string total = "loading_total_start_" + engine::Print(target.Type);

  Report({total, "loading_(loading_scene)_scene_start"});
  OpenScene(loading, engine::SceneMode::Replace)
      .Then([=, this] {
        Report({"loading_(loading_scene)_scene_end", "loading_configs_start"});
        GameState::Instance().TryRefreshConfigs();
        _content.ConfigsLoader->DownloadNewestConfigs();  // for the next time
        Report({"loading_configs_end", "loading_bundles_start"});
        _state->IsOpeningPackages = true;
        return _batchLoader.Download(BundlesFor({target, loading, common}));
      })
      .Then([this] {
        if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->OnSceneLoad();
        return Player<TutorialController>().OnSceneLoad(_state->Target.Value);
      })
      .Then([this] {
        Report({"loading_bundles_end", "loading_sprites_start"});
        return Player<SpriteSetupController>().OnSceneLoad();
      })
      .Then([=, this] {
        // The windows have come with the packages.
        Report({"loading_sprites_end", "loading_windows_start", "loading_windows_end", "loading_gameplay_scene_start"});
        return OpenScene(target, engine::SceneMode::Replace);
      })
      .Then([=, this] {
        Report({"loading_gameplay_scene_end", "loading_common_scene_start"});
        return OpenScene(common, engine::SceneMode::Beside);
      })
      .Then([this] {
        End();
        Report({"loading_common_scene_end", "loading_reset_gamestate_end", "loading_receiving_network_time_start"});
        return WaitForNetworkTime();
      })
      .Then([=, this] {
        Report({"loading_receiving_network_time_end", total});
      })
      .Catch([this](const engine::ExceptionPtr& error) {
        VQ::Log::TraceErrorFormat(VerdalisLogTag::Loading, "LoadScene failed: {0}", error->Describe());
        End();
      });
}

void LoadingService::End() {
  _state.reset();
  _change.Free();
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

engine::Promise<> LoadingService::WaitForNetworkTime() {
  constexpr double Patience = 5;
  engine::Promise<> done;
  engine::Run(_content.EngineContext, [done, end = engine::Clock::SinceStart() + Patience] {
    const bool isOver =
        !InternetConnection::Available() || Player<TimeController>().Ready() || engine::Clock::SinceStart() >= end;
    return isOver && done.Resolve();
  });
  return done;
}

// The packages of the scenes, those that share a tag with them, and all embedded ones; but no pictures of other regions
// or of fields that the level doesn't have.
std::set<std::string> LoadingService::BundlesFor(const std::vector<SceneName>& scenes) const {
  const auto& bundles = Player<BundleController>();
  const auto& farm = Player<FarmController>();
  const LevelId& level = Player<GameplayController>().CurLevelId();
  std::vector<std::string> names = bundles.GetEmbeddedBundles();
  for (const SceneName& scene : scenes)
    if (const std::string bundle = scene.GetBundle(); !bundle.empty()) {
      names.push_back(bundle);
      if (const BundleTag tag = bundles.GetTagForBundle(bundle); tag.IsValid())
        std::ranges::copy(bundles.GetBundlesForTag(tag), std::back_inserter(names));
    }

  const bool isMap = std::ranges::count(scenes, SceneType::WorldMap, &SceneName::Type) > 0;
  const std::string region = engine::Format("farm_region_{0}", farm.GetRegionSpritesIndex(level));
  const std::vector<std::string> fields = farm.GetFieldTypes(level);
  std::erase_if(names, [&](const std::string& name) {
    if (name.starts_with("farm_region_")) return isMap || !name.starts_with(region);
    return name.starts_with("field_") &&
           std::ranges::none_of(fields, [&](const std::string& type) { return name.find(type) != std::string::npos; });
  });
  return {names.begin(), names.end()};
}

void LoadingService::OnBundleProgress(const VQ::Bundles::Loading_BundleProgressChange& event) {
  if (!_state) return;
  const float progress = _batchLoader.UpdateProgress(event);
  _state->BundlesProgress = _state->IsOpeningPackages ? progress : 0;
  TellProgress();
}

void LoadingService::TellProgress() const {
  VQ::EventManager::Fire(
      Events::LoadingProgressChanged{(_state->BundlesProgress + _state->SceneProgress) / 2, _batchLoader.TotalSize()});
}

void LoadingService::Report(std::initializer_list<std::string> steps) const {
  if (!_reportsSteps) return;
  for (const std::string& each : steps) Reports().LogEvent(Events::Analytics::LoadingStepEvent(each));
}

}  // namespace Verdalis
