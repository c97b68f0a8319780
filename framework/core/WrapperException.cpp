/*
 * Composes the messages of the wrapping exceptions and gives them a trace even when nobody throws
 * them. The base records the call stack in its constructor, which the derived types reach through
 * ExceptionOf. A trace from a real throw takes precedence over the recorded one.
 */
#include "framework/core/WrapperException.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"

namespace VQ {
namespace Utils::Exceptions {

WrapperException::WrapperException(std::string message, engine::ExceptionPtr inner, int skippedFrames)
    : ExceptionOf(std::move(message), std::move(inner)), _frames(engine::CaptureFrames(skippedFrames)) {}

engine::ExceptionPtr WrapperException::Wrap(const engine::ExceptionPtr& exception) {
  // The count depends on how many calls lie between the reporting code and the capture, so it must
  // change when a call is added or removed on that path.
  constexpr int reportingFrames = 5;  // of the logger, so that the trace begins at whoever reports
  // The exception is dereferenced for its type name, so it must not be null. The wrapper is built
  // as a local and cloned because its constructor is protected, out of reach of std::make_shared.
  return WrapperException(engine::Format("Exception of type '{0}' with missing stacktrace (trace frames recorded).",
                                         exception->TypeName()),
                          exception, reportingFrames)
      .Clone();
}

std::string WrapperException::StackTrace() const {
  std::string raised = ExceptionOf::StackTrace();
  // The frames are kept as bare addresses and turned into text only here, when somebody asks.
  return raised.empty() ? engine::RenderFrames(_frames) : raised;
}

InvalidArgumentException::InvalidArgumentException(std::string_view argumentName, std::string_view reason,
                                                   std::string_view context)
    : ExceptionOf(engine::Format(context.empty() ? "Argument '{0}' is {1}." : "Argument '{0}' is {1} for '{2}'.",
                                 argumentName, reason, context)) {}

engine::ExceptionPtr InvalidArgumentException::Null(std::string_view argumentName, std::string_view context) {
  // Handed back, not thrown: the caller may throw it or only log it.
  return std::make_shared<InvalidArgumentException>(argumentName, "null", context);
}

engine::ExceptionPtr InvalidArgumentException::Empty(std::string_view argumentName, std::string_view context) {
  return std::make_shared<InvalidArgumentException>(argumentName, "empty", context);
}

InvocationException::InvocationException(std::string_view methodName, engine::ExceptionPtr inner)
    : ExceptionOf(engine::Format("Failed to call '{0}'", methodName), std::move(inner)) {}

}  // namespace Utils::Exceptions

namespace Images::Exceptions {

ImageValidateException::ImageValidateException(const std::vector<std::string>& imagePaths, engine::ExceptionPtr inner)
    : ExceptionOf("Image validation failed! \n'Invalid Images: \n" + engine::Join(imagePaths, "\n") + "'",
                  std::move(inner)) {}

}  // namespace Images::Exceptions
}  // namespace VQ
