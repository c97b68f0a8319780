#include <SDL.h>
#include <imgui.h>

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Gui.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/Tint.h"
#include "engine/frames/Application.h"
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

TEST_F(ScreenTest, AWindowKeepsTheGameUprightBetweenBars) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  ASSERT_TRUE(Screen::OpenWindow("Test"));
  SDL_SetWindowSize(SDL_GetWindowFromID(1), 1440, 640);
  AddSprite({}, "#00ff00", {1000, 1000});
  Frames::Step(1 / 60.0f);
  EXPECT_EQ(Screen::Size(), Vector2(360, 640));
  EXPECT_EQ(Screen::FromWindow({540, 640}), Vector2(0, 0));
  EXPECT_EQ(Screen::FromWindow({900, 0}), Vector2(360, 640));
  EXPECT_EQ(At(0, 0), "#00ff00");
}

TEST_F(ScreenTest, AGraphicsCardAndTheProcessorDrawTheSame) {
  struct Light : WorldDrawable {
    void DrawInside(Painter& painter) override {
      const Vertex corners[] = {
          {{-90, 90}, {}, {1, 0, 0, 1}}, {{-20, 90}, {}, {0, 1, 0, 0.2F}}, {{-90, 0}, {}, {0, 0, 1, 1}}};
      constexpr int triangle[] = {0, 1, 2};
      painter.Draw(nullptr, corners, triangle, Blend::Add);
    }
  };
  struct Veil : Component, FadeScope {
    float Alpha() const override { return 0.6F; }
  };
  Eye->Background = {0.4F, 0.5F, 0.6F, 1};
  Add<Light>({});
  Veil& veil = Add<Veil>({});
  Add<Light>({100, -60}, &veil.Owner());
  for (int i = 0; i < 6; ++i) {
    SpriteRenderer& sprite = AddSprite({static_cast<float>(i * 31 - 80), static_cast<float>(i * 23 - 60)}, "#ffa0c0e0");
    sprite.Sprite = Quarters({50, 70.5F});
    sprite.Owner().SetLocalRotation({0, 0, static_cast<float>(i / 2 * 20)});
    if (i % 3 == 0) sprite.Owner().SetParent(&veil.Owner());
  }
  Add<TextRenderer>({-40, -60}).Block.Text = "Verdalis";
  Screen::Take();  // a text needs another one to be sharp
  const Picture own = Screen::Take();

  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 200, 200, SDL_WINDOW_HIDDEN);
  auto card = GraphicsDevice::OpenCard(window);
  ASSERT_TRUE(card) << SDL_GetError();
  const DisplayList list = DrawWorld();
  card->Draw(list, {{0, 0, 200, 90}, {0, 90, 200, 110}});
  const Picture cards = card->Read();
  card.reset();
  SDL_DestroyWindow(window);

  ASSERT_EQ(own.Pixels.size(), cards.Pixels.size());
  int others = 0;  // at the edges, where one of them may still find a pixel inside
  for (size_t i = 0; i < own.Pixels.size(); ++i) others += std::abs(own.Pixels[i] - cards.Pixels[i]) > 4;
  EXPECT_LT(others, 200);
}

TEST_F(ScreenTest, APictureThatIsDrawnInPartsIsTheSameAsAWholeOne) {
  struct Veil : Component, FadeScope {
    float Alpha() const override { return Share; }
    float Share = 0.5F;
  };
  Veil& veil = Add<Veil>({});
  std::vector<SpriteRenderer*> sprites;
  for (int i = 0; i < 30; ++i) {
    const auto place = static_cast<float>(i);
    sprites.push_back(&AddSprite({place * 37 - 90 * std::floor(place / 3), place * 5 - 70}, "#ff804080"));
    sprites.back()->Sprite = Quarters({30, 50});
    sprites.back()->Owner().SetLocalRotation({0, 0, place * 7});
    if (i % 4 == 0) sprites.back()->Owner().SetParent(&veil.Owner());
  }
  TextRenderer& text = Add<TextRenderer>({-40, 60});
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"nothing", [] {}},
      {"moved",
       [&] {
         sprites[5]->Owner().SetLocalPosition({11.5F, 3});
       }},
      {"turned inside the veil",
       [&] {
         sprites[8]->Owner().SetLocalRotation({0, 0, 50});
       }},
      {"another colour",
       [&] {
         sprites[9]->Color = {0, 1, 0, 0.7F};
       }},
      {"in front", [&] { sprites[2]->SortingOrder = 1; }},
      {"behind", [&] { sprites[20]->SortingOrder = -1; }},
      {"out of the veil", [&] { sprites[12]->Owner().SetParent(nullptr); }},
      {"the veil fades", [&] { veil.Share = 0.2F; }},
      {"the veil is gone", [&] { veil.Share = 1; }},
      {"switched off", [&] { sprites[3]->SetEnabled(false); }},
      {"another text", [&] { text.Block.Text = "12"; }},
      {"a new one",
       [&] {
         AddSprite({20, 20}, "#0000ff80");
       }},
      {"another sky",
       [&] {
         Eye->Background = {0, 0, 1, 1};
       }},
      {"from nearer", [&] { Eye->HalfHeight = 80; }}};
  Screen::Take();
  for (const auto& [name, change] : changes) {
    change();
    Screen::Take();  // a text needs another one to be sharp
    const Picture inParts = Screen::Take();
    SDL_Event lost{};
    lost.type = SDL_RENDER_TARGETS_RESET;
    Application::Events().Fire(lost);
    EXPECT_TRUE(inParts.Pixels == Screen::Take().Pixels) << name;
  }
}

TEST_F(ScreenTest, OnlyWhatHasChangedIsDrawnAgain) {
  auto drawn = [last = DisplayList()]() mutable {
    DisplayList next = DrawWorld();
    int pixels = 0;
    for (const SDL_Rect& each : next.ChangesSince(last)) pixels += each.w * each.h;
    last = std::move(next);
    return pixels;
  };
  SpriteRenderer& moving = AddSprite({-20, 0}, "#00ff00", {20, 20});
  AddSprite({-20, 50}, "#00ff00", {20, 20});
  EXPECT_EQ(drawn(), 200 * 200);
  EXPECT_EQ(drawn(), 0);
  moving.Owner().SetLocalPosition({-10, 0});
  EXPECT_THAT(drawn(), testing::AllOf(testing::Ge(30 * 20), testing::Le(100 * 100)));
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
