#include <gmock/gmock.h>

#include "engine/drawing/Parallel.h"

namespace engine {
namespace {

TEST(Parallel, EverythingIsDoneOnceWhateverThereIs) {
  for (const size_t count : {0, 1, 1000}) {
    std::vector<int> done(count);
    InParallel(count, 8, [&](size_t i) { ++done[i]; });
    EXPECT_THAT(done, testing::Each(1)) << count;
  }
}

}  // namespace
}  // namespace engine
