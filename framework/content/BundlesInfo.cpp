/*
 * Reads and writes the index of packages as XML, and clears outdated copies from the package
 * cache. Text from the server and the saved file go through the same Read, so both have to pass
 * the same checks.
 */
#include "framework/content/BundlesInfo.h"

#include "framework/content/BundleExceptions.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/XmlElementExtensions.h"
#include "framework/xml/XmlUtils.h"

namespace VQ {

void AssetBundleInfo::Load(XmlNode node) {
  Name = GetNotEmptyStringAttr(node, "name");
  if (!engine::IsPackageName(Name)) throw BundleIncorrectException(Name);
  // A missing size becomes 0, which the downloader later refuses as unknown.
  Size = GetAttrValue(node, "size", uint64_t{0});
  Hash = {};
  Parse(GetNotEmptyStringAttr(node, "hash"), Hash);
}

// The attribute names have to match those in Load, or a saved index can't be read again.
void AssetBundleInfo::Save(XmlElement element) const {
  AddAttrValue(element, "name", Name);
  AddAttrValue(element, "size", Size);
  AddAttrValue(element, "hash", Print(Hash));
}

void BundlesInfoHolder::Load(XmlNode node) {
  Version = GetNotEmptyStringAttr(node, "version");
  AssetBundles = LoadNodeList(node, "bundle", [](int) { return AssetBundleInfo(); });
}

void BundlesInfoHolder::Save(XmlElement element) const {
  AddAttrValue(element, "version", Version);
  SaveNodeList(element, "bundle", AssetBundles);
}

// A document that can't be loaded and one whose content is refused both give none, so callers have
// a single case to handle.
static std::optional<BundlesInfoHolder> Read(const XmlLoadResult& result) {
  if (!result.Success()) return {};
  try {
    return LoadFromXPath(*result.Document, "root", BundlesInfoHolder());
  } catch (const engine::Exception&) {
    return {};
  }
}

std::optional<BundlesInfoHolder> BundlesInfoHolder::TryCreateFromSave(std::string_view bundlesFilename) {
  return Read(XmlUtils::LoadXmlDocumentFromSave(bundlesFilename, false, 0));
}

std::optional<BundlesInfoHolder> BundlesInfoHolder::TryCreate(std::string_view text) {
  return Read(XmlUtils::LoadXmlDocumentFromText(text, "the index of packages", false, 0));
}

constexpr std::string_view versionKey = "last_installed_version";

std::string CacheCleanUtility::LastInstalledVersion() {
  return ProjectContextResolver::DeviceStorage()->GetString(versionKey);
}

void CacheCleanUtility::SetLastInstalledVersion(std::string_view value) {
  ProjectContextResolver::DeviceStorage()->SetString(versionKey, value);
}

void CacheCleanUtility::TryCleanCache(const std::vector<AssetBundleInfo>& bundles) const {
  // Runs when the stored version differs from the current one, say "1.4" against "1.5", and not
  // again until the next change.
  if (!IsCacheCleanRequired()) return;
  for (const AssetBundleInfo& each : bundles) engine::PackageCache::KeepOnly(each.Name, each.Hash);
  // Stored last: if the cleaning throws, the old version stays and the next call tries again.
  SetLastInstalledVersion(_version.ClientVerString());
}

}  // namespace VQ
