#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Exception.h"

namespace engine {

ENUM(LogType, Error, Assert, Warning, Log, Exception)

struct ConsoleLine {
  LogType Type = LogType::Log;
  std::string Tag;
  std::string Message;
  std::string Source;  // the object it is about, when there is one
};

// Where the engine and, through its logger, the game write what happened. Any thread may write; writing never throws.
namespace Console {

void Write(LogType type, std::string_view tag, std::string_view message, std::string_view source = {});
void Report(const ExceptionPtr& exception, std::string_view source = {});

// Also hears of every exception that is reported here, on any thread: for crash reports.
void Follow(void (*hear)(const ExceptionPtr&));

// Errors and exceptions since the program's start: a headless run that wrote one has failed.
int ErrorCount();

// Takes the lines instead of the terminal; null gives them back. Returns the listener before.
using Listener = std::function<void(const ConsoleLine&)>;
Listener Listen(Listener listener);

}  // namespace Console

// Runs one moment, callback or event: an exception is reported and ends here. True when there was none.
template <class F>
bool Guarded(F&& act, std::string_view source = {}) {
  try {
    act();
    return true;
  } catch (...) {
    Console::Report(Capture(), source);
    return false;
  }
}

}  // namespace engine
