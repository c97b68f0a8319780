#include "game/content/NetUtils.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "framework/core/ProjectContext.h"
#include "framework/device/PlatformDetector.h"

namespace Verdalis {
namespace {

VQ::Context::VersionInfo Version() { return VQ::ProjectContextResolver::Version(); }

}  // namespace

std::string NetUtils::RuntimePlatformPrefix() {
  switch (VQ::PlatformDetector::GetPlatform()) {
    case engine::Platform::Android: return "ANDROID";
    case engine::Platform::IPhone: return "IOS";
    default: return "UNK";
  }
}

// Configurations fit all builds of a version, packages only their own.
std::string NetUtils::GetConfigsPackLink(ConfigPack pack) {
  return engine::Format("configs/{0}/{1}/{2}.zip", Version().ClientShortVerString(), RuntimePlatformPrefix(),
                        engine::ToLower(engine::Print(pack)));
}

std::string NetUtils::GetBundlesLink(VQ::BundlesType type) { return GetCdnURLByBundleName(type, "bundles.xml"); }

std::string NetUtils::GetCdnURLByBundleName(VQ::BundlesType type, std::string_view bundleName) {
  return engine::Format("bundles/{0}/{1}/{2}/{3}", Version().ClientVerString(), RuntimePlatformPrefix(), type,
                        bundleName);
}

std::string NetUtils::GetClientURLByBundleName(VQ::BundlesType type, std::string_view bundleName) {
  std::filesystem::path folder = engine::Files::ContentFolder() / "bundles";
  if (!BundlesHelper::IsCommonBundle(bundleName)) folder /= engine::Print(type);
  return folder / bundleName;
}

std::string NetUtils::GetAdSystemResourcesURL(std::string_view originCdn) {
  return engine::Format("{0}/configs/{1}/{2}/ads", originCdn, Version().ClientShortVerString(),
                        RuntimePlatformPrefix());
}

}  // namespace Verdalis
