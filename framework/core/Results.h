#pragma once

#include "engine/base/Exception.h"
#include "framework/core/Namespaces.h"

namespace VQ::Utils {

// A value, or the exception that kept it from being there.
template <class T>
class Result {
 public:
  static Result Of(T value) { return Result(std::move(value), nullptr); }
  static Result Of(engine::ExceptionPtr exception) { return Result(T(), std::move(exception)); }

  bool Success() const { return !Exception; }
  T ValueOrDefault(T def = T()) const { return Exception ? def : _value; }

  engine::ExceptionPtr Exception;

 private:
  Result(T value, engine::ExceptionPtr exception) : Exception(std::move(exception)), _value(std::move(value)) {}
  T _value;
};

// An outcome without a value.
class EmptyResult {
 public:
  static EmptyResult Ok() { return EmptyResult(nullptr); }
  static EmptyResult Of(engine::ExceptionPtr exception) { return EmptyResult(std::move(exception)); }

  bool Success() const { return !Exception; }

  engine::ExceptionPtr Exception;

 private:
  explicit EmptyResult(engine::ExceptionPtr exception) : Exception(std::move(exception)) {}
};

// Base of results with more to tell. Each decides what success means, whatever its exception.
class CustomResult {
 public:
  virtual ~CustomResult() = default;
  bool Success() const { return _success; }
  const engine::ExceptionPtr& Exception() const { return _exception; }

 protected:
  explicit CustomResult(bool success, engine::ExceptionPtr exception = nullptr)
      : _success(success), _exception(std::move(exception)) {}

 private:
  bool _success;
  engine::ExceptionPtr _exception;
};

}  // namespace VQ::Utils
