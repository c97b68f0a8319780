#include "engine/drawing/Raster.h"

#include "engine/drawing/Texture.h"

namespace engine {
namespace {

// The channels of two pixels side by side, with room to multiply them: compilers make one instruction of each
// operation.
using Pair = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(16)));
using Words = uint64_t __attribute__((vector_size(16)));
using PairOfBytes = uint8_t __attribute__((vector_size(8)));
using Channels = int32_t __attribute__((vector_size(16)));  // of one pixel, in 1/65536

Pair All(int value) { return Pair{} + static_cast<uint16_t>(value); }

template <int... Lanes>
Pair Pick(Pair a, Pair b) {
  return __builtin_shufflevector(a, b, Lanes...);
}
Pair FirstHalves(Pair a, Pair b) { return Pick<0, 1, 2, 3, 8, 9, 10, 11>(a, b); }
Pair SecondHalves(Pair a, Pair b) { return Pick<4, 5, 6, 7, 12, 13, 14, 15>(a, b); }

Pair Read(const uint32_t* pixels) {
  uint64_t both = 0;
  std::memcpy(&both, pixels, sizeof(both));
  const auto bytes = reinterpret_cast<Bytes>(Words{both, 0});
  return reinterpret_cast<Pair>(
      __builtin_shufflevector(bytes, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

// a * b / 255, rounded.
Pair Multiply(Pair a, Pair b) {
  const Pair product = a * b + 128;
  return (product + (product >> 8)) >> 8;
}

// Lays pixels over those of a row. `next` gives two of them, or one and anything when it is told that it is the last.
template <class Next>
void Lay(uint32_t* row, int count, Blend mode, Next next) {
  constexpr Pair Colors{0xFFFF, 0xFFFF, 0xFFFF, 0, 0xFFFF, 0xFFFF, 0xFFFF, 0};
  // Light covers nothing: neither what lies below it nor, with its sheet, what lies below that.
  const Pair covering = All(mode == Blend::Add ? 0 : 0xFFFF);
  const Pair added = mode == Blend::Normal ? All(0xFFFF) : mode == Blend::Add ? Colors : Pair{};
  const auto blend = [&](Pair above, const uint32_t* below) {
    const Pair alpha = Pick<3, 3, 3, 3, 7, 7, 7, 7>(above, above) & covering;
    const Pair sum = (above & added) + Multiply(Read(below), 255 - alpha);
    return __builtin_convertvector((sum | -(sum >> 8)) & 255, PairOfBytes);  // light can be more than there is room for
  };
  for (; count > 1; count -= 2, row += 2) {
    const PairOfBytes blended = blend(next(false), row);
    std::memcpy(row, &blended, sizeof(blended));
  }
  if (count == 0) return;
  const uint32_t last[] = {*row, 0};
  const PairOfBytes blended = blend(next(true), last);
  std::memcpy(row, &blended, sizeof(*row));
}

// A value that changes evenly over a triangle.
struct Slope {
  Slope(const std::array<const Corner*, 3>& corners, const std::array<float, 3>& values)
      : Origin(corners[0]->Position), Value(values[0]) {
    const Vector2 first = corners[1]->Position - Origin, second = corners[2]->Position - Origin;
    const float area = first.X * second.Y - first.Y * second.X;
    const float toFirst = values[1] - Value, toSecond = values[2] - Value;
    Across = (toFirst * second.Y - toSecond * first.Y) / area;
    Down = (toSecond * first.X - toFirst * second.X) / area;
  }
  float At(float x, float y) const { return Value + (x - Origin.X) * Across + (y - Origin.Y) * Down; }

  Vector2 Origin;
  float Value, Across, Down;
};

// The same along a row, in 1/65536. It never leaves its bounds, however narrow the triangle is.
struct Run {
  Run(const Slope& slope, float y, int first, int end, float most) {
    const auto at = [&](int x) {
      const float value = slope.At(static_cast<float>(x) + 0.5F, y);
      return value > 0 ? static_cast<int>(std::min(value, most) * 65536) : 0;  // it may be no number at all
    };
    Now = at(first);
    Step = (at(end - 1) - Now) / std::max(1, end - 1 - first);
  }
  int Now, Step;
};

// Reads a texture along a row of the picture, each time between four of its pixels (bilinear filtering). Most pictures
// aren't turned, so that a row of theirs lies between two rows of the texture.
template <bool IsLevel>
class Sampler {
 public:
  Sampler(const SDL_Surface& texture, Run across, Run down)
      : _pixels(static_cast<const uint32_t*>(texture.pixels)),
        _pitch(texture.pitch / static_cast<int>(sizeof(uint32_t))),
        _across(across),
        _down(down) {}

  [[gnu::always_inline]] Pair operator()(bool isLast) {
    const Pair one = Sample(0), other = isLast ? one : Sample(1);
    _across.Now += 2 * _across.Step;
    if (!IsLevel) _down.Now += 2 * _down.Step;
    return (FirstHalves(one, other) + SecondHalves(one, other)) >> 8;
  }

 private:
  Pair Sample(int step) const {
    const int x = _across.Now + step * _across.Step, y = IsLevel ? _down.Now : _down.Now + step * _down.Step;
    const uint32_t* at = _pixels + (y >> 16) * _pitch + (x >> 16);
    const int below = y >> 8 & 255;
    return ((Read(at) * All(256 - below) + Read(at + _pitch) * All(below)) >> 8) * _shares[x >> 8 & 255];
  }

  // How much of a pixel and of its right neighbour is seen between them.
  static const std::array<Pair, 256>& Shares() {
    static const std::array<Pair, 256> shares = [] {
      std::array<Pair, 256> all;
      for (int i = 0; i < 256; ++i) all[static_cast<size_t>(i)] = FirstHalves(All(256 - i), All(i));
      return all;
    }();
    return shares;
  }

  const uint32_t* _pixels;
  int _pitch;
  Run _across, _down;
  const Pair* _shares = Shares().data();
};

// The middle of a frame is a few pixels of one colour, stretched over hundreds. Null when there are others.
const uint32_t* FindOnlyPixel(const SDL_Surface& texture, const std::array<const Corner*, 3>& corners) {
  const auto range = [&](float Vector2::*axis, int size) {
    const auto [least, most] = std::minmax({corners[0]->Uv.*axis, corners[1]->Uv.*axis, corners[2]->Uv.*axis});
    const auto pixel = [&](float share) {
      return static_cast<int>(std::floor(share * static_cast<float>(size) - 0.5F));
    };
    return std::pair(std::clamp(pixel(least), 0, size - 1), std::clamp(pixel(most) + 1, 0, size - 1));
  };
  const auto [left, right] = range(&Vector2::X, texture.w);
  const auto [top, bottom] = range(&Vector2::Y, texture.h);
  const auto at = [&](int x, int y) {
    return reinterpret_cast<const uint32_t*>(static_cast<const uint8_t*>(texture.pixels) + y * texture.pitch) + x;
  };
  const uint32_t* first = at(left, top);
  for (int y = top; y <= bottom; ++y)
    if (std::any_of(at(left, y), at(right + 1, y), [&](uint32_t each) { return each != *first; })) return nullptr;
  return first;
}

// What is drawn without a texture has this one.
const SDL_Surface& White() {
  static const SDL_Surface& white = []() -> SDL_Surface& {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 3, 3, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(surface, nullptr, 0xFFFFFFFF);
    return *surface;
  }();
  return white;
}

Channels ToChannels(const std::array<uint8_t, 4>& tint) {  // in the order of the pixels
  return Channels{tint[2], tint[1], tint[0], tint[3]};
}
Pair ToPair(Channels first, Channels second) {
  using Half = uint16_t __attribute__((vector_size(8)));
  return __builtin_shufflevector(__builtin_convertvector(first, Half), __builtin_convertvector(second, Half), 0, 1, 2,
                                 3, 4, 5, 6, 7);
}

// The first pixel whose middle lies behind the edge.
int FirstPixel(float edge) { return static_cast<int>(std::ceil(edge - 0.5F)); }

// The pixels of a triangle in one row (a scanline) of the picture: the first one, and the first behind them.
std::pair<int, int> FindRow(const std::array<const Corner*, 3>& corners, float middle, float width) {
  const auto& [a, b, c] = corners;
  float left = width, right = 0;
  for (const auto& [one, other] : {std::pair(a, b), std::pair(b, c), std::pair(c, a)}) {
    const auto& [upper, lower] =
        std::minmax(one->Position, other->Position, [](Vector2 first, Vector2 second) { return first.Y < second.Y; });
    if (middle < upper.Y || middle >= lower.Y) continue;
    const float x = upper.X + (middle - upper.Y) * (lower.X - upper.X) / (lower.Y - upper.Y);
    left = std::min(left, x);
    right = std::max(right, x);
  }
  return {FirstPixel(std::max(left, 0.0F)), FirstPixel(std::min(right, width))};
}

// What is seen in a triangle.
class Filling {
 public:
  Filling(const SDL_Surface& texture, Blend mode, const std::array<const Corner*, 3>& corners)
      : _texture(texture), _mode(mode), _corners(corners) {
    const auto& [a, b, c] = corners;
    _isEven = a->Tint == b->Tint && a->Tint == c->Tint;
    _isWhite = _isEven && a->Tint == std::array<uint8_t, 4>{255, 255, 255, 255};
    constexpr float Stretched = 0.2F;  // pixels of the texture for one of the picture
    if (_isEven && std::abs(_across.Across) < Stretched && std::abs(_down.Down) < Stretched)
      _only = FindOnlyPixel(texture, corners);
  }

  // Lays so many pixels of row `y`. Those from `first` to before `last` lie in the triangle; `skipped` aren't wanted.
  void LayRow(uint32_t* row, int count, int y, int first, int last, int skipped) const {
    if (_only) {
      const uint32_t pixels[] = {*_only, *_only};
      return Lay(row, count, _mode, [color = Multiply(Read(pixels), _tint)](bool) { return color; });
    }
    const auto run = [&](const Slope& slope, float most) {
      Run run(slope, static_cast<float>(y) + 0.5F, first, last, most);
      run.Now += run.Step * skipped;
      return run;
    };
    const Run u = run(_across, _width - 1.01F), v = run(_down, _height - 1.01F);
    const auto lay = [&](auto isLevel) {
      Sampler<isLevel()> sampler(_texture, u, v);
      if (_isWhite) return Lay(row, count, _mode, sampler);
      if (_isEven)
        return Lay(row, count, _mode,
                   [sampler, tint = _tint](bool isLast) mutable { return Multiply(sampler(isLast), tint); });
      Channels now, step;
      for (int channel = 0; channel < 4; ++channel) {
        const auto value = [&](const Corner& each) { return static_cast<float>(ToChannels(each.Tint)[channel]); };
        const Run tints = run(SlopeOf(value), 255);
        now[channel] = tints.Now;
        step[channel] = tints.Step;
      }
      Lay(row, count, _mode, [=](bool isLast) mutable {
        const Pair tints = ToPair(now >> 16, (now + step) >> 16);
        now += 2 * step;
        return Multiply(sampler(isLast), tints);
      });
    };
    v.Step == 0 ? lay(std::true_type()) : lay(std::false_type());
  }

 private:
  template <class F>
  Slope SlopeOf(F&& value) const {
    return Slope(_corners, {value(*_corners[0]), value(*_corners[1]), value(*_corners[2])});
  }

  const SDL_Surface& _texture;
  const Blend _mode;
  const std::array<const Corner*, 3>& _corners;
  const float _width = static_cast<float>(_texture.w), _height = static_cast<float>(_texture.h);
  // Places in the texture count from the middle of its first pixel.
  const Slope _across = SlopeOf([&](const Corner& each) { return each.Uv.X * _width - 0.5F; });
  const Slope _down = SlopeOf([&](const Corner& each) { return each.Uv.Y * _height - 0.5F; });
  const Pair _tint = ToPair(ToChannels(_corners[0]->Tint), ToChannels(_corners[0]->Tint));
  bool _isEven = false, _isWhite = false;  // all corners have the same tint; it changes nothing
  const uint32_t* _only = nullptr;         // all that is seen of the texture
};

}  // namespace

Raster::Raster(const SDL_Surface& picture, const SDL_Rect& part) : _part(part), _width(picture.w) {
  const ptrdiff_t pitch = picture.pitch / static_cast<ptrdiff_t>(sizeof(uint32_t));
  _sheets.push_back({static_cast<uint32_t*>(picture.pixels) + part.y * pitch + part.x, pitch});
}

void Raster::Fill(Color color) {
  const auto channel = [](float share, int shift) { return uint32_t{ToByte(share)} << shift; };
  const uint32_t pixel = channel(color.A, 24) | channel(color.R, 16) | channel(color.G, 8) | channel(color.B, 0);
  for (int y = 0; y < _part.h; ++y) std::fill_n(_sheets.back().First + y * _sheets.back().Pitch, _part.w, pixel);
}

void Raster::BeginSheet() {
  std::vector<uint32_t>& memory = _memory.emplace_back(static_cast<size_t>(_part.w) * _part.h);
  _sheets.push_back({memory.data(), _part.w});
}

void Raster::EndSheet(const SDL_Rect& area, uint8_t alpha) {
  const Sheet sheet = _sheets.back();
  _sheets.pop_back();
  SDL_Rect seen;
  SDL_IntersectRect(&area, &_part, &seen);
  for (int y = seen.y; y < seen.y + seen.h; ++y) {
    const uint32_t* from = At(sheet, seen.x, y);
    Lay(At(_sheets.back(), seen.x, y), seen.w, Blend::Normal, [&](bool isLast) {
      const uint32_t pixels[] = {from[0], isLast ? 0 : from[1]};
      from += 2;
      return Multiply(Read(pixels), All(alpha));
    });
  }
  _memory.pop_back();
}

void Raster::Draw(const DisplayList::Look& look, std::span<const Corner> corners, std::span<const int> indices) {
  const SDL_Surface* texture = look.Picture ? look.Picture->Pixels(look.Reduction) : &White();
  if (!texture) return;
  const auto corner = [&](size_t index) { return &corners[static_cast<size_t>(indices[index])]; };
  for (size_t i = 0; i + 2 < indices.size(); i += 3)
    DrawTriangle(*texture, look.Mode, {corner(i), corner(i + 1), corner(i + 2)});
}

void Raster::DrawTriangle(const SDL_Surface& texture, Blend mode, const std::array<const Corner*, 3>& corners) {
  const auto [top, bottom] = std::minmax({corners[0]->Position.Y, corners[1]->Position.Y, corners[2]->Position.Y});
  const int from = std::max(_part.y, FirstPixel(std::max(top, -1.0F)));
  const int end = std::min(_part.y + _part.h, FirstPixel(std::min(bottom, static_cast<float>(_part.y + _part.h))));
  if (from >= end) return;
  const Filling filling(texture, mode, corners);
  for (int y = from; y < end; ++y) {
    // All parts count from the same pixel, or they wouldn't fit together.
    const auto [first, last] = FindRow(corners, static_cast<float>(y) + 0.5F, static_cast<float>(_width));
    const int start = std::max(first, _part.x), count = std::min(last, _part.x + _part.w) - start;
    if (count > 0) filling.LayRow(At(_sheets.back(), start, y), count, y, first, last, start - first);
  }
}

}  // namespace engine
