#include "game/world_map/PathMover.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

// One second from the left point to the right one, 100 units away.
struct PathMoverTest : testing::Test, engine::Living {
  GameDriver play;
  engine::Canvas& stage = play.MakeStage();
  engine::Object& object = *engine::Object::Make("It", &stage.Owner());
  int Runs = 0;

  PathMover& Add(std::function<void(PathMover&)> fill) {
    object.SetActive(false);
    PathMover& mover = *object.Add<PathMover>();
    for (const float x : {0.0F, 100.0F}) {
      engine::Object& point = *engine::Object::Make("Point", &stage.Owner());
      point.SetPosition({x, 0});
      point.SetLocalRotation({0, 0, x});
      mover.Path.emplace_back(&point);
    }
    mover.Duration = 1;
    mover.OnReplay.Add({this, &PathMoverTest::CountRun});
    fill(mover);
    object.SetActive(true);
    return mover;
  }
  void CountRun() { ++Runs; }
  float X() const { return object.Position().X; }
};

TEST_F(PathMoverTest, GoesThereAndBackMirroredAndRestsOutOfSight) {
  Add([](PathMover& mover) {
    mover.Flip = true;
    mover.StartDelay = mover.Sleep = 0.5F;
  });
  play.Run(0.4F);
  EXPECT_EQ(X(), 0);
  play.Run(0.6F);
  EXPECT_NEAR(X(), 50, 10);
  EXPECT_EQ(object.LocalScale().X, 1);
  play.Run(1);
  EXPECT_NEAR(X(), 50, 10);
  EXPECT_EQ(object.LocalScale().X, -1);
  play.Run(0.75F);
  EXPECT_FALSE(object.IsActive());
  play.Run(0.75F);
  EXPECT_NEAR(X(), 50, 10);
  EXPECT_EQ(object.LocalScale().X, 1);
  EXPECT_EQ(Runs, 2);
}

TEST_F(PathMoverTest, WaitsForItsCallTurnsWithThePointsAndTellsOfItsEnd) {
  PathMover& mover = Add([](PathMover& each) {
    each.PlayOnStart = each.Looped = each.MakeBackMove = false;
    each.TeleportToStart = each.ApplyRotation = true;
  });
  object.SetPosition({-500, 0});
  play.Run(1);
  EXPECT_EQ(X(), -500);
  bool isThere = false;
  mover.Play([&] { isThere = true; });
  EXPECT_EQ(X(), 0);
  play.Run(0.9F);
  EXPECT_FALSE(isThere);
  play.Run(0.2F);
  EXPECT_TRUE(isThere);
  EXPECT_EQ(X(), 100);
  EXPECT_NEAR(object.LocalRotation().Z, 100, 0.1F);

  mover.Play();
  play.Run(0.5F);
  mover.Reset();
  const float there = X();
  play.Run(1);
  EXPECT_EQ(X(), there);
}

TEST_F(PathMoverTest, BeginsAnewEachTimeThatItIsSwitchedOn) {
  Add([](PathMover& mover) {
    mover.PlayOnStart = false;
    mover.PlayOnEnable = mover.TeleportToStart = true;
  });
  play.Run(0.8F);
  object.SetActive(false);
  object.SetActive(true);
  EXPECT_EQ(X(), 0);
  play.Run(0.1F);
  EXPECT_EQ(Runs, 2);
}

}  // namespace
}  // namespace Verdalis
