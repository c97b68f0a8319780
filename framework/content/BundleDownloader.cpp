/*
 * Hands out asset packages by name, from memory, from the files that come with the game or from a
 * content server. A request passes a check of name, index and disk space, then a routine opens or
 * fetches the package, and _bundlesHolder keeps the result. Meanwhile _downloadingBundles holds
 * its promise, so that later callers join it and progress has a place to go. Remote packages need
 * the index, which WaitBundlesInfo fetches, saves and compares with the game's version; the disk
 * space check waits for it and therefore has to come before the download.
 */
#include "framework/content/BundleDownloader.h"

#include "engine/files/Files.h"
#include "engine/frames/Routines.h"
#include "framework/content/BundleExceptions.h"
#include "framework/content/ContentEvents.h"
#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/FileUtils.h"
#include "framework/xml/XmlUtils.h"

namespace VQ {

using Bundles::Loading_BundleFinish;
using Bundles::Loading_BundleProgressChange;

// The text can say "isDone: True" outright, since the exception is made after the last attempt has
// finished or was aborted. A status of 503 gives isHttpError, as 503 >= 400; a timeout without a
// status doesn't.
BundleRequestException::BundleRequestException(std::string_view baseUrl, std::string_view relativeUrl,
                                               std::string_view bundleName, const engine::PackageDownload& request)
    : ExceptionOf(engine::Format(
          "All requests to '{0}' (last base url: '{1}') for bundle '{2}' failed "
          "(isDone: True, isNetworkError: {3}, isHttpError: {4}, responseCode: {5}, error: '{6}', url: '{1}/{0}')",
          relativeUrl, baseUrl, bundleName, request.Response().ConnectionFailed, request.Response().Status >= 400,
          request.Response().Status, request.Error())) {}

BundleDownloader::BundleDownloader(AssetBundleLoaderSettings settings, std::shared_ptr<const IBundlePlaces> places,
                                   ICdnUtility& cdnUtility, CdnRequest& cdnRequest, EngineContext& context,
                                   std::unique_ptr<BundlesHolder> bundlesHolder, DiskSpaceResolver diskSpaceResolver,
                                   Context::VersionInfo version)
    : Settings(std::move(settings)),
      DiskSpace(std::move(diskSpaceResolver)),
      _places(std::move(places)),
      _cdnUtility(cdnUtility),
      _cdnRequest(cdnRequest),
      _context(context),
      _bundlesHolder(std::move(bundlesHolder)),
      _version(version),
      _cacheCleanUtility(Settings.EnableRemoteBundles, version) {
  // Takes over a saved index at once, so that sizes and cached copies are known before any request
  // to the server.
  CheckBundlesInfo(false);
}

// --- Where packages are

BundlesSource BundleDownloader::GetBundleSource(const std::string& bundleName) const {
  // With remote packages off, _places isn't even asked: everything counts as Client, which also
  // spares the index and the disk space check.
  return Settings.EnableRemoteBundles ? _places->GetBundleSource(bundleName) : BundlesSource::Client;
}

std::string BundleDownloader::GetBundleUrl(const std::string& bundleName) const {
  return _places->GetBundleUrl(Settings.BundlesType, GetBundleSource(bundleName), bundleName);
}

bool BundleDownloader::IsBundleDownloaded(const std::string& bundleName) const {
  // A cached copy counts only under the hash that the index gives now, so an outdated one has to
  // be fetched again. Without an index no remote package counts, unless it is loaded already.
  if (_bundlesHolder->Contains(bundleName) || GetBundleSource(bundleName) == BundlesSource::Client) return true;
  const AssetBundleInfo* info = FindBundleInfo(bundleName);
  return info && engine::PackageCache::IsCached(GetBundleUrl(bundleName), info->Hash);
}

int BundleDownloader::GetDownloadingBundleCount(bool onlyForeground) const {
  return static_cast<int>(std::count_if(_downloadingBundles.begin(), _downloadingBundles.end(), [&](const auto& each) {
    return !onlyForeground || !each.second.Opts.BackgroundOpt;
  }));
}

// Zero has several meanings: nothing left to fetch, a name the index doesn't list, or no index
// yet. CheckDiskSpaceForBundle passes false, so there a zero can't mean that the package is
// already here.
uint64_t BundleDownloader::GetBundleSize(const std::string& bundleName, bool onlyNonDownloaded) const {
  if (onlyNonDownloaded && IsBundleDownloaded(bundleName)) return 0;
  const AssetBundleInfo* info = FindBundleInfo(bundleName);
  return info ? info->Size : 0;
}

// --- Downloads

engine::Promise<BundleDownloader::Wrapper> BundleDownloader::DownloadBundle(const std::string& bundleName,
                                                                            DownloadingBundleOpts opts) {
  if (auto found = _downloadingBundles.find(bundleName); found != _downloadingBundles.end()) {
    // One foreground request is enough to make a running background download a foreground one
    // (true & false = false), and a background request that joins later can't turn it back.
    found->second.Opts.BackgroundOpt &= opts.BackgroundOpt;
    return found->second.Promise;
  }
  if (Wrapper loaded = _bundlesHolder->Find(bundleName)) {
    // Nothing will be downloaded, so listeners in the foreground get the full progress and the
    // finish here, as they would after a real download.
    if (!opts.BackgroundOpt) {
      EventManager::Fire(Loading_BundleProgressChange{bundleName, 1});
      EventManager::Fire(Loading_BundleFinish{bundleName, {}});
    }
    return engine::Promise<Wrapper>::Resolved(loaded);
  }
  engine::Promise<Wrapper> done =
      CheckDiskSpaceForBundle(bundleName)
          .Then([this, bundleName](const CheckDiskSpaceResult& space) {
            if (!space.IsEnough()) throw CheckDiskSpaceException(space);
            return WaitBundleDownloading(bundleName);
          })
          .Catch([this, bundleName](const engine::ExceptionPtr& error) { Finish(bundleName, error->Message()); })
          .Then([this, bundleName](const std::shared_ptr<engine::Package>& package) {
            Finish(bundleName, {});
            return _bundlesHolder->Hold(bundleName, package);
          });
  // A chain that has already settled has been through Finish. An entry made now would never be
  // erased, and each later call would get this old promise.
  if (done.IsPending()) _downloadingBundles.emplace(bundleName, DownloadingBundleInfo{done, opts});
  return done;
}

void BundleDownloader::Finish(const std::string& bundleName, const std::string& error) {
  // The entry goes before the event, so a listener sees the download as over and can ask for the
  // same package again. An empty error means success.
  _downloadingBundles.erase(bundleName);
  EventManager::Fire(Loading_BundleFinish{bundleName, error});
}

engine::Promise<CheckDiskSpaceResult> BundleDownloader::CheckDiskSpaceForBundle(const std::string& bundleName) {
  // The name becomes part of a path or an address further on, so one that can't be a package's is
  // refused first.
  if (!engine::IsPackageName(bundleName))
    return engine::Promise<CheckDiskSpaceResult>::Rejected(
        Log::TraceException(BundleIncorrectException(bundleName), true));
  if (GetBundleSource(bundleName) == BundlesSource::Client)
    return engine::Promise<CheckDiskSpaceResult>::Resolved(DiskSpaceResolver::GetAlwaysEnough());
  return WaitBundlesInfo().Then([this, bundleName] {
    uint64_t size = GetBundleSize(bundleName, false);
    // A name missing from the index and an entry without a size both end here. Going on with 0
    // would let any disk pass as large enough.
    if (size == 0) Log::TraceException(BundleSizeNotFoundException(bundleName), true)->Raise();
    return DiskSpace.GetResult(size);
  });
}

BundleDownloader::PackagePromise BundleDownloader::WaitBundleDownloading(const std::string& bundleName) {
  return GetBundleSource(bundleName) == BundlesSource::Client ? OpenPackaged(bundleName) : LoadRemote(bundleName);
}

// The routine looks at the opening again and again until it returns true. The copy of the promise
// in it shares its state with the one returned, so settling one settles both.
BundleDownloader::PackagePromise BundleDownloader::OpenPackaged(const std::string& bundleName) {
  PackagePromise promise;
  engine::Run(_context, [this, bundleName, promise, opening = engine::Packages::Open(GetBundleUrl(bundleName))] {
    if (opening->Done.State() == engine::PromiseState::Rejected) {
      BundleUnknownStreamingAssetsException error(bundleName, opening->Done.Error());
      promise.Reject(Log::TraceException(error, true));
      return true;
    }
    ChangeBundleProgress(bundleName, opening->Progress, false);
    return !opening->Done.IsPending() && promise.Resolve(opening->Done.Result());
  });
  return promise;
}

// State of one remote load across all its attempts. BaseIndex is the base address in use,
// AttemptNum the number of extra passes begun; Download, LastProgress and IdleTime belong to the
// current attempt and start anew with each.
struct BundleDownloader::RemoteLoad {
  std::string BundleName, RelativeUrl;
  engine::Hash128 Hash;
  PackagePromise Promise;
  int BaseIndex = 0;
  int AttemptNum = 0;
  std::unique_ptr<engine::PackageDownload> Download;
  float LastProgress = -1;
  float IdleTime = 0;
};

BundleDownloader::PackagePromise BundleDownloader::LoadRemote(const std::string& bundleName) {
  const AssetBundleInfo* info = FindBundleInfo(bundleName);
  if (!info) return PackagePromise::Rejected(Log::TraceException(BundleNotFoundException(bundleName), true));
  // The hash is copied, because info points into the index, which may be replaced while the
  // download runs.
  auto load = std::make_shared<RemoteLoad>(RemoteLoad{bundleName, GetBundleUrl(bundleName), info->Hash, {}, 0, 0, {}});
  StartAttempt(*load);
  engine::Run(_context, [this, load] {
    // An exception from a step has to reach the promise; otherwise whoever waits for the package
    // would wait forever.
    try {
      return StepRemote(*load);
    } catch (...) {
      return load->Promise.Reject(engine::Capture());
    }
  });
  return load->Promise;
}

// Begins a request to the base address at BaseIndex, in place of the previous one. Progress goes
// back to 0 by force, since a drop from below 0.01 would otherwise go unreported.
void BundleDownloader::StartAttempt(RemoteLoad& load) {
  std::string base = _cdnUtility.GetCustomCdn(load.BaseIndex, Settings.CdnOverride);
  load.Download = std::make_unique<engine::PackageDownload>(_cdnUtility.GetUrlFromCache(base, load.RelativeUrl),
                                                            load.Hash, Settings.PublicKey);
  // No real progress is -1, so the first value read, even 0, counts as a change and starts the
  // idle time from zero.
  load.LastProgress = -1;
  load.IdleTime = 0;
  ChangeBundleProgress(load.BundleName, 0, true);
}

// The next base address has its turn after every failure, another pass over all of them only when the last one
// answered.
bool BundleDownloader::StepRemote(RemoteLoad& load) {
  bool isTimedOut = false;
  if (!load.Download->Step()) {
    float progress = load.Download->Progress();
    if (progress != load.LastProgress) {
      load.LastProgress = progress;
      load.IdleTime = 0;
      ChangeBundleProgress(load.BundleName, progress, false);
      return false;
    }
    // Idle time adds up frames without any change in progress, so a slow download that still moves
    // isn't cut off. With a limit of 25 the attempt is aborted once the sum goes beyond 25
    // seconds.
    load.IdleTime += engine::Clock::FrameSeconds();
    if (load.IdleTime <= Settings.DownloadTimeout) return false;
    load.Download->Abort();
    isTimedOut = true;
  }
  if (load.Download->Result()) {
    ChangeBundleProgress(load.BundleName, 1, false);
    return load.Promise.Resolve(load.Download->Result());
  }
  // An empty address marks the end of the list. With two addresses and RetryAttempts at 3 there is
  // one first pass and three more, so up to 8 requests. A timeout at the last address ends the
  // load at once, whatever passes are left.
  if (!_cdnUtility.GetCustomCdn(load.BaseIndex + 1, Settings.CdnOverride).empty()) {
    ++load.BaseIndex;
  } else if (!isTimedOut && load.AttemptNum < Settings.RetryAttempts) {
    load.BaseIndex = 0;
    ++load.AttemptNum;
  } else {
    // BaseIndex and Download still belong to the attempt that failed last, so the error tells of
    // that one and not of earlier ones.
    return load.Promise.Reject(
        std::make_shared<BundleRequestException>(_cdnUtility.GetCustomCdn(load.BaseIndex, Settings.CdnOverride),
                                                 load.RelativeUrl, load.BundleName, *load.Download));
  }
  StartAttempt(load);
  return false;
}

void BundleDownloader::ChangeBundleProgress(const std::string& bundleName, float progress, bool force) {
  auto found = _downloadingBundles.find(bundleName);
  if (found == _downloadingBundles.end()) return;
  DownloadingBundleInfo& info = found->second;
  // Compares with the last reported value, not the last received one, so small steps add up: after
  // 0.50 a 0.505 is dropped, but 0.512 is reported.
  if (std::abs(progress - info.Progress) < 0.01f && !force) return;
  // Stored before the events, so that a listener who asks GetBundleDownloadProgress gets the new
  // value.
  info.Progress = progress;
  if (!info.Opts.BackgroundOpt) EventManager::Fire(Loading_BundleProgressChange{bundleName, progress});
  ProgressChanged.Fire(bundleName);
}

float BundleDownloader::GetBundleDownloadProgress(const std::string& bundleName) const {
  if (IsBundleDownloaded(bundleName)) return 1;
  auto found = _downloadingBundles.find(bundleName);
  return found == _downloadingBundles.end() ? 0 : found->second.Progress;
}

// --- The index

const AssetBundleInfo* BundleDownloader::FindBundleInfo(const std::string& bundleName) const {
  // The pointer returned leads into _bundlesInfo and is good only until the index is replaced or
  // dropped, so don't keep it across a wait.
  if (!_bundlesInfo) return nullptr;
  for (const AssetBundleInfo& each : _bundlesInfo->AssetBundles)
    if (each.Name == bundleName) return &each;
  return nullptr;
}

// Holds an index of this version of the game, or none.
bool BundleDownloader::CheckBundlesInfo(bool force) {
  // Without force the file is read only while no index is in memory. Force is for a file that has
  // just been written, which the index in memory doesn't reflect yet.
  if (!_bundlesInfo || force) _bundlesInfo = BundlesInfoHolder::TryCreateFromSave(Settings.InfoFilename);
  if (!_bundlesInfo) return false;
  if (_bundlesInfo->Version == _version.ClientVerString()) return true;
  _bundlesInfo.reset();
  try {
    FileUtils::DeleteIfExists(XmlUtils::GetDefaultDocumentPath(Settings.InfoFilename));
  } catch (...) {
    // A file that can't be deleted does no harm to the result: the index is already dropped, and a
    // later read would drop it again for its version.
    Log::TraceException(engine::Capture(), true);
  }
  return false;
}

engine::Promise<> BundleDownloader::WaitBundlesInfo() {
  // Callers during a request share it, so the index is fetched once however many packages wait for
  // it.
  if (_waitBundlesInfoPromise.IsPending()) return _waitBundlesInfoPromise;
  // The time starts at minus infinity, so a saved index alone doesn't spare the first request. One
  // fetched at second 100 with an expiration of 3600 is fresh until second 3700.
  bool isFresh = engine::Clock::SinceStart() - _bundlesInfoLastUpdateTime < Settings.InfoExpirationTime;
  if (!Settings.EnableRemoteBundles || (CheckBundlesInfo(false) && isFresh)) return engine::Promise<>::Resolved();
  engine::Promise<> wait;
  _waitBundlesInfoPromise = wait;
  _cdnRequest.Get(_places->GetBundlesInfoUrl(Settings.BundlesType), false, {}, Settings.CdnOverride)
      .WhenSettled(engine::WhileLives(*this, [this, wait](const engine::Promise<WebResponse>& settled) {
        // A failed request isn't the end yet: an empty response goes on, so that a saved index can
        // still serve.
        if (settled.State() == engine::PromiseState::Rejected) Log::TraceException(settled.Error(), true);
        try {
          OnBundlesInfoLoaded(settled.State() == engine::PromiseState::Resolved ? settled.Result() : WebResponse());
          wait.Resolve();
        } catch (...) {
          wait.Reject(engine::Capture());
        }
      }));
  return wait;
}

// Throws what keeps the index from being there. One that was saved before serves when the server can't be reached.
void BundleDownloader::OnBundlesInfoLoaded(const WebResponse& response) {
  // Here the server did answer, so a missing index is an error even when a saved one exists.
  if (response.IsNotFound()) Log::TraceException(BundlesInfoNotFoundException(response.Url()), true)->Raise();
  // Whatever a network answers in the server's place must not take the place of a good index.
  const auto answer = response.IsSuccess() ? BundlesInfoHolder::TryCreate(response.DataAsText()) : std::nullopt;
  // An index of another version must not be written: it would replace a good file, and
  // CheckBundlesInfo would then delete it.
  const bool isIndex = answer && answer->Version == _version.ClientVerString();
  if (isIndex) {
    try {
      engine::Files::Write(XmlUtils::GetDefaultDocumentPath(Settings.InfoFilename), response.DataAsText());
    } catch (...) {
      Log::TraceException(BundlesInfoSaveException(engine::Capture()), true)->Raise();
    }
    // Set only after a good answer was saved. When an old index has to serve, the time stays as it
    // was and the next call may ask the server again.
    _bundlesInfoLastUpdateTime = engine::Clock::SinceStart();
  }
  // Reads back the file, whether just written or from before, so memory and disk agree. Without a
  // usable index the waiting promise is rejected.
  if (!CheckBundlesInfo(true)) Log::TraceException(BundlesInfoXmlException(response), !response.IsTimeOut())->Raise();
  // The server's answer was no use, but the saved index is, so this is logged and not thrown.
  if (response.IsSuccess() && !isIndex) Log::TraceException(BundlesInfoXmlException(response), true);
  try {
    _cacheCleanUtility.TryCleanCache(_bundlesInfo->AssetBundles);
  } catch (...) {
    Log::TraceException(engine::Capture(), true);  // old copies cost room, nothing else
  }
}

}  // namespace VQ
