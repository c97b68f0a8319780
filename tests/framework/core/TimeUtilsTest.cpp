#include "framework/core/TimeUtils.h"
#include "framework/scenes/RetryRunner.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using engine::DateTime;

TEST(TimeUtils, CountsSince1970) {
  DateTime origin = TimeUtils::GetOriginTime(), before = origin - engine::TimeSpan{engine::TimeSpan::PerMillisecond};
  EXPECT_EQ(TimeUtils::ConvertFromUnixTimestamp(0), origin);
  EXPECT_EQ(TimeUtils::ConvertToUnixTimestamp(before), -1);
  EXPECT_EQ(TimeUtils::ConvertToUnixMsTimestamp(before), -1);
  EXPECT_EQ(TimeUtils::ConvertFromUnixMsTimestamp(-1), before);
  EXPECT_EQ(TimeUtils::ConvertFromUnixTimestamp(253'402'300'799), DateTime::Of(9999, 12, 31, 23, 59, 59));
  for (int64_t beyond : {253'402'300'800, -62'135'596'801, INT64_MAX, INT64_MIN})
    EXPECT_THROW(TimeUtils::ConvertFromUnixTimestamp(beyond), std::out_of_range);
  EXPECT_EQ(TimeUtils::GetDateTimeDay(DateTime::Of(2024, 6, 1, 23, 58, 0)), 19'875);
  EXPECT_EQ(TimeUtils::GetDateTimeDay(DateTime::Of(2024, 6, 1, 23, 58, 40)), 19'876);
  EXPECT_EQ(TimeUtils::GetDateTimeDay(DateTime::Of(1969, 12, 31, 23)), -1);
}

TEST(Benchmark, ReportsTheTimeUntilItsEnd) {
  engine::Clock::Stop(DateTime::Of(2024, 1, 1));
  Benchmark benchmark = Benchmark::Start("loading");
  engine::Clock::Advance(61.5);
  benchmark.Dispose();
  engine::Clock::Advance(5);
  EXPECT_EQ(benchmark.GetReport(), "loading: 00:01:01.5000000");
  engine::Clock::Run();
}

class RetryRunnerTest : public FrameworkTest {
 protected:
  void Handle(bool alwaysTriggerLastIteration = true, int retryCount = 4) {
    _runner.Handle(
        [this](IRunner<int>& runner) {
          _running = &runner;
          if (++_attempts, _answersAtOnce) runner.OnIterationFinished(_attempts);
        },
        [this](int result) { return result >= _succeedsAt; },
        [this](int result) {
          EXPECT_TRUE(_runner.IsFinished());
          _results.push_back(result);
        },
        alwaysTriggerLastIteration, retryCount);
  }

  RetryRunner<int> _runner{EngineContext::Instance()};
  IRunner<int>* _running = nullptr;
  int _attempts = 0, _succeedsAt = 1000;
  bool _answersAtOnce = true;
  std::vector<int> _results;
};

TEST_F(RetryRunnerTest, WaitsLongerEachTimeAndGivesTheLastFailure) {
  Handle();
  int expected = 1;
  for (float delay : {1.f, 2.7182817f, 7.389056f, 20.085537f}) {
    Frame(delay * 0.99f);
    EXPECT_EQ(_attempts, expected) << delay;
    Frame(delay * 0.02f);
    EXPECT_EQ(_attempts, ++expected) << delay;
  }
  EXPECT_EQ(_results, std::vector{5});
}

TEST_F(RetryRunnerTest, EndsWithTheFirstSuccess) {
  _succeedsAt = 3;
  Handle();
  for (int i = 0; i < 10; ++i) Frame(10);
  EXPECT_EQ(_results, std::vector{3});
  EXPECT_EQ(_attempts, 3);
}

TEST_F(RetryRunnerTest, MayKeepTheLastFailureToItself) {
  Handle(false, 0);
  EXPECT_EQ(_attempts, 1);
  EXPECT_FALSE(_runner.IsFinished());
  EXPECT_TRUE(_results.empty());
}

// The wait for the next attempt ends too, although nobody hears of the failure.
TEST_F(RetryRunnerTest, ForcedEndStartsNoFurtherAttempt) {
  Handle(false);
  _running->ForceFinish(0);
  Frame(10);
  EXPECT_EQ(_attempts, 1);
}

TEST_F(RetryRunnerTest, ANewRunEndsThePendingWait) {
  Handle();
  _answersAtOnce = false;
  Handle();
  EXPECT_EQ(_attempts, 2);
  Frame(10);
  EXPECT_EQ(_attempts, 2);
}

}  // namespace
}  // namespace VQ
