#include "game/shell/starters/FarmStarter.h"

#include "game/farm_views/CameraZoom.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/GameState.h"
#include "game/ui/kit/CollectManager.h"

namespace Verdalis {

// The ways out of the level; nobody listens to its reports yet.
struct FarmStarter::Neighbours final : IFarmReports, IFarmExits {
  void TryLogFirstAction() override {}
  void SendQuestAnalytics(int, int, const GlobalQuestIndex&, bool) override {}
  void SendFieldUpgradeEvent(const LevelId&, int, int, int, const SoftCurrency&) override {}
  void SendSoftAddedEvent(const LevelId&, const SoftCurrency&) override {}
  void SendFreeHardEvent() override {}
  void SendLevelEndEvent(const RewardInfo*) override {}
  void ProcessGoToMapEvent() override {}

  static void Load(const std::string& scene) {
    VerdalisContext::Instance().LoadingService.LoadScene(SceneName::GetScene(scene));
  }
  void LoadFarm() override { Load("Farm_Earth"); }
  void LoadWorldMap() override { Load("WorldMap"); }
};

FarmStarter::FarmStarter() = default;
FarmStarter::~FarmStarter() = default;

void FarmStarter::Describe(engine::Fields& f){FIELDS(f, CameraZoom, FlyingItemManager)}

FarmStarter& FarmStarter::Of(const engine::Object& object) {
  return *object.OwnScene()->Roots().front()->Get<FarmStarter>();
}

FarmScope& FarmStarter::Scope() const {
  if (!_scope) throw engine::Exception("The farm is asked for before its starter has made it");
  return *_scope;
}

void FarmStarter::Init() {
  if (!Player<GameplayController>().IsActiveLevel()) Player<GameplayController>().StartLevel();
  _neighbours = std::make_unique<Neighbours>();
  _scope = std::make_shared<FarmScope>(*_neighbours, *FlyingItemManager, *_neighbours);
}

void FarmStarter::Start() {
  SoundHelper::PlayMusic(SoundHelper::FarmBackgroundMusicId);
  Player<GameplayController>().SetIsOnMeta(false);
  VQ::EventManager::Fire(Events::GameplayPartStarted{"Farm"});
  CameraZoom->ShowAnim();
}

void FarmStarter::OnBackButtonPressed() {
  if (VerdalisContext::Instance().LoadingService.IsActive()) return;
  if (_scope->FarmInfoProvider.CanOpenMeta())
    _scope->FarmManager.GoToMap();
  else
    _scope->WindowsHelper.ShowQuitWindow();
}

}  // namespace Verdalis
