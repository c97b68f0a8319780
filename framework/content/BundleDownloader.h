#pragma once

#include <unordered_map>

#include "framework/content/BundlesHolder.h"
#include "framework/content/BundlesInfo.h"
#include "framework/content/CdnRequest.h"
#include "framework/content/DiskSpaceResolver.h"

namespace VQ {

// Where a package is: on the content server, or among the files that come with the game.
ENUM(BundlesSource, CDN, Client)

// What the game tells of its packages.
class IBundlePlaces {
 public:
  virtual ~IBundlePlaces() = default;
  // Below the server's base address.
  virtual std::string GetBundlesInfoUrl(BundlesType bundlesType) const = 0;
  virtual bool HasBundle(const std::string& bundleName) const = 0;
  virtual BundlesSource GetBundleSource(const std::string& bundleName) const = 0;
  // A folder for what comes with the game, otherwise an address below the server's base.
  virtual std::string GetBundleUrl(BundlesType bundlesType, BundlesSource source,
                                   const std::string& bundleName) const = 0;
};

struct AssetBundleLoaderSettings {
  bool EnableRemoteBundles = false;  // otherwise every package comes with the game, and no server is asked
  std::string InfoFilename = "bundles.xml";
  float DownloadTimeout = 25;             // seconds of game time without any progress
  float InfoExpirationTime = 3600;        // seconds for which a fetched index is good
  bool EnableParallelTagDownload = true;  // otherwise the packages of a tag come one after the other
  int RetryAttempts = 3;                  // after all base addresses have failed once
  VQ::BundlesType BundlesType = VQ::BundlesType::HD;
  std::string PublicKey = {};                // the only one that the content server may have
  CdnRequest::CdnOverride CdnOverride = {};  // other base addresses than the usual ones
};

// Loads single packages for the loaders of a game, and keeps the index of what the server has. Lives as long as the
// context.
class BundleDownloader : public engine::Living {
 public:
  using Wrapper = std::shared_ptr<IBundleWrapper>;

  BundleDownloader(AssetBundleLoaderSettings settings, std::shared_ptr<const IBundlePlaces> places,
                   ICdnUtility& cdnUtility, CdnRequest& cdnRequest, EngineContext& context,
                   std::unique_ptr<BundlesHolder> bundlesHolder, DiskSpaceResolver diskSpaceResolver,
                   Context::VersionInfo version);

  AssetBundleLoaderSettings Settings;
  const DiskSpaceResolver DiskSpace;

  engine::Promise<Wrapper> DownloadBundle(const std::string& bundleName, DownloadingBundleOpts opts);
  void UnloadBundle(const std::string& bundleName) { _bundlesHolder->UnloadBundle(bundleName); }
  void UnloadBundles() { _bundlesHolder->UnloadBundles(); }

  bool IsBundleDownloaded(const std::string& bundleName) const;
  bool IsBundleCurrentDownloading(const std::string& bundleName) const {
    return _downloadingBundles.contains(bundleName);
  }
  int GetDownloadingBundleCount(bool onlyForeground) const;
  uint64_t GetBundleSize(const std::string& bundleName, bool onlyNonDownloaded) const;
  float GetBundleDownloadProgress(const std::string& bundleName) const;

  engine::Promise<> WaitBundlesInfo();  // until an index is there that is good for this version of the game
  engine::Signal<const std::string&> ProgressChanged;  // of the package with that name, also in the background

 private:
  struct DownloadingBundleInfo {
    engine::Promise<Wrapper> Promise;
    DownloadingBundleOpts Opts;
    float Progress = 0;
  };
  struct RemoteLoad;
  using PackagePromise = engine::Promise<std::shared_ptr<engine::Package>>;

  BundlesSource GetBundleSource(const std::string& bundleName) const;
  std::string GetBundleUrl(const std::string& bundleName) const;
  const AssetBundleInfo* FindBundleInfo(const std::string& bundleName) const;

  engine::Promise<CheckDiskSpaceResult> CheckDiskSpaceForBundle(const std::string& bundleName);
  PackagePromise WaitBundleDownloading(const std::string& bundleName);
  PackagePromise OpenPackaged(const std::string& bundleName);
  PackagePromise LoadRemote(const std::string& bundleName);
  void StartAttempt(RemoteLoad& load);
  bool StepRemote(RemoteLoad& load);
  void ChangeBundleProgress(const std::string& bundleName, float progress, bool force);
  void Finish(const std::string& bundleName, const std::string& error);

  bool CheckBundlesInfo(bool force);
  void OnBundlesInfoLoaded(const WebResponse& response);

  std::shared_ptr<const IBundlePlaces> _places;
  ICdnUtility& _cdnUtility;
  CdnRequest& _cdnRequest;
  EngineContext& _context;
  std::unique_ptr<BundlesHolder> _bundlesHolder;
  Context::VersionInfo _version;
  CacheCleanUtility _cacheCleanUtility;

  std::unordered_map<std::string, DownloadingBundleInfo> _downloadingBundles;
  std::optional<BundlesInfoHolder> _bundlesInfo;
  double _bundlesInfoLastUpdateTime = -std::numeric_limits<double>::infinity();
  engine::Promise<> _waitBundlesInfoPromise = engine::Promise<>::Resolved();
};

}  // namespace VQ
