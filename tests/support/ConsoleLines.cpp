#include "tests/support/ConsoleLines.h"

#include <mutex>

namespace {

std::mutex mutex;  // any thread may write
std::vector<engine::ConsoleLine> lines;

}  // namespace

std::vector<engine::ConsoleLine> TakeLines() {
  std::lock_guard guard(mutex);
  return std::exchange(lines, {});
}

std::vector<std::string> TakeErrors() {
  std::vector<std::string> errors;
  for (const engine::ConsoleLine& each : TakeLines())
    if (each.Type != engine::LogType::Log && each.Type != engine::LogType::Warning)
      errors.push_back(each.Source.empty() ? each.Message : each.Message + " (" + each.Source + ")");
  return errors;
}

void KeepConsoleLines() {
  engine::Console::Listen([](const engine::ConsoleLine& line) {
    std::lock_guard guard(mutex);
    lines.push_back(line);
  });
}
