#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/objects/Template.h"
#include "framework/core/BaseEnumFactory.h"
#include "framework/log/Log.h"
#include "framework/log/TraceHandler.h"

namespace VQ::Utils::Logger {

ENUM(HandlerType, None, FileHandler, EngineHandler)

// What is logged, and where to. The content may hold one under the name "LogSettings".
class LogSettings final : public engine::DataAsset {
 public:
  std::vector<int> Tags;
  std::vector<LogType> Types;
  bool AnyTag = false, AnyType = false;
  std::vector<HandlerType> EditorHandlers;  // for tools that show the content; the game writes to the others
  std::vector<HandlerType> BuildHandlers;

  void SetTags(bool any, std::vector<int> tags) {
    AnyTag = any;
    Tags = std::move(tags);
  }
  void SetTypes(bool any, std::vector<LogType> types) {
    AnyType = any;
    Types = std::move(types);
  }
  static LogSettings CreateDefaultSettings();
  void Describe(engine::Fields& f) override;
};

// The name of every tag, the foundation's first. Where two tables use one number, the later name counts.
class LogTagUtility {
 public:
  LogTagUtility();

  std::vector<int> Values() const;
  std::vector<std::string> Names() const;
  bool Contains(int tag) const { return _names.Has(tag); }
  std::string GetName(int tag) const;  // empty for an unknown one

 private:
  engine::OrderedMap<int, std::string> _names;
};

// The logger's configuration. It sets itself up at its first use on the main thread, from the content's settings or the
// defaults, and from what the device's storage puts over them; until then reports go to the console.
class LogUtility {
 public:
  // Setting them stores them on the device.
  static std::set<int> ActiveTags();
  static void SetActiveTags(std::set<int> tags);
  static std::set<LogType> ActiveTypes();
  static void SetActiveTypes(std::set<LogType> types);
  // Whether everything goes to a log file instead.
  static bool OverrideFileLoggingEnabled();
  static void SetOverrideFileLoggingEnabled(bool isEnabled);

  static const LogTagUtility& TagUtility();
  static std::shared_ptr<ITraceHandler> Handler();  // null until it is set up
  static void SetFileHandler();

  static bool IsTagRequired(int tag);
  static bool IsTypeRequired(LogType type);
  static std::vector<LogType> GetAllTypes() { return LogTypeFactory::GetValues(); }
  static std::vector<int> GetAllTags() { return TagUtility().Values(); }

  // For tests: the next use sets it up anew.
  static void Reset();
};

}  // namespace VQ::Utils::Logger
