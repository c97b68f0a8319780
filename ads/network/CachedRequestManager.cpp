#include "ads/network/CachedRequestManager.h"

#include "ads/common/AdVideoPlayer.h"
#include "ads/common/OutsideFiles.h"
#include "engine/files/Files.h"
#include "framework/core/Guid.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

namespace fs = std::filesystem;

struct FileRules {
  std::string_view OperationName;
  std::ptrdiff_t Limit;  // so many are kept
  uint64_t MostBytes;
};
constexpr FileRules RulesByType[] = {{"app_icon_request_time", 10, 10 << 20},
                                     {"static_request_time", 4, 10 << 20},
                                     {"video_request_time", 2, AdCommon::AdVideoPlayer::MostBytes}};
const FileRules& RulesOf(CachedFileType type) { return RulesByType[static_cast<size_t>(type)]; }

fs::path Folder() { return engine::Files::DataFolder() / "ZephrinAdNetwork" / "Cache"; }

// Nothing of a name from outside but its ending.
fs::path NewFile(const std::string& url) {
  const fs::path path = url.substr(0, url.find_first_of("?#"));
  return Folder() / (VQ::NewGuid() + path.extension().string());
}

}  // namespace

void CachedRequestManager::CleanupCacheDirectoryOnStartup() const {
  std::error_code error;
  fs::remove_all(Folder(), error);
  if (error)
    _commonSettings.LogError(
        "Tovarel.CacheStateManager.CleanupCacheDirectoryOnStartup: failed to cleanup cache directory = {0}, exception "
        "= {1}",
        Folder().string(), error.message());
}

void CachedRequestManager::LoadFile(CachedFileType type, const std::string& url,
                                    std::shared_ptr<RequestTimings> timings, OnFileReady handler) {
  const auto known =
      std::ranges::find_if(_entries, [&](const auto& each) { return each.Type == type && each.Url == url; });
  if (known != _entries.end()) {
    if (known->File.empty()) return known->Handlers.push_back(std::move(handler));
    if (fs::exists(known->File)) return handler({.File = known->File});
    _entries.erase(known);  // somebody has removed it
  }
  _entries.push_back({.Type = type, .Url = url, .Handlers = {std::move(handler)}});

  std::error_code error;
  fs::create_directories(Folder(), error);  // without it the request fails
  const FileRules& rules = RulesOf(type);
  const fs::path file = NewFile(url);
  engine::HttpRequest request{.Url = url, .File = file, .MostBytes = rules.MostBytes};
  (type == CachedFileType::Video ? request.IdleTimeout : request.Timeout) = _settings.WebRequestTimeOut;
  _requests.Send("StaticRequestManager.OnLoadFileFinished", std::move(request),
                 [=, this, watch = engine::Stopwatch()](const engine::HttpResponse& response, bool isSuccess) {
                   timings->Set(std::string(rules.OperationName), watch.Seconds());
                   if (isSuccess) return TakeFile(type, url, {.File = file});
                   std::error_code ignored;
                   fs::remove(file, ignored);
                   TakeFile(type, url,
                            response.ConnectionFailed ? CacheResultDto{.ErrorName = "ConnectionError"}
                                                      : CacheResultDto{.ErrorName = "ProtocolError",
                                                                       .ErrorDetails = engine::Print(response.Status)});
                 });
}

void CachedRequestManager::TakeFile(CachedFileType type, const std::string& url, const CacheResultDto& result) {
  const auto found =
      std::ranges::find_if(_entries, [&](const auto& each) { return each.Type == type && each.Url == url; });
  CachedFileEntry entry = std::move(*found);
  _entries.erase(found);
  const auto handlers = std::exchange(entry.Handlers, {});
  if (!result.File.empty()) {
    entry.File = result.File;
    TryToCleanUpCache(type);
    _entries.push_back(std::move(entry));
  }
  for (const OnFileReady& each : handlers) engine::Guarded([&] { each(result); });
}

// Makes room for one more.
void CachedRequestManager::TryToCleanUpCache(CachedFileType type) {
  const auto isOfType = [=](const CachedFileEntry& each) { return each.Type == type; };
  if (std::ranges::count_if(_entries, isOfType) < RulesOf(type).Limit) return;
  const auto oldest =
      std::ranges::find_if(_entries, [&](const auto& each) { return isOfType(each) && !each.File.empty(); });
  if (oldest == _entries.end()) return;
  std::error_code error;
  fs::remove(oldest->File, error);
  _entries.erase(oldest);
}

void CachedRequestManager::LoadPicture(CachedFileType type, const std::string& url,
                                       std::shared_ptr<RequestTimings> timings, OnPictureReady handler) {
  LoadFile(type, url, std::move(timings), [=, this, handler = std::move(handler)](const CacheResultDto& result) {
    std::shared_ptr<engine::Sprite> picture;
    try {
      if (!result.File.empty()) picture = AdCommon::DecodePicture(engine::Files::Read(result.File));
    } catch (...) {
      _commonSettings.LogError(
          "Tovarel.CacheStateManager.TryLoadTextureFromFile: failed to load sprite from '{0}' = {1}", url,
          engine::Capture()->Message());
    }
    handler(std::move(picture));
  });
}

}  // namespace Tovarel::ZephrinAdNetwork
