#include "game/shell/starters/FarmStarter.h"

#include "engine/controls/Pointer.h"
#include "framework/core/ProjectContext.h"
#include "game/events/MetaEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/CameraZoom.h"
#include "game/farm_views/FarmScope.h"
#include "game/farm_views/MachineUpgradeButton.h"
#include "game/services/AnalyticsController.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/VersionUpdateController.h"
#include "game/ui/kit/CollectManager.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

// The ways out of the level and, before there is a world map, into it.
struct FarmStarter::Exits final : IFarmExits, engine::Living {
  bool IsFirstRun = false;

  void Begin(FarmScope& farm) {
    if (!IsFirstRun || farm.FarmInfoProvider.CanOpenMeta() || farm.FarmInfoProvider.IsFirstLevel()) return;
    _farm = &farm;
    if (Player<GameplayController>().MigrationRewardCollected())
      VQ::Hear<Events::Tutorials::CameraZoomCompleted>(this, &Exits::BeginLevel);
    else
      VQ::Hear<Events::Meta::MigrationRewardCollected>(this, &Exits::BeginLevel);
  }
  void BeginLevel() { _farm->WindowsHelper.ShowStartLevelWindow(); }
  void LoadFarm() override { VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth"); }
  void LoadWorldMap() override { VerdalisContext::Instance().LoadingService.LoadScene("WorldMap"); }

 private:
  FarmScope* _farm = nullptr;
};

FarmStarter::FarmStarter() = default;
FarmStarter::~FarmStarter() = default;

void FarmStarter::Describe(engine::Fields& f){FIELDS(f, CameraZoom, FlyingItemManager, Pages)}

FarmStarter& FarmStarter::Of(const engine::Object& object) {
  if (auto* starter = object.OwnScene()->Roots().front()->Get<FarmStarter>()) return *starter;
  throw engine::Exception(object.Path() + " belongs on the farm");
}

FarmScope& FarmStarter::Scope() const {
  if (!_scope) throw engine::Exception("The farm is asked for before its starter has made it");
  return *_scope;
}

SceneScope& FarmStarter::PlayedScope() const { return Scope(); }

void FarmStarter::Init() {
  auto& gameplay = Player<GameplayController>();
  gameplay.SetIsOnMeta(false);  // from here on time is paid to the farm
  auto& versions = Player<VersionUpdateController>();
  versions.UpdateApplicationVersion(VQ::ProjectContextResolver::Version().ClientShortVerString());
  versions.UpdateConfigVersion(Player<FarmController>().GetFarmVersion());
  if (!gameplay.IsActiveLevel()) gameplay.StartLevel();
  if (TutorialManager* tutorials = TutorialManager::Instance()) tutorials->Activate();
  _exits = std::make_unique<Exits>();
  _exits->IsFirstRun = !gameplay.CurLevelHadFirstRun();
  _scope =
      std::make_shared<FarmScope>(Player<AnalyticsController>().FarmAnalyticsController(), *FlyingItemManager, *_exits);
  if (!gameplay.NeedToForceEndLevel()) return;
  _scope->FarmManager.FarmQuestsManager().EndAllQuestsOnLevel();
  gameplay.SetNeedToForceEndLevel(false);
}

void FarmStarter::Start() {
  VQ::EventManager::Fire(Events::GameplayPartStarted{"Farm"});
  CameraZoom->ShowAnim();
  if (!Player<GameplayController>().MigrationRewardCollected()) _scope->WindowsHelper.ShowMigrationInformationWindow();
  _exits->Begin(*_scope);
}

// Out of what is open on the farm first.
void FarmStarter::GoBack() {
  const engine::Object* selected = engine::Pointer::Selected();
  auto* machine = selected ? selected->Get<MachineUpgradeButton>() : nullptr;
  if (machine && machine->IsOpen())
    machine->Close();
  else if (Pages->Page() == 1)
    Pages->GoToPage(0);
  else if (_scope->FarmInfoProvider.CanOpenMeta())
    _scope->FarmManager.GoToMap();
  else
    PlayedStarter::GoBack();
}

}  // namespace Verdalis
