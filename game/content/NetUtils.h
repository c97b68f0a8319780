#pragma once

#include "framework/content/IBundlesLoader.h"
#include "game/configs/BundleConfig.h"
#include "game/content/ConfigPack.h"

namespace Verdalis {

// Where content lies: below the content server's base address, and among the files that come with the game.
class NetUtils {
 public:
  static std::string RuntimePlatformPrefix();  // the platform's folder on the server
  static std::string GetConfigsPackLink(ConfigPack pack);
  static std::string GetBundlesLink(VQ::BundlesType type);  // the index of the packages
  static std::string GetCdnURLByBundleName(VQ::BundlesType type, std::string_view bundleName);
  static std::string GetClientURLByBundleName(VQ::BundlesType type, std::string_view bundleName);
  static std::string GetAdSystemResourcesURL(std::string_view originCdn);
};

class BundlesHelper {
 public:
  // The same for every quality of pictures.
  static bool IsCommonBundle(std::string_view bundleName) { return bundleName.starts_with("sound"); }
  // Comes with the game.
  static bool IsEmbeddedTag(const BundleTag& tag) { return tag.Value == "embedded"; }
};

}  // namespace Verdalis
