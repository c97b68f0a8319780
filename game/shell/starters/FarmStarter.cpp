#include "game/shell/starters/FarmStarter.h"

#include "game/farm_views/FarmScope.h"
#include "game/state/GameState.h"

namespace Verdalis {

struct FarmStarter::Neighbours final : IFarmReports, IRewardFlights, IFarmExits {
  void TryLogFirstAction() override {}
  void SendQuestAnalytics(int, int, const GlobalQuestIndex&, bool) override {}
  void SendFieldUpgradeEvent(const LevelId&, int, int, int, const SoftCurrency&) override {}
  void SendSoftAddedEvent(const LevelId&, const SoftCurrency&) override {}
  void SendFreeHardEvent() override {}
  void SendLevelEndEvent(const RewardInfo*) override {}
  void ProcessGoToMapEvent() override {}
  void ShowReward(const RewardInfo&, const engine::Object*) override {}
  void LoadFarm() override {}
  void LoadWorldMap() override {}
};

FarmStarter::FarmStarter() = default;
FarmStarter::~FarmStarter() = default;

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
  _scope = std::make_shared<FarmScope>(*_neighbours, *_neighbours, *_neighbours);
}

}  // namespace Verdalis
