#include "ads/network/Metadata.h"

#include "ads/common/LocalizationManager.h"
#include "engine/base/Clock.h"
#include "engine/web/Web.h"

namespace Tovarel::ZephrinAdNetwork {

using AdCommon::CloseReason;

constexpr uint64_t MostBytes = 4 << 20;  // of the file

struct MetadataHandler::Search {
  std::string CompanyId, CreativeId;
  std::shared_ptr<RequestTimings> Timings;
  Callback WhenFound;
};

const std::string& MetadataHandler::BaseUrl() const {
  return _settings.Platform.find("QA") == std::string::npos ? _settings.Servers.Content : _settings.Servers.ContentQa;
}

void MetadataHandler::TryLoadMetadata(const std::string& companyId, const std::string& creativeId,
                                      std::shared_ptr<RequestTimings> timings, Callback whenFound) {
  _commonSettings.Log("Tovarel.MetadataHandler.TryLoadMetadata: companyId = '{0}', creativeId = '{1}'", companyId,
                      creativeId);
  Find(std::make_shared<Search>(Search{companyId, creativeId, std::move(timings), std::move(whenFound)}), true);
}

void MetadataHandler::Find(const std::shared_ptr<Search>& search, bool isRetryAllowed) {
  if (_config)
    for (const AdCreativeConfig& each : *_config->Creatives)
      if (each.CompanyId == search->CompanyId && each.CreativeId == search->CreativeId) {
        LoadApp(search, AdCreativeConfig(each));
        return;
      }
  if (isRetryAllowed) return LoadConfig(search);
  _commonSettings.LogWarning(
      "Tovarel.MetadataHandler.TryGetCreative: companyId = '{0}', creativeId = '{1}', creative still not found",
      search->CompanyId, search->CreativeId);
  search->WhenFound(nullptr, CloseReason::Error_NoMetadataCreativeFound);
}

void MetadataHandler::LoadConfig(const std::shared_ptr<Search>& search) {
  engine::Web::Send(
      {.Url = BaseUrl() + "/appMetadata.json", .Timeout = _settings.WebRequestTimeOut, .MostBytes = MostBytes},
      engine::WhileLives(*this, [this, search, watch = engine::Stopwatch()](const engine::HttpResponse& response) {
        if (search->Timings) search->Timings->Set("app_metadata_request_time", static_cast<float>(watch.Seconds()));
        const CloseReason reason = ReadConfig(response);
        if (reason == CloseReason::Unknown)
          Find(search, false);
        else
          search->WhenFound(nullptr, reason);
      }));
}

// What was known before stays when the new file is no good.
CloseReason MetadataHandler::ReadConfig(const engine::HttpResponse& response) {
  if (response.Status < 200 || response.Status >= 300) {
    if (response.Status >= 400)
      _commonSettings.LogWarning(
          "Tovarel.MetadataHandler.HandleRequestResult: result = protocol error, responseCode = {0}, text = '{1}'",
          response.Status, response.Body);
    else
      _commonSettings.LogError("Tovarel.MetadataHandler.HandleRequestResult: error (connection? {0}): {1}",
                               response.ConnectionFailed, response.Error);
    return CloseReason::Error_MetadataRequestError;
  }
  _commonSettings.Log("Tovarel.MetadataHandler.HandleRequestResult: success, responseCode = {0}, text = '{1}'",
                      response.Status, response.Body);
  try {
    auto config = VQ::JsonTextSerializer().ToObject<AppMetadataConfigHolder>(response.Body);
    if (config.Apps && config.Creatives) {
      _config = std::move(config);
      return CloseReason::Unknown;
    }
  } catch (...) {
    _commonSettings.LogError("Tovarel.MetadataHandler.TryLoadConfig: {0}", engine::Capture()->Message());
  }
  _commonSettings.LogError("Tovarel.MetadataHandler.TryLoadConfig: invalid config json = '{0}'", response.Body);
  return CloseReason::Error_InvalidMetadata;
}

void MetadataHandler::LoadApp(const std::shared_ptr<Search>& search, const AdCreativeConfig& creative) {
  const AppMetadataConfig* found = _config->Apps->Find(creative.AppId);
  if (!found) return search->WhenFound(nullptr, CloseReason::Error_NoMetadataAppFound);
  const auto localized = [](const std::optional<AppMetadataConfig::Texts>& texts, const std::string& text) {
    return texts ? AdCommon::LocalizationManager::GetLocalizedValueFrom(*texts, text) : text;
  };
  AdNetworkAppMetadata metadata{
      .StandardMetadata = {localized(found->LocalizedAppTitles, found->AppName),
                           localized(found->LocalizedAppDescriptions, found->AppDescription), nullptr},
      .RedirectUrl = found->RedirectUrl,
      .CustomCreativeId = creative.CustomCreativeId,
      .AppIconUrl = BaseUrl() + "/" + found->AppIcon};
  _loadIcon(metadata.AppIconUrl, search->Timings, [this, search, metadata](Icon icon) mutable {
    metadata.StandardMetadata.AppIcon = std::move(icon);
    if (metadata.StandardMetadata.AppIcon) return search->WhenFound(&metadata, CloseReason::Unknown);
    _commonSettings.LogError("Tovarel.MetadataHandler.TryLoadIcon: failed to load texture from '{0}'",
                             metadata.AppIconUrl);
    search->WhenFound(nullptr, CloseReason::Error_AppIconRequestError);
  });
}

}  // namespace Tovarel::ZephrinAdNetwork
