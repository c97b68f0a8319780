/*
 * Settles promises by hand and looks at the outcome straight away. No test here steps a frame, so
 * a continuation has to run inside the call that settles its promise, or inside Then itself when
 * the promise is settled already.
 */
#include "tests/engine/frames/FramesFixture.h"

namespace engine {
namespace {

struct PromiseTest : FramesTest {
  ExceptionPtr Error = std::make_shared<Exception>("lost");
};

TEST_F(PromiseTest, SettlesOnceAndContinuesInTheSettlingCall) {
  Promise<int> promise;
  std::string order;
  promise.Then([&](int value) { order += "a" + Print(value); });
  promise.Then([&](int) { order += "b"; });
  EXPECT_TRUE(promise.Resolve(1));
  EXPECT_FALSE(promise.Resolve(2));
  EXPECT_FALSE(promise.Reject(Error));
  // Joins after the promise is settled, so it runs at once. It still gets 1, because the refused
  // Resolve(2) changed nothing, and the log ends in c1.
  promise.Then([&](int value) { order += "c" + Print(value); });
  EXPECT_EQ(order, "a1bc1");
}

TEST_F(PromiseTest, AStepGivesAValueOrAnotherPromiseOrFails) {
  Promise<> inner;
  auto last = Promise<int>::Resolved(20).Then([](int value) { return value + 1; }).Then([&](int value) {
    // This step returns a promise, so last stays pending until inner resolves: 20 becomes 21, then
    // 42.
    return inner.Then([=] { return value * 2; });
  });
  EXPECT_TRUE(last.IsPending());
  inner.Resolve();
  EXPECT_EQ(last.Result(), 42);

  bool wentOn = false;
  auto failed = last.Then([](int) { throw std::runtime_error("broken"); }).Then([&] { wentOn = true; });
  EXPECT_EQ(failed.State(), PromiseState::Rejected);
  EXPECT_EQ(failed.Error()->Message(), "broken");
  EXPECT_FALSE(wentOn);
}

TEST_F(PromiseTest, CatchReportsAndStaysRejectedWithTheSameError) {
  ExceptionPtr heard;
  auto after = Promise<int>::Rejected(Error).Catch([&](const ExceptionPtr& error) { heard = error; });
  EXPECT_EQ(heard, Error);
  EXPECT_EQ(after.Error(), Error);
}

TEST_F(PromiseTest, AllKeepsTheOrderAndFailsWithTheFirstFailure) {
  Promise<int> a, b;
  auto both = All<int>({a, b});
  // Settled in reverse order, yet the result follows the list: 1, 2.
  b.Resolve(2);
  EXPECT_TRUE(both.IsPending());
  a.Resolve(1);
  EXPECT_THAT(both.Result(), testing::ElementsAre(1, 2));

  Promise<> c, d;
  auto failing = All({c, d});
  d.Reject(Error);
  EXPECT_EQ(failing.Error(), Error);
  EXPECT_EQ(All<int>({}).State(), PromiseState::Resolved);
  EXPECT_EQ(All({}).State(), PromiseState::Resolved);
}

TEST_F(PromiseTest, FirstSettlesAsTheFirstThatDoes) {
  Promise<int> a, b;
  auto first = First<int>({a, b});
  b.Resolve(2);
  a.Reject(Error);
  EXPECT_EQ(first.Result(), 2);
}

TEST_F(PromiseTest, WhatWaitsForOneThatNeverSettlesGoesWithIt) {
  auto held = std::make_shared<int>();
  std::weak_ptr<int> watch = held;
  {
    Promise<int> never;
    // The continuation now owns the only strong pointer. Nothing ever settles never, so watch
    // expires only if the chain frees itself once the block's handles are gone.
    All<int>({First<int>({never}).Then([held = std::move(held)](int value) { return value; })});
  }
  EXPECT_TRUE(watch.expired());
}

}  // namespace
}  // namespace engine
