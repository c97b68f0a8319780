#pragma once

#include "ads/network/AdNetworkSettings.h"
#include "ads/network/NetworkAnalytics.h"
#include "ads/network/RequestManager.h"
#include "engine/drawing/Sprite.h"

namespace Tovarel::ZephrinAdNetwork {

ENUM(CachedFileType, Icon, Static, Video)

struct CacheResultDto {
  std::filesystem::path File = {};  // empty when it couldn't be had
  std::string ErrorName = {}, ErrorDetails = {};
};

// Pictures and films of ads, kept on the device until the next start. Whoever asks for one that is on its way gets it
// together with the first; of each type only the newest few stay.
class CachedRequestManager {
 public:
  using OnFileReady = std::function<void(const CacheResultDto& result)>;
  using OnPictureReady = std::function<void(std::shared_ptr<engine::Sprite> picture)>;  // or null

  CachedRequestManager(const AdCommon::AdCommonSettings& commonSettings, const AdNetworkSettings& settings,
                       RequestManager& requests)
      : _commonSettings(commonSettings), _settings(settings), _requests(requests) {}

  void CleanupCacheDirectoryOnStartup() const;
  // The answer comes at once when the file is there. The timings are told how long it took.
  void LoadFile(CachedFileType type, const std::string& url, std::shared_ptr<RequestTimings> timings,
                OnFileReady handler);
  void LoadPicture(CachedFileType type, const std::string& url, std::shared_ptr<RequestTimings> timings,
                   OnPictureReady handler);

 private:
  struct CachedFileEntry {
    CachedFileType Type;
    std::string Url;
    std::filesystem::path File = {};  // empty while it is on its way
    std::vector<OnFileReady> Handlers = {};
  };
  void TakeFile(CachedFileType type, const std::string& url, const CacheResultDto& result);
  void TryToCleanUpCache(CachedFileType type);

  const AdCommon::AdCommonSettings& _commonSettings;
  const AdNetworkSettings& _settings;
  RequestManager& _requests;
  std::vector<CachedFileEntry> _entries;  // what is there, the oldest first
};

}  // namespace Tovarel::ZephrinAdNetwork
