#pragma once

#include <functional>

#include "framework/core/Log.h"

namespace VQ::Utils::Logger {

// The logger of rooms that don't decide themselves where their lines go.
class ILogger {
 public:
  virtual ~ILogger() = default;
  virtual void Trace(int tag, std::string_view message) = 0;
  virtual void TraceWarning(int tag, std::string_view message) = 0;
  virtual void TraceError(int tag, std::string_view message) = 0;

  template <class... A>
  void TraceFormat(int tag, std::string_view message, const A&... arguments) {
    Trace(tag, engine::Format(message, arguments...));
  }
  template <class... A>
  void TraceWarningFormat(int tag, std::string_view message, const A&... arguments) {
    TraceWarning(tag, engine::Format(message, arguments...));
  }
  template <class... A>
  void TraceErrorFormat(int tag, std::string_view message, const A&... arguments) {
    TraceError(tag, engine::Format(message, arguments...));
  }
};

class ConsoleLogger : public ILogger {
 public:
  void Trace(int, std::string_view) override {}
  void TraceWarning(int, std::string_view) override {}
  void TraceError(int, std::string_view) override {}
};

// Passes errors on to the game's log and drops the rest.
class EngineLogger final : public ConsoleLogger {
 public:
  void TraceError(int tag, std::string_view message) override { Log::TraceError(tag, message); }
};

// How the web requests report; the composition root says where to.
using LogFormatCallback = std::function<void(LogType type, std::string_view message)>;
using LogExceptionCallback = std::function<void(const engine::ExceptionPtr& exception)>;

}  // namespace VQ::Utils::Logger
