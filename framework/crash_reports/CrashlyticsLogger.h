#pragma once

#include <atomic>
#include <deque>
#include <mutex>
#include <set>

#include "framework/crash_reports/CrashReporter.h"
#include "framework/log/ExtendedLogger.h"
#include "framework/scenes/EngineContext.h"

namespace VQ::CrashlyticsSupport {

// Passes what the log gets on to the crash reports, a few records in each frame. Any thread may log; what comes before
// the service has been found usable waits. It writes about itself to the console only, never to the log that feeds it.
class CrashlyticsLogger : public Utils::Logger::IExtendedLogger, public engine::Living {
 public:
  using LogType = engine::LogType;
  using ExtendedInfo = Utils::Logger::ExtendedInfo;
  static constexpr size_t Capacity = 10240;

  struct Settings {
    std::set<LogType> TraceFilter = {LogType::Error, LogType::Assert, LogType::Warning, LogType::Log,
                                     LogType::Exception};
    bool RecordOnlyImportantExceptions = true;
    size_t MaxCallsPerFrame = 5;
    std::string UserIdKey = {};  // the value under this key becomes the report's user
    bool EnableLogging = false;  // of the service itself
  };

  explicit CrashlyticsLogger(std::shared_ptr<ICrashReporter> reporter) : CrashlyticsLogger(std::move(reporter), {}) {}
  CrashlyticsLogger(std::shared_ptr<ICrashReporter> reporter, Settings settings)
      : _settings(std::move(settings)), _reporter(std::move(reporter)) {}

  // Once: from then on records are sent.
  void Init(EngineContext& context, std::function<void(bool isAvailable)> onInitFinished = {});

  void TraceMessage(LogType type, const std::string& message) override;
  void TraceException(const engine::ExceptionPtr& exception, bool important) override;
  void ForceProcessOnMainThread() { ProcessOnMainThread(); }
  void RefreshInfo(const ExtendedInfo& info);  // sends only what it says

 protected:
  // What each record says beside its message.
  virtual ExtendedInfo UpdateInfo() { return {}; }

 private:
  struct Record {
    LogType Type = LogType::Log;
    std::string Message;
    engine::ExceptionPtr Exception;
    ExtendedInfo Info;
  };

  ExtendedInfo TryUpdateInfo();
  void Enqueue(Record record);
  void ProcessOnMainThread();
  void Send(const Record& record);

  const Settings _settings;
  const std::shared_ptr<ICrashReporter> _reporter;
  // Outlives the sink, since the service may answer late.
  const std::shared_ptr<std::atomic<bool>> _isInitialized = std::make_shared<std::atomic<bool>>(false);
  bool _isStarted = false;
  std::mutex _lock;  // for the queue
  std::deque<Record> _queue;
};

}  // namespace VQ::CrashlyticsSupport
