#include "game/values/VersionUtility.h"

#include <algorithm>

#include "framework/core/ProjectContext.h"

namespace Verdalis {

bool VersionUtility::IsVersionFromPast(int uniqueVersion) {
  return IsMore(VQ::ProjectContextResolver::Version(), VersionInfo::FromUniqueVersion(uniqueVersion));
}
bool VersionUtility::IsVersionFromFuture(int uniqueVersion) {
  return IsMore(VersionInfo::FromUniqueVersion(uniqueVersion), VQ::ProjectContextResolver::Version());
}

std::optional<VQ::Context::VersionInfo> ShortVersionInfo::FromString(std::string_view text) {
  if (std::ranges::count(text, '.') != 2) return {};
  return VQ::Context::VersionInfo::FromString(text);
}

}  // namespace Verdalis
