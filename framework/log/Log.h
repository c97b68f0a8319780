#pragma once

#include <string_view>

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Format.h"
#include "engine/base/Living.h"
#include "framework/log/LogTag.h"

namespace VQ::Utils::Logger {

using engine::LogType;

// The tagged logger through which everything reports. Any thread may call it; it never throws into the caller.
// `context` is the object, component or asset that a line is about. Placeholders of the format forms are {0}, {1} …;
// the text is built only when the line is written.
class Log {
 public:
  // Errors and exceptions are always written.
  static void TraceError(int tag, std::string_view message) { Write(tag, LogType::Error, nullptr, message); }
  static void TraceError(int tag, const engine::Living* context, std::string_view message) {
    Write(tag, LogType::Error, context, message);
  }
  template <class... A>
  static void TraceErrorFormat(int tag, std::string_view message, const A&... arguments) {
    Write(tag, LogType::Error, nullptr, engine::Format(message, arguments...));
  }
  template <class... A>
  static void TraceErrorFormat(int tag, const engine::Living* context, std::string_view message,
                               const A&... arguments) {
    Write(tag, LogType::Error, context, engine::Format(message, arguments...));
  }
  // Gives back the same exception: Log::TraceException(exception, true)->Raise();
  static engine::ExceptionPtr TraceException(engine::ExceptionPtr exception, bool important);
  static engine::ExceptionPtr TraceException(const engine::Exception& exception, bool important) {
    return TraceException(exception.Clone(), important);
  }
  static void TracePromiseException(const engine::ExceptionPtr& exception) { TraceException(exception, true); }

  // Written when their type and tag are switched on. Call these through the macros below.
  static void Trace(int tag, std::string_view message) { Trace(tag, LogType::Log, nullptr, message); }
  static void Trace(int tag, LogType type, std::string_view message) { Trace(tag, type, nullptr, message); }
  static void Trace(int tag, LogType type, const engine::Living* context, std::string_view message) {
    if (IsTraceRequired(type, tag)) Write(tag, type, context, message);
  }
  template <class... A>
  static void TraceFormat(int tag, std::string_view message, const A&... arguments) {
    TraceFormat(tag, LogType::Log, nullptr, message, arguments...);
  }
  template <class... A>
  static void TraceFormat(int tag, const engine::Living* context, std::string_view message, const A&... arguments) {
    TraceFormat(tag, LogType::Log, context, message, arguments...);
  }
  template <class... A>
  static void TraceFormat(int tag, LogType type, std::string_view message, const A&... arguments) {
    TraceFormat(tag, type, nullptr, message, arguments...);
  }
  template <class... A>
  static void TraceFormat(int tag, LogType type, const engine::Living* context, std::string_view message,
                          const A&... arguments) {
    if (IsTraceRequired(type, tag)) Write(tag, type, context, engine::Format(message, arguments...));
  }
  template <class... A>
  static void TraceWarning(int tag, const A&... contextAndMessage) {
    Trace(tag, LogType::Warning, contextAndMessage...);
  }
  template <class... A>
  static void TraceWarningFormat(int tag, const A&... contextMessageAndArguments) {
    TraceFormat(tag, LogType::Warning, contextMessageAndArguments...);
  }
  // A destroyed object is missing too.
  template <class T>
  static void TraceErrorIfNull(int tag, const engine::Living* context, std::string_view objectName, const T& object) {
    if (IsObjectNull(object)) TraceErrorFormat(tag, context, "Missing {0}", objectName);
  }
  template <class T>
  static void TraceErrorIfNull(int tag, std::string_view objectName, const T& object) {
    TraceErrorIfNull(tag, nullptr, objectName, object);
  }
  template <class T>
  static void TraceErrorIfNullOrEmpty(int tag, const engine::Living* context, std::string_view name,
                                      const T* collection) {
    if (!collection || std::empty(*collection))
      TraceErrorFormat(tag, context, "Collection {0} is {1}", name, collection ? "empty" : "null");
  }
  template <class T>
  static void TraceErrorIfNullOrEmpty(int tag, std::string_view name, const T* collection) {
    TraceErrorIfNullOrEmpty(tag, nullptr, name, collection);
  }

 private:
  template <class T>
  static bool IsObjectNull(const T& object) {
    if constexpr (std::is_convertible_v<T, const engine::Living*>)
      if (const engine::Living* living = object) return living->IsDestroyed();
    return !object;
  }
  static bool IsTraceRequired(LogType type, int tag);
  static void Write(int tag, LogType type, const engine::Living* context, std::string_view message);
};

}  // namespace VQ::Utils::Logger

// A player's build has none of these calls: they must compile, but their arguments are not evaluated.
#ifdef VQ_TRACE_CALLS
#define VQ_WHEN_TRACED(call) (call)
#else
#define VQ_WHEN_TRACED(call) (false ? (call) : void())
#endif
#define VQ_TRACE(...) VQ_WHEN_TRACED(::VQ::Log::TraceFormat(__VA_ARGS__))
#define VQ_TRACE_WARNING(...) VQ_WHEN_TRACED(::VQ::Log::TraceWarningFormat(__VA_ARGS__))
#define VQ_TRACE_IF_NULL(...) VQ_WHEN_TRACED(::VQ::Log::TraceErrorIfNull(__VA_ARGS__))
