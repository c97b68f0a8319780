#include "engine/drawing/Parallel.h"

#include <SDL.h>

#include <condition_variable>
#include <thread>

namespace engine {
namespace {

// Whoever comes late finds nothing left to do and touches nothing.
struct Task {
  const std::function<void(size_t)>& Work;
  const size_t Count;
  std::atomic<size_t> Next = 0, Done = 0;

  void Help() {
    for (size_t i = Next++; i < Count; i = Next++) {
      Work(i);
      if (++Done == Count) Done.notify_all();
    }
  }
};

class Helpers {
 public:
  Helpers() {
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i)
      _threads.emplace_back([this](const std::stop_token& end) { Run(end); });
  }
  size_t Count() const { return _threads.size(); }

  void Call(const std::shared_ptr<Task>& task, size_t helpers) {
    {
      const std::lock_guard lock(_access);
      _calls.insert(_calls.end(), helpers, task);
    }
    _called.notify_all();
  }

 private:
  void Run(const std::stop_token& end) {
    std::unique_lock lock(_access);
    while (_called.wait(lock, end, [this] { return !_calls.empty(); })) {
      const std::shared_ptr<Task> task = std::move(_calls.front());
      _calls.pop_front();
      lock.unlock();
      task->Help();
      lock.lock();
    }
    SDL_TLSCleanup();  // of the errors that it keeps for each thread
  }

  std::mutex _access;
  std::condition_variable_any _called;
  std::deque<std::shared_ptr<Task>> _calls;  // each for one helper
  std::vector<std::jthread> _threads;        // the last member, since they use the others
};

}  // namespace

void InParallel(size_t count, size_t threads, const std::function<void(size_t)>& work) {
  if (count == 0) return;
  static Helpers helpers;
  const auto task = std::make_shared<Task>(work, count);
  helpers.Call(task, std::min({count, threads, helpers.Count() + 1}) - 1);
  task->Help();
  for (size_t done = task->Done; done < count; done = task->Done) task->Done.wait(done);
}

}  // namespace engine
