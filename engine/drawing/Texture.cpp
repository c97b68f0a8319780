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

// Colours are multiplied with their alpha, so that blending never mixes in the colour of what can't be seen. Around the
// picture runs a border: its own edge once more, which keeps pictures that touch without a seam, then nothing, into
// which the edges of turned ones fade.
SDL_Surface* Prepare(SDL_Surface* source) {
  if (!source) return nullptr;
  SDL_Surface* plain = SDL_ConvertSurfaceFormat(source, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(source);
  if (!plain) return nullptr;
  constexpr int border = Texture::BorderWidth;
  SDL_Surface* bordered =
      SDL_CreateRGBSurfaceWithFormat(0, plain->w + 2 * border, plain->h + 2 * border, 32, SDL_PIXELFORMAT_RGBA32);
  auto pixelAt = [](SDL_Surface* surface, int x, int y) {
    return static_cast<uint8_t*>(surface->pixels) + static_cast<ptrdiff_t>(y) * surface->pitch + 4 * x;
  };
  for (int y = -1; bordered && y <= plain->h; ++y)
    for (int x = -1; x <= plain->w; ++x) {
      const uint8_t* from = pixelAt(plain, std::clamp(x, 0, plain->w - 1), std::clamp(y, 0, plain->h - 1));
      uint8_t* to = pixelAt(bordered, x + border, y + border);
      for (int channel = 0; channel < 3; ++channel)
        to[channel] = static_cast<uint8_t>((from[channel] * from[3] + 127) / 255);
      to[3] = from[3];
    }
  SDL_FreeSurface(plain);
  return bordered;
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
  if (_onDevice) {
    OnDeviceNow().erase(this);
    SDL_DestroyTexture(_onDevice);
  }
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

SDL_Texture* Texture::OnDevice() const {
  if (_onDevice) return _onDevice;
  SDL_Renderer* device = GraphicsDevice::Get();
  if (!device) return nullptr;
  if (!_pixels) _pixels = Read(_path);
  if (!_pixels) return nullptr;
  _onDevice = SDL_CreateTextureFromSurface(device, _pixels);
  if (!_onDevice) return nullptr;
  SDL_SetTextureScaleMode(_onDevice, SDL_ScaleModeLinear);
  OnDeviceNow().insert(this);
  if (!_path.empty()) SDL_FreeSurface(std::exchange(_pixels, nullptr));
  return _onDevice;
}

void Texture::LeaveDevice() {
  for (const Texture* each : OnDeviceNow()) SDL_DestroyTexture(std::exchange(each->_onDevice, nullptr));
  OnDeviceNow().clear();
}

}  // namespace engine
