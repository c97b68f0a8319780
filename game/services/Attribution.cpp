/*
 * Starts the attribution service, turns its answer about the player's origin into user properties,
 * and passes attribution events on to both the service and the mirror log. Since starting already
 * reports through `Reports()`, the receiver of reports must be set before an AppsFlyerWrapper is
 * made.
 */
#include "game/services/Attribution.h"

#include <nlohmann/json.hpp>

#include "framework/device/PlatformDetector.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

void OnConversionData(const std::string& conversionData) {
  Reports().SetUserProperty("appsflyer_tracker_collected_data", "True");
  // Parsing without exceptions gives a discarded value for bad text; that is no object, so the
  // next line drops it.
  const auto values = VQ::Json::parse(conversionData, nullptr, false);
  if (!values.is_object()) return;
  for (const char* name : {"campaign", "media_source", "adgroup", "advertising_id"}) {
    const auto value = values.find(name);
    if (value == values.end()) continue;
    // Null becomes an empty text, a string loses its quotes, and the rest is written as JSON: 5
    // gives "5". Names that are absent set nothing.
    const std::string text = value->is_null() ? "" : value->is_string() ? value->get<std::string>() : value->dump();
    Reports().SetUserProperty(std::string("af_") + name, text);
  }
}

// The name is kept as a view, so it must outlive the callback; literals do.
auto Reporting(std::string_view callback) {
  return [callback](const std::string& error) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Analytics, "AF: {0} {1}", callback, error);
  };
}

}  // namespace

void FirebaseWrapper::LoggerInitCallback(bool isAvailable) {
  _firebaseInited = isAvailable;
  if (!isAvailable) VQ::Log::TraceError(VQ::LogTag::Common, "Could not resolve all Firebase dependencies");
}

void FirebaseWrapper::LogEvent(const std::string& name, const IReports::Parameters& parameters) {
  if (_log && _firebaseInited) _log->LogEvent(name, parameters);
}

AppsFlyerWrapper::AppsFlyerWrapper(std::shared_ptr<IAttributionSdk> sdk, const std::string& key,
                                   FirebaseWrapper& mirror)
    : _sdk(key.empty() ? nullptr : std::move(sdk)), _mirror(mirror) {
  // An empty key has left the pointer null, the same as having no library.
  if (!_sdk) return;
  Reports().SetUserProperty("appsflyer_tracker_running", "True");
  engine::Guarded([&] {
    _sdk->SetOutOfStore(std::string(VQ::StoreDetector::CurrentStore));
    _sdk->Start(key, {&OnConversionData, Reporting("onConversionDataFail"), Reporting("onAppOpenAttributionFailure")});
  });
}

void AppsFlyerWrapper::LogEvent(const std::string& name, const IReports::Parameters& parameters) {
  // The copy does not depend on the service: it is tried even where that was never started.
  _mirror.LogEvent(name, parameters);
  if (_sdk) _sdk->LogEvent(name, parameters);
}

}  // namespace Verdalis
