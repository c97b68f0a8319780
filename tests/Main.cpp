#include "engine/base/Random.h"

namespace {

struct UnexpectedErrors final : testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override {
    for (const std::string& each : TakeErrors())
      ADD_FAILURE() << "An error that nobody took: " << each.substr(0, each.find('\n'));
  }
};

// Each test meets the same chances in every run. `--gtest_random_seed=N` gives it others.
struct SameChances final : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::Random::Seed(static_cast<uint64_t>(GTEST_FLAG_GET(random_seed)));
  }
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  listeners.Append(new SameChances);
  listeners.Append(new UnexpectedErrors);
  KeepConsoleLines();
  return RUN_ALL_TESTS();
}
