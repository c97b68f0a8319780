#include "framework/crash_reports/CrashReporter.h"

#include <fstream>

#include "engine/base/Clock.h"

namespace VQ::CrashlyticsSupport {

void FileCrashReporter::Start(std::function<void(bool isAvailable)> whenChecked) {
  std::error_code error;  // there may be none
  std::filesystem::rename(_file, _file.parent_path() / ("previous_" + _file.filename().string()), error);
  whenChecked(true);
}

// On the disk before the next line: the game may be about to fall.
void FileCrashReporter::Write(std::string_view line) {
  if (_size > MaxSize) return;
  _size += line.size();
  std::ofstream(_file, std::ios::app) << engine::Print(engine::Clock::UtcNow()) << ' ' << line << '\n';
}

}  // namespace VQ::CrashlyticsSupport
