#pragma once

#include <functional>

#include "engine/objects/Packages.h"
#include "framework/core/Namespaces.h"

namespace VQ {

// The quality of pictures in a set of packages; also the name of its folder.
ENUM(BundlesType, None, LD, SD, HD)

// A loaded package. It stays loaded at least as long as somebody holds this.
class IBundleWrapper {
 public:
  virtual ~IBundleWrapper() = default;
  virtual const std::string& BundleName() const = 0;

  // Empty when there is none of that name and class.
  template <class T>
  engine::AssetOf<T> LoadAsset(std::string_view name) {
    return Bundle().Load<T>(name);
  }
  // Rejected, and reported, when there is none.
  template <class T>
  engine::Promise<engine::AssetOf<T>> LoadAssetAsync(std::string_view name) {
    if (engine::AssetOf<T> asset = LoadAsset<T>(name)) return engine::Promise<engine::AssetOf<T>>::Resolved(asset);
    return engine::Promise<engine::AssetOf<T>>::Rejected(ReportMissing(name));
  }
  // Every one of that class; there may be none.
  template <class T>
  engine::Promise<std::vector<engine::AssetOf<T>>> LoadAllAssetAsync() {
    return engine::Promise<std::vector<engine::AssetOf<T>>>::Resolved(Bundle().LoadAll<T>());
  }

  std::shared_ptr<void> CustomHandle;  // what has to live as long as this

 protected:
  virtual engine::Package& Bundle() = 0;

 private:
  engine::ExceptionPtr ReportMissing(std::string_view assetName) const;
};

// A download in the background tells no progress and isn't counted among those that the player waits for.
struct DownloadingBundleOpts {
  bool BackgroundOpt = false;
};
using DownloadingTagOpts = DownloadingBundleOpts;

// Loads packages by name, and groups of them by their tag. A second request joins the first one on its way. How it goes
// on is told by the events in ContentEvents.h. Main thread only.
template <class TBundleTag>
class IBundlesLoader {
 public:
  using BundlePromise = engine::Promise<std::shared_ptr<IBundleWrapper>>;
  // An empty message is a success. `size` is what a full disk had no room for, in whole mebibytes, otherwise 0.
  using TagCallback = std::function<void(const std::string& message, uint64_t size)>;
  using BundleCallback =
      std::function<void(const std::shared_ptr<IBundleWrapper>& wrapper, const std::string& message, uint64_t size)>;

  virtual ~IBundlesLoader() = default;

  virtual VQ::BundlesType BundlesType() = 0;
  virtual void SetBundlesType(VQ::BundlesType value) = 0;

  virtual engine::Promise<> DownloadTag(const TBundleTag& bundleTag, DownloadingTagOpts opts = {}) = 0;
  virtual void DownloadTagWithCallback(const TBundleTag& bundleTag, TagCallback act) = 0;
  virtual void DownloadTagsWithCallback(const std::vector<TBundleTag>& bundleTags, TagCallback act) = 0;
  virtual BundlePromise DownloadBundle(const std::string& bundleName, DownloadingBundleOpts opts = {}) = 0;
  virtual void DownloadBundle(const std::string& bundleName, BundleCallback act) = 0;
  // Assets that are in use stay.
  virtual void UnloadBundle(const std::string& bundleName) = 0;
  virtual void UnloadBundles() = 0;

  virtual bool IsTagDownloaded(const TBundleTag& bundleTag) = 0;
  virtual bool IsTagCurrentDownloading(const TBundleTag& bundleTag) = 0;
  virtual bool IsDownloadingAnyTags(bool onlyForeground) { return GetDownloadingTagCount(onlyForeground) > 0; }
  virtual int GetDownloadingTagCount(bool onlyForeground) = 0;
  virtual bool IsBundleDownloaded(const std::string& bundleName) = 0;
  virtual bool IsBundleCurrentDownloading(const std::string& bundleName) = 0;
  virtual bool IsDownloadingAnyBundles(bool onlyForeground) { return GetDownloadingBundleCount(onlyForeground) > 0; }
  virtual int GetDownloadingBundleCount(bool onlyForeground) = 0;

  // Bytes to download; 0 for what comes with the game.
  virtual uint64_t GetTagSize(const TBundleTag& bundleTag, bool onlyNonDownloaded) = 0;
  virtual uint64_t GetBundleSize(const std::string& bundleName, bool onlyNonDownloaded) = 0;
  virtual uint64_t GetBundlesSize(const std::vector<std::string>& bundleNames, bool onlyNonDownloaded) = 0;
};

}  // namespace VQ
