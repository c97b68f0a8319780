/*
 * Puts a dependency step in front of a plain AssetBundleLoader. A download request first learns
 * the names of the needed packages from a manifest, has those loaded, and only then hands the
 * request itself on. The names are kept in `_dependencies`, which the questions about state and
 * size read without fetching anything, so their answers can change once a package was asked for.
 * The promise and callback forms share this preloading and differ in how they hand a failure to
 * the caller.
 */
#pragma once

#include <numeric>

#include "framework/content/AssetBundleLoader.h"
#include "framework/content/AssetBundleManifest.h"

namespace VQ {

// Loads packages after everything that they depend on, which stays as long as they do. The game's loader.
// Questions count the dependencies in once the package was asked for.
template <class TBundleTag>
class DependentAssetBundleLoader final : public IBundlesLoader<TBundleTag> {
 public:
  using typename IBundlesLoader<TBundleTag>::BundlePromise;
  using typename IBundlesLoader<TBundleTag>::BundleCallback;
  using typename IBundlesLoader<TBundleTag>::TagCallback;
  using Names = std::vector<std::string>;
  using Tags = std::vector<TBundleTag>;

  // Takes what the plain loader takes.
  template <class... A>
  DependentAssetBundleLoader(AssetBundleLoaderSettings settings,
                             std::shared_ptr<const IBundleInfoProvider<TBundleTag>> infoProvider, A&&... others)
      : _infoProvider(infoProvider), _bundleLoader(std::move(settings), infoProvider, std::forward<A>(others)...) {}

  VQ::BundlesType BundlesType() override { return _bundleLoader.BundlesType(); }
  void SetBundlesType(VQ::BundlesType value) override { _bundleLoader.SetBundlesType(value); }

  // The wrappers of the dependencies travel through both continuations into the new wrapper. The
  // continuations hold a bare `this`, so the loader has to outlive its pending requests.
  BundlePromise DownloadBundle(const std::string& bundleName, DownloadingBundleOpts opts) override {
    return PreloadDependencies({bundleName}, opts).Then([this, bundleName, opts](const Wrappers& dependencies) {
      return _bundleLoader.DownloadBundle(bundleName, opts)
          .Then([dependencies](const std::shared_ptr<IBundleWrapper>& wrapper) {
            // Whoever holds the package now holds its dependencies too; without this they could go
            // as soon as the promise lets go of them.
            wrapper->CustomHandle = std::make_shared<Wrappers>(dependencies);
            return wrapper;
          });
    });
  }
  void DownloadBundle(const std::string& bundleName, BundleCallback act) override {
    if (!act) act = [](const auto&...) {};  // nobody waits for it
    // Binding null as the wrapper turns the callback with three arguments into one with two, so a
    // failed dependency reaches the caller as a null package with message and size.
    AfterDependencies({bundleName}, std::bind_front(act, nullptr), [this, bundleName, act](const Wrappers& needed) {
      // The capture copies `needed`, because the reference may be gone when the download ends. The
      // handle is set before `act` runs, so the caller gets a package that already holds its
      // dependencies.
      _bundleLoader.DownloadBundle(bundleName, [=](const auto& wrapper, const std::string& message, uint64_t size) {
        if (wrapper) wrapper->CustomHandle = std::make_shared<Wrappers>(needed);
        act(wrapper, message, size);
      });
    });
  }
  // The same options go to the dependencies, so a tag that loads in the background has them loaded
  // in the background too.
  engine::Promise<> DownloadTag(const TBundleTag& bundleTag, DownloadingTagOpts opts) override {
    return PreloadDependencies(GetAllBundles({bundleTag}), opts).Then([this, bundleTag, opts](const Wrappers&) {
      return _bundleLoader.DownloadTag(bundleTag, opts);
    });
  }
  void DownloadTagWithCallback(const TBundleTag& bundleTag, TagCallback act) override {
    AfterDependencies(GetAllBundles({bundleTag}), act,
                      [=, this](const Wrappers&) { _bundleLoader.DownloadTagWithCallback(bundleTag, act); });
  }
  // The dependencies of all the tags are gathered into one request, and no tag starts before that
  // has succeeded.
  void DownloadTagsWithCallback(const Tags& bundleTags, TagCallback act) override {
    AfterDependencies(GetAllBundles(bundleTags), act,
                      [=, this](const Wrappers&) { _bundleLoader.DownloadTagsWithCallback(bundleTags, act); });
  }
  // Only the named package is passed on, not its dependencies, which other packages may share.
  void UnloadBundle(const std::string& bundleName) override { _bundleLoader.UnloadBundle(bundleName); }
  void UnloadBundles() override { _bundleLoader.UnloadBundles(); }

  // Until dependencies are recorded for the tag's packages, the second half is true and the plain
  // loader's answer decides alone.
  bool IsTagDownloaded(const TBundleTag& bundleTag) override {
    return _bundleLoader.IsTagDownloaded(bundleTag) && AreDownloaded(KnownDependencies(GetAllBundles({bundleTag})));
  }
  // While the dependencies are still loading, this request hasn't handed the tag to the plain
  // loader yet; the second half reports it in that phase.
  bool IsTagCurrentDownloading(const TBundleTag& bundleTag) override {
    return _bundleLoader.IsTagCurrentDownloading(bundleTag) ||
           IsAnyDownloading(KnownDependencies(GetAllBundles({bundleTag})));
  }
  int GetDownloadingTagCount(bool onlyForeground) override {
    return _bundleLoader.GetDownloadingTagCount(onlyForeground);
  }
  bool IsBundleDownloaded(const std::string& bundleName) override {
    return _bundleLoader.IsBundleDownloaded(bundleName) && AreDownloaded(KnownDependencies({bundleName}));
  }
  bool IsBundleCurrentDownloading(const std::string& bundleName) override {
    return _bundleLoader.IsBundleCurrentDownloading(bundleName) || IsAnyDownloading(KnownDependencies({bundleName}));
  }
  int GetDownloadingBundleCount(bool onlyForeground) override {
    return _bundleLoader.GetDownloadingBundleCount(onlyForeground);
  }
  uint64_t GetTagSize(const TBundleTag& bundleTag, bool onlyNonDownloaded) override {
    return GetBundlesSize(GetAllBundles({bundleTag}), onlyNonDownloaded);
  }
  uint64_t GetBundleSize(const std::string& bundleName, bool onlyNonDownloaded) override {
    return GetBundlesSize({bundleName}, onlyNonDownloaded);
  }
  // With 5 MB for a package and 3 MB for its recorded dependency the answer is 8 MB; before the
  // dependency is recorded it is 5 MB.
  uint64_t GetBundlesSize(const Names& bundleNames, bool onlyNonDownloaded) override {
    return _bundleLoader.GetBundlesSize(bundleNames, onlyNonDownloaded) +
           _bundleLoader.GetBundlesSize(KnownDependencies(bundleNames), onlyNonDownloaded);
  }

 private:
  using Wrappers = std::vector<std::shared_ptr<IBundleWrapper>>;
  using ManifestPromise = engine::Promise<std::shared_ptr<AssetBundleManifest>>;

  Names GetAllBundles(const Tags& tags) const {
    Names all;
    for (const TBundleTag& tag : tags)
      for (std::string& name : _infoProvider->GetBundlesForTag(tag)) all.push_back(std::move(name));
    return all;
  }
  // Names without an entry add nothing. A dependency that two of the packages share is listed
  // twice.
  Names KnownDependencies(const Names& names) const {
    Names all;
    for (const std::string& name : names)
      if (auto found = _dependencies.find(name); found != _dependencies.end())
        all.insert(all.end(), found->second.begin(), found->second.end());
    return all;
  }
  // True for an empty list, whereas IsAnyDownloading is false for one, so a package without
  // dependencies depends on its own state alone.
  bool AreDownloaded(const Names& names) {
    return std::all_of(names.begin(), names.end(),
                       [this](const auto& name) { return _bundleLoader.IsBundleDownloaded(name); });
  }
  bool IsAnyDownloading(const Names& names) {
    return std::any_of(names.begin(), names.end(),
                       [this](const auto& name) { return _bundleLoader.IsBundleCurrentDownloading(name); });
  }

  // Fetched once for each quality; a failure stays.
  ManifestPromise DownloadManifest() {
    std::string name = engine::Print(BundlesType());
    if (auto found = _manifests.find(name); found != _manifests.end()) return found->second;
    // Goes to the plain loader directly: this class's own DownloadBundle would ask for the
    // manifest again before it is stored below, without end.
    ManifestPromise manifest = _bundleLoader.DownloadBundle(name, {.BackgroundOpt = true})
                                   .Then([](const std::shared_ptr<IBundleWrapper>& wrapper) {
                                     return wrapper->LoadAssetAsync<AssetBundleManifest>("AssetBundleManifest");
                                   })
                                   .Catch(&Log::TracePromiseException);
    // The promise is stored, not its outcome, so requests that come while the manifest is on its
    // way share one download.
    return _manifests.emplace(name, manifest).first->second;
  }

  // One unknown name is enough to need the manifest, and then the entries of all the names are
  // written anew. An entry with an empty list counts as known, and no names at all resolve at
  // once.
  engine::Promise<Names> GetAllDependencies(const Names& names) {
    bool areKnown =
        std::all_of(names.begin(), names.end(), [this](const auto& name) { return _dependencies.contains(name); });
    if (areKnown) return engine::Promise<Names>::Resolved(KnownDependencies(names));
    return DownloadManifest().Then([this, names](const std::shared_ptr<AssetBundleManifest>& manifest) {
      for (const std::string& name : names) _dependencies[name] = manifest->GetAllDependencies(name);
      return KnownDependencies(names);
    });
  }

  // Starts all the dependencies without waiting for one another. They bypass the lookup above, so
  // the manifest's list has to name the indirect ones as well.
  engine::Promise<Wrappers> PreloadDependencies(const Names& names, DownloadingBundleOpts opts) {
    return GetAllDependencies(names).Then([this, opts](const Names& dependencies) {
      std::vector<BundlePromise> all;
      for (const std::string& each : dependencies) all.push_back(_bundleLoader.DownloadBundle(each, opts));
      return engine::All(all);
    });
  }

  // The bridge from promises to callbacks: exactly one of the two paths is taken. Both functions
  // are copied into the continuation, since the caller's may be temporaries that end before the
  // promise settles.
  void AfterDependencies(const Names& names, const TagCallback& whenFailed,
                         std::function<void(const Wrappers&)> whenReady) {
    PreloadDependencies(names, {}).WhenSettled([=](const engine::Promise<Wrappers>& settled) {
      if (settled.State() == engine::PromiseState::Resolved)
        whenReady(settled.Result());
      else
        RunExceptionCallback(Log::TraceException(settled.Error(), true), whenFailed);
    });
  }

  // Shared with the plain loader, so that both see the same packages behind a tag.
  std::shared_ptr<const IBundleInfoProvider<TBundleTag>> _infoProvider;
  AssetBundleLoader<TBundleTag> _bundleLoader;
  std::unordered_map<std::string, Names> _dependencies;  // of the packages that were asked for
  // Keyed by the printed quality, so a change of BundlesType leads to a manifest of its own.
  std::unordered_map<std::string, ManifestPromise> _manifests;
};

}  // namespace VQ
