/*
 * Turns whatever was thrown into an exception value, and records and prints stack traces. Raising
 * stores raw addresses only; they become text when the trace is asked for.
 */
#include "engine/base/Exception.h"

#include <execinfo.h>

#include <cstdlib>

namespace engine {

std::string Exception::Describe() const {
  std::string text = TypeName() + ": " + _message;
  // The inner description brings its own trace, so that stands before the outer one.
  if (_inner) text += "\n ---> " + _inner->Describe();
  if (std::string trace = StackTrace(); !trace.empty()) text += "\n" + trace;
  return text;
}

std::string Exception::StackTrace() const { return RenderFrames(_raisedFrom); }

// Two for this method and `RaiseCopy`; `CaptureFrames` drops itself as well.
void Exception::RecordTrace() { _raisedFrom = CaptureFrames(2); }

ExceptionPtr Capture() {
  try {
    // Throws the handled exception again to sort it by type; outside a catch block this ends the
    // program. `Exception` must be caught before its base `std::exception`, or its type and inner
    // exception would be lost.
    throw;
  } catch (const Exception& exception) {
    return exception.Clone();
  } catch (const std::exception& exception) {
    return std::make_shared<ForeignException>(TypeName(typeid(exception)), exception.what());
  } catch (...) {
    return std::make_shared<ForeignException>("unknown", "Something was thrown that is no exception");
  }
}

std::vector<void*> CaptureFrames(int skip) {
  std::vector<void*> frames(64);
  frames.resize(static_cast<size_t>(backtrace(frames.data(), static_cast<int>(frames.size()))));
  // Keeps the erase within bounds when the stack is shorter than the skip.
  size_t drop = std::min(frames.size(), static_cast<size_t>(skip) + 1);
  frames.erase(frames.begin(), frames.begin() + static_cast<std::ptrdiff_t>(drop));
  return frames;
}

std::string RenderFrames(const std::vector<void*>& frames) {
  if (frames.empty()) return {};
  std::unique_ptr<char*, decltype(&std::free)> lines(backtrace_symbols(frames.data(), static_cast<int>(frames.size())),
                                                     &std::free);
  std::string text;
  for (size_t i = 0; lines && i < frames.size(); ++i) {
    if (i > 0) text += '\n';
    text += "  at ";
    text += lines.get()[i];
  }
  return text;
}

}  // namespace engine
