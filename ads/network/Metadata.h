// What the ad window shows of an advertised app beside its film or picture, and where a click leads.
#pragma once

#include "ads/common/AdCommonSettings.h"
#include "ads/common/AdUnit.h"
#include "ads/network/AdNetworkSettings.h"
#include "ads/network/NetworkAnalytics.h"
#include "engine/base/Fields.h"

namespace Tovarel::ZephrinAdNetwork {

struct AdCreativeConfig {
  std::string CompanyId, CreativeId, CustomCreativeId, AppId;
  void Describe(engine::Fields& f) { FIELDS(f, CompanyId, CreativeId, CustomCreativeId, AppId) }
};
struct AppMetadataConfig {
  using Texts = engine::OrderedMap<std::string, std::string>;  // by language

  std::string AppIcon;  // its path on the content server
  std::string AppName, AppDescription, RedirectUrl;
  std::optional<Texts> LocalizedAppTitles, LocalizedAppDescriptions;
  void Describe(engine::Fields& f) {
    FIELDS(f, AppIcon, AppName, AppDescription, RedirectUrl, LocalizedAppTitles, LocalizedAppDescriptions)
  }
};
struct AppMetadataConfigHolder {
  std::optional<engine::OrderedMap<std::string, AppMetadataConfig>> Apps;
  std::optional<std::vector<AdCreativeConfig>> Creatives;
  void Describe(engine::Fields& f) { FIELDS(f, Apps, Creatives) }
};

struct AdNetworkAppMetadata {
  AdCommon::AppMetadata StandardMetadata;
  std::string RedirectUrl;  // empty: the bid's own
  std::string CustomCreativeId, AppIconUrl;
};

// Looks creatives up in a file on the content server, which is loaded again for each one that it lacks.
class MetadataHandler final : public engine::Living {
 public:
  using Icon = std::shared_ptr<engine::Sprite>;
  using LoadIcon = std::function<void(const std::string& url, std::shared_ptr<RequestTimings> timings,
                                      std::function<void(Icon)> whenLoaded)>;  // null: failed
  // Without metadata the reason says why.
  using Callback = std::function<void(const AdNetworkAppMetadata* metadata, AdCommon::CloseReason reason)>;

  MetadataHandler(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                  LoadIcon loadIcon)
      : _commonSettings(commonSettings), _settings(settings), _loadIcon(std::move(loadIcon)) {}

  // One call of `whenFound`, within this one or later. The timings live until then.
  void TryLoadMetadata(const std::string& companyId, const std::string& creativeId,
                       std::shared_ptr<RequestTimings> timings, Callback whenFound);

 private:
  struct Search;
  const std::string& BaseUrl() const;
  void Find(const std::shared_ptr<Search>& search, bool isRetryAllowed);
  void LoadConfig(const std::shared_ptr<Search>& search);
  AdCommon::CloseReason ReadConfig(const engine::HttpResponse& response);
  void LoadApp(const std::shared_ptr<Search>& search, const AdCreativeConfig& creative);

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  const LoadIcon _loadIcon;
  std::optional<AppMetadataConfigHolder> _config;
};

}  // namespace Tovarel::ZephrinAdNetwork
