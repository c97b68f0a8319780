#pragma once

#include "framework/core/ProjectContext.h"

namespace Verdalis {

// The client that wrote a file against this one. Only the first two parts count: saves of 0.22.9 load in 0.22.0.
class VersionUtility {
 public:
  static bool IsVersionFromPast(int uniqueVersion) { return Weight(uniqueVersion) < OwnWeight(); }
  static bool IsVersionFromFuture(int uniqueVersion) { return Weight(uniqueVersion) > OwnWeight(); }

 private:
  static int Weight(int uniqueVersion) { return Weight(VQ::Context::VersionInfo::FromUniqueVersion(uniqueVersion)); }
  static int Weight(const VQ::Context::VersionInfo& version) {
    return version.ToUniqueVersion(true, true, false, false);
  }
  static int OwnWeight() { return Weight(VQ::ProjectContextResolver::Version()); }
};

}  // namespace Verdalis
