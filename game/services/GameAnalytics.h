#pragma once

#include "framework/analytics/AmplitudeWrapper.h"
#include "game/services/Attribution.h"
#include "game/shell/context/Configs.h"

namespace Verdalis {

// The services' own libraries, which only phones have.
struct AnalyticsSdks {
  std::shared_ptr<VQ::Analytics::Amplitude::IAmplitudeSdk> Amplitude = {};
  std::shared_ptr<IAttributionSdk> AppsFlyer = {};
  std::shared_ptr<IEventLog> Firebase = {};
};

// Everybody to whom the game reports. One for the program; the game reaches it through `Reports()`.
class GameAnalytics final : public IReports {
 public:
  GameAnalytics(VQ::WebRequestManager& requestManager, const ConfigSettings& settings, const AnalyticsSdks& sdks = {});
  ~GameAnalytics() override;

  VQ::Analytics::Amplitude::AmplitudeWrapper Amplitude;
  FirebaseWrapper Firebase;
  std::optional<AppsFlyerWrapper> AppsFlyer;  // made last: it reports as soon as it starts

  void LogEvent(const VQ::Analytics::AnalyticsEvent& event) override;
  void SetUserProperty(std::string_view name, std::string_view value) override;
  void LogRevenue(const VQ::Analytics::Amplitude::Revenue& revenue) override;
  void LogAttribution(const std::string& eventName, const Parameters& parameters) override;
};

}  // namespace Verdalis
