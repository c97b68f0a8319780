#pragma once

#include <cstddef>
#include <filesystem>
#include <functional>
#include <string>

#include "engine/base/Exception.h"

namespace VQ::CrashlyticsSupport {

// The service that collects what went wrong. It is asked on the main thread only.
class ICrashReporter {
 public:
  virtual ~ICrashReporter() = default;
  virtual void EnableLogging() {}  // before the start: it writes about itself, too
  // Finds out whether it can be used and tells it once, within the call or later on any thread.
  virtual void Start(std::function<void(bool isAvailable)> whenChecked) = 0;
  virtual void Log(const std::string& line) = 0;
  virtual void LogException(const engine::Exception& exception) = 0;  // the game went on
  virtual void SetUserId(const std::string& value) = 0;
  virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
};

// Writes the report of each run into a file, for players who tell of a fault. Most have started the game again by then:
// the one before stays beside it, as "previous_…".
class FileCrashReporter final : public ICrashReporter {
 public:
  static constexpr size_t MaxSize = 1 << 20;

  explicit FileCrashReporter(std::filesystem::path file) : _file(std::move(file)) {}

  void Start(std::function<void(bool isAvailable)> whenChecked) override;
  void Log(const std::string& line) override { Write(line); }
  void LogException(const engine::Exception& exception) override { Write("Reported: " + exception.Message()); }
  void SetUserId(const std::string& value) override { Write("user: " + value); }
  void SetCustomKey(const std::string& key, const std::string& value) override { Write(key + ": " + value); }

 private:
  void Write(std::string_view line);

  const std::filesystem::path _file;
  size_t _size = 0;
};

}  // namespace VQ::CrashlyticsSupport
