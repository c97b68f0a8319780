#pragma once

#include "framework/content/BundleExceptions.h"
#include "framework/content/ContentEvents.h"
#include "framework/content/DiskSpaceResolver.h"
#include "framework/content/IBundlesLoader.h"
#include "framework/log/Log.h"

namespace VQ {

// Loads the packages that something needs together, and tells how far they are. One batch at a time.
template <class TBundleTag>
class BatchBundlesLoader {
 public:
  BatchBundlesLoader(IBundlesLoader<TBundleTag>& bundlesLoader, DiskSpaceResolver spaceResolver)
      : _bundlesLoader(bundlesLoader), _spaceResolver(std::move(spaceResolver)) {}

  bool IsDownloading() const { return _batch.has_value(); }
  bool IsEmpty() const { return !_batch; }
  uint64_t TotalSize() const { return _batch ? _batch->TotalSize : 0; }  // that was missing at its start

  // Fails with the first failure. Rejected at once while another batch runs, or without room for all of it.
  engine::Promise<> Download(const std::set<std::string>& queue, DownloadingBundleOpts opts = {}) {
    if (_batch) return engine::Promise<>::Rejected(std::make_shared<DownloadAlreadyStartedException>());
    if (queue.empty()) return engine::Promise<>::Resolved();
    std::vector<std::string> names(queue.begin(), queue.end());
    uint64_t size = _bundlesLoader.GetBundlesSize(names, true);
    CheckDiskSpaceResult space = _spaceResolver.GetResult(size);
    if (!space.IsEnough()) return engine::Promise<>::Rejected(std::make_shared<CheckDiskSpaceException>(space));

    _batch = Batch{size, {}};
    for (const std::string& name : names) _batch->Progress[name] = 0;
    std::vector<engine::Promise<std::shared_ptr<IBundleWrapper>>> all;
    for (const std::string& name : names) all.push_back(_bundlesLoader.DownloadBundle(name, opts));
    return engine::All(all)
        .Catch([this](const engine::ExceptionPtr& error) {
          Log::TraceException(error, true);
          _batch.reset();
        })
        .Then([this](const auto&) { _batch.reset(); });
  }

  // To be told of every package's progress; gives the batch's, 1 without one.
  float UpdateProgress(const Bundles::Loading_BundleProgressChange& e) {
    if (IsEmpty()) return 1;
    if (auto found = _batch->Progress.find(e.BundleName); found != _batch->Progress.end()) found->second = e.Progress;
    float sum = 0;
    for (const auto& [name, progress] : _batch->Progress) sum += progress;
    return sum / static_cast<float>(_batch->Progress.size());
  }

 private:
  struct Batch {
    uint64_t TotalSize = 0;
    std::map<std::string, float> Progress;  // by package
  };

  IBundlesLoader<TBundleTag>& _bundlesLoader;
  DiskSpaceResolver _spaceResolver;
  std::optional<Batch> _batch;
};

}  // namespace VQ
