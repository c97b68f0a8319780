/*
 * Sends the reports due when a game has been loaded (country tier, sessions, device, tests) and
 * builds the two controllers that follow the farm and the map. Load has to come before
 * PostProcess, which reads the stored tier and session and lends the farm controller a part of the
 * same state, so what that one counts is saved here too. Pause and quit move the stored end of the
 * session; Reset undoes the subscriptions.
 */
#include "game/services/AnalyticsController.h"

#include "engine/device/Device.h"
#include "framework/xml/XmlRecord.h"
#include "game/configs/AnalyticsConfig.h"
#include "game/state/AbTestController.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/GameState.h"
#include "game/state/LatestConfig.h"
#include "game/state/PurchasesController.h"
#include "game/state/Reports.h"

namespace Verdalis {

AnalyticsController::AnalyticsController(GameState& owner, VQ::IConfigsLoader& configsLoader)
    : BaseStateController(owner), _gameState(owner), _configsLoader(configsLoader) {}

bool AnalyticsController::IsUserPayer() const {
  return _state.CommonAnalyticsState.ForceSetPayerState || _gameState.Get<PurchasesController>().HadIap();
}

void AnalyticsController::Load(VQ::XmlNode node) { VQ::LoadRecord(node, _state); }
void AnalyticsController::Save(VQ::XmlElement element) { VQ::SaveRecord(element, _state); }

// The game starts whatever becomes of its reports.
void AnalyticsController::PostProcess() {
  // Each report has a guard of its own, so a failure in one leaves the next to run.
  engine::Guarded([this] { ReportCountryTier(); });
  engine::Guarded([this] { ReportSessions(); });
  engine::Guarded([] {
    const engine::Device& device = engine::Device::Current();
    Reports().SetUserProperty("user_id", device.Id());
    // The shift divides by 1048576: 4294967296 is reported as 4096.
    Reports().SetUserProperty("system_total_ram", engine::Print(device.Memory() >> 20));
  });
  _meta = std::make_unique<Verdalis::MetaAnalyticsController>(_gameState);
  _farm = std::make_unique<Verdalis::FarmAnalyticsController>(_gameState, _state.FarmAnalyticsState);
  auto& tests = _gameState.Get<AbTestController>();
  // The subscription covers later refreshes, the call below the state as it is now.
  tests.StateRefreshed.Subscribe(this, {this, &AnalyticsController::ReportTests});
  engine::Guarded([this] { ReportTests(); });
}

// They stay in memory, since somebody may still hold one, but hear nothing more.
void AnalyticsController::Reset() {
  // Until PostProcess has run there is nothing to take down.
  if (!_farm) return;
  _meta->Deinit();
  _farm->Deinit();
  _gameState.Get<AbTestController>().StateRefreshed.Unsubscribe({this, &AnalyticsController::ReportTests});
}

void AnalyticsController::ReportCountryTier() {
  // A reference, so the tier found is stored and later starts skip the lookup, even if the
  // language has changed since. Without a language the tier is 1.
  int& tier = _state.CountryAnalyticsState.CountryTier;
  if (tier == -1) {
    const std::string language = engine::Device::Current().LanguageCode();
    tier = language.empty() ? 1 : LatestConfig<AnalyticsConfig>(_configsLoader)->GetCountryTier(language);
  }
  Reports().SetUserProperty("country_tier", engine::Print(tier));
}

// A session's end is known for certain only when the next one begins.
void AnalyticsController::ReportSessions() {
  SessionAnalyticsState& sessions = _state.SessionAnalyticsState;
  const engine::DateTime now = engine::Clock::UtcNow();
  // On the very first start the flag is false: no end is sent and the id goes from -1 to 0. The
  // second start sends the end of 0, then the start of 1. The end must go out before the stored
  // time is overwritten.
  if (std::exchange(sessions.IsSessionStarted, true))
    Reports().LogEvent(Events::Analytics::SessionEndEvent(sessions.PreviousSessionEnd, sessions.PreviousSessionId));
  sessions.PreviousSessionEnd = now;
  Reports().LogEvent(Events::Analytics::SessionStartEvent(now, ++sessions.PreviousSessionId));
}

void AnalyticsController::UpdateSessionTime() {
  // Before PostProcess the stored time still belongs to the last session, whose end has not been
  // reported, so it must not be touched.
  if (_farm) _state.SessionAnalyticsState.PreviousSessionEnd = engine::Clock::UtcNow();
}

void AnalyticsController::ReportTests() {
  const auto& tests = _gameState.Get<AbTestController>();
  // The prefix goes before the version and before every segment; a test without a segment reports
  // the prefix alone.
  const std::string before = tests.IsBeforeStartVersion() ? "before " : "";
  Reports().SetUserProperty("start_client_version", before + tests.StartClientVersion().ClientShortVerString());
  for (const AbTestInfo& test : tests.AbConfig().AbTestInfos)
    if (tests.IsClientVersionAffected(test))
      Reports().SetUserProperty("ab_test_" + test.Name, before + tests.GetSegmentForAnalytics(test.Name).value_or(""));
}

}  // namespace Verdalis
