#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Console.h"
#include "engine/base/OrderedMap.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils::Logger {

// Gets every line and exception that the console gets: crash reports hang on it. Called on the thread that logs.
class IExtendedLogger {
 public:
  virtual ~IExtendedLogger() = default;
  virtual void TraceMessage(engine::LogType type, const std::string& message) = 0;
  virtual void TraceException(const engine::ExceptionPtr& exception, bool important) = 0;
};

class EmptyLogger final : public IExtendedLogger {
 public:
  void TraceMessage(engine::LogType, const std::string&) override {}
  void TraceException(const engine::ExceptionPtr&, bool) override {}
};

// Passes everything on to each of its loggers, in their order.
class CrashLogger final : public IExtendedLogger {
 public:
  explicit CrashLogger(std::vector<std::shared_ptr<IExtendedLogger>> loggers) : _loggers(std::move(loggers)) {}

  void TraceMessage(engine::LogType type, const std::string& message) override {
    for (const auto& logger : _loggers) logger->TraceMessage(type, message);
  }
  void TraceException(const engine::ExceptionPtr& exception, bool important) override {
    for (const auto& logger : _loggers) logger->TraceException(exception, important);
  }
  // The first one of that type; null when there is none.
  template <class T>
  T* GetLogger() const {
    for (const auto& logger : _loggers)
      if (T* fitting = dynamic_cast<T*>(logger.get())) return fitting;
    return nullptr;
  }

 private:
  std::vector<std::shared_ptr<IExtendedLogger>> _loggers;
};

// What a crash report says beside its message. Some values can only be asked on the main thread: they wait as functions
// until `ApplyMainThreadKeys` runs there.
struct ExtendedInfo {
  engine::OrderedMap<std::string, std::string> IndependentKeyValues;
  engine::OrderedMap<std::string, std::function<std::string()>> MainThreadKeyValues;

  // A value that fails, or whose key is taken, is reported and left out.
  static ExtendedInfo ApplyMainThreadKeys(const ExtendedInfo& info);
};

}  // namespace VQ::Utils::Logger
