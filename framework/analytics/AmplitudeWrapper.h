#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/analytics/AmplitudeSender.h"

namespace VQ::Analytics {

struct AnalyticsEvent;

namespace Amplitude {

struct AmplitudeSettings {
  WebRequestManager& RequestManager;
  std::string ServerUrl = {};  // for events that are sent over HTTP
  // Asked anew for every event.
  std::function<bool()> IsCutoffEnabled, IsFirstTier, IsPayer;
  std::shared_ptr<IAmplitudeSdk> Sdk = {};  // a phone's; null on a desktop
  bool IsFromAppStore = true;
};

// Which events are sent. With the cutoff on, players outside the first tier of countries who have never paid send only
// those about sessions, purchases, ads and a new id.
class AmplitudeFilter {
 public:
  explicit AmplitudeFilter(const AmplitudeSettings& settings);
  bool CanLogEvent(std::string_view eventName) const;

 private:
  std::function<bool()> _isPayer, _isFirstTier, _isCutoffEnabled;
};

// The analytics client. What players outside the first tier do is reported with "NT_" before the event's name; user
// properties and revenue are the same for everybody.
class AmplitudeWrapper {
 public:
  AmplitudeWrapper(const AmplitudeSettings& settings, const std::string& apiKey);

  void LogEvent(const AnalyticsEvent& event);
  void LogEvent(std::string_view eventName, const Json& parameters);
  void SetUserProperty(std::string_view name, std::string_view value) { _amplitude->SetUserProperty(name, value); }
  void LogRevenue(const Revenue& revenue) { _amplitude->LogRevenue(revenue); }

 private:
  std::string UpdateEventName(std::string_view eventName) const;

  std::unique_ptr<IAmplitudePlatformWrapper> _amplitude;
  const AmplitudeFilter _amplitudeFilter;
  const std::function<bool()> _isFirstTier;
};

}  // namespace Amplitude
}  // namespace VQ::Analytics
