/*
 * Draws on the processor instead of a graphics card. Draw rasters the changed parts of a
 * DisplayList into a surface in memory, Show copies them to the window, and Read returns the
 * picture as RGBA bytes. The surface is made by Draw and kept between calls, so Draw has to come
 * before the other two.
 */
#include <SDL.h>

#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Parallel.h"
#include "engine/drawing/Raster.h"
#include "engine/drawing/Texture.h"

namespace engine {
namespace {

class Processor final : public GraphicsDevice {
 public:
  explicit Processor(SDL_Window* window) : _window(window) {}
  ~Processor() override { SDL_FreeSurface(_picture); }

  void Draw(const DisplayList& list, const std::vector<SDL_Rect>& parts) override {
    constexpr int Rows = 64, PixelsForAThread = 50'000;
    const SDL_Rect whole = list.Whole();
    if (!_picture || _picture->w != whole.w || _picture->h != whole.h) {
      SDL_FreeSurface(_picture);
      _picture = SDL_CreateRGBSurfaceWithFormat(0, whole.w, whole.h, 32, SDL_PIXELFORMAT_ARGB8888);
      // A surface with alpha blends by default when it is copied; here Show has to replace the
      // window's pixels.
      SDL_SetSurfaceBlendMode(_picture, SDL_BLENDMODE_NONE);
    }
    Texture::Bring(list.Textures(), nullptr);
    std::vector<SDL_Rect> bands;
    int pixels = 0;
    for (const SDL_Rect& each : parts) {
      for (int y = 0; y < each.h; y += Rows) bands.push_back({each.x, each.y + y, each.w, std::min(Rows, each.h - y)});
      pixels += each.w * each.h;
    }
    // 1280 by 720 pixels ask for 19 threads, but make 12 bands, and InParallel uses no more
    // threads than bands. The bands are written without a lock, so the parts mustn't overlap.
    InParallel(bands.size(), static_cast<size_t>(1 + pixels / PixelsForAThread), [&](size_t i) {
      Raster raster(*_picture, bands[i]);
      list.Show(raster, bands[i]);
    });
  }

  void Show(const SDL_Rect& place, const std::vector<SDL_Rect>& parts) override {
    SDL_Surface* shown = SDL_GetWindowSurface(_window);
    if (!shown) return;
    // Needs at least one part. With a whole picture the window is blackened first, which also
    // clears what lies around `place`.
    const bool isWhole = parts.front().w == place.w && parts.front().h == place.h;
    if (isWhole) SDL_FillRect(shown, nullptr, SDL_MapRGB(shown->format, 0, 0, 0));
    std::vector<SDL_Rect> changed;
    for (const SDL_Rect& each : parts) {
      changed.push_back({place.x + each.x, place.y + each.y, each.w, each.h});
      // SDL writes the clipped rectangle back into `changed`, so the update below covers just what
      // was copied.
      SDL_BlitSurface(_picture, &each, shown, &changed.back());
    }
    if (isWhole)
      SDL_UpdateWindowSurface(_window);
    else
      SDL_UpdateWindowSurfaceRects(_window, changed.data(), static_cast<int>(changed.size()));
  }

  Picture Read() override {
    Picture picture{_picture->w, _picture->h, {}};
    picture.Pixels.resize(static_cast<size_t>(picture.Width) * picture.Height * 4);
    // A row of the surface may be longer than its pixels, hence its pitch; the result has no gaps
    // between rows.
    SDL_ConvertPixels(picture.Width, picture.Height, SDL_PIXELFORMAT_ARGB8888, _picture->pixels, _picture->pitch,
                      SDL_PIXELFORMAT_RGBA32, picture.Pixels.data(), picture.Width * 4);
    return picture;
  }

 private:
  SDL_Window* _window;
  SDL_Surface* _picture = nullptr;
};

}  // namespace

std::unique_ptr<GraphicsDevice> GraphicsDevice::OpenProcessor(SDL_Window* window) {
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");  // or the window would be drawn as if there were a card
  return std::make_unique<Processor>(window);
}

}  // namespace engine
