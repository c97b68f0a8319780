/*
 * Defines what the logger writes to, with handlers that drop everything, write to the console or
 * pass on to others. LogUtility chooses one, calls its Init when putting it to use, and Log then
 * sends it the lines that passed the filter.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Console.h"
#include "engine/base/Living.h"
#include "framework/log/ExtendedLogger.h"

namespace VQ::Utils::Logger {

// Where the logger writes to. Called on the thread that logs.
class ITraceHandler {
 public:
  virtual ~ITraceHandler() = default;
  virtual void Init() {}
  // The context may be null. The message is only a view, so a handler that keeps it beyond the
  // call must copy it.
  virtual void Trace(int tag, engine::LogType type, const engine::Living* context, std::string_view message) = 0;
  // The exception must not be null; Log checks that before calling.
  virtual void TraceException(const engine::ExceptionPtr& exception, bool important) = 0;
  virtual std::string Name() const = 0;
};

namespace Handlers {

// Lets logging be switched off while the logger still has a handler, so nothing falls back to the
// console.
class EmptyTraceHandler final : public ITraceHandler {
 public:
  void Trace(int, engine::LogType, const engine::Living*, std::string_view) override {}
  void TraceException(const engine::ExceptionPtr&, bool) override {}
  std::string Name() const override { return "EmptyLogger"; }
};

// The engine's console, and behind it the crash reports. Lines with the tag System are dropped.
class EngineTraceHandler final : public ITraceHandler {
 public:
  explicit EngineTraceHandler(std::shared_ptr<IExtendedLogger> extendedLogger)
      : _extendedLogger(std::move(extendedLogger)) {}

  void Trace(int tag, engine::LogType type, const engine::Living* context, std::string_view message) override;
  void TraceException(const engine::ExceptionPtr& exception, bool important) override;
  std::string Name() const override { return "EngineLogger"; }

 private:
  // May be null; then only the console is written to.
  std::shared_ptr<IExtendedLogger> _extendedLogger;
};

class CompositeTraceHandler final : public ITraceHandler {
 public:
  explicit CompositeTraceHandler(std::vector<std::shared_ptr<ITraceHandler>> handlers)
      : _handlers(std::move(handlers)) {}

  void Init() override;
  void Trace(int tag, engine::LogType type, const engine::Living* context, std::string_view message) override;
  void TraceException(const engine::ExceptionPtr& exception, bool important) override;
  std::string Name() const override;  // "[FileLogger, EngineLogger]"

 private:
  // Called in this order and without a null check, so each entry must be a real handler.
  std::vector<std::shared_ptr<ITraceHandler>> _handlers;
};

}  // namespace Handlers
}  // namespace VQ::Utils::Logger
