/*
 * Passes each line to the current listener or, without one, to the terminal, one at a time under a
 * lock. Reported exceptions are written as lines first and then handed to the follower, outside
 * that lock.
 */
#include "engine/base/Console.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace engine::Console {
namespace {

std::atomic<int> errors = 0;
std::atomic<void (*)(const ExceptionPtr&)> follower = nullptr;

// Recursive, so that a listener may itself write from the same thread without blocking forever.
std::recursive_mutex& Lock() {
  static auto* lock = new std::recursive_mutex;  // outlives every thread that still writes at the end
  return *lock;
}

Listener& Current() {
  static auto* listener = new Listener;
  return *listener;
}

// A warning "slow" with tag "Net" and source "Barn" becomes "Warning: [Net] slow (Barn)"; plain
// logs have no prefix.
void WriteOut(const ConsoleLine& line) {
  std::string text = line.Type == LogType::Log ? "" : Print(line.Type) + ": ";
  if (!line.Tag.empty()) text += "[" + line.Tag + "] ";
  text += line.Message;
  if (!line.Source.empty()) text += " (" + line.Source + ")";
  std::fprintf(line.Type == LogType::Log ? stdout : stderr, "%s\n", text.c_str());
}

}  // namespace

void Write(LogType type, std::string_view tag, std::string_view message, std::string_view source) {
  // Counted before anything can fail, so an error whose line gets lost still counts.
  if (type != LogType::Log && type != LogType::Warning) ++errors;
  try {
    std::lock_guard guard(Lock());
    ConsoleLine line{type, std::string(tag), std::string(message), std::string(source)};
    Current() ? Current()(line) : WriteOut(line);
  } catch (...) {
    std::fputs("A line could not be written to the console\n", stderr);
  }
}

void Report(const ExceptionPtr& exception, std::string_view source) {
  if (!exception) return;
  Write(LogType::Exception, {}, exception->Describe(), source);
  // Loaded once, so the pointer tested is the one called.
  if (const auto hear = follower.load()) hear(exception);
}

void Follow(void (*hear)(const ExceptionPtr&)) { follower = hear; }

int ErrorCount() { return errors; }

Listener Listen(Listener listener) {
  std::lock_guard guard(Lock());
  return std::exchange(Current(), std::move(listener));
}

}  // namespace engine::Console
