#include <SDL.h>
#include <imgui.h>

#include "engine/drawing/Gui.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Tint.h"
#include "engine/frames/Frames.h"
#include "tests/engine/drawing/DrawingFixture.h"

namespace engine {
namespace {

using ScreenTest = DrawingTest;

TEST_F(ScreenTest, TheFirstCameraShowsItsPartOfTheWorld) {
  Screen::SetSize(540, 960);
  Eye->HalfHeight = 1360;
  Eye->Owner().SetLocalPosition({100, -50});
  EXPECT_EQ(Eye->WorldRect(), Rect(100 - 765, -50 - 1360, 1530, 2720));
  EXPECT_EQ(Eye->ToWorld({270, 480}), Vector2(100, -50));
  EXPECT_EQ(Eye->ToScreen({100 - 765, -50 + 1360}), Vector2(0, 960));

  Camera& other = Add<Camera>({});
  other.Background = {0, 0, 1, 1};
  EXPECT_EQ(Camera::Main(), Eye);
  Eye->Owner().SetActive(false);
  EXPECT_EQ(Camera::Main(), &other);
  EXPECT_EQ(At(0, 0), "#0000ff");
  other.Owner().Destroy();
  EXPECT_EQ(Camera::Main(), nullptr);
  EXPECT_EQ(At(0, 0), "#000000");
}

// The offscreen driver takes a window like any other.
TEST_F(ScreenTest, AWindowKeepsTheGameUprightBetweenBars) {
  Screen::Take();  // chooses that driver
  ASSERT_TRUE(Screen::OpenWindow("Test"));
  SDL_SetWindowSize(SDL_GetWindowFromID(1), 800, 320);
  AddSprite({}, "#00ff00", {1000, 1000});
  Frames::Step(1 / 60.0f);
  EXPECT_EQ(Screen::Size(), Vector2(180, 320));
  EXPECT_EQ(Screen::FromWindow({310, 320}), Vector2(0, 0));
  EXPECT_EQ(Screen::FromWindow({490, 0}), Vector2(180, 320));
  EXPECT_EQ(At(0, 0), "#00ff00");
}

TEST_F(ScreenTest, WithoutAGraphicsDeviceOnlyThePicturesAreMissing) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  SpriteRenderer& sprite = AddSprite({}, "#00ff00");
  EXPECT_TRUE(Screen::Take().IsEmpty());
  Frames::Step(1 / 60.0f);
  EXPECT_TRUE(Screen::Take().IsEmpty());
  EXPECT_EQ(Eye->ToWorld({100, 100}), Vector2(0, 0));
  EXPECT_EQ(sprite.Sprite->Size(), Vector2(40, 40));
  unsetenv("SDL_VIDEODRIVER");
  EXPECT_EQ(TakeLines().size(), 1u);
}

TEST_F(ScreenTest, ATintLeavesItsHolesOpen) {
  struct Shade : WorldDrawable {
    void DrawInside(Painter& painter) override {
      constexpr Hole holes[] = {{{-80, -20, 40, 40}, true}, {{20, -40, 60, 80}, false}, {{30, 0, 60, 60}, true}};
      DrawTint(painter, Owner().ToWorld(), {-100, -100, 200, 200}, {0, 0, 0, 0.6f}, holes);
    }
  };
  Eye->Background = {1, 1, 1, 1};
  Shade& shade = Add<Shade>({});
  EXPECT_EQ(At(0, 0), "#666666");
  EXPECT_EQ(At(-60, 0), "#ffffff");
  EXPECT_EQ(At(-78, 18), "#666666") << "a corner outside the circle";
  EXPECT_EQ(At(25, -35), "#ffffff");
  EXPECT_EQ(At(85, 30), "#ffffff") << "only in the third one";
  shade.SetEnabled(false);
  EXPECT_EQ(At(0, 0), "#ffffff");
}

TEST_F(ScreenTest, DevelopersMenusAreDrawnAndPressed) {
  struct Menu : Component {
    void WhenGui() override {
      ImGui::SetNextWindowPos({0, 0});
      ImGui::SetNextWindowSize({100, 100});
      ImGui::Begin("Menu");
      if (ImGui::Button("Cheat", {80, 40})) ++Presses;
      ImGui::End();
    }
    int Presses = 0;
  };
  Menu& menu = Add<Menu>({});
  auto send = [](uint32_t type) {
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = event.button.y = 45;
    Gui::Take(event);
    Frames::Step(1 / 60.0f);
    Frames::Step(1 / 60.0f);
  };
  send(0);
  EXPECT_FALSE(Gui::WantsPointer());
  send(SDL_MOUSEBUTTONDOWN);
  send(SDL_MOUSEBUTTONUP);
  EXPECT_TRUE(Gui::WantsPointer());
  EXPECT_EQ(menu.Presses, 1);
  EXPECT_NE(At(-50, 60), "#000000");
  EXPECT_EQ(At(50, 60), "#000000");
}

}  // namespace
}  // namespace engine
