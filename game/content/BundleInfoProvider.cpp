#include "game/content/BundleInfoProvider.h"

#include "game/content/NetUtils.h"
#include "game/state/BundleController.h"
#include "game/state/GameState.h"

namespace Verdalis {

const BundleController& BundleInfoProvider::Controller() { return GameState::Instance().Get<BundleController>(); }

std::string BundleInfoProvider::GetBundlesInfoUrl(VQ::BundlesType bundlesType) const {
  return NetUtils::GetBundlesLink(bundlesType);
}

bool BundleInfoProvider::HasBundle(const std::string& bundleName) const { return Controller().HasBundle(bundleName); }

VQ::BundlesSource BundleInfoProvider::GetBundleSource(const std::string& bundleName) const {
  return BundlesHelper::IsEmbeddedTag(GetTagForBundle(bundleName)) ? VQ::BundlesSource::Client : VQ::BundlesSource::CDN;
}

std::string BundleInfoProvider::GetBundleUrl(VQ::BundlesType bundlesType, VQ::BundlesSource source,
                                             const std::string& bundleName) const {
  return source == VQ::BundlesSource::Client ? NetUtils::GetClientURLByBundleName(bundlesType, bundleName)
                                             : NetUtils::GetCdnURLByBundleName(bundlesType, bundleName);
}

std::vector<std::string> BundleInfoProvider::GetBundlesForTag(const BundleTag& bundleTag) const {
  return Controller().GetBundlesForTag(bundleTag);
}

BundleTag BundleInfoProvider::GetTagForBundle(const std::string& bundleName) const {
  return Controller().GetTagForBundle(bundleName);
}

}  // namespace Verdalis
