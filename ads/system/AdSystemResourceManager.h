#pragma once

#include "ads/common/AdCommonSettings.h"
#include "ads/system/AdConfig.h"
#include "ads/system/AdSystemSettings.h"
#include "ads/system/IAdSystem.h"
#include "engine/drawing/Sprite.h"
#include "engine/web/Web.h"

namespace Tovarel::AdSystem {

ENUM(FileKind, Image, Video)

// The last configuration that the server sent, so that it need not send it again.
struct AdSystemDeviceState {
  std::string ConfigETagHash, ConfigBase64;
  void Describe(engine::Fields& f) { FIELDS(f, ConfigETagHash, ConfigBase64) }
};

// A file that the downloaded configuration names.
struct RemoteResourceState {
  std::string FileName;
  AdSystem::FileKind FileKind = FileKind::Image;
  bool Ready = false;
  float DownloadTimer = 0;  // seconds until it is tried again
  std::shared_ptr<engine::HttpTransfer> Request = {};
  std::string LatestError = {};
};

// The configuration of the ad system and the films and pictures that it names. Both come with the game; a server may
// have newer ones, which are kept in the data folder.
class AdSystemResourceManager {
 public:
  AdSystemResourceManager(const AdCommon::AdCommonSettings& commonSettings, const AdSystemSettings& settings)
      : _commonSettings(commonSettings), _settings(settings) {}

  std::function<void()> WhenConfigChanges = [] {};

  void Start();                                  // with what comes with the game
  void Stop();                                   // ends all downloads
  void Update(float seconds, bool mayDownload);  // once a frame

  std::shared_ptr<const AdConfig> Config() const { return _config; }                  // in use
  std::shared_ptr<const AdConfig> FallbackConfig() const { return _fallbackConfig; }  // that of the game
  bool IsRemoteConfigLoaded() const { return _config != _fallbackConfig; }            // the one in use is the server's

  bool IsResourceReady(const std::string& fileName) const;
  bool IsResourceEmbedded(const std::string& fileName) const;
  DebugContainer::AdUnitResourceState CollectDebugInfo(const std::string& fileName) const;
  // Null and empty, and reported, when there is none; only null or empty for an empty name.
  std::shared_ptr<engine::Sprite> LoadSprite(const std::string& fileName) const;
  std::string LoadVideoUrl(const std::string& fileName) const;

 private:
  const RemoteResourceState* FindRemoteResource(const std::string& fileName) const;
  bool IsOnline();
  std::string RemoteUrl(std::string_view fileName) const;
  std::shared_ptr<const AdConfig> ParseConfig(const std::string& json) const;
  void RequestConfig();
  void TakeConfig(const engine::HttpResponse& response);
  bool TryApplyRemoteConfig(const engine::HttpResponse& response);
  void UseRemoteConfig(std::shared_ptr<const AdConfig> config);
  void ScheduleRemoteResourceDownload(const std::string& fileName, FileKind kind);
  void TryCleanupUnusedRemoteResources() const;
  bool IsCached(RemoteResourceState& resource) const;  // removes what can't be used
  void TryLoadRemoteResource(RemoteResourceState& resource);
  void TakeResource(RemoteResourceState& resource);
  void CheckDownload(const RemoteResourceState& resource, const engine::HttpResponse& response) const;
  void LoadDeviceState();
  void SaveConfigJsonToCache(std::string etag, const std::string& json);
  std::string GetCachedConfigText() const;

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdSystemSettings& _settings;
  AdSystemDeviceState _deviceState;
  std::shared_ptr<const AdConfig> _config = std::make_shared<AdConfig>(), _fallbackConfig = _config;
  bool _waitsForInternet = false;
  float _configTimer = 0;  // seconds until the server is asked for one
  std::shared_ptr<engine::HttpTransfer> _configRequest;
  std::vector<RemoteResourceState> _resources;  // in the order of their downloads
};

}  // namespace Tovarel::AdSystem
