/*
 * Runs tweens and sequences in frames of a sixtieth of a second, unless a test says otherwise, and
 * compares values and callback logs at chosen frames. Most tests drive the fixture's Value through
 * To and record callbacks in Log through Note, so one string shows which callbacks ran and in what
 * order. The later tests move real objects, and the last one checks the ease curves without any
 * frames.
 */
#include "engine/frames/ObjectTweens.h"
#include "tests/engine/frames/FramesFixture.h"

namespace engine {
namespace {

struct TweenTest : FramesTest {
  std::unique_ptr<Host> Owner = std::make_unique<Host>();
  float Value = 0;
  std::string Log;

  // Linear, so that half the time gives half the way and the expected values can be worked out by
  // hand.
  Tween To(float end, float seconds) {
    return TweenTo(
               *Owner, [this] { return Value; }, [this](float value) { Value = value; }, end, seconds)
        .SetEase(Ease::Linear);
  }
  // Keeps its own copy of the text, since the callback runs long after the argument is gone.
  std::function<void()> Note(std::string text) {
    return [this, text] { Log += text; };
  }
};

TEST_F(TweenTest, AStepStartsFromWhatItFindsAndEndsExactlyAtItsEnd) {
  Value = 1;
  Tween step = To(0.3F, 0.5F).OnComplete(Note("done"));
  // Changed after the tween was made but before its first frame. The tween reads its start in that
  // frame, so halfway it stands at 0.2, between 0.1 and 0.3, and not at 0.65.
  Value = 0.1F;
  Step(15);
  EXPECT_NEAR(Value, 0.2F, 1e-5);
  EXPECT_TRUE(step.IsPlaying());
  Step(15);
  EXPECT_EQ(Value, 0.3F);
  EXPECT_EQ(Log, "done");
  EXPECT_FALSE(step);
  // The finished tween has let go of the value: its handle is empty and later frames leave the 7
  // alone.
  Value = 7;
  Step(5);
  EXPECT_EQ(Value, 7);
}

TEST_F(TweenTest, IntegersColoursAndRelativeEndsAreTweenedToo) {
  int whole = 1;
  Color color = {0, 0, 0, 0};
  TweenTo(
      *Owner, [&] { return whole; }, [&](int value) { whole = value; }, 10, 1)
      .SetEase(Ease::Linear)
      .SetRelative();
  TweenTo(
      *Owner, [&] { return color; }, [&](Color value) { color = value; }, {1, 1, 1, 0.5F}, 1)
      .SetEase(Ease::Linear);
  Step(30);
  // The relative end is 1 + 10 = 11, so half the time gives 1 + 5 = 6.
  EXPECT_EQ(whole, 6);
  EXPECT_NEAR(color.A, 0.25F, 1e-5);
  Step(30);
  EXPECT_EQ(whole, 11);
  EXPECT_EQ(color, (Color{1, 1, 1, 0.5F}));
}

// Sequences that start, restart, replace and end each other, in frames of any length.
struct Play {
  Host Owner;
  float Value = 0;
  std::string Log;
  Sequence Replaced;

  std::function<void()> Note(std::string text) {
    // Logs the value in hundredths along with the name, so two logs agree only if each callback
    // also found the same value when it ran.
    return [this, text] { Log += text + Print(static_cast<int>(std::lround(Value * 100))) + " "; };
  }
  Tween To(float end, float seconds) {
    return TweenTo(
        Owner, [this] { return Value; }, [this](float value) { Value = value; }, end, seconds);
  }
  Play() {
    // One round takes 0.7 + 0.3 seconds. With the delay of 0.1 and four rounds it completes at
    // 4.1, and the sequence it then starts logs "last" at 4.35.
    Sequence(Owner)
        .Append(To(1, 0.7F))
        .AppendCallback(Note("a"))
        .Append(To(0, 0.3F))
        .SetLoops(4)
        .SetDelay(0.1F)
        .OnComplete([this] {
          Note("chained")();
          Sequence(Owner).AppendInterval(0.25F).AppendCallback(Note("last"));
        });
    Replaced = Sequence(Owner);
    Replaced.AppendInterval(0.4F).AppendCallback([this] {
      Note("replace")();
      // The callback kills the sequence it is running in and puts a new one into the same field.
      // The new one must start at 0.4 seconds even when a single frame covers far more than that.
      Replaced.Kill();
      Replaced = Sequence(Owner);
      // Added in the wrong order on purpose: "before" at 0.2 has to run ahead of "in" at 0.3. The
      // last callback sets the length, so a round takes 0.3 seconds.
      Replaced.InsertCallback(0.3F, Note("in")).InsertCallback(0.2F, Note("before")).SetLoops(-1);
    });
    Sequence(Owner).AppendInterval(0.7F).AppendCallback(Note("with a")).AppendCallback(Note("behind"));
  }
};

TEST_F(TweenTest, OneLongFrameDoesWhatManyShortOnesDo) {
  std::string logs[3];
  struct {
    int Frames;
    float Seconds;
  } ways[] = {{300, 1.0F / 60}, {1, 5}, {25, 0.2F}};
  // Each way adds up to 5 seconds: 300 / 60, 1 * 5 and 25 * 0.2. That is past 4.35, so "last" is
  // in each log, and the logs must be equal however the time is cut.
  for (int i = 0; i < 3; ++i) {
    Play play;
    Step(ways[i].Frames, ways[i].Seconds);
    logs[i] = play.Log;
  }
  EXPECT_THAT(logs[0], testing::StartsWith("replace"));
  EXPECT_THAT(logs[0], testing::HasSubstr("chained"));
  EXPECT_THAT(logs[0], testing::HasSubstr("last"));
  EXPECT_EQ(logs[1], logs[0]);
  EXPECT_EQ(logs[2], logs[0]);
}

TEST_F(TweenTest, StepsOfASequenceTakeTheirPlaces) {
  Sequence sequence(*Owner);
  // Join starts with the step before it, at 0. The interval ends at 0.3, where the step to 2 and
  // the inserted one both start. The inner sequence begins at 0.4, waits its delay of 0.1 once and
  // not once per loop, and so everything ends at 0.5.
  sequence.Append(To(1, 0.2F).OnStart(Note("1 ")))
      .Join(To(5, 0.1F).OnStart(Note("joined ")))
      .AppendInterval(0.1F)
      .Append(To(2, 0.1F).OnStart(Note("2 ")).OnComplete(Note("2 ends ")))
      .Insert(0.3F, To(3, 0).OnComplete(Note("same time ")))
      .Append(Sequence(*Owner).AppendCallback(Note("inner ")).SetDelay(0.1F).SetLoops(2))
      .OnComplete(Note("end"));
  // 18 frames are 0.3 seconds, just enough for what starts at that time. The inserted step has no
  // length and completes in the same frame.
  Step(18);
  EXPECT_EQ(Log, "1 joined 2 same time ");
  Step(6);
  EXPECT_EQ(Log, "1 joined 2 same time 2 ends ");
  Step(6);
  EXPECT_EQ(Log, "1 joined 2 same time 2 ends inner inner end");
}

TEST_F(TweenTest, AnEaseOverTheWholeSequenceBendsItsTime) {
  Sequence(*Owner).Append(To(1, 0.5F)).Append(To(2, 0.5F)).SetEase(Ease::InQuad);
  Step(30);
  // InQuad turns half the time into a quarter, so the sequence stands at 0.25 seconds, which is
  // halfway through its first step.
  EXPECT_NEAR(Value, 0.5F, 1e-4);
  Step(30);
  EXPECT_EQ(Value, 2);
}

TEST_F(TweenTest, RewindAndRestartPutBackTheFirstRunAndCountTheDelayAgain) {
  Sequence sequence(*Owner);
  sequence.Append(To(1, 0.1F)).Append(To(0.5F, 0.1F)).SetDelay(0.1F).SetAutoKill(false);
  sequence.OnStart(Note("start ")).OnComplete(Note("end "));
  Value = 0.25F;
  // 15 frames are 0.25 seconds: the delay and the first step are over and the second is halfway.
  Step(15);
  sequence.Rewind();
  EXPECT_EQ(Value, 0.25F);
  // A rewound sequence stays put until Play is called, however many frames pass.
  Step(60);
  EXPECT_EQ(Value, 0.25F);
  EXPECT_EQ(Log, "start ");

  sequence.Play();
  // Five frames are 0.083 seconds, still within the delay of 0.1, so "start" is not logged again
  // yet. After 18 frames the full 0.3 have passed.
  Step(5);
  EXPECT_EQ(Log, "start ");
  Step(13);
  EXPECT_EQ(Value, 0.5F);
  EXPECT_EQ(Log, "start start end ");
  sequence.Play();  // has finished
  EXPECT_FALSE(sequence.IsPlaying());

  Value = 9;
  sequence.Restart();
  // Goes back to the start value recorded in the first run, not to the 9 found now.
  EXPECT_EQ(Value, 0.25F);
  EXPECT_TRUE(sequence.IsPlaying());
}

TEST_F(TweenTest, CompleteGoesToTheEndWithAllPendingCallbacksOrWithNone) {
  struct {
    int Loops;
    bool WithCallbacks;
    const char* Log;
  } cases[] = {{1, false, "a "}, {1, true, "a b end"}, {2, true, "a b a b end"}, {-1, true, "a b end"}};
  for (auto& [loops, withCallbacks, log] : cases) {
    Log.clear();
    Value = 0;
    Sequence sequence(*Owner);
    sequence.AppendCallback(Note("a ")).Append(To(1, 9)).Insert(1, To(5, 1)).AppendCallback(Note("b "));
    sequence.SetLoops(loops).OnComplete(Note("end"));
    Step(3);
    sequence.Pause();
    sequence.Complete(withCallbacks);
    EXPECT_EQ(Log, log);
    // The inserted step to 5 is over at second 2, while the step to 1 runs until second 9 and so
    // has the last word.
    EXPECT_EQ(Value, 1);
    EXPECT_FALSE(sequence);
  }
}

TEST_F(TweenTest, ASequenceMayPauseRestartOrReplaceItselfFromItsOwnCallback) {
  int rounds = 0;
  Sequence sequence(*Owner);
  sequence.AppendCallback([&] {
    ++rounds;
    // Takes effect at once: the next callback is due at the same moment but waits until Play.
    sequence.Pause();
  });
  sequence.AppendCallback(Note("after"));
  sequence.OnComplete([&] { sequence.Restart(); });
  Step(3);
  EXPECT_EQ(rounds, 1);
  EXPECT_EQ(Log, "");
  sequence.Play();
  Step(1);
  EXPECT_EQ(Log, "after");
  sequence.Complete(true);
  EXPECT_EQ(rounds, 2);
  // Completing would empty the handle, but OnComplete has restarted the sequence, so it lives on.
  EXPECT_TRUE(sequence);
  // Empties the variable the sequence is held by while that sequence is still running its
  // callbacks.
  sequence.AppendCallback([&] { sequence = Sequence(); });
  sequence.Complete(true);
  EXPECT_FALSE(sequence);
}

TEST_F(TweenTest, EndsSilentlyWithItsOwnerOrTarget) {
  auto target = std::make_unique<Host>();
  auto owner = std::make_unique<Host>();
  float ofTarget = 0;
  auto toOne = [&](const Living& of) {
    return TweenTo(
               of, [&] { return ofTarget; }, [&](float value) { ofTarget = value; }, 1, 1)
        .OnComplete(Note("told"));
  };
  // This tween belongs to owner as well, which goes before the first frame. The one in the
  // sequence depends on target alone and is what moves the value.
  toOne(*target).SetOwner(*owner);
  Sequence(*Owner).Append(toOne(*target)).AppendCallback(Note("goes on"));
  owner.reset();
  Step(10);
  float before = ofTarget;
  EXPECT_GT(before, 0);
  target.reset();
  Step(60);
  EXPECT_EQ(ofTarget, before);
  // The step lost its target, so it never tells of its completion, but the sequence around it
  // still reaches its next callback.
  EXPECT_EQ(Log, "goes on");

  Sequence(*Owner).AppendCallback([&] { Owner.reset(); }).AppendCallback(Note("never"));
  Step(2);
  EXPECT_EQ(Log, "goes on");
}

TEST_F(TweenTest, AFailingStepIsReportedOnceAndTheOthersGoOn) {
  TweenTo(
      *Owner, []() -> float { throw std::runtime_error("no value"); }, [](float) {}, 1, 1);
  To(1, 0.1F);
  Step(6);
  // The getter fails in the first of six frames and its tween is dropped, so there is one error
  // and not six. The other tween reaches its end in the sixth.
  EXPECT_EQ(TakeErrors().size(), 1U);
  EXPECT_EQ(Value, 1);
}

TEST_F(TweenTest, AllOfATargetCanBeKilled) {
  Host other;
  To(1, 1);
  Tween kept = TweenTo(
      other, [] { return 0.0F; }, [](float) {}, 1, 1);
  float inside = 0;
  Sequence(other).Append(TweenTo(
      *Owner, [] { return 0.0F; }, [&](float value) { inside = value; }, 1, 1));
  Tweens::KillAll(*Owner);
  Step(5);
  EXPECT_EQ(Value, 0);
  // KillAll ends the free tweens of its target but spares one that is a step in a sequence of
  // another owner.
  EXPECT_GT(inside, 0);
  EXPECT_TRUE(kept.IsPlaying());
}

TEST_F(TweenTest, AnEndlessSequenceWithoutLengthLetsTheFrameEnd) {
  int rounds = 0;
  Sequence(*Owner).AppendCallback([&] { ++rounds; }).SetLoops(-1);
  Step(10);
  // A round takes no time, so a frame could fit in endless ones. About one round per frame is let
  // through.
  EXPECT_NEAR(rounds, 10, 1);
}

TEST_F(TweenTest, APunchEndsAtRestInExactlyItsTime) {
  for (Swings swings : {Swings{5, 1, true}, Swings{1, 1, false}, Swings{6, 0.5F, false}}) {
    Value = 0.1F;
    // Both begin at 0 and the value rests at 0.1, so least drops below 0 only when the punch
    // really swings to the other side, which takes more than one swing.
    float most = 0, least = 0;
    TweenPunch(
        *Owner, [&] { return Value; },
        [&](float value) {
          Value = value;
          most = std::max(most, value);
          least = std::min(least, value);
        },
        10, 0.5F, swings);
    Step(29);
    EXPECT_GT(most, 2);
    EXPECT_EQ((least < 0), (swings.Count > 1));
    Step(1);
    EXPECT_EQ(Value, 0.1F);
  }
}

TEST_F(TweenTest, AnObjectTurnsTheShortWayOrPastTheWholeCircle) {
  Object& object = *Object::Make("wheel");
  object.SetLocalRotation({0, 0, 350});
  RotateTo(object, {0, 0, 10}, 1).SetEase(Ease::Linear);
  Step(30);
  // From 350 to 10 the short way is 20 degrees forward, so halfway is 360. The end is then written
  // as 10, not as 370.
  EXPECT_NEAR(object.LocalRotation().Z, 360, 1e-3);
  Step(30);
  EXPECT_EQ(object.LocalRotation().Z, 10);
  RotateTo(object, {0, 0, -360}, 0.2F, Turn::BeyondCircle).SetRelative().SetLoops(5).SetEase(Ease::Linear);
  Step(30);
  // Half a second is two and a half loops. Each loop starts from 10 again, so half a turn back
  // gives 10 - 180 = -170.
  EXPECT_NEAR(object.LocalRotation().Z, -170, 1e-2);
  Step(30);
  EXPECT_EQ(object.LocalRotation().Z, -350);
  object.Destroy();
}

TEST_F(TweenTest, OneAxisLeavesTheOthersFree) {
  Object& object = *Object::Make("car");
  MoveTo(object, Axis::X, 8, 0.5F);
  Step(10);
  // Moves the other two axes while the tween is running; it must write X only and leave 3 and 4 as
  // they are.
  object.SetPosition({object.Position().X, 3, 4});
  Step(20);
  EXPECT_EQ(object.Position(), Vector3(8, 3, 4));
  object.Destroy();
}

TEST_F(TweenTest, APathGoesThroughItsPointsAtAnEvenPace) {
  Object& object = *Object::Make("truck");
  auto travel = [&](std::vector<Vector3> points, PathKind kind, int frames) {
    object.SetPosition({});
    MoveAlong(object, std::move(points), 1, kind).SetEase(Ease::Linear);
    Step(frames);
    Vector3 place = object.Position();
    // Plays out the rest of the second, so that no tween is left to pull at the object on the next
    // journey.
    Step(60 - frames);
    return place;
  };
  // The path is 30 + 10 = 40 long, so three quarters of the time cover 30 and end at the corner,
  // even though the two legs differ in length.
  Vector3 corner = travel({{0, 0}, {30, 0}, {30, 10}}, PathKind::Linear, 45);
  EXPECT_NEAR(corner.X, 30, 1e-3);
  EXPECT_NEAR(corner.Y, 0, 1e-3);
  EXPECT_EQ(object.Position(), Vector3(30, 10));

  Vector3 curve = travel({{10, 10}, {20, 0}}, PathKind::CatmullRom, 30);
  EXPECT_NEAR(curve.X, 10, 1e-2);
  EXPECT_NEAR(curve.Y, 10, 1e-2);

  // The start is the object's place; the points are two controls and the end. Halfway Y is 3/8 *
  // 10 + 3/8 * 10 = 7.5 and X is 3/8 * 20 + 1/8 * 20 = 10.
  Vector3 bend = travel({{0, 10}, {20, 10}, {20, 0}}, PathKind::Bezier, 30);
  EXPECT_NEAR(bend.X, 10, 1e-2);
  EXPECT_NEAR(bend.Y, 7.5F, 1e-2);
  object.Destroy();
}

TEST(Ease, CurvesHaveTheirFormsAndMeetBothEnds) {
  for (const EnumInfo::Member& member : EnumOf<Ease>().Members) {
    Ease ease = static_cast<Ease>(member.Value);
    EXPECT_EQ(Eased(ease, 0), 0) << member.Name;
    EXPECT_EQ(Eased(ease, 1), 1) << member.Name;
    // Just inside the ends the curve must be close to them as well, so that an exact 0 or 1 does
    // not hide a jump.
    EXPECT_NEAR(Eased(ease, 1e-5F), 0, 2e-3) << member.Name;
    EXPECT_NEAR(Eased(ease, 1 - 1e-5F), 1, 2e-3) << member.Name;
  }
  struct {
    Ease Curve;
    float Quarter, Half;
  } cases[] = {{Ease::Linear, 0.25F, 0.5F},
               {Ease::InQuad, 0.0625F, 0.25F},
               {Ease::OutQuad, 0.4375F, 0.75F},
               {Ease::InOutQuad, 0.125F, 0.5F},
               {Ease::OutCubic, 0.578125F, 0.875F},
               {Ease::InOutSine, 0.146447F, 0.5F},
               {Ease::OutExpo, 0.823223F, 0.96875F},
               {Ease::InBack, -0.064137F, -0.087698F},
               {Ease::OutBounce, 0.472656F, 0.765625F},
               {Ease::InOutBounce, 0.117188F, 0.5F}};
  for (auto& [curve, quarter, half] : cases) {
    EXPECT_NEAR(Eased(curve, 0.25F), quarter, 1e-5) << Print(curve);
    EXPECT_NEAR(Eased(curve, 0.5F), half, 1e-5) << Print(curve);
  }
}

}  // namespace
}  // namespace engine
