#include "engine/frames/Promise.h"

#include <mutex>

#include "engine/frames/Frames.h"

namespace engine {
namespace {

struct Queue {
  std::mutex Lock;
  std::vector<std::function<void()>> Waiting;
};

Queue& MainThreadQueue() {
  static auto* queue = new Queue;  // outlives every thread that still works at the end
  return *queue;
}

void RunWaiting() {
  std::vector<std::function<void()>> waiting;
  {
    std::lock_guard guard(MainThreadQueue().Lock);
    waiting.swap(MainThreadQueue().Waiting);
  }
  for (auto& each : waiting) Guarded(each);
}

}  // namespace

Promise<> All(const std::vector<Promise<>>& promises) {
  Promise<> all;
  auto left = std::make_shared<size_t>(promises.size());
  if (promises.empty()) all.Resolve();
  for (const Promise<>& each : promises)
    each.WhenSettled([=](const Promise<>& settled) {
      if (settled.State() == PromiseState::Rejected)
        all.Reject(settled.Error());
      else if (--*left == 0)
        all.Resolve();
    });
  return all;
}

void RunOnMainThread(std::function<void()> act) {
  std::lock_guard guard(MainThreadQueue().Lock);
  MainThreadQueue().Waiting.push_back(std::move(act));
}

void StartMainThreadQueue() { Frames::Each().Input.Add(&RunWaiting); }

}  // namespace engine
