#pragma once

#include <exception>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/TypeName.h"

namespace engine {

class Exception;
// An exception as a value: made without raising it, kept in results and promises, raised later, caught by its type.
using ExceptionPtr = std::shared_ptr<const Exception>;

class Exception : public std::exception {
 public:
  explicit Exception(std::string message, ExceptionPtr inner = nullptr)
      : _message(std::move(message)), _inner(std::move(inner)) {}

  const char* what() const noexcept override { return _message.c_str(); }
  const std::string& Message() const { return _message; }
  const ExceptionPtr& Inner() const { return _inner; }

  virtual std::string TypeName() const { return engine::TypeName(typeid(*this)); }
  // Where it comes from, a frame a line: where `Raise` was called; empty when nobody recorded it.
  virtual std::string StackTrace() const;
  virtual ExceptionPtr Clone() const { return std::make_shared<Exception>(*this); }
  [[noreturn]] virtual void Raise() const { RaiseCopy(*this); }

  // Type and message of it and of all inner ones, then the trace.
  std::string Describe() const;

 protected:
  template <class Derived>
  [[noreturn]] static void RaiseCopy(Derived copy) {
    copy.RecordTrace();
    throw copy;
  }

 private:
  void RecordTrace();

  std::string _message;
  ExceptionPtr _inner;
  std::vector<void*> _raisedFrom;
};

// Derive as `class JsonException : public ExceptionOf<JsonException>`: cloning and raising keep the type.
template <class Derived, class Base = Exception>
class ExceptionOf : public Base {
 public:
  using Base::Base;
  ExceptionPtr Clone() const override { return std::make_shared<Derived>(static_cast<const Derived&>(*this)); }
  [[noreturn]] void Raise() const override { Exception::RaiseCopy(static_cast<const Derived&>(*this)); }
};

class DeadHandleException : public ExceptionOf<DeadHandleException> {
 public:
  using ExceptionOf::ExceptionOf;
};

// An exception of the standard library or of another library, with its own type name.
class ForeignException : public ExceptionOf<ForeignException> {
 public:
  ForeignException(std::string typeName, std::string message)
      : ExceptionOf(std::move(message)), _typeName(std::move(typeName)) {}
  std::string TypeName() const override { return _typeName; }

 private:
  std::string _typeName;
};

// In a catch block: the exception that is being handled, as a value.
ExceptionPtr Capture();

// The return addresses of the calling thread, innermost first, without the `skip` innermost ones.
std::vector<void*> CaptureFrames(int skip);
std::string RenderFrames(const std::vector<void*>& frames);

}  // namespace engine
