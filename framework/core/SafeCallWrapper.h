#pragma once

#include "framework/core/Results.h"
#include "framework/core/WrapperException.h"
#include "framework/log/Log.h"

namespace VQ::Utils {

// Runs something whose failure must not get further. Given a name, it reports the failure too.
class SafeCallWrapper {
 public:
  // What was thrown, or null; for a function with a value, a Result<T>.
  template <class F>
  static auto Call(F&& act, std::string_view logMethodName = {}) {
    using T = std::invoke_result_t<F>;
    if constexpr (std::is_void_v<T>) {
      try {
        act();
        return engine::ExceptionPtr();
      } catch (...) {
        return Caught(logMethodName);
      }
    } else {
      try {
        return Result<T>::Of(act());
      } catch (...) {
        return Result<T>::Of(Caught(logMethodName));
      }
    }
  }

 private:
  static engine::ExceptionPtr Caught(std::string_view logMethodName) {
    engine::ExceptionPtr caught = engine::Capture();
    if (!logMethodName.empty()) Log::TraceException(InvocationException(logMethodName, caught), true);
    return caught;
  }
};

}  // namespace VQ::Utils
