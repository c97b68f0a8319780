#include "engine/controls/Performers.h"
#include "game/ui/kit/Animations.h"
#include "game/ui/kit/SinMove.h"
#include "game/ui/tutorial/TutorialHands.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct AnimationsTest : testing::Test {
  GameDriver play;
  engine::Canvas& stage = play.MakeStage();
  engine::Object& object = *engine::Object::Make("It", &stage.Owner());

  template <class T>
  T& Add(std::function<void(T&)> fill) {
    object.SetActive(false);
    T& added = *object.Add<T>();
    fill(added);
    object.SetActive(true);
    return added;
  }
};

TEST_F(AnimationsTest, AJumpWaitsRisesAndSinksBackInEachLoop) {
  Add<JumpShake>([](JumpShake& jump) {
    jump.Direction = {0, 2};
    jump.Amplitude = 10;
    jump.Duration = 3;
    jump.Delay = 1;
  });
  EXPECT_FLOAT_EQ(object.LocalPosition().Y, -10);
  play.Run(2);
  EXPECT_NEAR(object.LocalPosition().Y, 10, 0.5F) << "half of the loop: the way up has ended";
  play.Run(2);
  EXPECT_NEAR(object.LocalPosition().Y, -10, 0.5F);
}

TEST_F(AnimationsTest, APulseWaitsForItsCallAndCanBePlayedAgain) {
  Pulse& pulse = Add<Pulse>([](Pulse& each) {
    each.ScaleMax = 2;
    each.Looped = each.Autostart = false;
  });
  play.Run(0.5F);
  EXPECT_FLOAT_EQ(object.LocalScale().X, 1);
  for (int i = 0; i < 2; ++i) {
    pulse.Play();
    play.Run(0.5F);
    EXPECT_NEAR(object.LocalScale().X, 2, 0.1F);
    play.Run(0.6F);
    EXPECT_FLOAT_EQ(object.LocalScale().X, 1);
  }
}

TEST_F(AnimationsTest, AnAmountFloatsAwayAndIsNotDisturbed) {
  auto* label = object.Add<engine::Label>();
  engine::Object& target = *engine::Object::Make("Target", &stage.Owner());
  target.SetLocalPosition({0, 100, 0});
  MoveFadeText& text = Add<MoveFadeText>([&](MoveFadeText& each) { each.Target = &target; });
  EXPECT_FALSE(label->IsEnabled());
  for (int i = 0; i < 2; ++i) {
    text.Play("25");
    play.Run(0.5F);
    text.Play("30");
    EXPECT_EQ(label->Text(), "+25");
    EXPECT_TRUE(label->IsEnabled());
    EXPECT_GT(object.LocalPosition().Y, 10);
    play.Run(0.6F);
    EXPECT_FALSE(label->IsEnabled());
  }
}

TEST_F(AnimationsTest, WhatNeverEndsStillMovesAfterMonths) {
  auto* clouds = object.Add<engine::SpriteRenderer>();
  clouds->Sprite = engine::Packages::Find<engine::Sprite>("panel");
  Add<Drift>([](Drift& each) { each.Speed = {-14, 0}; });
  Add<SinMove>([](SinMove& each) { each.Height = 30; });
  auto& hand = *engine::Object::Make("Hand", &stage.Owner())->Add<DragHand>();
  hand.SetDragCoords({}, {100, 0});
  play.Step(1e7F);
  for (int frame = 0; frame < 10; ++frame) {
    const float height = object.LocalPosition().Y, place = clouds->Scroll.X;
    play.Step();
    EXPECT_NE(object.LocalPosition().Y, height) << frame;
    EXPECT_NE(clouds->Scroll.X, place) << frame;
  }
  const float place = hand.Owner().Position().X;
  play.Run(1.2F);  // half of its way there and back
  EXPECT_NE(hand.Owner().Position().X, place);
}

TEST_F(AnimationsTest, AClipIsPlayedOnceInAWhile) {
  auto* clip = object.Add<engine::ClipGraphic>();
  clip->Clip = engine::Packages::Find<engine::Clip>("Light");
  Add<FieldAnimationRunner>([](FieldAnimationRunner& each) {
    each.StartDelay = 2;
    each.Period = 4.5F;
  });
  std::string seconds;  // in which it plays
  for (int second = 0; second < 15; ++second) {
    play.Run(0.2F);
    seconds += clip->IsPlaying ? '!' : '.';
    play.Run(0.8F);
  }
  EXPECT_EQ(seconds, "..!....!....!..");
}

TEST_F(AnimationsTest, WhatFadesInComesDownByItsHeight) {
  auto* group = object.Add<engine::Group>();
  auto& moved = engine::Layout::MakeFor(*engine::Object::Make("Moved", &object));
  moved.SetSize({100, 80});
  group->SetAlpha(0);
  Add<AlphaBasedObjectMover>([&](AlphaBasedObjectMover& each) { each.ObjectToMove = &moved; });
  play.Step();
  group->SetAlpha(0.5F);
  play.Step();
  EXPECT_FLOAT_EQ(moved.Owner().LocalPosition().Y, -40);
}

}  // namespace
}  // namespace Verdalis
