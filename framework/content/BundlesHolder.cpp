/*
 * Keeps loaded packages by name and gives out wrappers for them. The map owns each package but
 * refers to its wrapper weakly, so an expired wrapper shows that nobody uses the package any more.
 * Update relies on this to unload such packages when automatic clearing is on.
 */
#include "framework/content/BundlesHolder.h"

#include "framework/content/BundleExceptions.h"
#include "framework/log/Log.h"

namespace VQ {
namespace {

class BundleWrapper final : public IBundleWrapper {
 public:
  BundleWrapper(std::string name, std::shared_ptr<engine::Package> bundle)
      : _name(std::move(name)), _bundle(std::move(bundle)) {}
  const std::string& BundleName() const override { return _name; }

 protected:
  engine::Package& Bundle() override { return *_bundle; }

 private:
  std::string _name;
  // Shared with the holder, so the object outlives its entry in the map for as long as the wrapper
  // is held.
  std::shared_ptr<engine::Package> _bundle;
};

}  // namespace

engine::ExceptionPtr IBundleWrapper::ReportMissing(std::string_view assetName) const {
  return Log::TraceException(AssetNotFoundException(BundleName(), assetName), true);
}

BundlesHolder::BundlesHolder(EngineContext& context, bool autoClearBundleHolders) {
  if (autoClearBundleHolders) context.AddUpdateCallback({this, &BundlesHolder::Update});
}

std::shared_ptr<IBundleWrapper> BundlesHolder::Hold(const std::string& bundleName,
                                                    std::shared_ptr<engine::Package> bundle) {
  // For a known name nothing is replaced, and the caller gets a wrapper of the package already
  // there.
  _holders.try_emplace(bundleName, BundleHolder{std::move(bundle), {}});
  return Find(bundleName);
}

std::shared_ptr<IBundleWrapper> BundlesHolder::Find(const std::string& bundleName) {
  auto found = _holders.find(bundleName);
  if (found == _holders.end()) return nullptr;
  BundleHolder& holder = found->second;
  std::shared_ptr<IBundleWrapper> wrapper = holder.Wrapper.lock();
  // Callers share one wrapper while any of them holds it; after that a new one is made around the
  // same package.
  if (!wrapper) holder.Wrapper = wrapper = std::make_shared<BundleWrapper>(bundleName, holder.Bundle);
  return wrapper;
}

void BundlesHolder::UnloadBundle(const std::string& bundleName) {
  // Takes the entry out before closing, and does nothing for an unknown name.
  if (auto found = _holders.extract(bundleName)) engine::Packages::Close(found.mapped().Bundle->Folder());
}

void BundlesHolder::UnloadBundles() {
  for (const auto& [name, holder] : std::exchange(_holders, {})) engine::Packages::Close(holder.Bundle->Folder());
}

void BundlesHolder::Update() {
  if (!_clearTimer.DeltaTick()) return;
  // Names are collected first, because UnloadBundle erases from the map that the loop walks
  // through.
  std::vector<std::string> released;
  for (const auto& [name, holder] : _holders)
    if (holder.Wrapper.expired()) released.push_back(name);
  for (const std::string& name : released) UnloadBundle(name);
}

}  // namespace VQ
