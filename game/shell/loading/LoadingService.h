#pragma once

#include "framework/content/BatchBundlesLoader.h"
#include "framework/content/IConfigsLoader.h"
#include "game/configs/BundleConfig.h"
#include "game/shell/loading/SceneName.h"
#include "game/ui/Attention.h"

namespace Verdalis {

struct GameContent;
class WindowManager;

// The only way from one scene to the next:
//
//   VerdalisContext::Instance().LoadingService.LoadScene("WorldMap");
//
// All windows end at once. The player sees the loading scene while the game takes newer configurations and opens all
// packages and catalogues that the next scene needs. After a failure the loading scene stays.
class LoadingService final : public engine::Living {
 public:
  LoadingService(GameContent& content, WindowManager& windows);

  void LoadScene(const SceneName& target);
  void LoadScene(const std::string& name) { LoadScene(SceneName::GetScene(name)); }
  bool IsActive() const { return _state.has_value(); }  // a change is on its way

 private:
  struct State {
    SceneName Target;
    bool IsOpeningPackages = false;
    float BundlesProgress = 0, SceneProgress = 0;
  };

  void End();
  engine::Promise<> OpenScene(const SceneName& scene, engine::SceneMode mode);
  engine::Promise<> WaitForNetworkTime();
  std::set<std::string> BundlesFor(const std::vector<SceneName>& scenes) const;
  void OnBundleProgress(const VQ::Bundles::Loading_BundleProgressChange& event);
  void TellProgress() const;
  void Report(std::initializer_list<std::string> steps) const;

  GameContent& _content;
  WindowManager& _windows;
  VQ::BatchBundlesLoader<BundleTag> _batchLoader;
  std::optional<State> _state;
  Attention _change;  // the old scene is left and the next one isn't there
  bool _isFirstLoad = true;
  bool _reportsSteps = false;  // of the first change in a player's first session
};

}  // namespace Verdalis
