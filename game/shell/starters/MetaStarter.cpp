#include "game/shell/starters/MetaStarter.h"

#include "engine/controls/Input.h"
#include "game/events/GameEvents.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/world_map/MapScope.h"

namespace Verdalis {

MetaStarter::MetaStarter() = default;
MetaStarter::~MetaStarter() = default;

MetaStarter& MetaStarter::Of(const engine::Object& object) {
  return *object.OwnScene()->Roots().front()->Get<MetaStarter>();
}

MapScope& MetaStarter::Scope() const {
  if (!_scope) throw engine::Exception("The world map is asked for before its starter has made it");
  return *_scope;
}

SceneScope& MetaStarter::PlayedScope() const { return Scope(); }

void MetaStarter::Init() {
  engine::Input::SetMultiTouch(true);  // two fingers zoom
  auto& gameplay = Player<GameplayController>();
  const auto& farm = Player<FarmController>();
  if (gameplay.CurLevelPassed() && !farm.IsLastLevel(gameplay.CurLevelId()))
    gameplay.SetCurLevelId(farm.GetNextLevelId(gameplay.CurLevelId()));
  if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->Activate();
  _scope = std::make_shared<MapScope>();
}

void MetaStarter::Start() {
  SoundHelper::PlayMusic(SoundHelper::MetaBackgroundMusicId);
  Player<GameplayController>().SetIsOnMeta(true);
  VQ::EventManager::Fire(Events::GameplayPartStarted{"Meta"});
  if (Player<RobotsController>().GetChampionsProgress() > 0) VQ::EventManager::Fire(Events::PlayerGetFirstChampion{});
}

}  // namespace Verdalis
