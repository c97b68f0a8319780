#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/Namespaces.h"

namespace VQ::Context {

// The client's version. As one number, 0.22.0.4 is 22000004; parts beyond 99 or 999 run into their neighbours there.
struct VersionInfo {
  static constexpr int32_t MajorMul = 100'000'000, MinorMul = 1'000'000, RevMul = 1'000;

  int32_t Major = 0, Minor = 0, Revision = 0, QARevision = 0;

  std::string ClientVerString() const;       // "0.22.0.4"
  std::string ClientShortVerString() const;  // "0.22.0"
  int32_t ClientUniqueVer() const { return ToUniqueVersion(true, true, true, true); }
  int32_t ToUniqueVersion(bool withMajor, bool withMinor, bool withRev, bool withQa) const;

  static VersionInfo FromUniqueVersion(int32_t version);
  // At least three numbers, joined by dots; a fourth counts when it is the last. None for another text.
  static std::optional<VersionInfo> FromString(std::string_view value);

  bool operator==(const VersionInfo&) const = default;
  int CompareTo(const VersionInfo& other) const;  // by the one number
  // False when one of them is absent.
  friend bool operator>(const std::optional<VersionInfo>& a, const std::optional<VersionInfo>& b) {
    return a && b && a->CompareTo(*b) > 0;
  }
  friend bool operator<(const std::optional<VersionInfo>& a, const std::optional<VersionInfo>& b) { return b > a; }
};

}  // namespace VQ::Context
