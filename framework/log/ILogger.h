#pragma once

#include <functional>

#include "framework/log/Log.h"

namespace VQ::Utils::Logger {

// The logger of rooms that don't decide themselves what becomes of their lines.
class ILogger {
 public:
  virtual ~ILogger() = default;

  void Trace(int tag, std::string_view message) { Write(tag, LogType::Log, message); }
  void TraceWarning(int tag, std::string_view message) { Write(tag, LogType::Warning, message); }
  void TraceError(int tag, std::string_view message) { Write(tag, LogType::Error, message); }
  template <class... A>
  void TraceFormat(int tag, std::string_view message, const A&... arguments) {
    if (IsWanted(LogType::Log)) Trace(tag, engine::Format(message, arguments...));
  }
  template <class... A>
  void TraceWarningFormat(int tag, std::string_view message, const A&... arguments) {
    if (IsWanted(LogType::Warning)) TraceWarning(tag, engine::Format(message, arguments...));
  }
  template <class... A>
  void TraceErrorFormat(int tag, std::string_view message, const A&... arguments) {
    if (IsWanted(LogType::Error)) TraceError(tag, engine::Format(message, arguments...));
  }

 private:
  virtual bool IsWanted(LogType) const { return true; }
  virtual void Write(int tag, LogType type, std::string_view message) = 0;
};

// Passes errors on to the game's log and drops the rest, unless somebody wants to see all in the console.
class EngineLogger final : public ILogger {
 public:
  std::function<bool()> ShowsAll = [] { return false; };

 private:
  bool IsWanted(LogType type) const override { return type == LogType::Error || ShowsAll(); }
  void Write(int tag, LogType type, std::string_view message) override {
    if (type == LogType::Error)
      Log::TraceError(tag, message);
    else if (ShowsAll())
      engine::Console::Write(type, {}, message);
  }
};

// Drops everything.
class ConsoleLogger final : public ILogger {
  bool IsWanted(LogType) const override { return false; }
  void Write(int, LogType, std::string_view) override {}
};

// For who reports to functions and not to a logger.
using LogFormatCallback = std::function<void(LogType type, std::string_view message)>;
using LogExceptionCallback = std::function<void(const engine::ExceptionPtr& exception)>;

}  // namespace VQ::Utils::Logger
