/*
 * Steps routines and waits one frame at a time and counts how often their functions run. A
 * function that returns true ends its routine, one that returns false is called again in the next
 * frame, and the first call happens inside Run.
 */
#include "tests/engine/frames/FramesFixture.h"

namespace engine {
namespace {

struct RoutinesTest : FramesTest {
  std::unique_ptr<Host> Owner = std::make_unique<Host>();
};

struct Pauses : Living {
  std::vector<bool> Told;
  void OnChange(bool value) { Told.push_back(value); }
};

TEST_F(RoutinesTest, NoFrameRunsDuringAPauseAndOnlyRealChangesAreTold) {
  Pauses pauses;
  Frames::PauseChanged().Add({&pauses, &Pauses::OnChange});
  int steps = 0;
  engine::Run(*Owner, [&] { return ++steps, false; });
  for (bool isPaused : {false, true, true, false}) {
    Frames::SetPaused(isPaused);
    Step();
  }
  // One call comes from Run and two from the unpaused steps. Setting false first and true twice
  // changes nothing, so only two changes are told.
  EXPECT_EQ(steps, 1 + 2);
  EXPECT_THAT(pauses.Told, testing::ElementsAre(true, false));
}

TEST_F(RoutinesTest, ARoutineStepsAtOnceAndThenOnceAFrameUntilItIsDone) {
  int steps = 0;
  engine::Run(*Owner, [&] { return ++steps == 3; });
  EXPECT_EQ(steps, 1);
  Step();
  EXPECT_EQ(steps, 2);
  Step(5);
  EXPECT_EQ(steps, 3);
}

TEST_F(RoutinesTest, OneStartedWithinAFrameGoesOnInTheNext) {
  int steps = 0;
  engine::Run(*Owner, [&] {
    engine::Run(*Owner, [&] { return ++steps, false; });
    return true;
  });
  EXPECT_EQ(steps, 1);
  After(*Owner, 0, [&] { engine::Run(*Owner, [&] { return ++steps, false; }); });
  Step();
  // The first routine makes it 2, the one started by the wait makes it 3 and is not called again
  // in this frame.
  EXPECT_EQ(steps, 3);
  Step();
  EXPECT_EQ(steps, 5);
}

TEST_F(RoutinesTest, AWaitCountsScaledTimeAndNeverEndsInTheCallThatStartsIt) {
  int ended = 0;
  After(*Owner, 0, [&] { ended |= 1; });
  After(*Owner, 0.5F, [&] { ended |= 2; });
  EXPECT_EQ(ended, 0);
  Step();
  EXPECT_EQ(ended, 1);
  Clock::SetTimeScale(2);
  // At double speed 13 frames add 0.433 to the first frame's 0.017, short of 0.5; two more reach
  // 0.517.
  Step(13);
  EXPECT_EQ(ended, 1);
  Step(2);
  EXPECT_EQ(ended, 3);
  Clock::SetTimeScale(1);
}

TEST_F(RoutinesTest, EndsWithItsHostBeforeTheHostsMemoryGoes) {
  auto held = std::make_shared<int>(0);
  std::weak_ptr<int> watch = held;
  engine::Run(*Owner, [this, held = std::move(held)] {
    if (++*held == 2) Owner.reset();
    return false;
  });
  Step();
  EXPECT_TRUE(watch.expired());
}

TEST_F(RoutinesTest, StopsFromInsideItselfAndAfterAnException) {
  int steps = 0;
  Routine stopped = engine::Run(*Owner, [&] {
    // Run assigns stopped only when it returns, after the first call, so the handle is of use from
    // the second call on.
    if (++steps == 2) stopped.Stop();
    return false;
  });
  engine::Run(*Owner, []() -> bool { throw std::runtime_error("no way"); });
  Step(3);
  EXPECT_EQ(steps, 2);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no way")));
}

}  // namespace
}  // namespace engine
