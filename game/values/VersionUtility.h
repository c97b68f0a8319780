#pragma once

#include "framework/core/VersionInfo.h"

namespace Verdalis {

// Compares client versions. Revisions count only where they are asked for: saves and content of one minor version fit
// each other.
class VersionUtility {
 public:
  using VersionInfo = VQ::Context::VersionInfo;

  static bool IsMore(const VersionInfo& current, const VersionInfo& other, bool byMajor = true, bool byMinor = true,
                     bool byRev = false, bool byQa = false) {
    return other.ToUniqueVersion(byMajor, byMinor, byRev, byQa) <
           current.ToUniqueVersion(byMajor, byMinor, byRev, byQa);
  }
  static bool IsLess(const VersionInfo& current, const VersionInfo& other) { return IsMore(other, current); }
  // Against the running client.
  static bool IsVersionFromPast(int uniqueVersion);
  static bool IsVersionFromFuture(int uniqueVersion);
};

class ShortVersionInfo {
 public:
  // Exactly three numbers, "0.22.0"; none for another text.
  static std::optional<VQ::Context::VersionInfo> FromString(std::string_view text);
};

}  // namespace Verdalis
