#pragma once

#include "framework/content/IBundlesLoader.h"
#include "framework/core/CustomTimer.h"
#include "framework/scenes/EngineContext.h"

namespace VQ {

// The packages that are loaded, by name. Main thread only.
class BundlesHolder : public engine::Living {
 public:
  // With `autoClearBundleHolders` a package goes within a second after the last one who held its wrapper.
  BundlesHolder(EngineContext& context, bool autoClearBundleHolders);

  // Of a name that is here already the old package stays.
  std::shared_ptr<IBundleWrapper> Hold(const std::string& bundleName, std::shared_ptr<engine::Package> bundle);
  bool Contains(const std::string& bundleName) const { return _holders.contains(bundleName); }
  std::shared_ptr<IBundleWrapper> Find(const std::string& bundleName);  // null when it isn't loaded
  // Whoever holds a wrapper may go on using it.
  void UnloadBundle(const std::string& bundleName);
  void UnloadBundles();

 private:
  struct BundleHolder {
    std::shared_ptr<engine::Package> Bundle;
    std::weak_ptr<IBundleWrapper> Wrapper;
  };
  void Update();

  std::unordered_map<std::string, BundleHolder> _holders;
  CustomTimer _clearTimer{1.0f};
};

}  // namespace VQ
