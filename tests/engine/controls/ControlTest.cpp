#include "engine/controls/Control.h"
#include "engine/controls/ControlTweens.h"
#include "engine/controls/Group.h"
#include "engine/controls/Image.h"
#include "engine/controls/Input.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollArea.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Counts and writes down what controls tell.
struct Ear : Living {
  int Calls = 0;
  std::vector<float> Values;
  std::function<void()> Act;
  void Hear() {
    ++Calls;
    if (Act) Act();
  }
  void HearValue(float value) { Values.push_back(value); }
  void HearState(bool isOn) { Values.push_back(isOn); }
};

struct ControlTest : testing::Test {
  Driver play;
  Canvas& stage = play.MakeStage();

  template <class T>
  T& Make(std::string name, const Component& parent, Vector2 at = {}, Vector2 size = {100, 100}) {
    Object* object = Object::Make(std::move(name), &parent.Owner());
    Layout& layout = *object->Add<Layout>();
    layout.SetAnchoredPosition(at);
    layout.SetSize(size);
    if (!std::is_base_of_v<Graphic, T>) object->Add<Image>();
    return *object->Add<T>();
  }
};

TEST_F(ControlTest, AButtonTellsEachClickUnlessItIsOff) {
  Group& group = Make<Group>("group", stage);
  Button& button = Make<Button>("button", group);
  Ear ear;
  button.Clicked.Add({&ear, &Ear::Hear});
  play.Tap(button);
  EXPECT_EQ(ear.Calls, 1);
  button.SetInteractable(false);
  play.Tap(button);
  button.SetInteractable(true);
  group.SetInteractable(false);
  play.Tap(button);
  EXPECT_EQ(ear.Calls, 1);
  group.SetInteractable(true);
  play.Tap(button);
  EXPECT_EQ(ear.Calls, 2);
}

TEST_F(ControlTest, AButtonsListenersMayChangeThemDuringAClick) {
  struct Authored : Component, ClickListener {
    int Calls = 0;
    void WhenClicked() override { ++Calls; }
  };
  Button& button = Make<Button>("button", stage);
  Authored& authored = *button.Owner().Add<Authored>();
  button.Listeners = {&authored};
  Ear ear;
  ear.Act = [&] {  // as a window does that sets itself up anew
    button.Clicked.Clear();
    button.Clicked.Add({&ear, &Ear::Hear});
  };
  button.Clicked.Add({&ear, &Ear::Hear});
  play.Tap(button);
  play.Tap(button);
  EXPECT_EQ(ear.Calls, 2);
  button.Clicked.Clear();
  play.Tap(button);
  EXPECT_EQ(ear.Calls, 2);
  EXPECT_EQ(authored.Calls, 3);
}

TEST_F(ControlTest, AToggleTellsRealChangesAtOnce) {
  Toggle& toggle = Make<Toggle>("toggle", stage);
  Image& mark = Make<Image>("mark", toggle);
  toggle.Mark = &mark;
  Ear ear;
  toggle.Changed.Add({&ear, &Ear::HearState});
  toggle.SetOn(true);
  toggle.SetOn(true);
  EXPECT_THAT(ear.Values, ElementsAre(1));
  EXPECT_TRUE(mark.IsActiveAndEnabled());
  play.Tap(toggle);
  EXPECT_THAT(ear.Values, ElementsAre(1, 0));
  EXPECT_FALSE(mark.IsActiveAndEnabled());
}

TEST_F(ControlTest, AGroupHasAtMostOneToggleOn) {
  ToggleGroup& group = Make<ToggleGroup>("group", stage);
  Toggle& first = Make<Toggle>("first", stage, {-100, 0});
  Toggle& second = Make<Toggle>("second", stage, {100, 0});
  first.Group = second.Group = &group;
  play.Tap(first);
  EXPECT_EQ(group.On(), &first);
  play.Tap(second);
  EXPECT_EQ(group.On(), &second);
  EXPECT_FALSE(first.IsOn());
  play.Tap(second);
  EXPECT_EQ(group.On(), nullptr);
}

TEST_F(ControlTest, ASliderKeepsItsValueBetweenItsEnds) {
  Slider& slider = Make<Slider>("slider", stage, {}, {200, 20});
  Layout& bar = Make<Image>("bar", slider).Bounds();
  bar.SetAnchor({{0, 0}, {1, 1}});
  bar.SetSize({200, 20});
  slider.Bar = &bar;
  Ear ear;
  slider.Changed.Add({&ear, &Ear::HearValue});
  slider.SetRange(0, 100);
  slider.SetValue(150);
  slider.SetValue(100);
  slider.SetRange(0, 50);
  EXPECT_THAT(ear.Values, ElementsAre(100, 50));
  play.Press({0, 0});
  play.Move({-50, 0});
  play.Release();
  EXPECT_THAT(ear.Values, ElementsAre(100, 50, 25, 12.5f));
  EXPECT_EQ(bar.Size(), (Vector2{50, 20}));
}

struct ScrollTest : ControlTest {
  ScrollArea& area = Make<ScrollArea>("area", stage, {}, {200, 200});
  Layout& content = Make<Image>("content", area, {}, {600, 1000}).Bounds();
  Ear ear;

  ScrollTest() {
    content.SetPivot({0, 1});
    content.SetAnchor(Vector2{0, 1});
    area.Content = &content;
    area.Changed.Add({&ear, &Ear::Hear});
    play.Step();
  }
};

TEST_F(ScrollTest, HasAPositionBetweenItsEnds) {
  EXPECT_EQ(area.Position(), (Vector2{0, 1}));
  area.SetPosition({1, 0.5f});
  EXPECT_EQ(content.AnchoredPosition(), (Vector2{-400, 400}));
  EXPECT_EQ(ear.Calls, 0);
  play.Step();
  play.Step();
  EXPECT_EQ(ear.Calls, 1);
  EXPECT_EQ(area.Position(), (Vector2{1, 0.5f}));
}

TEST_F(ScrollTest, FollowsTheFingerInItsDirections) {
  area.Horizontal = false;
  area.HasInertia = false;
  play.Drag({50, -50}, {0, 30}, 4);
  EXPECT_EQ(content.AnchoredPosition(), (Vector2{0, 80}));
  area.Vertical = false;
  play.Drag({0, 0}, {0, 50});
  EXPECT_EQ(content.AnchoredPosition(), (Vector2{0, 80}));
}

TEST_F(ScrollTest, FollowsTheMouseWheelUpToItsEnds) {
  play.Tap(Vector2{0, 0});
  Input::TurnWheel(-1);
  play.Run(0.1f);
  EXPECT_NEAR(content.AnchoredPosition().Y, 24, 0.01f);
  Input::TurnWheel(-100);
  play.Run(10);
  EXPECT_EQ(area.Position(), (Vector2{0, 0}));
  Input::TurnWheel(100);
  play.Step();
  EXPECT_THAT(Input::Fingers(), IsEmpty());  // nothing else is pinched meanwhile
  play.Run(10);
  EXPECT_EQ(area.Position(), (Vector2{0, 1}));
}

TEST_F(ScrollTest, SpringsBackFromBeyondItsEdge) {
  play.Press({0, 0});
  play.Move({0, -90});
  EXPECT_GT(area.Position().Y, 1);
  EXPECT_GT(content.AnchoredPosition().Y, -90);
  play.Release();
  play.Run(1);
  EXPECT_EQ(area.Position().Y, 1);
}

TEST_F(ScrollTest, MayStopAtItsEnds) {
  area.Stretches = false;
  play.Press({0, 0});
  play.Move({0, -90});
  EXPECT_EQ(area.Position().Y, 1);
  play.Release();

  area.SetVerticalPosition(0.7f);
  play.Drag({0, 90}, {0, -90}, 4);
  EXPECT_LT(area.Position().Y, 1);
  play.Run(0.1f);
  EXPECT_EQ(area.Position().Y, 1);
  EXPECT_FALSE(area.OnHold());  // the next tap is for what lies there
}

TEST_F(ScrollTest, ATouchStopsItAlsoWhereTheFlickBeganAndInANewWindow) {
  for (float y = 450; y > -500; y -= 100) Make<Button>("card", content, {0, y}, {600, 100});
  for (const bool isNew : {false, true}) {
    SCOPED_TRACE(isNew);
    if (isNew) Pointer::TellOfNews();
    play.Drag({0, -50}, {0, 90}, 4);
    play.Run(0.1f);
    const float before = area.Position().Y;
    play.Step();
    ASSERT_NE(area.Position().Y, before);
    play.Press({0, -50});
    const float held = area.Position().Y;
    play.Run(0.3f);
    EXPECT_EQ(area.Position().Y, held);
    play.Release();
    area.SetVerticalPosition(1);
    play.Run(1);
  }
}

TEST_F(ScrollTest, GlidesOnAlikeInLongAndInShortFrames) {
  auto glide = [&](int frames) {
    area.SetPosition({0, 1});
    play.Drag({0, 0}, {0, 40}, 4);
    for (int i = 0; i < frames; ++i) play.Step(0.5f / static_cast<float>(frames));
    float way = content.AnchoredPosition().Y;
    area.StopMoving();
    play.Step();
    EXPECT_EQ(content.AnchoredPosition().Y, way);
    return way;
  };
  float inMany = glide(50);
  EXPECT_GT(inMany, 60);
  EXPECT_NEAR(glide(1), inMany, 0.5f);
}

TEST_F(ScrollTest, HasNothingToScrollOnceItsContentIsDestroyed) {
  play.Press({0, 0});
  play.Move({0, 40});
  content.Owner().Destroy();
  play.Move({0, 60});
  play.Release();
  play.Run(0.1f);
  area.SetPosition({1, 0});
  EXPECT_EQ(area.Position(), Vector2());
}

TEST_F(ScrollTest, StaysWhereItIsPutWhileItGlides) {
  play.Drag({0, 0}, {-40, 40}, 4);
  area.SetHorizontalPosition(1);  // the other direction glides on
  float height = area.Position().Y;
  play.Run(0.2f);
  EXPECT_EQ(area.Position().X, 1);
  EXPECT_LT(area.Position().Y, height);
}

TEST_F(ScrollTest, IsTweenedAsAllOfTheUi) {
  Group& group = *content.Owner().Add<Group>();
  Image& image = *content.Get<Image>();
  FadeTo(group, 0.5f, 1);
  FadeTo(image, 0, 1);
  ScrollHorizontallyTo(area, 1, 1.5f);
  play.Run(1.6f);
  EXPECT_EQ(group.Alpha(), 0.5f);
  EXPECT_EQ(image.Color.A, 0);
  EXPECT_EQ(area.Position(), (Vector2{1, 1}));

  ScrollVerticallyTo(area, 0, 1);
  play.Run(0.5f);
  Tweens::KillAll(area);
  Vector2 stopped = area.Position();
  play.Run(0.5f);
  EXPECT_EQ(area.Position(), stopped);
  EXPECT_GT(stopped.Y, 0);
}

TEST_F(ScrollTest, ATouchStopsWhatRollsAndMeetsNothingInIt) {
  Button& button = Make<Button>("button", content, {}, {1000, 1000});
  Ear heard;
  button.Clicked.Add({&heard, &Ear::Hear});
  play.Drag({0, 0}, {0, 80}, 4);
  const Vector2 thrown = area.Position();
  play.Run(0.05f);
  EXPECT_NE(area.Position(), thrown);
  play.Tap({0, 0});
  const Vector2 stopped = area.Position();
  play.Run(0.6f);
  EXPECT_EQ(area.Position(), stopped);
  EXPECT_EQ(heard.Calls, 0);
  play.Tap({0, 0});
  EXPECT_EQ(heard.Calls, 1);
}

TEST_F(ScrollTest, CutsWhatItHoldsForTheFinger) {
  Button& button = Make<Button>("button", content, {}, {100, 100});
  Ear heard;
  button.Clicked.Add({&heard, &Ear::Hear});
  button.Owner().SetPosition({0, 150});  // above the view
  play.Tap(button);
  EXPECT_EQ(heard.Calls, 0);
  area.Clips = false;
  play.Run(1);
  play.Tap(button);
  EXPECT_EQ(heard.Calls, 1);
}

}  // namespace
}  // namespace engine
