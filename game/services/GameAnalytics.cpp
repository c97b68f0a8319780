/*
 * Receives all the game's reports and hands them to the services: events, properties and revenue
 * to Amplitude, attribution events to AppsFlyer, which copies them to Firebase. Each call is
 * guarded, so a failing service does not disturb the game. The player's data is reached through
 * questions that are put when needed, since this object may exist before the player's controllers
 * do.
 */
#include "game/services/GameAnalytics.h"

#include "framework/device/PlatformDetector.h"
#include "game/services/AnalyticsController.h"
#include "game/state/DefsController.h"
#include "game/state/GameState.h"

namespace Verdalis {
namespace {

// What one of the player's controllers says; no as long as it has not been made.
template <class T>
std::function<bool()> Ask(bool (*question)(const T&)) {
  // The controller is looked up at every call and no pointer is kept, so the answer follows a
  // controller made or replaced later.
  return [=] {
    const T* controller = GameState::Find<T>();
    return controller && question(*controller);
  };
}

}  // namespace

GameAnalytics::GameAnalytics(VQ::WebRequestManager& requestManager, const ConfigSettings& settings,
                             const AnalyticsSdks& sdks)
    : Amplitude({.RequestManager = requestManager,
                 .ServerUrl = settings.AmplitudeServer,
                 .IsCutoffEnabled = Ask<DefsController>([](const DefsController& defs) {
                   return defs.IsFeatureAvailable("analytics_low_tier_cutoff");
                 }),
                 .IsFirstTier =
                     Ask<AnalyticsController>([](const AnalyticsController& player) { return player.IsFirstTier(); }),
                 .IsPayer =
                     Ask<AnalyticsController>([](const AnalyticsController& player) { return player.IsUserPayer(); }),
                 .Sdk = sdks.Amplitude},
                settings.AmplitudeKey),
      Firebase(sdks.Firebase) {
  // This must precede the next line, because the AppsFlyer wrapper sets a property through
  // `Reports()` while it is being constructed. Amplitude, which receives it, is already built by
  // then.
  SetReports(this);
  AppsFlyer.emplace(sdks.AppsFlyer, settings.AppsflyerKey, Firebase);
  SetUserProperty("device_platform", engine::Print(VQ::PlatformDetector::GetPlatform()));
}

// Withdrawn before the members are destroyed, so that `Reports()` does not lead to a dead object.
GameAnalytics::~GameAnalytics() { SetReports(nullptr); }

void GameAnalytics::LogEvent(const VQ::Analytics::AnalyticsEvent& event) {
  engine::Guarded([&] { Amplitude.LogEvent(event); });
}

void GameAnalytics::SetUserProperty(std::string_view name, std::string_view value) {
  engine::Guarded([&] { Amplitude.SetUserProperty(name, value); });
}

void GameAnalytics::LogRevenue(const VQ::Analytics::Amplitude::Revenue& revenue) {
  engine::Guarded([&] { Amplitude.LogRevenue(revenue); });
}

void GameAnalytics::LogAttribution(const std::string& eventName, const Parameters& parameters) {
  engine::Guarded([&] { AppsFlyer->LogEvent(eventName, parameters); });
}

}  // namespace Verdalis
