#pragma once

#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {

// A world of 200 × 200 units around zero on a screen of as many pixels.
struct DrawingTest : testing::Test {
  TemporaryFolder Folder;

  DrawingTest() {
    Start({.IsHeadless = true});
    Screen::SetSize(200, 200);
    Eye = Object::Make("Camera")->Add<Camera>();
    Eye->HalfHeight = 100;
  }
  ~DrawingTest() override { Stop(); }

  template <class T>
  T& Add(Vector2 position, Object* parent = nullptr) {
    Object* object = Object::Make("Drawn", parent);
    object->SetLocalPosition(position);
    return *object->Add<T>();
  }

  SpriteRenderer& AddSprite(Vector2 position, std::string_view color, Vector2 size = {40, 40}) {
    SpriteRenderer& renderer = Add<SpriteRenderer>(position);
    renderer.Sprite = Plain(size);
    Parse(color, renderer.Color);
    return renderer;
  }

  // Red and green above blue and white, each four pixels of an eight by eight picture wide.
  static std::shared_ptr<Sprite> Quarters(Vector2 size) {
    constexpr std::array<uint8_t, 4> colors[] = {
        {255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}, {255, 255, 255, 255}};
    Picture picture{8, 8, {}};
    for (int i = 0; i < 64; ++i) {
      const auto& color = colors[(i % 8 >= 4) + 2 * (i >= 32)];
      picture.Pixels.insert(picture.Pixels.end(), color.begin(), color.end());
    }
    return std::make_shared<Sprite>(Texture::FromPicture(picture), size);
  }
  static std::shared_ptr<Sprite> Plain(Vector2 size) {
    return std::make_shared<Sprite>(Texture::FromPicture({2, 2, std::vector<uint8_t>(16, 255)}), size);
  }

  // The colour at a point of the world in a new picture.
  std::string At(float x, float y) const { return Print(Screen::Take().At(Eye->ToScreen({x, y}))).substr(0, 7); }

  Camera* Eye = nullptr;
};

}  // namespace engine
