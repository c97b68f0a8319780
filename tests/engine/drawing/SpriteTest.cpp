#include <fstream>

#include "engine/drawing/Sprite.h"
#include "tests/engine/drawing/DrawingFixture.h"

namespace engine {
namespace {

using SpriteTest = DrawingTest;

TEST_F(SpriteTest, StandsOnItsPivotTurnsAndMirrors) {
  SpriteRenderer& renderer = Add<SpriteRenderer>({20, 0});
  renderer.Sprite = Quarters({80, 40});
  EXPECT_EQ(At(0, 10), "#ff0000");
  EXPECT_EQ(At(40, -10), "#ffffff");
  renderer.FlipX = true;
  EXPECT_EQ(At(0, 10), "#00ff00");
  renderer.Owner().SetLocalRotation({0, 180, 0});
  EXPECT_EQ(At(0, 10), "#ff0000");
  renderer.FlipX = false;
  renderer.Owner().SetLocalRotation({0, 0, 90});
  EXPECT_EQ(At(10, -20), "#ff0000");
  renderer.Owner().SetLocalRotation({});
  renderer.Sprite->Pivot = {0, 0};
  EXPECT_EQ(At(25, 30), "#ff0000");
  EXPECT_EQ(At(15, 30), "#000000");
}

TEST_F(SpriteTest, SlicedKeepsItsBordersAndTiledItsSize) {
  SpriteRenderer& renderer = Add<SpriteRenderer>({});
  renderer.Sprite = Quarters({40, 40});
  renderer.Sprite->Border = {10, 10, 10, 10};
  renderer.Size = {160, 40};
  renderer.Mode = SpriteMode::Sliced;
  EXPECT_EQ(At(-75, 15), "#ff0000");
  EXPECT_EQ(At(-30, 15), "#ff0000") << "the middle is stretched";
  EXPECT_EQ(At(30, 15), "#00ff00");

  renderer.Mode = SpriteMode::Tiled;
  EXPECT_EQ(At(-70, 10), "#ff0000");
  EXPECT_EQ(At(-50, 10), "#00ff00");
  EXPECT_EQ(At(-30, 10), "#ff0000");
  for (float around : {0.0f, 40.0f, -400.0f}) {
    renderer.Scroll = {20 + around, 20 - around};
    EXPECT_EQ(At(-70, 10), "#ffffff") << around;
    EXPECT_EQ(At(68, -10), "#ff0000") << around;
  }
  EXPECT_EQ(At(81, -10), "#000000") << "the last tile is cut";
}

// Two pictures side by side must not let the ground shine through.
TEST_F(SpriteTest, NeighboursTouchWithoutASeamAtAnyZoom) {
  Eye->Background = {1, 0, 0, 1};
  for (const Vector2 place : {Vector2{-20, -20}, {20, -20}, {-20, 20}, {20, 20}}) AddSprite(place, "#ffffff");
  for (const float halfHeight : {100.0f, 61.3f, 33.7f, 171.9f})
    for (const float shift : {0.0f, 0.5f}) {  // their edges lie between pixels, or in the middle of them
      Eye->HalfHeight = halfHeight;
      Eye->Owner().SetLocalPosition({shift, shift});
      const Picture shot = Screen::Take();
      for (float along = -15; along < 15; along += 0.5f)
        for (const Vector2 point : {Vector2{along, 10}, {10, along}})
          EXPECT_EQ(shot.At(Eye->ToScreen(point)).G, 1) << halfHeight << " at " << Print(point);
    }
}

// Every second pixel of a fine pattern would be lost.
TEST_F(SpriteTest, ShownMuchSmallerItKeepsTheMeanOfItsColours) {
  Picture fine{64, 64, {}};
  for (int i = 0; i < 64 * 64; ++i)
    for (int channel = 0; channel < 4; ++channel) fine.Pixels.push_back(channel == 3 || i % 4 == 0 ? 255 : 0);
  Add<SpriteRenderer>({}).Sprite = std::make_shared<Sprite>(Texture::FromPicture(fine), Vector2{16, 16});
  for (float x = -6; x < 6; ++x) EXPECT_EQ(At(x + 0.5F, 0.5F), "#404040") << x;
}

// What isn't filled was empty: a building, seen in any size, looks as if the whole picture had been drawn.
TEST_F(SpriteTest, WhatIsEmptyIsLeftOutUnseen) {
  Picture diamond{120, 100, std::vector<uint8_t>(120 * 100 * 4)};
  for (int i = 0; i < 120 * 100; ++i)
    if (std::abs(i % 120 - 50) + std::abs(i / 120 - 60) < 45)
      std::fill_n(&diamond.Pixels[static_cast<size_t>(i) * 4], 4, 255);
  ASSERT_TRUE(diamond.SavePng(Folder / "Roof.png"));
  SpriteRenderer& renderer = Add<SpriteRenderer>({});
  const auto cutSprite = Sprite::Load(Folder / "Roof.png"),
             wholeSprite = std::make_shared<Sprite>(Texture::FromPicture(diamond), cutSprite->Size());
  renderer.Sprite = cutSprite;
  Screen::Take();
  const Texture::Outline& outline = cutSprite->Picture()->Filled();
  ASSERT_LT(outline.Inside.Width, 1);
  ASSERT_GT(outline.EmptyCorners[0].X, 0);
  for (const float halfHeight : {40.0F, 100.0F, 370.0F}) {
    Eye->HalfHeight = halfHeight;
    renderer.Sprite = cutSprite;
    const Picture cut = Screen::Take();
    renderer.Sprite = wholeSprite;
    const Picture whole = Screen::Take();
    int most = 0;
    for (size_t i = 0; i < whole.Pixels.size(); ++i) most = std::max(most, std::abs(whole.Pixels[i] - cut.Pixels[i]));
    EXPECT_LT(most, 8) << halfHeight;
  }
}

TEST_F(SpriteTest, OnlyWhatIsInsideItsMaskRemains) {
  SpriteRenderer& renderer = AddSprite({}, "#00ff00");
  SpriteMask& mask = Add<SpriteMask>({10, 0});
  mask.Size = {20, 20};
  renderer.Mask = &mask;
  EXPECT_EQ(At(15, 0), "#00ff00");
  EXPECT_EQ(At(-5, 0), "#000000");
  mask.Owner().SetLocalScale({0, 1, 1});
  EXPECT_EQ(At(10, 0), "#000000");
  mask.Owner().SetLocalScale({1, 1, 1});
  mask.Owner().SetActive(false);
  EXPECT_EQ(At(15, 0), "#000000");
  mask.Owner().Destroy();
  EXPECT_EQ(At(-5, 0), "#00ff00");
}

TEST_F(SpriteTest, APictureThatCannotBeShownIsReportedOnceAndNotReadInEveryFrame) {
  ASSERT_TRUE((Picture{40, 40, std::vector<uint8_t>(40 * 40 * 4, 255)}.SavePng(Folder / "Half.png")));
  std::filesystem::resize_file(Folder / "Half.png", 40);
  ASSERT_TRUE((Picture{70'000, 1, std::vector<uint8_t>(70'000 * 4, 255)}.SavePng(Folder / "Endless.png")));
  for (const char* name : {"Half.png", "Endless.png"}) Add<SpriteRenderer>({}).Sprite = Sprite::Load(Folder / name);
  for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(At(0, 0), "#000000");
  EXPECT_THAT(TakeErrors(), testing::UnorderedElementsAre(testing::HasSubstr("Can't read the picture"),
                                                          testing::HasSubstr("Can't draw 70000 by 1 pixels")));
}

// Several threads read them.
TEST_F(SpriteTest, EachUnreadablePictureIsReportedWithItsOwnReason) {
  for (int i = 0; i < 30; ++i) {
    const std::string file = Folder / Format("{0}.png", i);
    ASSERT_TRUE((Picture{1, 1, std::vector<uint8_t>(4, 255)}.SavePng(file)));
    Add<SpriteRenderer>({}).Sprite = Sprite::Load(file);
    std::filesystem::remove(file);
  }
  Screen::Take();
  const std::vector<std::string> errors = TakeErrors();
  EXPECT_EQ(errors.size(), 30);
  for (const std::string& each : errors) {
    const std::string name = each.substr(each.rfind('/'));
    EXPECT_LT(each.find(name), each.rfind(name)) << each;
  }
}

TEST_F(SpriteTest, FilesTellTheirSizeInUnitsAndOutliveTheDevice) {
  std::string path = Folder / "Carrot.png";
  ASSERT_TRUE((Picture{2, 1, {255, 0, 0, 255, 0, 0, 255, 255}}.SavePng(path)));
  EXPECT_EQ(Sprite::Load(path)->Size(), Vector2(2, 1));
  std::ofstream(Folder / "Carrot.drawing")
      << R"(<svg width="60" height="30" data-pivot="0, 1" data-border="1, 2, 3, 4"/>)";
  SpriteRenderer& renderer = Add<SpriteRenderer>({});
  renderer.Sprite = Sprite::Load(path);
  EXPECT_EQ(renderer.Sprite->Border, (Border{1, 2, 3, 4}));
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(At(5, -5), "#ff0000");
    EXPECT_EQ(At(55, -25), "#0000ff");
    Screen::Close();
    Screen::SetSize(200, 200);
  }
}

}  // namespace
}  // namespace engine
