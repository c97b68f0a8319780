#include "ads/system/AdSystemResourceManager.h"

#include "ads/common/AdVideoPlayer.h"
#include "ads/common/OutsideFiles.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/objects/Packages.h"
#include "framework/xml/EncodingUtils.h"

namespace Tovarel::AdSystem {
namespace {

namespace fs = std::filesystem;
using engine::Files::FindResource;

constexpr uint64_t MostConfigBytes = 1 << 20;
constexpr float IdleTimeout = 30, SmallestPicture = 100;

fs::path Folder() { return engine::Files::DataFolder() / "AdSystem"; }
fs::path StateFile() { return Folder() / "state.json"; }
fs::path CacheFolder() { return Folder() / "Cache"; }
fs::path ArrivingFile(const std::string& name) { return CacheFolder() / (name + ".tmp"); }

// Names from outside must not lead to other files of the game.
fs::path CachedFile(const std::string& name) {
  std::error_code error;
  const fs::path path = AdCommon::IsPlainFileName(name) ? CacheFolder() / name : fs::path();
  return fs::is_regular_file(path, error) ? path : fs::path();
}

std::string EmbeddedName(const std::string& fileName) { return "AdSystem/" + fs::path(fileName).stem().string(); }
std::string EmbeddedFilm(const std::string& fileName) {
  return FindResource(EmbeddedName(fileName), engine::ResourceKind::Video);
}

// Throws for what can't be shown. Films are checked when they are played.
void CheckFile(const fs::path& path, FileKind kind) {
  if (fs::file_size(path) == 0) throw engine::Exception("no data found");
  if (kind == FileKind::Video) return;
  const engine::Vector2 size = AdCommon::DecodePicture(engine::Files::Read(path))->Size();
  if (std::min(size.X, size.Y) < SmallestPicture)
    throw engine::Exception(engine::Format("texture size is suspicious = {0}x{1}", size.X, size.Y));
}

bool HasFailed(const engine::HttpResponse& response) { return response.ConnectionFailed || response.Status >= 400; }

}  // namespace

void AdSystemResourceManager::Start() {
  LoadDeviceState();
  const fs::path embedded = FindResource("AdSystem/adconfig", engine::ResourceKind::Text);
  if (embedded.empty())
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.LoadEmbeddedConfig: no embedded config found at 'Resources/{0}'",
        "AdSystem/adconfig");
  else if (const auto config = ParseConfig(engine::Files::Read(embedded)))
    _config = _fallbackConfig = config;
  _waitsForInternet = false;
  _configTimer = 0;
  WhenConfigChanges();
}

void AdSystemResourceManager::Stop() {
  if (_configRequest) std::exchange(_configRequest, nullptr)->Abort();
  for (const RemoteResourceState& each : _resources)
    if (each.Request) each.Request->Abort();
  _resources.clear();
}

void AdSystemResourceManager::Update(float seconds, bool mayDownload) {
  const bool isOnline = IsOnline();
  const bool isConfigDue = _configTimer <= 0 && !_configRequest;
  if (_configTimer > 0) _configTimer -= seconds;
  for (RemoteResourceState& each : _resources) {
    if (!each.Ready && each.DownloadTimer > 0) each.DownloadTimer -= seconds;
    if (each.Request && each.Request->IsDone()) TakeResource(each);
  }
  if (_configRequest && _configRequest->IsDone()) TakeConfig(std::exchange(_configRequest, nullptr)->Response());

  if (!mayDownload || !isOnline) return;
  if (isConfigDue) RequestConfig();
  // One in a frame, since pictures are decoded to check them.
  const auto next = std::ranges::find_if(_resources, [](const RemoteResourceState& each) {
    return !each.Ready && each.DownloadTimer <= 0 && !each.Request;
  });
  if (next != _resources.end()) TryLoadRemoteResource(*next);
}

// Nothing is asked for without a network, nor in the first moments after it came back.
bool AdSystemResourceManager::IsOnline() {
  const bool isReachable = engine::Device::Current().IsOnline();
  if (isReachable && std::exchange(_waitsForInternet, false)) {
    if (!IsRemoteConfigLoaded()) _configTimer = _settings.ConnectionRetryInterval;
    for (RemoteResourceState& each : _resources)
      if (!each.Ready) each.DownloadTimer = _settings.ConnectionRetryInterval;
  }
  _waitsForInternet = !isReachable;
  return isReachable;
}

std::string AdSystemResourceManager::RemoteUrl(std::string_view fileName) const {
  if (!_settings.IsRemoteAssetDownloadEnabled || !_settings.RemoteUrlCallback) return {};
  return _settings.RemoteUrlCallback() + "/" + engine::Web::Escape(fileName);
}

// --- The configuration

std::shared_ptr<const AdConfig> AdSystemResourceManager::ParseConfig(const std::string& json) const {
  try {
    return std::make_shared<const AdConfig>(VQ::JsonTextSerializer().ToObject<AdConfig>(json));
  } catch (...) {
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.TryApplyConfig: failed to parse config (exception = {0}, json = '{1}')",
        engine::Capture()->Describe(), json);
    return nullptr;
  }
}

void AdSystemResourceManager::RequestConfig() {
  engine::HttpRequest request{
      .Url = RemoteUrl("adconfig.json"), .IdleTimeout = IdleTimeout, .MostBytes = MostConfigBytes};
  if (request.Url.empty()) return;
  if (_settings.UseETagCaching && !_deviceState.ConfigETagHash.empty())
    request.Headers.Set("If-None-Match", _deviceState.ConfigETagHash);
  _configRequest = engine::Web::Send(std::move(request));
}

void AdSystemResourceManager::TakeConfig(const engine::HttpResponse& response) {
  const bool isMissing = response.Status == 403 || response.Status == 404;  // so there is none, which is no failure
  const bool isDone = isMissing || TryApplyRemoteConfig(response);
  _configTimer = isDone ? _settings.RemoteConfigSuccessRetryInterval : _settings.RemoteConfigFailRetryInterval;
}

bool AdSystemResourceManager::TryApplyRemoteConfig(const engine::HttpResponse& response) {
  if (HasFailed(response)) {
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.TryApplyRemoteConfig: failed to download remote config from '{0}': "
        "isNetworkError = {1}, isHttpError = {2}, response code = {3}",
        RemoteUrl("adconfig.json"), response.ConnectionFailed, !response.ConnectionFailed, response.Status);
    return false;
  }
  const bool isCached = response.Status == 304;
  const auto config = ParseConfig(isCached ? GetCachedConfigText() : response.Body);
  if (!config) {
    if (isCached) SaveConfigJsonToCache({}, {});  // or the server would never send it again
    return false;
  }
  if (!isCached && _settings.UseETagCaching)
    SaveConfigJsonToCache(std::string(response.Headers.Get("ETag")), response.Body);
  UseRemoteConfig(config);
  return true;
}

void AdSystemResourceManager::UseRemoteConfig(std::shared_ptr<const AdConfig> config) {
  _config = std::move(config);
  Stop();
  for (const InterstitialConfig& ad : _config->Interstitials) {
    ScheduleRemoteResourceDownload(ad.Image, FileKind::Image);
    ScheduleRemoteResourceDownload(ad.Video, FileKind::Video);
    ScheduleRemoteResourceDownload(ad.AppIcon, FileKind::Image);
  }
  for (const RewardedConfig& ad : _config->RewardedVideos) {
    ScheduleRemoteResourceDownload(ad.Video, FileKind::Video);
    ScheduleRemoteResourceDownload(ad.AppIcon, FileKind::Image);
  }
  TryCleanupUnusedRemoteResources();
  WhenConfigChanges();
}

// --- Its files

const RemoteResourceState* AdSystemResourceManager::FindRemoteResource(const std::string& fileName) const {
  const auto found = std::ranges::find(_resources, fileName, &RemoteResourceState::FileName);
  return found == _resources.end() ? nullptr : &*found;
}

void AdSystemResourceManager::ScheduleRemoteResourceDownload(const std::string& fileName, FileKind kind) {
  if (fileName.empty() || FindRemoteResource(fileName)) return;
  if (AdCommon::IsPlainFileName(fileName))
    _resources.push_back({.FileName = fileName, .FileKind = kind});
  else
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.ScheduleRemoteResourceDownload: '{0}' is no file name, it is left out",
        fileName);
}

void AdSystemResourceManager::TryCleanupUnusedRemoteResources() const {
  std::error_code error;
  std::vector<fs::path> unused;
  for (const auto& file : fs::directory_iterator(CacheFolder(), error)) {
    const std::string name = file.path().filename().string();
    const auto isIt = [&](const RemoteResourceState& each) { return engine::EqualsIgnoringCase(each.FileName, name); };
    if (std::ranges::none_of(_resources, isIt)) unused.push_back(file.path());
  }
  for (const fs::path& file : unused)
    if (!fs::remove(file, error))
      _commonSettings.LogError(
          "Tovarel.AdSystemResourceManager.TryCleanupUnusedRemoteResources: failed to remove file at '{0}' = {1}",
          file.string(), error.message());
}

bool AdSystemResourceManager::IsCached(RemoteResourceState& resource) const {
  const fs::path cached = CachedFile(resource.FileName);
  if (cached.empty()) return false;
  try {
    CheckFile(cached, resource.FileKind);
    return true;
  } catch (...) {
    resource.LatestError = "Invalid cached file";
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.ValidateFullFileContent: failed to validate file at '{0}' = {1}",
        cached.string(), engine::Capture()->Message());
    std::error_code error;
    fs::remove(cached, error);
    return false;
  }
}

void AdSystemResourceManager::TryLoadRemoteResource(RemoteResourceState& resource) {
  resource.Ready = IsCached(resource) || IsResourceEmbedded(resource.FileName);
  if (resource.Ready) return;
  std::error_code error;
  fs::create_directories(CacheFolder(), error);
  resource.LatestError.clear();
  resource.Request = engine::Web::Send({.Url = RemoteUrl(resource.FileName),
                                        .IdleTimeout = IdleTimeout,
                                        .File = ArrivingFile(resource.FileName),
                                        .MostBytes = AdCommon::AdVideoPlayer::MostBytes});
}

void AdSystemResourceManager::TakeResource(RemoteResourceState& resource) {
  const auto request = std::exchange(resource.Request, nullptr);
  const engine::HttpResponse& response = request->Response();
  try {
    CheckDownload(resource, response);
    resource.Ready = true;
  } catch (...) {
    const std::string why = engine::Capture()->Message();
    resource.LatestError = HasFailed(response) ? why : "Invalid downloaded file";
    resource.DownloadTimer = _settings.RemoteResourceFailRetryInterval;
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.TryApplyRemoteResourceFromRequest: failed to download remote resource from "
        "'{0}': {1}",
        RemoteUrl(resource.FileName), why);
    std::error_code error;
    fs::remove(ArrivingFile(resource.FileName), error);
  }
}

// Only a whole file takes its place.
void AdSystemResourceManager::CheckDownload(const RemoteResourceState& resource,
                                            const engine::HttpResponse& response) const {
  if (HasFailed(response))
    throw engine::Exception(engine::Format("Response: {0} (network error: {1}, http error: {2}): {3}", response.Status,
                                           response.ConnectionFailed, !response.ConnectionFailed, response.Error));
  uint64_t length = 0;
  const std::string_view told = response.Headers.Get("Content-Length");
  if (!engine::Parse(told, length))
    throw engine::Exception(engine::Format("'Content-Length' is not present, value is '{0}'", told));
  if (length != response.ByteCount)
    throw engine::Exception(
        engine::Format("invalid file size, downloadedBytes = {0}, contentLength = {1}", response.ByteCount, length));
  CheckFile(ArrivingFile(resource.FileName), resource.FileKind);
  engine::Files::Replace(CacheFolder() / resource.FileName, ArrivingFile(resource.FileName));
}

bool AdSystemResourceManager::IsResourceEmbedded(const std::string& fileName) const {
  return !EmbeddedFilm(fileName).empty() ||
         !FindResource(EmbeddedName(fileName), engine::ResourceKind::Picture).empty();
}

bool AdSystemResourceManager::IsResourceReady(const std::string& fileName) const {
  if (fileName.empty()) return false;
  const RemoteResourceState* remote = FindRemoteResource(fileName);
  return (remote && remote->Ready) || IsResourceEmbedded(fileName);
}

DebugContainer::AdUnitResourceState AdSystemResourceManager::CollectDebugInfo(const std::string& fileName) const {
  DebugContainer::AdUnitResourceState info{.FileName = fileName, .IsEmbedded = IsResourceEmbedded(fileName)};
  const RemoteResourceState* remote = FindRemoteResource(fileName);
  if (info.IsEmbedded || !remote) return info;
  info.IsDownloaded = remote->Ready;
  if (!remote->Ready)
    info.RequestState = remote->Request                ? "In progress"
                        : !remote->LatestError.empty() ? remote->LatestError
                                                       : engine::Format("Download timer: {0}", remote->DownloadTimer);
  return info;
}

std::shared_ptr<engine::Sprite> AdSystemResourceManager::LoadSprite(const std::string& fileName) const {
  if (fileName.empty()) return nullptr;
  std::shared_ptr<engine::Sprite> sprite;
  if (const fs::path cached = CachedFile(fileName); !cached.empty())
    engine::Guarded([&] { sprite = AdCommon::DecodePicture(engine::Files::Read(cached)); }, cached.string());
  if (!sprite) sprite = engine::Packages::BuiltIn().Load<engine::Sprite>(EmbeddedName(fileName));
  if (!sprite)
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.LoadSprite: failed to load sprite from cache at '{0}' and resources at '{1}'",
        (CacheFolder() / fileName).string(), EmbeddedName(fileName));
  return sprite;
}

std::string AdSystemResourceManager::LoadVideoUrl(const std::string& fileName) const {
  if (fileName.empty()) return {};
  if (const fs::path cached = CachedFile(fileName); !cached.empty()) return cached;
  const std::string embedded = EmbeddedFilm(fileName);
  if (embedded.empty())
    _commonSettings.LogError(
        "Tovarel.AdSystemResourceManager.LoadVideoClip: failed to load video clip from resources at '{0}'",
        EmbeddedName(fileName));
  return embedded;
}

// --- What the device keeps

void AdSystemResourceManager::LoadDeviceState() {
  std::error_code error;
  if (!fs::exists(StateFile(), error)) return;
  try {
    _deviceState = VQ::JsonTextSerializer().ToObject<AdSystemDeviceState>(engine::Files::Read(StateFile()));
  } catch (...) {
    _commonSettings.LogError(
        "Tovarel.AdSystemDeviceStateManager.LoadDeviceState: failed to load device state from '{0}' = {1}",
        StateFile().string(), engine::Capture()->Describe());
  }
}

void AdSystemResourceManager::SaveConfigJsonToCache(std::string etag, const std::string& json) {
  _deviceState = {std::move(etag), VQ::EncodingUtils::StringToBase64(json)};
  try {
    fs::create_directories(Folder());
    engine::Files::Write(StateFile(), VQ::JsonTextSerializer().ToJson(_deviceState));
  } catch (...) {
    _commonSettings.LogError(
        "Tovarel.AdSystemDeviceStateManager.SaveDeviceState: failed to save device state to '{0}' = {1}",
        StateFile().string(), engine::Capture()->Describe());
  }
}

std::string AdSystemResourceManager::GetCachedConfigText() const {
  return VQ::EncodingUtils::TryToDecodeStringFromBase64(_deviceState.ConfigBase64).Value;
}

}  // namespace Tovarel::AdSystem
