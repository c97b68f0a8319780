#include "engine/drawing/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <fstream>

#include "engine/drawing/Parallel.h"
#include "engine/drawing/Screen.h"

namespace engine {
namespace {

// Those that have what drawing needs.
std::unordered_set<const Texture*>& ReadyNow() {
  static std::unordered_set<const Texture*> textures;
  return textures;
}

constexpr int Border = Texture::BorderWidth;
constexpr uint32_t DeviceFormat = SDL_PIXELFORMAT_ARGB8888;  // graphics devices draw it fastest

SDL_Surface* MakeBordered(int width, int height) {
  return SDL_CreateRGBSurfaceWithFormat(0, width + 2 * Border, height + 2 * Border, 32, DeviceFormat);
}
uint32_t* PixelAt(SDL_Surface* surface, int x, int y) {
  return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface->pixels) +
                                     static_cast<ptrdiff_t>(y) * surface->pitch) +
         x;
}
uint32_t AlphaAt(SDL_Surface* surface, int x, int y) { return *PixelAt(surface, x, y) >> 24; }

// Around the picture runs a border: its own edge once more, which keeps pictures that touch without a seam, then
// nothing, into which the edges of turned ones fade.
SDL_Surface* RepeatEdges(SDL_Surface* picture) {
  const int width = picture->w - 2 * Border, height = picture->h - 2 * Border;
  for (int y = 0; y < height; ++y) {
    uint32_t* row = PixelAt(picture, Border, y + Border);
    row[-1] = row[0];
    row[width] = row[width - 1];
  }
  for (const auto& [from, to] : {std::pair(0, -1), std::pair(height - 1, height)})
    std::copy_n(PixelAt(picture, Border - 1, from + Border), width + 2, PixelAt(picture, Border - 1, to + Border));
  return picture;
}

// Two channels at a time: c * a / 255, rounded.
uint32_t Multiply(uint32_t channels, uint32_t alpha) {
  const uint32_t product = (channels & 0xFF00FF) * alpha + 0x800080;
  return ((product + (product >> 8 & 0xFF00FF)) >> 8) & 0xFF00FF;
}

// Colours are multiplied with their alpha (premultiplied alpha), so that blending never mixes in the colour of what
// can't be seen.
SDL_Surface* Prepare(SDL_Surface* source) {
  if (!source) return nullptr;
  if (source->format->format == SDL_PIXELFORMAT_RGB24) {  // as pictures without alpha are read
    SDL_Surface* bordered = MakeBordered(source->w, source->h);
    SDL_Rect inside{Border, Border, source->w, source->h};
    if (bordered) SDL_BlitSurface(source, nullptr, bordered, &inside);
    SDL_FreeSurface(source);
    return bordered ? RepeatEdges(bordered) : nullptr;
  }
  const bool isSwapped = source->format->format == SDL_PIXELFORMAT_ABGR8888;  // as pictures with alpha are read
  SDL_Surface* plain = isSwapped ? source : SDL_ConvertSurfaceFormat(source, DeviceFormat, 0);
  SDL_Surface* bordered = plain ? MakeBordered(plain->w, plain->h) : nullptr;
  for (int y = 0; bordered && y < plain->h; ++y) {
    const uint32_t* from = PixelAt(plain, 0, y);
    uint32_t* to = PixelAt(bordered, Border, y + Border);
    for (int x = 0; x < plain->w; ++x) {
      const uint32_t alpha = from[x] >> 24, odd = Multiply(from[x], alpha),
                     green = Multiply(from[x] >> 8 & 0xFF, alpha);
      to[x] = alpha << 24 | green << 8 | (isSwapped ? odd >> 16 | odd << 16 : odd);
    }
  }
  if (!isSwapped) SDL_FreeSurface(plain);
  SDL_FreeSurface(source);
  return bordered ? RepeatEdges(bordered) : nullptr;
}

// Half as large, each pixel the mean of four. Where the picture ends in the middle of them, its border has the others.
SDL_Surface* Reduce(SDL_Surface* source) {
  const int width = (source->w - 2 * Border + 1) / 2, height = (source->h - 2 * Border + 1) / 2;
  SDL_Surface* reduced = MakeBordered(width, height);
  if (!reduced) return nullptr;
  for (int y = 0; y < height; ++y) {
    const uint32_t *above = PixelAt(source, Border, 2 * y + Border),
                   *below = PixelAt(source, Border, 2 * y + 1 + Border);
    uint32_t* to = PixelAt(reduced, Border, y + Border);
    for (int x = 0; x < width; ++x) {
      const auto mean = [&](int shift) {
        uint32_t sum = 0x020002;
        for (const uint32_t each : {above[2 * x], above[2 * x + 1], below[2 * x], below[2 * x + 1]})
          sum += each >> shift & 0xFF00FF;
        return sum >> 2 & 0xFF00FF;
      };
      to[x] = mean(8) << 8 | mean(0);
    }
  }
  return RepeatEdges(reduced);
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
      while (x < width && AlphaAt(pixels, (isRight ? width - 1 - x : x) + Border, y + Border) == 0) ++x;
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

void ReportUnreadable(const std::string& path, std::string_view why) {
  Console::Write(LogType::Error, "Drawing", Format("Can't read the picture {0}: {1}", path, why));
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
    : _width(pixels->w - 2 * BorderWidth), _height(pixels->h - 2 * BorderWidth), _pixels{pixels} {}

Texture::~Texture() {
  ReadyNow().erase(this);
  Leave();
  for (SDL_Surface* each : _pixels) SDL_FreeSurface(each);
}

std::shared_ptr<Texture> Texture::Load(const std::string& path) {
  std::shared_ptr<Texture> texture;
  if (Vector2 size = ReadSize(path); size.X > 0 && size.Y > 0)
    texture.reset(new Texture(static_cast<int>(size.X), static_cast<int>(size.Y)));
  else if (SDL_Surface* pixels = Prepare(IMG_Load(path.c_str())))
    texture.reset(new Texture(pixels));
  else
    ReportUnreadable(path, IMG_GetError());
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

// Touches nothing but its own pixels, so that threads can do it.
bool Texture::Decode(int reduction) const {
  const size_t last = static_cast<size_t>(reduction);
  if (_pixels[last]) return true;
  if (!_pixels[0]) {
    _pixels[0] = Prepare(IMG_Load(_path.c_str()));
    if (!_pixels[0]) {
      _error = IMG_GetError();  // of this thread
      return false;
    }
    _filled = FindOutline(_pixels[0]);
  }
  for (size_t step = 1; step <= last; ++step)
    if (!_pixels[step]) _pixels[step] = Reduce(_pixels[step - 1]);
  return _pixels[last];
}

// Its pixels may have gone to the card, or were never drawn.
bool Texture::IsFilledAt(Vector2 share) const {
  constexpr int Side = 8;  // pixels of a square: a finger is no needle
  const int columns = (_width + Side - 1) / Side, rows = (_height + Side - 1) / Side;
  if (_filledSquares.empty()) {
    const bool wasThere = _pixels[0];
    if (!Decode(0)) return false;
    _filledSquares.resize(static_cast<size_t>(columns * rows));
    for (int y = 0; y < _height; ++y)
      for (int x = 0; x < _width; ++x)
        if (AlphaAt(_pixels[0], x + Border, y + Border) > 127)
          _filledSquares[static_cast<size_t>(y / Side * columns + x / Side)] = true;
    if (!wasThere) Forget();
  }
  if (!Rect{0, 0, 1, 1}.Contains(share)) return false;
  const int x = static_cast<int>(share.X * Size().X), y = static_cast<int>(share.Y * Size().Y);
  return _filledSquares[static_cast<size_t>(std::min(y, _height - 1) / Side * columns +
                                            std::min(x, _width - 1) / Side)];
}

void Texture::Bring(const std::unordered_map<const Texture*, int>& textures, SDL_Renderer* card) {
  constexpr size_t Together = 32;  // for a card, their pixels are in the memory twice meanwhile
  std::vector<std::pair<const Texture*, int>> missing;
  for (const auto& [each, reduction] : textures) {
    const size_t last = static_cast<size_t>(reduction);
    const bool isThere = card ? each->_onCard[last] != nullptr : ReadyNow().contains(each) && each->_pixels[last];
    if (!isThere && !each->_hasFailed)
      missing.emplace_back(each, card && !each->_path.empty() ? Reductions : reduction);
  }
  for (size_t first = 0; first < missing.size(); first += Together) {
    const size_t count = std::min(Together, missing.size() - first);
    InParallel(count, Together, [&](size_t i) { missing[first + i].first->Decode(missing[first + i].second); });
    for (size_t i = 0; i < count; ++i) missing[first + i].first->Keep(card, missing[first + i].second);
  }
}

void Texture::KeepOnly(const std::unordered_map<const Texture*, int>& textures) {
  std::erase_if(ReadyNow(), [&](const Texture* each) {
    const bool isLeft = !textures.contains(each);
    if (isLeft) each->Leave();
    return isLeft;
  });
}

// A file's pixels leave the memory once they are on the card, so they go there in all sizes.
void Texture::Keep(SDL_Renderer* card, int reduction) const {
  constexpr int Longest = 8'192;  // the processor counts in 1/65536 of a pixel, and goes a little too far
  ReadyNow().insert(this);
  _hasFailed = !_pixels[static_cast<size_t>(reduction)];
  if (_hasFailed) return ReportUnreadable(_path, _error);
  if (card) {
    for (size_t step = 0; step < _pixels.size(); ++step) {
      SDL_Texture*& texture = _onCard[step];
      if (!texture && _pixels[step]) texture = SDL_CreateTextureFromSurface(card, _pixels[step]);
      if (texture) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    }
    Forget();
  }
  _hasFailed = card ? !_onCard[static_cast<size_t>(reduction)] : std::max(_width, _height) > Longest;
  if (_hasFailed)
    Console::Write(LogType::Error, "Drawing",
                   Format("Can't draw {0} by {1} pixels of '{2}': {3}", _width, _height, _path, SDL_GetError()));
}

// What can be made again.
void Texture::Forget() const {
  for (size_t step = _path.empty() ? 1 : 0; step < _pixels.size(); ++step)
    SDL_FreeSurface(std::exchange(_pixels[step], nullptr));
}

void Texture::Leave() const {
  for (SDL_Texture*& each : _onCard)
    if (each) SDL_DestroyTexture(std::exchange(each, nullptr));
  Forget();
  _hasFailed = false;
}

}  // namespace engine
