#include "game/farm_views/FarmScope.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/starters/FarmStarter.h"
#include "game/ui/Attention.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/shop/SaleWindow.h"
#include "tests/game/GameDriver.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace Verdalis {
namespace {

struct WindowManagerTest : testing::Test, engine::Living {
  GameDriver play{"Farm_Earth"};
  WindowManager& windows = VerdalisContext::Instance().WindowManager;
  std::vector<std::string> happened;

  WindowManagerTest() { play.Run(3); }  // the farm comes nearer
  bool Open(std::string whenHidden = "hidden") {
    return windows.ShowWindow<QuitWindow>(
        [=, this](QuitWindow& window) { window.SetHidingCallback([=, this] { happened.push_back(whenHidden); }); });
  }
  void Then(std::string what) {
    windows.EnqueueCallback([=, this] { happened.push_back(what); });
  }
};

TEST_F(WindowManagerTest, AWindowComesAnswersAndGoesForGood) {
  EXPECT_TRUE(Open());
  EXPECT_FALSE(Open()) << "it is there already";
  play.Run(1);
  EXPECT_TRUE(windows.Current<QuitWindow>()->Controller().IsVisible());
  EXPECT_EQ(play.Find<engine::Label>("NoButton/Title").Text(), "Stay");

  play.Tap("NoButton");
  EXPECT_FALSE(windows.HasWindows()) << "another one may open while it closes";
  EXPECT_TRUE(windows.HasAnyActiveWindows());
  EXPECT_THAT(happened, IsEmpty());
  play.Run(1);
  EXPECT_FALSE(windows.HasAnyActiveWindows());
  EXPECT_THAT(happened, ElementsAre("hidden"));
  EXPECT_EQ(engine::Scenes::Find<QuitWindow>(), nullptr);
}

TEST_F(WindowManagerTest, WhatWaitsHasItsTurnWhenThePlayerIsFree) {
  Open("first");
  windows.ShowOrEnqueueSingleWindow<MessageWindow>([this](MessageWindow&) { happened.push_back("offer"); });
  EXPECT_FALSE(windows.ShowOrEnqueueSingleWindow<QuitWindow>()) << "one offer is enough";
  Then("a");
  Then("b");
  play.Run(1);
  EXPECT_THAT(happened, IsEmpty());
  play.PressBack();
  {
    Attention film;
    film.Take();
    play.Press({0, 0});
    play.Run(1);
    EXPECT_THAT(happened, ElementsAre("first"));
  }
  play.Step();
  EXPECT_THAT(happened, ElementsAre("first")) << "he holds something";
  play.Release();
  play.Run(0.1F);
  EXPECT_THAT(happened, ElementsAre("first", "a", "b", "offer"));
}

TEST_F(WindowManagerTest, AnotherOneOfItsClassWaitsUntilItHasGone) {
  Open();
  play.Run(1);
  windows.CurrentWindow()->Hide();
  EXPECT_TRUE(windows.EnqueueWindow<QuitWindow>());
  play.Run(1);
  EXPECT_THAT(happened, ElementsAre("hidden"));
  ASSERT_TRUE(windows.Current<QuitWindow>());

  windows.ShowWindow<MessageWindow>();
  EXPECT_TRUE(windows.EnqueueWindow<QuitWindow>());
  for (int i = 0; i < 2; ++i) {
    play.PressBack();
    play.Run(1);
  }
  EXPECT_TRUE(windows.Current<QuitWindow>());
}

TEST_F(WindowManagerTest, WhatGaveWayToTheShopComesBackInItsTurn) {
  SharedWindowHelper& farm = FarmStarter::Of(play.Find("Farm")).Scope().WindowsHelper;
  farm.ShowSaleWindow({});
  play.Run(1);
  farm.TryShowNonSingleShopWindow();
  play.Run(1);
  EXPECT_FALSE(engine::Scenes::Find<SaleWindow>());
  windows.EnqueueWindow<QuitWindow>();
  for (const char* next : {"QuitWindow", "SaleWindow"}) {
    windows.CurrentWindow()->Hide();
    play.Run(1);
    ASSERT_TRUE(windows.CurrentWindow());
    EXPECT_EQ(engine::TypeName(typeid(windows.CurrentWindow()->Window())), next);
  }
}

TEST_F(WindowManagerTest, TheShadeLiesRightBelowTheWindowOnTop) {
  const auto order = [&] {
    std::vector<std::string> names;
    for (const engine::Object* each : play.Find("[UICanvas]").Children()) names.push_back(each->Name());
    return names;
  };
  Open();
  play.Run(1);
  windows.ShowWindow<MessageWindow>();
  play.Run(1);
  EXPECT_THAT(order(), ElementsAre("Window", "WindowBackground", "Window"));
  play.PressBack();
  play.Run(1);
  EXPECT_THAT(order(), ElementsAre("WindowBackground", "Window"));
}

TEST_F(WindowManagerTest, AChangeOfSceneEndsItWhileItsSceneIsThere) {
  Open();
  Then("never");
  play.Run(0.1F);
  windows.EndWindows();
  EXPECT_THAT(happened, ElementsAre("hidden"));
  EXPECT_FALSE(Open()) << "until the next scene starts";
  play.Load("Farm_Earth");
  EXPECT_FALSE(windows.HasWindows());
  EXPECT_TRUE(Open());
}

}  // namespace
}  // namespace Verdalis
