/*
 * Queues log records from any thread and sends them to the crash reporter from the frame update.
 * The details of a record are gathered when it is logged, so they describe that moment and not the
 * later sending. Nothing leaves the queue until the reporter has answered that it is available.
 * Failures on the way go to the console, and the next record or key still gets its turn.
 */
#include "framework/crash_reports/CrashlyticsLogger.h"

#include "engine/base/Format.h"
#include "engine/base/Platform.h"

namespace VQ::CrashlyticsSupport {
namespace {

void Say(engine::LogType type, std::string_view message) {
  engine::Console::Write(type, {}, std::string("Crash reports: ").append(message));
}

// Each failure ends here, so that the rest is still sent. The engine's function of that name would send it here again.
template <class Act>
void Guarded(Act act) {
  try {
    act();
  } catch (...) {
    engine::Console::Write(engine::LogType::Error, {}, engine::Capture()->Describe());
  }
}

}  // namespace

void CrashlyticsLogger::Init(EngineContext& context, std::function<void(bool isAvailable)> onInitFinished) {
  // A second call ends here, and its callback is never told anything.
  if (std::exchange(_isStarted, true)) return;
  context.AddUpdateCallback({this, &CrashlyticsLogger::ProcessOnMainThread});
  if (_settings.EnableLogging) _reporter->EnableLogging();
  // Captures the shared flag and not `this`. The flag is set last, so the callback has finished
  // before the first queued record can be sent; being guarded, it can't prevent the setting by
  // throwing.
  _reporter->Start([isInitialized = _isInitialized, onInitFinished](bool isAvailable) {
    if (onInitFinished) Guarded([&] { onInitFinished(isAvailable); });
    if (!isAvailable) Say(engine::LogType::Warning, "the service can't be used");
    *isInitialized = isAvailable;
  });
}

void CrashlyticsLogger::TraceMessage(LogType type, const std::string& message) {
  if (_settings.TraceFilter.contains(type)) Enqueue({type, message, nullptr, TryUpdateInfo()});
}

void CrashlyticsLogger::TraceException(const engine::ExceptionPtr& exception, bool important) {
  if (exception && (important || !_settings.RecordOnlyImportantExceptions))
    Enqueue({LogType::Log, {}, exception, TryUpdateInfo()});
}

CrashlyticsLogger::ExtendedInfo CrashlyticsLogger::TryUpdateInfo() {
  thread_local bool isAsking = false;  // whoever answers may log
  ExtendedInfo info;
  // Without this, an UpdateInfo that logs would come back here endlessly. The record logged from
  // inside it goes out with empty info.
  if (isAsking) return info;
  isAsking = true;
  Guarded([&] {
    info = UpdateInfo();
    // In other cases the main-thread values stay unasked in the record, and RefreshInfo asks for
    // them on sending.
    if (engine::IsMainThread() && *_isInitialized) info = ExtendedInfo::ApplyMainThreadKeys(info);
  });
  isAsking = false;
  return info;
}

void CrashlyticsLogger::Enqueue(Record record) {
  {
    std::lock_guard guard(_lock);
    // When full, the new record is dropped and the older ones stay. The console is written to
    // after the lock is released.
    if (_queue.size() < Capacity) {
      _queue.push_back(std::move(record));
      return;
    }
  }
  Say(LogType::Error, "Failed to enqueue last message, queue is full.");
}

void CrashlyticsLogger::ProcessOnMainThread() {
  if (!*_isInitialized) return;
  std::vector<Record> records;
  {
    std::lock_guard guard(_lock);
    // The batch is moved out under the lock and sent without it: sending may log, and Enqueue
    // would then lock the same mutex again. With 5 calls per frame, 12 waiting records take three
    // frames.
    while (!_queue.empty() && records.size() < _settings.MaxCallsPerFrame) {
      records.push_back(std::move(_queue.front()));
      _queue.pop_front();
    }
  }
  for (const Record& each : records) Guarded([&] { Send(each); });
}

void CrashlyticsLogger::Send(const Record& record) {
  if (record.Exception) _reporter->Log(record.Exception->Describe());
  // The keys go before the exception or message, so that they are already set when it is reported.
  RefreshInfo(record.Info);
  if (record.Exception)
    _reporter->LogException(*record.Exception);
  else if (!record.Message.empty())
    _reporter->Log(engine::Print(record.Type) + ": " + record.Message);
}

void CrashlyticsLogger::RefreshInfo(const ExtendedInfo& info) {
  const auto add = [this](const std::string& key, const std::string& value) {
    if (key.empty()) return;
    if (key != _settings.UserIdKey) return _reporter->SetCustomKey(key, value);
    // An empty user is skipped and the former one stays, whereas other keys are sent with empty
    // values too.
    if (!value.empty()) _reporter->SetUserId(value);
  };
  for (const auto& [key, value] : info.IndependentKeyValues) Guarded([&] { add(key, value); });
  for (const auto& [key, ask] : info.MainThreadKeyValues) Guarded([&] { add(key, ask()); });
}

}  // namespace VQ::CrashlyticsSupport
