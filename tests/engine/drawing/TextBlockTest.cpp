#include <fstream>

#include "engine/drawing/TextBlock.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "tests/engine/drawing/DrawingFixture.h"

namespace engine {
namespace {

struct TextBlockTest : DrawingTest {
  // How many lines the text takes at that width.
  static long Lines(std::string text, float width) {
    TextBlock block;
    block.Style.FontSize = 10;
    block.Text = std::move(text);
    TextBlock one;
    one.Style.FontSize = 10;
    return std::lround(block.PreferredSize(width).Y / one.PreferredSize().Y);
  }
  // The part of the world in which pixels of that colour's channel are lit.
  Rect Lit(float Color::*channel) const {
    Picture shot = Screen::Take();
    Vector2 least = {1000, 1000}, most = {-1000, -1000};
    for (int y = 0; y < shot.Height; ++y)
      for (int x = 0; x < shot.Width; ++x) {
        Vector2 point = {static_cast<float>(x), static_cast<float>(y)}, place = Eye->ToWorld(point);
        if (shot.At(point).*channel < 0.5f) continue;
        least = {std::min(least.X, place.X), std::min(least.Y, place.Y)};
        most = {std::max(most.X, place.X), std::max(most.Y, place.Y)};
      }
    return {least.X, least.Y, most.X - least.X, most.Y - least.Y};
  }
};

TEST_F(TextBlockTest, LinesBreakWhereReadersExpectIt) {
  struct Case {
    std::string Text;
    float Width;
    long Lines;
  } cases[] = {{"one two three", 0, 1},   {"one<br>two\nthree", 0, 3}, {"one two three", 45, 2},
               {"one     two", 25, 2},    {"indivisible", 30, 2},      {"日本語日本語", 35, 2},
               {"日本語。日本語", 35, 3},  // the full stop takes its letter along
               {"한국어 한국어", 50, 2},  {"a <b> 1 < 2", 0, 1},       {"<br>", 0, 2}};
  for (const Case& each : cases) EXPECT_EQ(Lines(each.Text, each.Width), each.Lines) << each.Text;

  TextBlock block;
  block.Text = "A text with its own width To AVA";
  Vector2 size = block.PreferredSize();
  EXPECT_EQ(block.PreferredSize(size.X), size) << "and it fits into the room that it asks for";
  TextBlock tagged;
  tagged.Text = "A text with <color=#ff0000>its own</color> width To AVA";
  EXPECT_NEAR(tagged.PreferredSize().X, size.X, 0.01f * size.X);
}

TEST_F(TextBlockTest, NoWordStandsAloneOnTheLastLine) {
  TextBlock three, four;
  three.Text = "robot robot robot";
  four.Text = three.Text + " robot";
  const float width = three.PreferredSize().X + 1;
  EXPECT_NEAR(four.FitInto({0, 0, width, 100}).Lines.Width, width * 2 / 3, width * 0.05F);
  TextBlock longWord;
  longWord.Text = three.Text + " robotrobo";
  EXPECT_LT(longWord.FitInto({0, 0, width, 100}).Lines.Width, width * 0.98F);
  four.Text = "one<br>" + four.Text;
  EXPECT_NEAR(four.FitInto({0, 0, width, 100}).Lines.Height, 3 * three.PreferredSize().Y, 1);
}

TEST_F(TextBlockTest, StandsInItsBoxAsItsStyleSays) {
  TextRenderer& text = Add<TextRenderer>({});
  text.Size = {160, 160};
  text.Block.Text = "HH";
  text.Block.Style.FontSize = 30;
  Rect middle = Lit(&Color::G);
  EXPECT_NEAR(middle.Center().X, 0, 2);
  EXPECT_NEAR(middle.Center().Y, 0, 4);
  EXPECT_NEAR(middle.Height, 0.7f * 30, 4);
  text.Block.Text = "ÜH";
  EXPECT_NEAR(Lit(&Color::G).Y, middle.Y, 1) << "what rises above the line leaves the others where they are";
  text.Block.Text = "HH";
  text.Block.Style.Align = TextAlign::Right;
  text.Block.Style.Place = TextPlace::Top;
  Rect corner = Lit(&Color::G);
  EXPECT_NEAR(corner.Max().X, 80, 5);
  EXPECT_NEAR(corner.Max().Y, 80, 12);
  EXPECT_NEAR(corner.Width, middle.Width, 1);
  text.Color = {1, 0, 0, 1};
  EXPECT_LT(Lit(&Color::G).Width, 0);
  text.Block.Text = "H<color=#00ff00>H</color>";
  EXPECT_GT(Lit(&Color::G).X, Lit(&Color::R).Max().X);
}

// Below the upper part of a nine there would be room for it.
TEST_F(TextBlockTest, APointStandsBesideItsFigures) {
  TextRenderer& text = Add<TextRenderer>({});
  text.Size = {160, 160};
  text.Block.Style.FontSize = 40;
  const auto width = [&](const char* shown) {
    text.Block.Text = shown;
    return Lit(&Color::G).Width;
  };
  const float nine = width("9"), air = width("99") - 2 * nine;
  for (const char* point : {".", ","})
    EXPECT_NEAR(width((std::string("9") + point + "9").c_str()), 2 * nine + width(point) + 2 * air, 2) << point;
}

TEST_F(TextBlockTest, AnOutlineLiesAroundTheLettersAndFadesWithThem) {
  Eye->Background = {0, 0, 1, 1};
  TextRenderer& text = Add<TextRenderer>({});
  text.Size = {160, 160};
  text.Block.Text = "I";
  text.Block.Style.FontSize = 120;
  text.Block.Style.Outline = 8;
  text.Block.Style.OutlineColor = {0, 1, 0, 1};
  text.Color = {1, 0, 0, 1};
  const Rect letter = Lit(&Color::R), outline = Lit(&Color::G);
  EXPECT_NEAR(outline.X, letter.X - 8, 1.5F);
  EXPECT_NEAR(outline.Y, letter.Y - 8 * 1.35F, 1.5F);
  const Vector2 middle = letter.Center();
  EXPECT_EQ(At(middle.X, middle.Y), "#ff0000");
  text.Color.A = 0.6F;
  EXPECT_EQ(At(middle.X, middle.Y), "#990066");
  EXPECT_EQ(At(letter.X - 4, middle.Y), "#009966");
}

TEST_F(TextBlockTest, ALongTextWithAnOutlineIsDrawn) {
  TextRenderer& text = Add<TextRenderer>({});
  text.Size = {160, 160};
  text.Block.Style.FontSize = 40;
  text.Block.Style.Outline = 4;
  for (int line = 0; line < 300; ++line) text.Block.Text += "I<br>";
  EXPECT_GT(Lit(&Color::R).Height, 100);
}

TEST_F(TextBlockTest, AutoSizeFillsTheBoxWithoutLeavingIt) {
  TextRenderer& text = Add<TextRenderer>({});
  text.Block.Text = "Upgrade all fields";
  text.Block.Style.AutoSize = true;
  text.Block.Style.MinSize = 5;
  text.Block.Style.MaxSize = 100;
  for (Vector2 size : {Vector2{180, 180}, Vector2{180, 20}, Vector2{60, 180}}) {
    text.Size = size;
    Rect lit = Lit(&Color::R);
    EXPECT_LE(lit.Width, size.X);
    EXPECT_LE(lit.Height, size.Y);
    EXPECT_TRUE(lit.Width > 0.7f * size.X || lit.Height > 0.5f * size.Y) << Print(size) << ": " << Print(lit);
  }
}

TEST_F(TextBlockTest, FallbacksStandInForMissingLetters) {
  std::ofstream(Folder / "Main.xml") << R"(<Font File="fonts/Comfortaa-Bold.ttf" Fallbacks="Asian"/>)";
  std::ofstream(Folder / "Asian.xml") << R"(<Font File="fonts/DroidSansFallback.ttf"/>)";
  std::ofstream(Folder / "Alone.xml") << R"(<Font File="fonts/Comfortaa-Bold.ttf"/>)";
  Packages::Open(Folder.Path());
  Frames::Step(1 / 60.0f);
  TextBlock block;
  block.Text = "日本語";
  block.Style.Font = Packages::Find<Font>("Alone");
  Vector2 missing = block.PreferredSize();
  block.Style.Font = Packages::Find<Font>("Main");
  EXPECT_NE(block.PreferredSize(), missing);
  EXPECT_NEAR(block.PreferredSize().X, 3 * block.Style.FontSize, 2);
}

}  // namespace
}  // namespace engine
