#include "engine/drawing/Clip.h"
#include "engine/drawing/Figure.h"
#include "engine/drawing/Particles.h"
#include "engine/frames/Frames.h"
#include "tests/engine/drawing/DrawingFixture.h"

using testing::ElementsAre;

namespace engine {
namespace {

struct PerformerTest : DrawingTest {
  void Step(float seconds) { Frames::Step(seconds); }
};

struct ClipTest : PerformerTest, Living {
  ClipTest() {
    auto picture = Quarters({80, 80});
    picture->Columns = picture->Rows = 2;
    auto made = std::make_shared<Clip>();
    made->Rate = 10;
    made->Sequences["all"].Picture = picture;
    made->Sequences["back"] = {picture, {{4, 3}, {1, 1}}, {}};
    made->CheckDescription();
    Shown.Clip = made;
    Shown.FrameChanged.Add({this, &ClipTest::Note});
  }
  void Note() {
    Frames.push_back(Shown.Frame());
    if (StopsAtLast && Shown.Frame() + 1 == Shown.FrameCount()) Shown.GoToAndStop(0);
  }
  ClipRenderer& Shown = Add<ClipRenderer>({});
  std::vector<int> Frames;
  bool StopsAtLast = false;
};

TEST_F(ClipTest, ShowsTheFramesOfItsSequenceInTheirOrder) {
  EXPECT_EQ(At(0, 0), "#ff0000");
  EXPECT_EQ(At(18, -18), "#ff0000") << "nothing of its neighbours";
  EXPECT_EQ(At(25, 0), "#000000") << "a frame has its share of the picture's size";
  Step(0.11f);
  EXPECT_EQ(At(0, 0), "#00ff00");
  EXPECT_TRUE(Shown.Play("back"));
  EXPECT_EQ(At(0, 0), "#ffffff");
  Step(0.11f);
  EXPECT_EQ(At(0, 0), "#0000ff");
  Step(0.1f);
  EXPECT_EQ(At(0, 0), "#ff0000");
}

TEST_F(ClipTest, TellsEveryFrameAlsoInALongStep) {
  Step(0.55f);
  EXPECT_THAT(Frames, ElementsAre(1, 2, 3, 0, 1));
}

TEST_F(ClipTest, PlayedOnceItRestsOnItsLastFrame) {
  Shown.Loops = false;
  Step(5);
  EXPECT_EQ(Shown.Frame(), 3);
  EXPECT_FALSE(Shown.IsPlaying);
}

TEST_F(ClipTest, AListenerCanSendItBackAndStopIt) {
  StopsAtLast = true;
  Step(5);
  EXPECT_THAT(Frames, ElementsAre(1, 2, 3, 0));
  Step(5);
  EXPECT_EQ(Shown.Frame(), 0);
}

// A red body with a green arm that hangs on its upper end.
struct FigureTest : PerformerTest, Living {
  FigureTest() {
    auto made = std::make_shared<Figure>();
    made->Slots["arm"].In = "body";
    made->Slots["arm"].At = {0, 40};
    made->Slots["body"];
    made->Skins["plain"].Pictures = {Part("plain-body", {20, 40}, {255, 0, 0}),
                                     Part("plain-arm", {10, 30}, {0, 255, 0})};
    made->Skins["blue"].Pictures = {Part("blue-arm", {10, 30}, {0, 0, 255})};
    Figure::Animation& wave = made->Animations["wave"];
    wave.Events = {{-1, "up"}, {0.5f, "middle"}, {-1, "down"}};
    wave.Tracks["arm"].Turn = {{-1, 0}, {-1, 90}};
    made->CheckDescription();
    Shown.Figure = made;
    Shown.Happened.Add({this, &FigureTest::Note});
  }
  static std::shared_ptr<Sprite> Part(std::string name, Vector2 size, std::array<uint8_t, 3> color) {
    Picture picture{4, 4, {}};
    for (int i = 0; i < 16; ++i) picture.Pixels.insert(picture.Pixels.end(), {color[0], color[1], color[2], 255});
    auto sprite = std::make_shared<Sprite>(Texture::FromPicture(picture), size);
    sprite->Pivot = {0.5f, 0};
    sprite->SetName(std::move(name));
    return sprite;
  }
  void Note(const std::string& event) { Events.push_back(event); }
  FigureRenderer& Shown = Add<FigureRenderer>({});
  std::vector<std::string> Events;
};

TEST_F(FigureTest, SlotsHangOnEachOtherAndTurnAboutTheirJoints) {
  EXPECT_EQ(At(0, 20), "#ff0000");
  EXPECT_EQ(At(0, 60), "#00ff00");
  Shown.Play("wave", false);
  Step(1);
  EXPECT_EQ(At(0, 60), "#000000");
  EXPECT_EQ(At(-20, 40), "#00ff00");
  Shown.Owner().SetLocalRotation({0, 180, 0});
  EXPECT_EQ(At(20, 40), "#00ff00") << "half a turn mirrors it";
}

TEST_F(FigureTest, WearsTheLastSkinThatHasAPart) {
  Shown.SetSkins({"plain", "blue"});
  EXPECT_EQ(At(0, 20), "#ff0000");
  EXPECT_EQ(At(0, 60), "#0000ff");
  Shown.SetSkins({"blue"});
  EXPECT_EQ(At(0, 20), "#000000");
}

TEST_F(FigureTest, EachEventHappensOnceInEachLoop) {
  Shown.Play("wave");
  for (int i = 0; i < 4; ++i) Step(0.25f);
  EXPECT_THAT(Events, ElementsAre("up", "middle", "down"));
  Events.clear();
  Shown.Play("wave", false);
  Step(5);
  EXPECT_THAT(Events, ElementsAre("up", "middle", "down"));
  Events.clear();
  Shown.Play("wave");
  Step(1.75f);
  EXPECT_THAT(Events, ElementsAre("up", "middle", "down", "up", "middle"));
}

TEST_F(PerformerTest, StoppedParticlesFinishAndClearedOnesAreGone) {
  ParticleRenderer& shown = Add<ParticleRenderer>({});
  shown.Effect = std::make_shared<ParticleEffect>();
  shown.Effect->Pictures = {Plain({20, 20})};
  shown.Effect->Rate = 20;
  shown.Effect->Burst = 5;
  Step(0.5f);
  EXPECT_NEAR(shown.Count(), 15, 1);
  EXPECT_EQ(At(0, 0), "#ffffff");
  shown.StopEmitting();
  Step(0.4f);
  EXPECT_GT(shown.Count(), 0);
  Step(0.7f);
  EXPECT_EQ(shown.Count(), 0);
  shown.Play();
  Step(0.1f);
  EXPECT_GE(shown.Count(), 5);
  shown.Clear();
  EXPECT_EQ(At(0, 0), "#000000");
}

}  // namespace
}  // namespace engine
