#include <SDL.h>

#include "engine/controls/Collider.h"
#include "engine/controls/Control.h"
#include "engine/controls/Group.h"
#include "engine/controls/Image.h"
#include "engine/controls/Input.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/ScrollArea.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/frames/Application.h"
#include "engine/frames/Frames.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> journal;
std::vector<std::string> Journal() { return std::exchange(journal, {}); }

void Note(const Component& who, std::string_view what) {
  journal.push_back(who.Owner().Name() + " " + std::string(what));
}

class Touched : public Component,
                public PointerEnterHandler,
                public PointerExitHandler,
                public PointerDownHandler,
                public PointerUpHandler,
                public ClickHandler,
                public DeselectHandler {
 public:
  void OnPointerEnter(PointerEvent&) override { Note(*this, "enter"); }
  void OnPointerExit(PointerEvent&) override { Note(*this, "exit"); }
  void OnPointerDown(PointerEvent&) override { Note(*this, "down"); }
  void OnPointerUp(PointerEvent&) override { Note(*this, "up"); }
  void OnClick(PointerEvent&) override { Note(*this, "click"); }
  void OnDeselect(PointerEvent&) override { Note(*this, "deselect"); }
};

class Dragged : public Component, public BeginDragHandler, public DragHandler, public EndDragHandler {
 public:
  void OnBeginDrag(PointerEvent& event) override { Note(*this, "begin " + Print(event.Position.X)); }
  void OnDrag(PointerEvent& event) override {
    Note(*this, "drag " + Print(event.Position.X) + " by " + Print(event.Movement.X));
  }
  void OnEndDrag(PointerEvent&) override { Note(*this, "end"); }
};

// The stage shows the points from (-270, -480) to (270, 480), a pixel each.
struct PointerTest : testing::Test {
  Driver play;
  Canvas& stage = play.MakeStage();

  PointerTest() { journal.clear(); }

  template <class... T>
  Object& Make(std::string name, Object& parent, Vector2 at = {}, Vector2 size = {100, 100}) {
    Object* object = Object::Make(std::move(name), &parent);
    Layout& layout = *object->Add<Layout>();
    layout.SetAnchoredPosition(at);
    layout.SetSize(size);
    object->Add<Image>();
    (object->Add<T>(), ...);
    return *object;
  }
};

TEST_F(PointerTest, ATapIsDownUpAndClick) {
  Object& card = Make<Touched>("card", stage.Owner());
  Make("picture", card);  // handles nothing itself
  play.Press({10, 10});
  EXPECT_THAT(Journal(), ElementsAre("card enter", "card down"));
  play.Release();
  EXPECT_THAT(Journal(), ElementsAre("card up", "card click", "card exit"));
}

TEST_F(PointerTest, TheTopmostIsHit) {
  Make<Touched>("below", stage.Owner());
  Object& above = Make<Touched>("above", stage.Owner());
  auto hit = [&] {
    std::vector<Pointer::Contact> all = Pointer::AllAt({270, 480});
    return all.empty() ? "" : all.front().Target->Name();
  };
  EXPECT_EQ(hit(), "above");
  above.SetFirst();
  EXPECT_EQ(hit(), "below");

  Canvas& window = *Object::Make("window", &stage.Owner())->Add<Canvas>();
  window.Owner().SetFirst();
  Make("dimmer", window.Owner());
  EXPECT_EQ(hit(), "below");
  window.SortsOnItsOwn = true;
  window.SortingOrder = 1;
  EXPECT_EQ(hit(), "dimmer");
  window.Get<Canvas>()->Owner().Find("dimmer")->Get<Image>()->CatchesPointer = false;
  EXPECT_EQ(hit(), "below");
}

TEST_F(PointerTest, ATapDoesntReachWhatHasComeSinceItWasAimed) {
  Make<Touched, Dragged>("card", stage.Owner());
  const auto tapReaches = [&](float pause) {
    play.Run(pause);
    play.Tap({0, 0});
    return std::ranges::count(Journal(), "card click") > 0;
  };
  Pointer::TellOfNews();
  EXPECT_FALSE(tapReaches(0.1F)) << "nobody is as quick";
  for (int taps = 0; taps < 3; ++taps) EXPECT_FALSE(tapReaches(0.2F)) << "he taps on without a look";
  EXPECT_TRUE(tapReaches(0.35F)) << "he has looked";
  EXPECT_TRUE(tapReaches(0.1F));

  Pointer::TellOfNews();
  EXPECT_TRUE(tapReaches(0.4F)) << "he knows where its button will be";

  Pointer::TellOfNews();
  play.Drag({0, 0}, {20, 0}, 1);
  EXPECT_THAT(Journal(), ElementsAre("card enter", "card begin 270", "card drag 290 by 20", "card end", "card exit"));
}

TEST_F(PointerTest, ASecondTapIsForWhatTheFirstHasMet) {
  Make<Touched>("shop", stage.Owner(), {}, {500, 500});
  Object& note = Make<Touched>("note", stage.Owner());
  const auto tap = [&](Vector2 at) {
    play.Run(0.2F);
    play.Tap(at);
    const auto journal = Journal();
    const auto click = std::ranges::find_if(journal, [](const std::string& each) { return each.ends_with("click"); });
    return click == journal.end() ? "" : *click;
  };
  for (int taps = 0; taps < 3; ++taps) EXPECT_EQ(tap({40, 0}), "note click");
  EXPECT_EQ(tap({60, 0}), "shop click") << "beside it";
  EXPECT_EQ(tap({40, 0}), "note click");
  note.SetActive(false);
  for (int taps = 0; taps < 3; ++taps) EXPECT_EQ(tap({50, 0}), "") << "it has gone";
  EXPECT_EQ(tap({100, 100}), "shop click") << "he has aimed at that";

  note.SetActive(true);
  EXPECT_EQ(tap({0, 0}), "note click");
  note.SetActive(false);
  play.Run(0.3F);
  EXPECT_EQ(tap({0, 0}), "shop click") << "he has looked";
}

// A note lies over a button of a list. He taps it away and taps on, and once his finger slips.
TEST_F(PointerTest, WhatIsAtStakeDecidesWhichTapCounts) {
  constexpr int All = 12;
  const struct {
    engine::Stakes Stakes;
    float Pause;
    int Unheard;
  } cases[] = {{Stakes::Harmless, 0.15F, 0}, {Stakes::Ordinary, 0.15F, 5}, {Stakes::Ordinary, 0.4F, 0},
               {Stakes::Costly, 0.15F, All}, {Stakes::Costly, 0.5F, All},  {Stakes::Costly, 1.1F, 0}};
  Object& list = Make<Dragged>("list", stage.Owner(), {}, {500, 500});
  Object& price = Make<Button, Touched>("price", list, {}, {300, 100});
  Object& note = Make<Touched>("note", stage.Owner());
  const auto isHeard = [] { return std::ranges::count(Journal(), "price click") > 0; };
  for (const auto& each : cases) {
    SCOPED_TRACE(Print(each.Stakes) + " " + Print(each.Pause));
    price.Get<Button>()->Stakes = each.Stakes;
    note.SetActive(true);
    play.Run(2);
    play.Tap({0, 0});
    note.SetActive(false);
    int unheard = 0;
    for (play.Run(each.Pause); unheard < All; play.Run(each.Pause)) {
      play.Drag({0, 0}, {unheard == 1 ? 20.0F : 0.0F, 0}, 1);
      if (isHeard()) break;
      ++unheard;
    }
    EXPECT_EQ(unheard, each.Unheard);
    play.Tap({100, 0});
    EXPECT_TRUE(isHeard()) << "he has aimed at that";
  }
}

// He hammers at the edge of what is gone, and not each tap meets the price that has come up there.
TEST_F(PointerTest, ATapBesideAPriceDoesNotMeanThatItWasSeen) {
  Object& price = Make<Button, Touched>("price", stage.Owner(), {}, {300, 100});
  price.Get<Button>()->Stakes = Stakes::Costly;
  Object& note = Make<Touched>("note", stage.Owner(), {}, {300, 200});
  play.Tap({0, 45});
  note.SetActive(false);
  Journal();
  for (const float y : {55.0F, 45.0F, 55.0F, 45.0F}) {
    play.Run(0.5F);
    play.Tap({0, y});
  }
  EXPECT_THAT(Journal(), testing::Not(Contains("price click")));
  play.Run(1.1F);
  play.Tap({0, 45});
  EXPECT_THAT(Journal(), Contains("price click"));
}

// The land of a map hears of the finger as the map does, and a window opens there.
TEST_F(PointerTest, ATapOnWhatIsNoButtonIsRememberedToo) {
  Make<Dragged>("map", stage.Owner(), {}, {500, 500});
  play.Tap({0, 60});
  Object& window = Make("window", stage.Owner(), {}, {400, 400});
  Make<Button, Touched>("price", window, {}, {300, 100}).Get<Button>()->Stakes = Stakes::Costly;
  play.Run(0.4F);
  play.Tap({0, 45});
  EXPECT_THAT(Journal(), testing::Not(Contains("price click")));
  play.Run(1.1F);
  play.Tap({0, 45});
  EXPECT_THAT(Journal(), Contains("price click"));
}

TEST_F(PointerTest, ADragIsNoTap) {
  Object& list = Make<Dragged>("list", stage.Owner(), {}, {500, 500});
  Make<Touched>("first", list);
  Make<Touched>("second", list, {0, 100});
  play.Drag({0, 0}, {0, -100}, 3);
  list.Get<Layout>()->SetAnchoredPosition({0, -100});
  Journal();
  play.Run(0.2F);
  play.Tap({0, 0});
  EXPECT_THAT(Journal(), Contains("second click")) << "another one has come where the drag began";
}

TEST_F(PointerTest, ASharpScreenTakesNoTapForADrag) {
  const struct {
    Vector2 Screen;
    float Slip;  // pixels
    bool IsTap;
  } cases[] = {{{540, 960}, 10, true}, {{540, 960}, 11, false},  {{1080, 1920}, 20, true}, {{1080, 1920}, 21, false},
               {{270, 480}, 10, true}, {{2560, 1440}, 14, true}, {{2560, 1440}, 16, false}};
  Make<Touched>("card", Make<Dragged>("list", stage.Owner(), {}, {200, 200}));
  for (const auto& each : cases) {
    SCOPED_TRACE(Print(each.Screen.X) + ": " + Print(each.Slip));
    Screen::SetSize(static_cast<int>(each.Screen.X), static_cast<int>(each.Screen.Y));
    play.Run(1);
    Input::Press(each.Screen * 0.5F);
    play.Step();
    Input::Move(each.Screen * 0.5F + Vector2{each.Slip, 0});
    play.Step();
    play.Release();
    EXPECT_EQ(std::ranges::count(Journal(), "card click"), each.IsTap);
  }
}

TEST_F(PointerTest, AFingerThatComesDownWhenAnotherLiftsTakesNothingFromIt) {
  Make<Touched>("left", stage.Owner(), {-100, 0});
  Make<Touched, Dragged>("right", stage.Owner(), {100, 0});
  Input::Press({170, 480}, 1);
  play.Step();
  Input::Release(1);
  Input::Press({370, 480}, 2);
  play.Step();
  EXPECT_EQ(std::ranges::count(Journal(), "left click"), 1);
  play.Step();
  Input::Move({410, 480}, 2);
  play.Step();
  Input::Release(2);
  Input::Press({170, 480}, 1);
  play.Run(0.1F);
  EXPECT_EQ(std::ranges::count(Journal(), "right end"), 1);
}

TEST_F(PointerTest, AReleaseElsewhereIsNoClick) {
  Make<Touched>("card", stage.Owner());
  play.Press({0, 0});
  Journal();
  play.Move({200, 0});
  EXPECT_THAT(Journal(), ElementsAre("card exit"));
  play.Release();
  EXPECT_THAT(Journal(), ElementsAre("card up"));
}

TEST_F(PointerTest, MovementBecomesADragAndTakesTheClick) {
  Object& list = Make<Dragged>("list", stage.Owner(), {}, {500, 500});
  Make<Touched>("card", list);
  play.Press({0, 0});
  Journal();
  play.Move({10, 0});
  EXPECT_THAT(Journal(), IsEmpty());
  play.Move({30, 0});
  EXPECT_THAT(Journal(), ElementsAre("list begin 270", "card up", "list drag 300 by 30"));
  play.Step();
  play.Move({5, 0});
  EXPECT_THAT(Journal(), ElementsAre("list drag 275 by -25"));
  play.Release();
  EXPECT_THAT(Journal(), ElementsAre("list end", "card exit"));
}

TEST_F(PointerTest, WhoIsPressedAndDraggedHearsUpClickAndEndInThisOrder) {
  Make<Touched, Dragged>("card", stage.Owner());
  play.Drag({0, 0}, {20, 0}, 1);
  EXPECT_THAT(Journal(), ElementsAre("card enter", "card down", "card begin 270", "card drag 290 by 20", "card up",
                                     "card click", "card end", "card exit"));
}

TEST_F(PointerTest, AFingerIsLiftedWhenTheWindowLosesTheFocus) {
  Make<Touched, Dragged>("card", stage.Owner());
  play.Press({0, 0});
  play.Move({20, 0});
  Journal();
  Frames::SetFocused(false);
  EXPECT_THAT(Journal(), ElementsAre("card up", "card end", "card exit"));
  play.Step();
  EXPECT_TRUE(Input::IsPointerReleased());
  EXPECT_THAT(Journal(), IsEmpty());

  Frames::SetFocused(true);
  Input::Press({270, 480});  // in the moment in which it goes
  Frames::SetFocused(false);
  play.Step();
  EXPECT_THAT(Input::Fingers(), IsEmpty());
}

TEST_F(PointerTest, APressOutsideDeselects) {
  Object& panel = Make<Touched>("panel", stage.Owner());
  Make<Button>("button inside", panel);
  Pointer::Select(&panel);
  play.Tap({0, 0});
  EXPECT_EQ(Pointer::Selected(), &panel);
  Journal();
  play.Press({200, 0});
  EXPECT_EQ(Pointer::Selected(), nullptr);
  EXPECT_THAT(Journal(), ElementsAre("panel deselect"));
}

TEST_F(PointerTest, EventsOutliveWhoTheyDestroy) {
  struct Bomb : Component, PointerDownHandler, ClickHandler {
    void OnPointerDown(PointerEvent&) override { Owner().Destroy(); }
    void OnClick(PointerEvent&) override { Note(*this, "click"); }
  };
  Make<Bomb>("bomb", Make<Dragged>("list", stage.Owner(), {}, {500, 500}));
  play.Drag({0, 0}, {50, 0}, 2);
  EXPECT_THAT(Journal(), ElementsAre("list begin 270", "list drag 295 by 25", "list drag 320 by 25", "list end"));
}

TEST_F(PointerTest, AFilterLetsPointsThrough) {
  struct Hole : Component, PointerFilter {
    bool Catches(Vector2 screenPoint) override { return screenPoint.X > 270; }
  };
  Make<Hole>("tint", stage.Owner());
  EXPECT_EQ(Pointer::AllAt({300, 480}).size(), 1u);
  EXPECT_THAT(Pointer::AllAt({250, 480}), IsEmpty());
}

TEST_F(PointerTest, AFastTapIsSeenInTwoFrames) {
  Make<Touched>("card", stage.Owner());
  Input::Press({270, 480});
  Input::Release();
  play.Step();
  EXPECT_TRUE(Input::IsPointerPressed());
  play.Step();
  EXPECT_TRUE(Input::IsPointerReleased());
  EXPECT_EQ(Journal().back(), "card exit");
}

TEST_F(PointerTest, OfAPileOfTapsTheLastAreAnsweredAndWhatIsHeldStaysHeld) {
  Make<Touched, Dragged>("card", stage.Owner());
  const auto tap = [] {
    Input::Press({270, 480});
    Input::Release();
  };
  const auto count = [](const std::vector<std::string>& journal, const char* what) {
    return std::ranges::count_if(journal, [&](const std::string& each) { return each.starts_with(what); });
  };
  for (int taps = 0; taps < 12; ++taps) {  // as many a second, at 60 pictures
    tap();
    play.Run(1 / 12.0F);
  }
  EXPECT_EQ(count(Journal(), "card click"), 12);

  for (int taps = 0; taps < 12; ++taps) tap();
  Input::Press({270, 480});
  Input::Move({300, 480});
  for (int frame = 0; frame < 6; ++frame) play.Step(0.1F);
  const std::vector<std::string> journal = Journal();
  EXPECT_EQ(count(journal, "card click"), 2);
  EXPECT_EQ(count(journal, "card begin"), 1);
  EXPECT_EQ(count(journal, "card end"), 0);
  Input::Release();
  play.Step();
  EXPECT_EQ(count(Journal(), "card end"), 1);
}

TEST_F(PointerTest, TheWindowsEventsMoveTheHand) {
  SDL_Event event{};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 100;
  event.button.y = 10;  // from the top
  Application::Events().Fire(event);
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = SDLK_ESCAPE;
  Application::Events().Fire(event);
  play.Step();
  EXPECT_EQ(Input::PointerPosition(), (Vector2{100, 950}));
  EXPECT_TRUE(Input::IsPointerPressed() && Input::IsBackPressed());
  play.Step();
  EXPECT_FALSE(Input::IsPointerPressed() || Input::IsBackPressed());
}

TEST_F(PointerTest, TheBarsBesideTheGameAreNotTouched) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  ASSERT_TRUE(Screen::OpenWindow("Test"));
  SDL_SetWindowSize(SDL_GetWindowFromID(1), 1600, 640);
  play.Step();
  for (const auto& [x, isOnGame] : {std::pair(600, false), {640, true}, {1000, false}}) {
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = 100;
    Application::Events().Fire(event);
    play.Step();
    EXPECT_EQ(Input::IsPointerPressed(), isOnGame) << x;
  }
}

TEST_F(PointerTest, OneFingerCountsUnlessSeveralMay) {
  Input::SetMultiTouch(false);
  Input::Press({10, 10}, 1);
  Input::Press({90, 10}, 2);
  play.Step();
  EXPECT_EQ(Input::Fingers().size(), 1u);
  Input::SetMultiTouch(true);
  Input::Press({90, 10}, 2);
  Input::Move({80, 10}, 2);
  play.Step();
  play.Step();
  EXPECT_EQ(Input::Fingers().size(), 2u);
  EXPECT_EQ(Input::PointerPosition(), (Vector2{10, 10}));
}

TEST_F(PointerTest, TheWheelPinches) {
  auto distance = [] { return (Input::Fingers()[0].Position - Input::Fingers()[1].Position).Length(); };
  Input::TurnWheel(1);
  play.Step();
  ASSERT_EQ(Input::Fingers().size(), 2u);
  float before = distance();
  play.Run(4 / 60.0f);
  EXPECT_NEAR(distance() / before, 1.1f, 0.001f);
  play.Step();
  EXPECT_THAT(Input::Fingers(), IsEmpty());

  Input::TurnWheel(6);
  for (int frame = 0; frame < 5; ++frame) play.Step(0.1F);
  EXPECT_FALSE(Input::IsWheelTurning()) << "as soon as with more pictures";
}

TEST_F(PointerTest, OfTheCollidersAtAPointTheOneIsFoundThatIsDrawnOverTheOthers) {
  auto make = [](std::string name, Vector2 at, int order) {
    Object* object = Object::Make(std::move(name));
    object->SetPosition(at);
    object->Add<SpriteRenderer>()->SortingOrder = order;
    object->Add<Collider>()->Points = {{-50, -50}, {50, -50}, {0, 0}, {50, 50}, {-50, 50}};  // a notch on the right
    return object->Get<Collider>();
  };
  Collider* sign = make("sign", {20, 0}, 1);
  make("house", {}, 0);
  Collider* later = make("later house", {}, 0);
  EXPECT_EQ(Collider::At({-10, 0}), sign);
  EXPECT_EQ(Collider::At({-40, 0}), later);
  EXPECT_EQ(Collider::At({40, 0}), nullptr);
  sign->Owner().SetActive(false);
  EXPECT_EQ(Collider::At({-10, 0}), later);
}

}  // namespace
}  // namespace engine
