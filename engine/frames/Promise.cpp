/*
 * Joins promises without values: the last to resolve resolves the joint one, the first to fail
 * rejects it, and none at all resolve it at once.
 */
#include "engine/frames/Promise.h"

namespace engine {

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

}  // namespace engine
