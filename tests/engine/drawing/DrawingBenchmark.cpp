#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/frames/Frames.h"

namespace engine {
namespace {

// A farm's worth of small pictures all over the screen, from some ten textures.
void Fill(int count) {
  Object::Make("Camera")->Add<Camera>();
  std::vector<std::shared_ptr<Sprite>> sprites;
  for (int i = 0; i < 10; ++i)
    sprites.push_back(std::make_shared<Sprite>(
        Texture::FromPicture({64, 64, std::vector<uint8_t>(64 * 64 * 4, static_cast<uint8_t>(100 + 15 * i))}),
        Vector2{128, 128}));
  for (int i = 0; i < count; ++i) {
    Object* object = Object::Make("Sprite");
    object->SetLocalPosition({static_cast<float>(i * 97 % 1400 - 700), static_cast<float>(i * 61 % 2600 - 1300)});
    object->SetLocalRotation({0, 0, static_cast<float>(i % 4 * 10)});
    SpriteRenderer* renderer = object->Add<SpriteRenderer>();
    renderer->Sprite = sprites[static_cast<size_t>(i / 20 % 10)];
    renderer->SortingOrder = i % 7;
  }
}

void DrawSprites(benchmark::State& state) {
  bool hasWindow = state.range(1) == 0;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  Start({.IsHeadless = true});
  if (hasWindow) Screen::OpenWindow("Benchmark");
  Fill(static_cast<int>(state.range(0)));
  for (auto _ : state)
    if (hasWindow)
      Frames::Step(1 / 60.0f);
    else
      benchmark::DoNotOptimize(Screen::Take());
  Stop();
}
BENCHMARK(DrawSprites)->ArgNames({"sprites", "read"})->ArgsProduct({{0, 500}, {0, 1}})->Unit(benchmark::kMillisecond);

// A counter that shows another number in every frame.
void ChangeText(benchmark::State& state) {
  Start({.IsHeadless = true});
  Object::Make("Camera")->Add<Camera>();
  TextRenderer* text = Object::Make("Text")->Add<TextRenderer>();
  int number = 0;
  for (auto _ : state) {
    text->Block.Text = Print(++number) + ".5M";
    benchmark::DoNotOptimize(text->Block.PreferredSize());
  }
  Stop();
}
BENCHMARK(ChangeText)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
