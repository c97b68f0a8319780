#pragma once

#include <string>
#include <vector>

#include "engine/base/Exception.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils::Exceptions {

// Base of the exceptions that give a failure its words and keep the cause inside. It knows where it was made, so that
// one that is only logged still shows where it comes from. Derive as
//   class XmlSaveException : public WrapperExceptionOf<XmlSaveException>
// with a constructor that composes the message.
class WrapperException : public engine::ExceptionOf<WrapperException> {
 public:
  // For an exception that has no trace of its own.
  static engine::ExceptionPtr Wrap(const engine::ExceptionPtr& exception);

  std::string StackTrace() const override;

 protected:
  explicit WrapperException(std::string message, engine::ExceptionPtr inner = nullptr, int skippedFrames = 2);

 private:
  std::vector<void*> _frames;
};

template <class Derived>
using WrapperExceptionOf = engine::ExceptionOf<Derived, WrapperException>;

class InvalidArgumentException : public WrapperExceptionOf<InvalidArgumentException> {
 public:
  InvalidArgumentException(std::string_view argumentName, std::string_view reason, std::string_view context = {});
  static engine::ExceptionPtr Null(std::string_view argumentName, std::string_view context = {});
  static engine::ExceptionPtr Empty(std::string_view argumentName, std::string_view context = {});
};

class InvocationException : public WrapperExceptionOf<InvocationException> {
 public:
  InvocationException(std::string_view methodName, engine::ExceptionPtr inner);
};

}  // namespace VQ::Utils::Exceptions

namespace VQ::Images::Exceptions {

class ImageValidateException : public Utils::Exceptions::WrapperExceptionOf<ImageValidateException> {
 public:
  explicit ImageValidateException(const std::vector<std::string>& imagePaths, engine::ExceptionPtr inner = nullptr);
};

}  // namespace VQ::Images::Exceptions
