#include "engine/drawing/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <fstream>

#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Screen.h"

namespace engine {
namespace {

// Those that the device holds.
std::unordered_set<const Texture*>& OnDeviceNow() {
  static std::unordered_set<const Texture*> textures;
  return textures;
}

constexpr int Border = Texture::BorderWidth;
constexpr uint32_t DeviceFormat = SDL_PIXELFORMAT_ARGB8888;  // graphics devices draw it fastest

SDL_Surface* MakeBordered(int width, int height) {
  return SDL_CreateRGBSurfaceWithFormat(0, width + 2 * Border, height + 2 * Border, 32, DeviceFormat);
}
uint8_t* PixelAt(SDL_Surface* surface, int x, int y) {
  return static_cast<uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch + 4 * x;
}

// Colours are multiplied with their alpha, so that blending never mixes in the colour of what can't be seen. Around the
// picture runs a border: its own edge once more, which keeps pictures that touch without a seam, then nothing, into
// which the edges of turned ones fade.
SDL_Surface* Prepare(SDL_Surface* source) {
  if (!source) return nullptr;
  SDL_Surface* plain = SDL_ConvertSurfaceFormat(source, DeviceFormat, 0);
  SDL_FreeSurface(source);
  if (!plain) return nullptr;
  SDL_Surface* bordered = MakeBordered(plain->w, plain->h);
  for (int y = -1; bordered && y <= plain->h; ++y)
    for (int x = -1; x <= plain->w; ++x) {
      const uint8_t* from = PixelAt(plain, std::clamp(x, 0, plain->w - 1), std::clamp(y, 0, plain->h - 1));
      uint8_t* to = PixelAt(bordered, x + Border, y + Border);
      for (int channel = 0; channel < 3; ++channel)
        to[channel] = static_cast<uint8_t>((from[channel] * from[3] + 127) / 255);
      to[3] = from[3];
    }
  SDL_FreeSurface(plain);
  return bordered;
}

// Half as large, each pixel the mean of four.
SDL_Surface* Reduce(SDL_Surface* source) {
  const int width = source->w - 2 * Border, height = source->h - 2 * Border;
  SDL_Surface* reduced = MakeBordered((width + 1) / 2, (height + 1) / 2);
  for (int y = -1; reduced && y <= (height + 1) / 2; ++y)
    for (int x = -1; x <= (width + 1) / 2; ++x) {
      const auto at = [&](int dx, int dy) {
        return PixelAt(source, std::clamp(2 * x + dx, 0, width - 1) + Border,
                       std::clamp(2 * y + dy, 0, height - 1) + Border);
      };
      const uint8_t* from[] = {at(0, 0), at(1, 0), at(0, 1), at(1, 1)};
      uint8_t* to = PixelAt(reduced, x + Border, y + Border);
      for (int channel = 0; channel < 4; ++channel)
        to[channel] =
            static_cast<uint8_t>((from[0][channel] + from[1][channel] + from[2][channel] + from[3][channel] + 2) / 4);
    }
  return reduced;
}

// Nothing is cut off where there is little to save: each cut costs a triangle more.
Texture::Outline FindOutline(SDL_Surface* pixels) {
  constexpr float Worthwhile = 1000;                                // pixels
  constexpr float Blur = 2 << Texture::Reductions;                  // how far a pixel is seen in the smallest reduction
  constexpr float Slopes[] = {0.3F, 0.5F, 0.8F, 1, 1.4F, 2, 3, 4};  // across for one up
  const int width = pixels->w - 2 * Border, height = pixels->h - 2 * Border;
  const Vector2 whole{static_cast<float>(width), static_cast<float>(height)};
  std::array<std::vector<float>, 2> empty;  // pixels at the left and the right end of each row
  for (int y = 0; y < height; ++y)
    for (const bool isRight : {false, true}) {
      int x = 0;
      while (x < width && PixelAt(pixels, (isRight ? width - 1 - x : x) + Border, y + Border)[3] == 0) ++x;
      empty[isRight].push_back(static_cast<float>(x));
    }

  const auto isFilled = [&](float emptyPixels) { return emptyPixels < whole.X; };
  const auto first = std::ranges::find_if(empty[0], isFilled);
  if (first == empty[0].end()) return {};
  const auto margin = [&](float emptyPixels, float length) {
    const float cut = std::max(0.0F, emptyPixels - Blur);
    return cut * length < Worthwhile ? 0 : cut;
  };
  const float left = margin(std::ranges::min(empty[0]), whole.Y), right = margin(std::ranges::min(empty[1]), whole.Y);
  const float top = margin(static_cast<float>(first - empty[0].begin()), whole.X);
  const float bottom = margin(
      static_cast<float>(std::find_if(empty[0].rbegin(), empty[0].rend(), isFilled) - empty[0].rbegin()), whole.X);
  for (const bool isRight : {false, true}) {
    std::vector<float>& rows = empty[isRight];
    rows.resize(rows.size() - static_cast<size_t>(bottom));
    rows.erase(rows.begin(), rows.begin() + static_cast<ptrdiff_t>(top));
    for (float& each : rows) each -= isRight ? right : left;
  }

  const Vector2 size = whole - Vector2{left + right, top + bottom};
  std::array<Vector2, 4> corners;  // in pixels
  // The lower ones come first, since most things are widest near the ground; above them there is the more to cut off.
  for (const size_t i : {2U, 3U, 0U, 1U}) {
    const std::vector<float>& rows = empty[i == 1 || i == 2];
    const float room = i > 1 ? size.Y / 2 : size.Y - corners[3 - i].Y;
    float best = Worthwhile;
    for (const float slope : Slopes) {
      float across = std::min(size.X / 2, room * slope);
      for (size_t row = 0; row < rows.size(); ++row)
        across = std::min(across,
                          rows[i > 1 ? rows.size() - 1 - row : row] + slope * (static_cast<float>(row) - Blur) - Blur);
      if (across <= 0 || across * across / slope / 2 < best) continue;
      best = across * across / slope / 2;
      corners[i] = {across, across / slope};
    }
  }
  for (Vector2& each : corners) each = {each.X / whole.X, each.Y / whole.Y};
  return {{left / whole.X, top / whole.Y, size.X / whole.X, size.Y / whole.Y}, corners};
}

SDL_Surface* Read(const std::string& path) {
  SDL_Surface* pixels = Prepare(IMG_Load(path.c_str()));
  if (!pixels)
    Console::Write(LogType::Error, "Drawing", Format("Can't read the picture {0}: {1}", path, IMG_GetError()));
  return pixels;
}

// What a PNG says of itself at its start; zero for anything else.
Vector2 ReadSize(const std::string& path) {
  unsigned char start[24] = {};
  std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(start), sizeof(start));
  if (std::string_view(reinterpret_cast<char*>(start), 8) != "\x89PNG\r\n\x1a\n") return {};
  const auto number = [&](int at) {
    return static_cast<float>(start[at] << 24 | start[at + 1] << 16 | start[at + 2] << 8 | start[at + 3]);
  };
  return {number(16), number(20)};
}

}  // namespace

Texture::Texture(SDL_Surface* pixels)
    : _width(pixels->w - 2 * BorderWidth), _height(pixels->h - 2 * BorderWidth), _pixels(pixels) {}

Texture::~Texture() {
  OnDeviceNow().erase(this);
  Leave();
  SDL_FreeSurface(_pixels);
}

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
  std::shared_ptr<Texture> texture;
  if (Vector2 size = ReadSize(path); size.X > 0 && size.Y > 0)
    texture.reset(new Texture(static_cast<int>(size.X), static_cast<int>(size.Y)));
  else if (SDL_Surface* pixels = Read(path))
    texture.reset(new Texture(pixels));
  if (texture) texture->_path = path;
  return texture;
}

std::shared_ptr<Texture> Texture::FromPicture(const Picture& picture) {
  return FromSurface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.Pixels.data()), picture.Width,
                                                        picture.Height, 32, picture.Width * 4, SDL_PIXELFORMAT_RGBA32));
}

std::shared_ptr<Texture> Texture::FromSurface(SDL_Surface* surface) {
  SDL_Surface* pixels = Prepare(surface);
  return pixels ? std::shared_ptr<Texture>(new Texture(pixels)) : nullptr;
}

// A file's pixels leave the memory once they are on the device, so they go there in all sizes.
SDL_Texture* Texture::OnDevice(int reduction) const {
  if (SDL_Texture* known = _onDevice[static_cast<size_t>(reduction)]) return known;
  SDL_Renderer* device = _hasFailed ? nullptr : GraphicsDevice::Get();
  if (!device) return nullptr;
  OnDeviceNow().insert(this);
  if (!_pixels) _pixels = Read(_path);
  _hasFailed = !_pixels;
  if (_hasFailed) return nullptr;
  if (!_path.empty()) _filled = FindOutline(_pixels);
  SDL_Surface* pixels = _pixels;
  for (int step = 0; pixels && step <= (_path.empty() ? reduction : Reductions); ++step) {
    SDL_Texture*& texture = _onDevice[static_cast<size_t>(step)];
    if (!texture) texture = SDL_CreateTextureFromSurface(device, pixels);
    if (texture) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    SDL_Surface* smaller = step < Reductions ? Reduce(pixels) : nullptr;
    if (pixels != _pixels) SDL_FreeSurface(pixels);
    pixels = smaller;
  }
  if (pixels) SDL_FreeSurface(pixels);
  if (!_path.empty()) SDL_FreeSurface(std::exchange(_pixels, nullptr));
  SDL_Texture* made = _onDevice[static_cast<size_t>(reduction)];
  _hasFailed = !made;
  if (_hasFailed)
    Console::Write(LogType::Error, "Drawing",
                   Format("Can't draw {0} by {1} pixels of '{2}': {3}", _width, _height, _path, SDL_GetError()));
  return made;
}

void Texture::Leave() const {
  for (SDL_Texture*& each : _onDevice)
    if (each) SDL_DestroyTexture(std::exchange(each, nullptr));
  _hasFailed = false;
}

void Texture::LeaveDevice() {
  for (const Texture* each : OnDeviceNow()) each->Leave();
  OnDeviceNow().clear();
}

}  // namespace engine
