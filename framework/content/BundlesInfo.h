// The index of the packages that the content server has for one version of the game.
#pragma once

#include <optional>

#include "engine/objects/PackageDownload.h"
#include "framework/core/VersionInfo.h"
#include "framework/xml/XmlNode.h"

namespace VQ {

struct AssetBundleInfo {
  std::string Name;
  uint64_t Size = 0;  // in bytes
  engine::Hash128 Hash;

  void Load(XmlNode node);  // throws without a name that a package can have, and without a hash
  void Save(XmlElement element) const;
};

struct BundlesInfoHolder {
  std::string Version;
  std::vector<AssetBundleInfo> AssetBundles;

  void Load(XmlNode node);  // throws without a version
  void Save(XmlElement element) const;
  // From the data folder; none when the file is missing or damaged.
  static std::optional<BundlesInfoHolder> TryCreateFromSave(std::string_view bundlesFilename);
  static std::optional<BundlesInfoHolder> TryCreate(std::string_view text);
};

// Removes outdated copies of packages, once for each version of the game that was installed.
class CacheCleanUtility {
 public:
  CacheCleanUtility(bool enabled, Context::VersionInfo version) : _enabled(enabled), _version(version) {}

  static std::string LastInstalledVersion();
  static void SetLastInstalledVersion(std::string_view value);
  bool IsCacheCleanRequired() const { return _enabled && LastInstalledVersion() != _version.ClientVerString(); }
  void TryCleanCache(const std::vector<AssetBundleInfo>& bundles) const;

 private:
  bool _enabled;
  Context::VersionInfo _version;
};

}  // namespace VQ
