#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "framework/core/VersionInfo.h"
#include "framework/device/DeviceStorage.h"
#include "framework/log/ExtendedLogger.h"

namespace VQ {
namespace Utils {

struct EnumSettings {
  // By the enumeration's full name: the texts that files from former times use for its members.
  engine::OrderedMap<std::string, engine::OrderedMap<std::string, std::string>> LegacyEnums;
};

}  // namespace Utils

// What the foundation learns of the game that it serves. Any of it may be missing.
struct ProjectContext {
  Context::VersionInfo Version = {};
  const engine::EnumInfo* LogTags = nullptr;  // VerdalisLogTag::Table()
  std::shared_ptr<Utils::Logger::IExtendedLogger> Logger = {};
  std::shared_ptr<const Utils::EnumSettings> EnumSettings = {};
  std::shared_ptr<IDeviceStorage> DeviceStorage = std::make_shared<InMemoryStorage>();
  std::string LogRoot = {};
};

class ProjectContextResolver {
 public:
  // The program says first of all how its context is made; that happens once, when somebody asks for a part of it.
  // Tests may put another one in its place. Without one everything has the defaults above.
  static void Register(std::function<ProjectContext()> make);

  static Context::VersionInfo Version() { return Resolved()->Version; }
  static const engine::EnumInfo* LogTags() { return Resolved()->LogTags; }
  static std::shared_ptr<Utils::Logger::IExtendedLogger> Logger() { return Resolved()->Logger; }
  static std::shared_ptr<const Utils::EnumSettings> EnumSettings() { return Resolved()->EnumSettings; }
  static std::shared_ptr<IDeviceStorage> DeviceStorage() { return Resolved()->DeviceStorage; }
  static std::string LogRoot() { return Resolved()->LogRoot; }

 private:
  static std::shared_ptr<const ProjectContext> Resolved();
};

}  // namespace VQ
