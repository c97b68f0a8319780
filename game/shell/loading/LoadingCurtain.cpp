#include "game/shell/loading/LoadingCurtain.h"

namespace Verdalis {

void LoadingCurtain::WhenFirstFrame() {
  Owner().SurviveSceneLoads();
  engine::Scenes::WasLoaded().Add({this, &LoadingCurtain::Rise});
}

void LoadingCurtain::Rise(engine::Scene&, engine::SceneMode) {
  engine::Scenes::WasLoaded().Remove({this, &LoadingCurtain::Rise});
  engine::FadeTo(*Get<engine::Group>(), 0, FadeTime).OnComplete([this] { Owner().Destroy(); });
}

}  // namespace Verdalis
