#pragma once

#include "framework/content/IBundlesLoader.h"
#include "game/configs/BundleConfig.h"

namespace Verdalis {

// A loader whose packages come when the test lets them: `Arrive` gives the real one, `Fail` none.
class LateBundles final : public VQ::IBundlesLoader<BundleTag> {
 public:
  explicit LateBundles(IBundlesLoader& real) : _real(real) {}

  void Arrive(const std::string& name) {
    for (const BundlePromise& each : std::exchange(_awaited[name], {})) each.Follow(_real.DownloadBundle(name));
  }
  void Fail(const std::string& name) {
    for (const BundlePromise& each : std::exchange(_awaited[name], {}))
      each.Reject(std::make_shared<engine::Exception>("It is lost"));
  }
  size_t Requests(const std::string& name) { return _awaited[name].size(); }

  BundlePromise DownloadBundle(const std::string& name, VQ::DownloadingBundleOpts) override {
    return _awaited[name].emplace_back();
  }
  void DownloadBundle(const std::string&, BundleCallback) override {}
  VQ::BundlesType BundlesType() override { return _real.BundlesType(); }
  void SetBundlesType(VQ::BundlesType) override {}
  engine::Promise<> DownloadTag(const BundleTag&, VQ::DownloadingTagOpts) override { return {}; }
  void DownloadTagWithCallback(const BundleTag&, TagCallback) override {}
  void DownloadTagsWithCallback(const std::vector<BundleTag>&, TagCallback) override {}
  void UnloadBundle(const std::string&) override {}
  void UnloadBundles() override {}
  bool IsTagDownloaded(const BundleTag&) override { return false; }
  bool IsTagCurrentDownloading(const BundleTag&) override { return false; }
  int GetDownloadingTagCount(bool) override { return 0; }
  bool IsBundleDownloaded(const std::string&) override { return false; }
  bool IsBundleCurrentDownloading(const std::string&) override { return false; }
  int GetDownloadingBundleCount(bool) override { return 0; }
  uint64_t GetTagSize(const BundleTag&, bool) override { return 0; }
  uint64_t GetBundleSize(const std::string&, bool) override { return 0; }
  uint64_t GetBundlesSize(const std::vector<std::string>&, bool) override { return 0; }

 private:
  IBundlesLoader& _real;
  std::unordered_map<std::string, std::vector<BundlePromise>> _awaited;
};

}  // namespace Verdalis
