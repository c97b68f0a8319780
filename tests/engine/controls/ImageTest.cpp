#include <fstream>

#include "engine/controls/Control.h"
#include "engine/controls/Group.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/ScrollArea.h"
#include "engine/objects/Packages.h"
#include "tests/support/Driver.h"

namespace engine {
namespace {

const Color red{1, 0, 0, 1}, black{0, 0, 0, 1};

std::shared_ptr<Sprite> MakeWhite(Vector2 size) {
  Picture picture{2, 2, std::vector<uint8_t>(16, 255)};
  return std::make_shared<Sprite>(Texture::FromPicture(picture), size);
}

MATCHER_P(IsNear, color, "") {
  return std::abs(arg.R - color.R) < 0.02f && std::abs(arg.G - color.G) < 0.02f && std::abs(arg.B - color.B) < 0.02f;
}

struct ImageTest : testing::Test {
  Driver play;
  Canvas& stage = play.MakeStage();

  Image& Make(Vector2 at, Vector2 size, const Component* parent = nullptr) {
    Image& image = *Object::Make("image", parent ? &parent->Owner() : &stage.Owner())->Add<Image>();
    image.Bounds().SetAnchoredPosition(at);
    image.Bounds().SetSize(size);
    image.Sprite = MakeWhite({100, 50});
    image.Color = red;
    return image;
  }
};

TEST_F(ImageTest, ShowsItsShareOfTheSprite) {
  Image& image = Make({}, {200, 200});
  image.Fill = 0.25f;
  Picture left = play.Shot();
  EXPECT_THAT(left.At({270 - 90, 480}), IsNear(red));
  EXPECT_THAT(left.At({270 - 40, 480}), IsNear(black));
  image.FillFrom = FillFrom::Top;
  EXPECT_THAT(play.PixelAt({0, 90}), IsNear(red));
  image.Fill = 1;
  image.KeepsAspect = true;  // 200 by 100
  Picture whole = play.Shot();
  EXPECT_THAT(whole.At({270 - 90, 480}), IsNear(red));
  EXPECT_THAT(whole.At({270, 480 + 60}), IsNear(black));
  image.UseNativeSize();
  EXPECT_EQ(image.Bounds().Size(), (Vector2{100, 50}));
  image.Sprite = nullptr;
  EXPECT_THAT(play.PixelAt({0, 0}), IsNear(black));
}

TEST_F(ImageTest, IsFadedByGroupsAndDyedByItsControl) {
  Image& image = Make({}, {100, 100});
  Button& button = *image.Owner().Add<Button>();
  button.PressedDye = {0.5f, 0.5f, 0.5f, 1};
  play.Press(button);
  EXPECT_THAT(play.PixelAt(button), IsNear(Color{0.5f, 0, 0, 1}));
  play.Release();
  stage.Owner().Add<Group>()->SetAlpha(0.25f);
  EXPECT_THAT(play.PixelAt(button), IsNear(Color{0.25f, 0, 0, 1}));
}

TEST_F(ImageTest, IsCutByItsScrollArea) {
  ScrollArea& area = *Make({}, {100, 100}).Owner().Add<ScrollArea>();
  Image& content = Make({}, {400, 400}, &area);
  content.Color = {0, 1, 0, 1};
  area.Content = &content.Bounds();
  Picture picture = play.Shot();
  EXPECT_THAT(picture.At({270 + 45, 480}), IsNear(content.Color));
  EXPECT_THAT(picture.At({270 + 55, 480}), IsNear(black));
}

TEST_F(ImageTest, ALabelMakesRoomForItsText) {
  std::ofstream(play.Folder() / "Line.xml") << R"(<Label Wraps="false"><SizeFitter/></Label>)";
  std::ofstream(play.Folder() / "Words.xml") << R"(<Label><SizeFitter Width="false"/></Label>)";
  Packages::Open(play.Folder());
  play.Step();
  Label& line = *Packages::Find<Template>("Line")->Copy<Label>(&stage.Owner());
  line.SetText("Hay");
  Vector2 one = line.Bounds().Size();
  EXPECT_GT(one.X, 0);
  line.SetText("Hay<br>Hay and wheat");
  EXPECT_GT(line.Bounds().Size().X, 2 * one.X);
  EXPECT_GT(line.Bounds().Size().Y, 1.8f * one.Y);

  Label& words = *Packages::Find<Template>("Words")->Copy<Label>(&stage.Owner());
  words.Bounds().SetWidth(1.2f * one.X);
  words.SetText("Hay hay hay");
  EXPECT_GT(words.Bounds().Size().Y, 2.5f * one.Y);
  words.Bounds().SetWidth(9 * one.X);
  EXPECT_FLOAT_EQ(words.Bounds().Size().Y, one.Y);
}

}  // namespace
}  // namespace engine
