#include "framework/core/VersionInfo.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"

namespace VQ::Context {

std::string VersionInfo::ClientVerString() const {
  return engine::Format("{0}.{1}.{2}.{3}", Major, Minor, Revision, QARevision);
}

std::string VersionInfo::ClientShortVerString() const { return engine::Format("{0}.{1}.{2}", Major, Minor, Revision); }

int32_t VersionInfo::ToUniqueVersion(bool withMajor, bool withMinor, bool withRev, bool withQa) const {
  auto part = [](bool isWanted, int32_t value, int32_t factor) {
    // Unsigned, since a signed overflow would be undefined: a Major of 22 already exceeds int32_t.
    return isWanted ? static_cast<uint32_t>(value) * static_cast<uint32_t>(factor) : 0;  // wraps around
  };
  return static_cast<int32_t>(part(withMajor, Major, MajorMul) + part(withMinor, Minor, MinorMul) +
                              part(withRev, Revision, RevMul) + part(withQa, QARevision, 1));
}

VersionInfo VersionInfo::FromUniqueVersion(int32_t version) {
  // Each remainder drops the parts above, each division those below: 22001004 gives 0, 22, 1 and
  // 4.
  return {version / MajorMul, version % MajorMul / MinorMul, version % MinorMul / RevMul, version % RevMul};
}

std::optional<VersionInfo> VersionInfo::FromString(std::string_view value) {
  auto pieces = engine::Split(value, '.');
  VersionInfo version;
  if (pieces.size() < 3 || !engine::Parse(pieces[0], version.Major) || !engine::Parse(pieces[1], version.Minor) ||
      !engine::Parse(pieces[2], version.Revision))
    return std::nullopt;
  // The result isn't looked at, so a fourth piece that is no number doesn't reject the version.
  if (pieces.size() == 4) engine::Parse(pieces[3], version.QARevision);
  return version;
}

int VersionInfo::CompareTo(const VersionInfo& other) const {
  int32_t own = ClientUniqueVer(), others = other.ClientUniqueVer();
  return own < others ? -1 : own > others;
}

}  // namespace VQ::Context
