#pragma once

#include <functional>

namespace engine {

// Calls `work` with each number below `count`, on several threads at once, and returns when all is done.
void InParallel(size_t count, size_t threads, const std::function<void(size_t)>& work);

}  // namespace engine
