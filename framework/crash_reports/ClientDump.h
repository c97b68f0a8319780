#pragma once

#include <optional>
#include <string>
#include <unordered_map>

namespace VQ::Core::Reporting {

struct CommonDumpInfo {
  std::optional<std::string> Version, Platform, BuildType;
};

struct DeviceInfo {
  std::optional<std::string> OsVersion, DeviceModel, AvailableMemory;
};

// A client at one moment, for whoever looks into a report.
struct ClientDump {
  CommonDumpInfo Common;
  Reporting::DeviceInfo DeviceInfo;
  std::unordered_map<std::string, std::string> Docs, Keys;
};

}  // namespace VQ::Core::Reporting
