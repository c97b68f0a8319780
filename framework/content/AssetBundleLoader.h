/*
 * Loads packages singly or by tag and reports on tags through events. The downloader does the work
 * for single packages; a tag is turned into package names by the info provider, checked against
 * the free disk space and then loaded in turn or in parallel. Tags under way are kept in one map,
 * which lets later requests join a running one and decides whether a tag counts as downloaded.
 * Package progress comes back from the downloader and is passed on as the progress of its tag.
 * FinishTag takes the tag out of the map and announces the end.
 */
#pragma once

#include "framework/content/BundleDownloader.h"
#include "framework/content/BundleExceptions.h"
#include "framework/content/ContentEvents.h"
#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/FileUtils.h"

namespace VQ {

// What the game tells of its packages and their tags.
template <class TBundleTag>
class IBundleInfoProvider : public IBundlePlaces {
 public:
  // Should agree with GetTagForBundle: progress goes from a package to its tag and from there back
  // to all packages of that tag.
  virtual std::vector<std::string> GetBundlesForTag(const TBundleTag& bundleTag) const = 0;
  virtual TBundleTag GetTagForBundle(const std::string& bundleName) const = 0;
};

// Tells what a failure is and, of a full disk, how many mebibytes were to come: one at least.
template <class F>
void RunExceptionCallback(const engine::ExceptionPtr& exception, F&& act) {
  auto noSpace = std::dynamic_pointer_cast<const CheckDiskSpaceException>(exception);
  // At least 1 for a full disk, even if less than a mebibyte was to come, so that 0 can stand for
  // every other failure.
  uint64_t size = noSpace ? std::max<uint64_t>(1, FileUtils::ConvertToMbStrict(noSpace->Result.NeededBytes)) : 0;
  act(exception->Message(), size);
}

// Loads packages as they are, without looking after what they depend on. `TBundleTag` needs a hash, == and Print.
template <class TBundleTag>
class AssetBundleLoader final : public IBundlesLoader<TBundleTag>, public engine::Living {
 public:
  using typename IBundlesLoader<TBundleTag>::BundlePromise;
  using typename IBundlesLoader<TBundleTag>::BundleCallback;
  using typename IBundlesLoader<TBundleTag>::TagCallback;
  using Tags = std::vector<TBundleTag>;

  AssetBundleLoader(AssetBundleLoaderSettings settings,
                    std::shared_ptr<const IBundleInfoProvider<TBundleTag>> infoProvider, ICdnUtility& cdnUtility,
                    CdnRequest& cdnRequest, EngineContext& context, std::unique_ptr<BundlesHolder> bundlesHolder,
                    DiskSpaceResolver diskSpaceResolver, Context::VersionInfo version)
      : _infoProvider(infoProvider),
        _bundles(std::move(settings), std::move(infoProvider), cdnUtility, cdnRequest, context,
                 std::move(bundlesHolder), std::move(diskSpaceResolver), version) {
    // From here on the downloader's progress reaches the tags, also for packages that were asked
    // for singly.
    _bundles.ProgressChanged.Add({this, &AssetBundleLoader::ChangeBundleTagProgress});
  }

  VQ::BundlesType BundlesType() override { return _bundles.Settings.BundlesType; }
  void SetBundlesType(VQ::BundlesType value) override { _bundles.Settings.BundlesType = value; }

  // --- Packages
  BundlePromise DownloadBundle(const std::string& bundleName, DownloadingBundleOpts opts) override {
    return _bundles.DownloadBundle(bundleName, opts);
  }
  void DownloadBundle(const std::string& bundleName, BundleCallback act) override {
    // The explicit options select the overload that returns a promise. On failure bind_front fills
    // in null for the package, leaving the message and the size to RunExceptionCallback.
    DownloadBundle(bundleName, DownloadingBundleOpts()).WhenSettled([act](const BundlePromise& settled) {
      if (settled.State() == engine::PromiseState::Resolved)
        act(settled.Result(), {}, 0);
      else
        RunExceptionCallback(settled.Error(), std::bind_front(act, nullptr));
    });
  }
  void UnloadBundle(const std::string& bundleName) override { _bundles.UnloadBundle(bundleName); }
  void UnloadBundles() override { _bundles.UnloadBundles(); }
  bool IsBundleDownloaded(const std::string& bundleName) override { return _bundles.IsBundleDownloaded(bundleName); }
  bool IsBundleCurrentDownloading(const std::string& bundleName) override {
    return _bundles.IsBundleCurrentDownloading(bundleName);
  }
  int GetDownloadingBundleCount(bool onlyForeground) override {
    return _bundles.GetDownloadingBundleCount(onlyForeground);
  }
  uint64_t GetBundleSize(const std::string& bundleName, bool onlyNonDownloaded) override {
    return _bundles.GetBundleSize(bundleName, onlyNonDownloaded);
  }
  uint64_t GetBundlesSize(const std::vector<std::string>& bundleNames, bool onlyNonDownloaded) override {
    uint64_t size = 0;
    // A name that is listed twice is counted twice.
    for (const std::string& name : bundleNames) size += GetBundleSize(name, onlyNonDownloaded);
    return size;
  }

  // --- Tags
  engine::Promise<> DownloadTag(const TBundleTag& bundleTag, DownloadingTagOpts opts) override {
    // Comes before the search for a running download, and a tag under way counts as missing, so a
    // foreground request that joins one announces a start again.
    TryFireStartEvent({bundleTag}, opts);
    if (auto found = _downloadingTags.find(bundleTag); found != _downloadingTags.end()) {
      // One foreground request brings the whole tag to the foreground, and later background
      // requests can't send it back: true & false is false, and so is false & true.
      found->second.Opts.BackgroundOpt &= opts.BackgroundOpt;
      return found->second.Promise;
    }
    if (IsTagDownloaded(bundleTag)) {
      // Nothing is left to load, yet foreground listeners still get full progress and an end. They
      // get no start, since nothing was missing.
      if (!opts.BackgroundOpt) {
        EventManager::Fire(Bundles::Loading_TagProgressChange<TBundleTag>{bundleTag, 1});
        EventManager::Fire(Bundles::Loading_TagFinish<TBundleTag>{bundleTag, {}});
      }
      return engine::Promise<>::Resolved();
    }
    engine::Promise<> done =
        _bundles.WaitBundlesInfo()
            .Then([this, bundleTag, opts] {
              // The full size, including packages that are already there, so 0 means that no size
              // is known and not that nothing is left to load.
              uint64_t size = GetTagSize(bundleTag, false);
              if (size == 0)
                Log::TraceException(BundleTagSizeNotFoundException(engine::FormatArgument(bundleTag)), true)->Raise();
              CheckDiskSpace(size);
              return DownloadAll(_infoProvider->GetBundlesForTag(bundleTag), opts);
            })
            .Catch([this, bundleTag](const engine::ExceptionPtr& error) { FinishTag(bundleTag, error->Message()); })
            .Then([this, bundleTag] { FinishTag(bundleTag, {}); });
    // If the chain has settled by now, FinishTag has already run. An entry added after that would
    // never be removed, and the tag would seem to be downloading for good.
    if (done.IsPending()) _downloadingTags.emplace(bundleTag, DownloadingTagInfo{done, opts});
    return done;
  }
  // One after the other.
  engine::Promise<> DownloadTags(const Tags& bundleTags, DownloadingTagOpts opts) {
    // Announces the whole set, and DownloadTag then announces each missing tag by itself: two
    // missing tags in the foreground give three starts if both get their turn.
    TryFireStartEvent(bundleTags, opts);
    return _bundles.WaitBundlesInfo().Then([this, bundleTags, opts] {
      // The room for all missing tags is checked before the first begins, so the set doesn't stop
      // halfway for a lack that could be foreseen. With tags of 300 and 500 bytes, the second
      // already there, 300 are checked.
      uint64_t size = 0;
      for (const TBundleTag& tag : bundleTags)
        if (!IsTagDownloaded(tag)) size += GetTagSize(tag, false);
      CheckDiskSpace(size);
      return InTurn(bundleTags, [this, opts](const TBundleTag& tag) { return DownloadTag(tag, opts); });
    });
  }
  void DownloadTagWithCallback(const TBundleTag& bundleTag, TagCallback act) override {
    Tell(DownloadTag(bundleTag, {}), std::move(act));
  }
  void DownloadTagsWithCallback(const Tags& bundleTags, TagCallback act) override {
    Tell(DownloadTags(bundleTags, {}), std::move(act));
  }

  bool IsTagDownloaded(const TBundleTag& bundleTag) override {
    // A tag under way isn't downloaded yet, even if its packages have all arrived, until FinishTag
    // has run.
    if (IsTagCurrentDownloading(bundleTag)) return false;
    std::vector<std::string> names = _infoProvider->GetBundlesForTag(bundleTag);
    // True for a tag without packages, so DownloadTag resolves for it and never gets to the size
    // check.
    return std::all_of(names.begin(), names.end(), [this](const auto& name) { return IsBundleDownloaded(name); });
  }
  bool IsTagCurrentDownloading(const TBundleTag& bundleTag) override { return _downloadingTags.contains(bundleTag); }
  int GetDownloadingTagCount(bool onlyForeground) override {
    return static_cast<int>(std::count_if(_downloadingTags.begin(), _downloadingTags.end(), [&](const auto& each) {
      return !onlyForeground || !each.second.Opts.BackgroundOpt;
    }));
  }
  uint64_t GetTagSize(const TBundleTag& bundleTag, bool onlyNonDownloaded) override {
    return GetBundlesSize(_infoProvider->GetBundlesForTag(bundleTag), onlyNonDownloaded);
  }

 private:
  // The promise is handed to everyone who asks for the tag while it loads; the options may still
  // change from background to foreground.
  struct DownloadingTagInfo {
    engine::Promise<> Promise;
    DownloadingTagOpts Opts;
  };

  static void Tell(const engine::Promise<>& promise, TagCallback act) {
    promise.WhenSettled([act = std::move(act)](const engine::Promise<>& settled) {
      if (settled.State() == engine::PromiseState::Resolved)
        act({}, 0);
      else
        RunExceptionCallback(settled.Error(), act);
    });
  }

  void TryFireStartEvent(const Tags& tags, DownloadingTagOpts opts) {
    bool isAnyMissing =
        std::any_of(tags.begin(), tags.end(), [this](const TBundleTag& tag) { return !IsTagDownloaded(tag); });
    if (isAnyMissing && !opts.BackgroundOpt) EventManager::Fire(Bundles::Loading_Started<TBundleTag>{tags});
  }
  void FinishTag(const TBundleTag& tag, const std::string& error) {
    // Taken out before the event, so a listener already finds the tag no longer under way and can
    // ask for it again.
    _downloadingTags.erase(tag);
    EventManager::Fire(Bundles::Loading_TagFinish<TBundleTag>{tag, error});
  }

  void CheckDiskSpace(uint64_t size) const {
    CheckDiskSpaceResult result = _bundles.DiskSpace.GetResult(size);
    // Both callers are Then handlers, so the exception fails the promise that they belong to.
    if (!result.IsEnough()) throw CheckDiskSpaceException(result);
  }

  // The next item is begun when the one before has succeeded.
  template <class T, class F>
  static engine::Promise<> InTurn(const std::vector<T>& items, F begin) {
    // Starts out resolved, so an empty list succeeds at once.
    engine::Promise<> last = engine::Promise<>::Resolved();
    // The item and the function are copied, since the handler may run long after this loop and the
    // caller's list are gone.
    for (const T& item : items) last = last.Then([item, begin] { return begin(item); });
    return last;
  }

  engine::Promise<> DownloadAll(const std::vector<std::string>& names, DownloadingTagOpts opts) {
    // In turn, each package gets the tag's own options, and a failure keeps the later ones from
    // being begun.
    if (!_bundles.Settings.EnableParallelTagDownload)
      return InTurn(
          names, [this, opts](const std::string& name) { return DownloadBundle(name, opts).Then([](const auto&) {}); });
    std::vector<BundlePromise> all;  // in the foreground, even when the tag isn't
    for (const std::string& name : names) all.push_back(DownloadBundle(name, DownloadingBundleOpts()));
    return engine::All(all).Then([](const auto&) {});
  }

  // The mean of its packages.
  void ChangeBundleTagProgress(const std::string& bundleName) {
    // Packages are also loaded outside of tags; with no tag under way there is nobody to tell.
    if (_downloadingTags.empty()) return;
    TBundleTag tag = _infoProvider->GetTagForBundle(bundleName);
    auto found = _downloadingTags.find(tag);
    std::vector<std::string> names = _infoProvider->GetBundlesForTag(tag);
    // The check for no names also guards the division below.
    if (found == _downloadingTags.end() || found->second.Opts.BackgroundOpt || names.empty()) return;
    float sum = 0;
    // Each package weighs the same whatever its size: at 1, 0.5 and 0 the tag stands at 0.5.
    for (const std::string& name : names) sum += _bundles.GetBundleDownloadProgress(name);
    EventManager::Fire(Bundles::Loading_TagProgressChange<TBundleTag>{tag, sum / static_cast<float>(names.size())});
  }

  // Must stay declared before `_bundles`: members are initialized in this order, and the
  // constructor copies the pointer here before moving it into the downloader.
  std::shared_ptr<const IBundleInfoProvider<TBundleTag>> _infoProvider;
  BundleDownloader _bundles;
  std::unordered_map<TBundleTag, DownloadingTagInfo> _downloadingTags;
};

}  // namespace VQ
