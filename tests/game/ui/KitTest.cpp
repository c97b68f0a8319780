#include "engine/controls/LayoutGroups.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/ui/kit/CameraRelativePosition.h"
#include "game/ui/kit/CollectManager.h"
#include "game/ui/kit/InfiniteScrollView.h"
#include "game/ui/kit/ProgressBar.h"
#include "game/ui/kit/TextBasedSize.h"
#include "game/ui/tutorial/TutorialHands.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct KitTest : testing::Test, engine::Living {
  GameDriver play;
  engine::Canvas& stage = play.MakeStage();
  std::vector<std::string> happened;

  template <class T>
  T& Add(std::string_view templateName) {
    engine::Object* made = engine::Packages::Find<engine::Template>(templateName)->Copy(&stage.Owner());
    play.Step();
    return *made->GetBelow<T>();
  }
  std::string Shown(const engine::Component& below) { return below.GetBelow<engine::Label>()->Text(); }
  void SwitchOff() { play.Find<engine::Button>("PriceButton").SetInteractable(false); }
  void Heard(const SoftCurrency& value) { happened.push_back(value.ToString()); }
};

TEST_F(KitTest, ACounterRunsToItsValueAndGoesOnFromThereWhenThatRises) {
  auto& counter = Add<BalanceUpdateAnimation>("Counter");
  counter.Init(100, {this, &KitTest::Heard}, std::make_unique<ConstantProgressController>(2.0F));
  EXPECT_EQ(Shown(counter), "100");

  const struct {
    int Next;
    float Seconds;
    const char* Shown;
  } steps[] = {{200, 1, "150"}, {300, 0, "150"}, {300, 0.5F, "200"}, {50, 1, "175"}, {50, 1, "50"}, {50, 1, "50"}};
  for (const auto& each : steps) {
    counter.SetNextValue(each.Next);
    play.Step(each.Seconds);
    EXPECT_EQ(Shown(counter), each.Shown);
  }
  EXPECT_THAT(happened, testing::ElementsAre("50"));
}

TEST_F(KitTest, ACounterRunsThoughItsValueGrowsByOneAtATime) {
  auto& counter = Add<BalanceUpdateAnimation>("Counter");
  counter.Init(0, {}, std::make_unique<ConstantProgressController>(0.5F));
  for (int value = 1; value <= 10; ++value) {
    counter.SetNextValue(value);
    play.Step(0.05F);
  }
  EXPECT_EQ(Shown(counter), "5");
}

TEST_F(KitTest, AButtonThatIsOffShakesItsHeadWhereItIsSeen) {
  auto& button = Add<engine::Button>("PriceButton");
  const auto shakes = [&] {
    play.Tap(button);
    play.Run(0.05F);
    const bool isTurned = button.Owner().LocalRotation().Z != 0;
    play.Run(0.5F);
    EXPECT_EQ(button.Owner().LocalRotation().Z, 0);
    return isTurned;
  };
  button.Clicked.Add({this, &KitTest::SwitchOff});
  EXPECT_FALSE(shakes()) << "it was on when it was tapped";
  EXPECT_TRUE(shakes());
  stage.Owner().Add<engine::Group>()->SetAlpha(0);
  EXPECT_FALSE(shakes());
}

TEST_F(KitTest, ATextWidensItsRectangleInSteps) {
  engine::Object& object = *engine::Object::Make("Count", &stage.Owner());
  auto& label = *object.Add<engine::Label>();
  auto& size = *object.Add<TextBasedSize>();
  size.CharacterCount = {3, 5};
  size.SteppedSizeX = {100, 140};
  for (const auto& [text, width] : {std::pair("123", 100), {"Tür", 100}, {"12345", 140}, {"1234", 140}}) {
    label.SetText(text);
    play.Step();
    EXPECT_EQ(engine::Layout::Of(&object)->Size().X, width) << text;
  }
}

TEST_F(KitTest, AnEndlessListGoesRoundInBothDirections) {
  engine::Object &view = *engine::Object::Make("View", &stage.Owner()), &content = *engine::Object::Make("All", &view);
  engine::Layout::MakeFor(view).SetSize({300, 100});
  engine::Layout::MakeFor(content).SetSize({600, 100});
  content.Add<engine::HorizontalGroup>();
  for (int i = 0; i < 6; ++i) engine::Layout::MakeFor(*engine::Object::Make("Item", &content)).SetSize({100, 100});
  auto& area = *view.Add<engine::ScrollArea>();
  area.Content = engine::Layout::Of(&content);
  area.Vertical = false;
  view.Add<InfiniteScrollView>();
  play.Step();
  const auto isFull = [&] {  // an item at each place of the view
    int seen = 0;
    for (const engine::Object* each : content.Children())
      seen += std::abs(each->Position().X - view.Position().X) <= 150;
    return seen >= 3;
  };
  for (float way : {-70, 90})
    for (int i = 0; i < 40; ++i) {
      engine::Object& moved = area.Content->Owner();
      moved.SetPosition(moved.Position() + engine::Vector3{way, 0, 0});
      play.Step();
      ASSERT_TRUE(isFull()) << way << " " << i;
    }
}

TEST_F(KitTest, ABarShowsItsShareAndWhenAllIsDone) {
  auto& bar = Add<SliderProgressBar>("CaptionBar");
  const struct {
    float Progress, Total, Share;
    const char* Text;
  } cases[] = {{3.7F, 10, 0.37F, "3/10"}, {12, 10, 1, "12/10"}, {-2, 10, 0, "-2/10"}, {0, 0, 1, "0/0"}};
  for (const auto& each : cases) {
    bar.Setup(each.Progress, each.Total);
    play.Run(0.4F);
    EXPECT_FLOAT_EQ(bar.Slider->Value(), each.Share);
    EXPECT_EQ(Shown(bar), each.Text);
  }
  bar.Setup(SoftCurrency(5000), SoftCurrency(1'000'000));
  EXPECT_FLOAT_EQ(bar.Progress(), 0.005F);
  EXPECT_EQ(Shown(bar), "5000/1M");
}

TEST_F(KitTest, ASmoothBarMovesOnceThoughItIsToldInEveryFrame) {
  auto& bar = Add<SliderProgressBar>("CaptionBar");
  for (int i = 0; i < 30; ++i) {
    bar.Setup(10.0F, 10.0F, true);
    play.Step();
    if (i == 5) {
      EXPECT_GT(bar.Slider->Value(), 0);
      EXPECT_LT(bar.Slider->Value(), 1);
    }
  }
  EXPECT_EQ(bar.Slider->Value(), 1);
}

TEST_F(KitTest, FlightsEndWhenTheyLandAndWhenTheirSceneGoes) {
  auto* flights = engine::Object::Make("Flights", &stage.Owner())->Add<CollectManager>();
  flights->SoftTarget = engine::Object::Make("Counter", &stage.Owner());
  EXPECT_FALSE(flights->SpawnCoreSoft(0, nullptr).IsPending()) << "nothing flies";

  const engine::Promise<> first = flights->SpawnCoreSoft(1, nullptr);
  play.Step();
  EXPECT_EQ(flights->Owner().Children().size(), 10U);
  play.Run(1);
  EXPECT_TRUE(first.IsPending());
  play.Run(1);
  EXPECT_EQ(first.State(), engine::PromiseState::Resolved);
  EXPECT_TRUE(flights->Owner().Children().empty());

  const engine::Promise<> second = flights->SpawnCoreSoft(5, nullptr);
  flights->Owner().Destroy();
  EXPECT_EQ(second.State(), engine::PromiseState::Resolved);
}

TEST_F(KitTest, WhatBelongsToTheViewStaysThereWhileItsSceneIsScrolled) {
  engine::Object& scenery = *engine::Object::Make("Scenery");
  engine::Object& rain = *engine::Object::Make("Rain", &scenery);
  rain.Add<CameraRelativePosition>()->ReferenceCameraSize = 100;
  for (const float height : {0.0F, 500.0F}) {
    scenery.SetPosition({20, height, 0});
    play.Step();
    EXPECT_EQ(rain.Position(), engine::Vector3(20, engine::Camera::Main()->WorldRect().Y + 100, 0));
  }
}

TEST_F(KitTest, AFingerThatOnlyPointsRestsUntilItMayTap) {
  auto& finger = Add<Pointer>("Finger");
  const auto moves = [&] {
    const engine::Vector3 before = finger.Hand->Owner().LocalPosition();
    play.Run(0.1F);
    return finger.Hand->Owner().LocalPosition() != before;
  };
  finger.StartAnimation(false);
  EXPECT_TRUE(moves());
  finger.Stop = true;
  play.Step();
  EXPECT_EQ(finger.Hand->Owner().LocalPosition(), engine::Vector3());
  EXPECT_FALSE(moves());
  finger.Stop = false;
  play.Step();
  EXPECT_TRUE(moves());
}

}  // namespace
}  // namespace Verdalis
