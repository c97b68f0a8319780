#pragma once

#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "engine/objects/Component.h"
#include "framework/core/CustomTimer.h"
#include "framework/log/TraceHandler.h"

namespace VQ::Utils::Logger::Handlers {

// A log file in the data folder, for one session. Lines of the type Log wait for the next other line, or 3 seconds at
// most; all others are written at once. What can't be written is lost: the log call returns in any case.
class FileTraceHandler final : public ITraceHandler, public std::enable_shared_from_this<FileTraceHandler> {
 public:
  explicit FileTraceHandler(std::string version);

  void Init() override;  // main thread
  void Trace(int tag, engine::LogType type, const engine::Living* context, std::string_view message) override;
  void TraceException(const engine::ExceptionPtr& exception, bool important) override;
  std::string Name() const override { return "FileLogger"; }

 private:
  struct LogItem {
    int Tag = 0;
    engine::LogType Type = engine::LogType::Log;
    std::string Message;
  };
  void TryToWriteAll();
  void DeInit();
  // With the lock held.
  void Flush();
  void WriteToFile(const LogItem& item);
  void WriteMessageToFile(std::string_view message);
  void Append(std::string_view line);

  std::string _version;
  std::filesystem::path _path;
  std::mutex _lock;
  std::deque<LogItem> _items;
};

// Tells the file when its time has come: every 3 seconds, whatever the game's speed, and at the program's end.
class FileTraceKeeper final : public engine::Component {
 public:
  void Init(std::function<void()> timerCallback, std::function<void()> destroyCallback) {
    _timerCallback = std::move(timerCallback);
    _destroyCallback = std::move(destroyCallback);
  }

 protected:
  void WhenUpdated() override {
    if (_timer.UnscaledDeltaTick()) _timerCallback();
  }
  void WhenDestroyed() override { _destroyCallback(); }

 private:
  std::function<void()> _timerCallback, _destroyCallback;
  CustomTimer _timer{3.0f};
};

}  // namespace VQ::Utils::Logger::Handlers
