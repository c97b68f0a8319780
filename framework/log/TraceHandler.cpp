/*
 * Writes lines and exceptions to the console and hands them on to the extended logger, or spreads
 * them over several handlers in turn. The console line also carries the tag's name and a short
 * text for the object it is about, while the extended logger gets only type and message.
 */
#include "framework/log/TraceHandler.h"

#include "engine/base/Asset.h"
#include "engine/base/Text.h"
#include "engine/objects/Object.h"
#include "framework/core/WrapperException.h"
#include "framework/device/PlatformDetector.h"
#include "framework/log/LogUtility.h"

namespace VQ::Utils::Logger::Handlers {
namespace {

// Null must be ruled out first, as typeid of a null pointer's target throws. A component is shown
// by its owner's path; what is neither object, component nor asset, by its type's name.
std::string Describe(const engine::Living* context) {
  if (!context || context->IsDestroyed()) return {};
  if (auto* object = dynamic_cast<const engine::Object*>(context)) return object->Path();
  if (auto* component = dynamic_cast<const engine::Component*>(context)) return component->Owner().Path();
  if (auto* asset = dynamic_cast<const engine::Asset*>(context)) return asset->Name();
  return engine::TypeName(typeid(*context));
}

}  // namespace

void EngineTraceHandler::Trace(int tag, engine::LogType type, const engine::Living* context, std::string_view message) {
  if (tag == LogTag::System) return;
  engine::Console::Write(type, LogUtility::TagUtility().GetName(tag), message, Describe(context));
  if (_extendedLogger) _extendedLogger->TraceMessage(type, std::string(message));
}

void EngineTraceHandler::TraceException(const engine::ExceptionPtr& exception, bool important) {
  // An exception without a stack trace is wrapped, and console and extended logger both get the
  // wrapped one. The caller of Log::TraceException still gets its own back.
  engine::ExceptionPtr traced = exception->StackTrace().empty() ? WrapperException::Wrap(exception) : exception;
  const bool isPhone = PlatformDetector::IsMobileRuntimePlatform();
  // Phones get the type Error here; the text is the same.
  engine::Console::Write(isPhone ? engine::LogType::Error : engine::LogType::Exception, {}, traced->Describe());
  if (_extendedLogger) _extendedLogger->TraceException(traced, important);
}

void CompositeTraceHandler::Init() {
  for (const auto& handler : _handlers) handler->Init();
}

void CompositeTraceHandler::Trace(int tag, engine::LogType type, const engine::Living* context,
                                  std::string_view message) {
  for (const auto& handler : _handlers) handler->Trace(tag, type, context, message);
}

void CompositeTraceHandler::TraceException(const engine::ExceptionPtr& exception, bool important) {
  for (const auto& handler : _handlers) handler->TraceException(exception, important);
}

std::string CompositeTraceHandler::Name() const {
  std::vector<std::string> names;
  for (const auto& handler : _handlers) names.push_back(handler->Name());
  return "[" + engine::Join(names, ", ") + "]";
}

}  // namespace VQ::Utils::Logger::Handlers
