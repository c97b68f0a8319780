#include "framework/content/BundlesInfo.h"

#include "framework/content/BundleExceptions.h"
#include "framework/core/ProjectContext.h"
#include "framework/xml/XmlElementExtensions.h"
#include "framework/xml/XmlUtils.h"

namespace VQ {

void AssetBundleInfo::Load(XmlNode node) {
  Name = GetNotEmptyStringAttr(node, "name");
  if (!engine::IsPackageName(Name)) throw BundleIncorrectException(Name);
  Size = GetAttrValue(node, "size", uint64_t{0});
  Hash = {};
  Parse(GetNotEmptyStringAttr(node, "hash"), Hash);
}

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

std::optional<BundlesInfoHolder> BundlesInfoHolder::TryCreateFromSave(std::string_view bundlesFilename) {
  XmlLoadResult result = XmlUtils::LoadXmlDocumentFromSave(bundlesFilename, false, 0);
  if (!result.Success()) return {};
  try {
    return LoadFromXPath(*result.Document, "root", BundlesInfoHolder());
  } catch (const engine::Exception&) {
    return {};
  }
}

constexpr std::string_view versionKey = "last_installed_version";

std::string CacheCleanUtility::LastInstalledVersion() {
  return ProjectContextResolver::DeviceStorage()->GetString(versionKey);
}

void CacheCleanUtility::SetLastInstalledVersion(std::string_view value) {
  ProjectContextResolver::DeviceStorage()->SetString(versionKey, value);
}

void CacheCleanUtility::TryCleanCache(const std::vector<AssetBundleInfo>& bundles) const {
  if (!IsCacheCleanRequired()) return;
  for (const AssetBundleInfo& each : bundles) engine::PackageCache::KeepOnly(each.Name, each.Hash);
  SetLastInstalledVersion(_version.ClientVerString());
}

}  // namespace VQ
