#include "framework/analytics/AmplitudeWrapper.h"

#include "framework/analytics/AnalyticsEvent.h"

namespace VQ::Analytics::Amplitude {
namespace {

constexpr std::array<std::string_view, 7> CommonWhitelistedEvents = {
    "inapp_purchase_received", "ad_interstitial", "ad_interstitial_offline", "ad_rewarded_video",
    "start_session",           "end_session",     "braincloud_id_changed"};

std::unique_ptr<IAmplitudePlatformWrapper> Create(const AmplitudeSettings& settings) {
  if (settings.Sdk) return std::make_unique<MobileAmplitudePlatformWrapper>(settings.Sdk, settings.IsFromAppStore);
  return std::make_unique<DesktopAmplitudePlatformWrapper>(settings.RequestManager, settings.ServerUrl);
}

}  // namespace

AmplitudeFilter::AmplitudeFilter(const AmplitudeSettings& settings)
    : _isPayer(settings.IsPayer), _isFirstTier(settings.IsFirstTier), _isCutoffEnabled(settings.IsCutoffEnabled) {}

bool AmplitudeFilter::CanLogEvent(std::string_view eventName) const {
  if (eventName.empty()) return false;
  return !_isCutoffEnabled() || _isFirstTier() || _isPayer() ||
         std::ranges::count(CommonWhitelistedEvents, eventName) > 0;
}

AmplitudeWrapper::AmplitudeWrapper(const AmplitudeSettings& settings, const std::string& apiKey)
    : _amplitude(Create(settings)), _amplitudeFilter(settings), _isFirstTier(settings.IsFirstTier) {
  engine::Guarded([&] { _amplitude->Init(apiKey); });
}

void AmplitudeWrapper::LogEvent(const AnalyticsEvent& event) { LogEvent(event.EventName, event.EventProperties); }

void AmplitudeWrapper::LogEvent(std::string_view eventName, const Json& parameters) {
  if (_amplitudeFilter.CanLogEvent(eventName)) _amplitude->LogEvent(UpdateEventName(eventName), parameters);
}

std::string AmplitudeWrapper::UpdateEventName(std::string_view eventName) const {
  constexpr std::string_view Mark = "NT_";
  const bool isMarked = _isFirstTier() || eventName.find(Mark) != std::string_view::npos;
  return std::string(isMarked ? "" : Mark).append(eventName);
}

}  // namespace VQ::Analytics::Amplitude
