#pragma once

#include <cmath>
#include <functional>

#include "engine/frames/Routines.h"
#include "framework/scenes/EngineContext.h"

namespace VQ::Utils::Execution {

// Through which a retried operation tells how it went, at once or in a later frame.
template <class T>
class IRunner {
 public:
  virtual ~IRunner() = default;
  virtual void OnIterationFinished(T iterationResult) = 0;
  virtual void ForceFinish(T result) = 0;  // ends the whole run
};

// Runs an operation until the check accepts its result, and waits longer each time: 1, 2.7, 7.4, 20.1 … seconds of
// game time. Destroying it ends the run without a word.
template <class T>
class RetryRunner : private IRunner<T> {
 public:
  using Operation = std::function<void(IRunner<T>&)>;
  using Check = std::function<bool(const T&)>;
  using ResultCallback = std::function<void(const T&)>;

  explicit RetryRunner(EngineContext& engineContext) : _engineContext(engineContext) {}
  ~RetryRunner() override { _retryWait.Stop(); }
  RetryRunner(const RetryRunner&) = delete;
  RetryRunner& operator=(const RetryRunner&) = delete;

  // The first attempt starts within the call. After the last retry the callback gets the failing result, unless
  // `alwaysTriggerLastIteration` is off: then nobody hears of it.
  void Handle(Operation runner, Check check, ResultCallback resultCallback, bool alwaysTriggerLastIteration = true,
              int retryCount = 4) {
    Reset();
    _runner = std::move(runner);
    _check = std::move(check);
    _resultCallback = std::move(resultCallback);
    _alwaysTriggerLastIteration = alwaysTriggerLastIteration;
    _retryCount = retryCount;
    Run();
  }

  // An attempt that is under way goes on; its report counts as the first one of a new run.
  void Reset() {
    _retryIteration = -1;
    _isFinished = true;
    _retryWait.Stop();
  }

  bool IsFinished() const { return _isFinished; }

 private:
  void OnIterationFinished(T iterationResult) override { OnIterationFinished(iterationResult, false); }
  void ForceFinish(T result) override { OnIterationFinished(result, true); }

  void OnIterationFinished(const T& result, bool forceFinish) {
    if (_check(result)) return InvokeResultCallback(result);
    _retryWait.Stop();
    ++_retryIteration;
    if (!forceFinish && _retryIteration < _retryCount)
      _retryWait = engine::After(_engineContext, std::exp(static_cast<float>(_retryIteration)), [this] { Run(); });
    else if (_alwaysTriggerLastIteration)
      InvokeResultCallback(result);
  }

  void Run() {
    _isFinished = false;
    Operation runner = _runner;  // it may end the run and start another within the call
    runner(*this);
  }

  void InvokeResultCallback(const T& result) {
    Reset();
    ResultCallback callback = _resultCallback;
    if (callback) callback(result);
  }

  EngineContext& _engineContext;
  Operation _runner;
  Check _check;
  ResultCallback _resultCallback;
  bool _alwaysTriggerLastIteration = true;
  int _retryCount = 4;
  int _retryIteration = -1;
  engine::Routine _retryWait;
  bool _isFinished = true;
};

}  // namespace VQ::Utils::Execution
