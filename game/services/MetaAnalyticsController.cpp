#include "game/services/MetaAnalyticsController.h"

#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/services/UserProperties.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/InAppTimeController.h"
#include "game/state/MetaController.h"

namespace Verdalis {
namespace {

using namespace Events::Analytics;
using namespace Events::Meta;

}  // namespace

struct MetaAnalyticsController::Listener final : engine::Living {
  MetaAnalyticsController& Map;

  explicit Listener(MetaAnalyticsController& map) : Map(map) {
    VQ::Hear<FieldMerged>(this, &Listener::Update);
    VQ::Hear<ZoneUnlocked>(this, &Listener::OnZoneUnlocked);
    VQ::Hear<MetaSoftSpent>(this, &Listener::OnMetaSoftSpent);
    VQ::Hear<MetaSoftChanged>(this, &Listener::Update);
    VQ::Hear<MetaObjectPlaced>(this, &Listener::Update);
    VQ::Hear<MetaObjectStored>(this, &Listener::Update);
    VQ::Hear<MigrationRewardCollected>(this, &Listener::OnMigrationRewardCollected);
    VQ::Hear<Events::MetaQuestEnded>(this, &Listener::OnQuestEnded);
  }

  void Update() { Map.UpdateUserProperties(); }
  void OnZoneUnlocked(const ZoneUnlocked& event) {
    Reports().LogEvent(OpenZoneEvent(Map._gameState.Get<MetaController>().GetZoneOpenPrice(event.ZoneCoords)));
    Update();
  }
  void OnMetaSoftSpent(const MetaSoftSpent& event) {
    Reports().LogEvent(SpendCashEvent(event.SpentMetaSoft, event.Reason));
    Update();
  }
  // The quest itself has not been counted yet.
  void OnQuestEnded(const Events::MetaQuestEnded& event) {
    auto& time = Map._gameState.Get<InAppTimeController>();
    const int completed = Map._gameState.Get<MetaController>().GetCompletedQuestsCount();
    Reports().LogEvent(
        MetaQuestCompletedEvent(event.QuestIndex, completed, time.GetTotalTime(TimerName::MetaQuestTime)));
    time.ResetTimer(TimerName::MetaQuestTime);
  }
  void OnMigrationRewardCollected(const MigrationRewardCollected& event) {
    if (event.RewardInfo) Reports().LogEvent(MigrationRewardCollectedEvent(*event.RewardInfo));
    Update();
  }
};

MetaAnalyticsController::MetaAnalyticsController(GameState& gameState)
    : _gameState(gameState),
      _metaInfoProvider(gameState.Get<FarmController>(), gameState.Get<MetaController>(),
                        gameState.Get<BalanceController>(), gameState.Get<GameplayController>()),
      _boostersInfoProvider(gameState.Get<DefsController>(), gameState.Get<BoostersController>(),
                            gameState.Get<MetaController>()) {
  engine::Guarded([this] { UpdateUserProperties(); });
  _listener = std::make_unique<Listener>(*this);
}

MetaAnalyticsController::~MetaAnalyticsController() = default;
void MetaAnalyticsController::Deinit() { _listener.reset(); }

void MetaAnalyticsController::UpdateUserProperties() const {
  using UserProperties::Set;
  const auto& meta = _gameState.Get<MetaController>();
  const int highest = _metaInfoProvider.GetMaxBuildingLevelOnMap();
  const auto& placed = meta.PlacedObjectStates();
  int stored = 0;
  for (const auto& building : meta.StoredObjectStates()) stored += building.Amount;
  Set("cash", _metaInfoProvider.CurMetaSoft());
  Set("meta_building_count", placed.size());
  Set("meta_building_in_cash_currency", _metaInfoProvider.GetTotalUsedOnMergeCash().ToString());
  Set(UserProperties::MetaFieldsCount, _metaInfoProvider.GetOpenedZonesCount());
  Set("meta_max_tier_building", highest);
  Set("meta_count_of_max_tier_building",
      std::ranges::count_if(placed, [&](const auto& building) { return building->Level == highest; }));
  Set("meta_building_in_storage", stored);
  UserProperties::SetStoredBoosters(_boostersInfoProvider);
}

}  // namespace Verdalis
