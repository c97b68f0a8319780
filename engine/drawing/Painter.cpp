#include "engine/drawing/Painter.h"

#include <SDL.h>

#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Texture.h"

namespace engine {
namespace {

// Textures and tints come with their alpha multiplied in.
SDL_BlendMode ModeOf(Blend blend) {
  auto compose = [](SDL_BlendFactor source, SDL_BlendFactor below) {
    return SDL_ComposeCustomBlendMode(source, below, SDL_BLENDOPERATION_ADD, source, below, SDL_BLENDOPERATION_ADD);
  };
  switch (blend) {
    case Blend::Add: return compose(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE);
    case Blend::Erase: return compose(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
    default: return compose(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
  }
}

uint8_t ToByte(float share) { return static_cast<uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f); }

}  // namespace

Painter::Painter(SDL_Renderer* device, const Matrix& worldToPixels, Vector2 size)
    : _device(device), _toPixels(worldToPixels), _size(size), _pixelsPerUnit(std::abs(worldToPixels.A)) {}

Painter::~Painter() { Flush(); }

void Painter::Fill(Color color) {
  Flush();
  SDL_SetRenderDrawBlendMode(_device, SDL_BLENDMODE_NONE);
  SDL_SetRenderDrawColor(_device, ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));
  SDL_RenderFillRect(_device, nullptr);
}

void Painter::Draw(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                   Blend blend) {
  if (_fade <= 0 || vertices.empty()) return;
  Vector2 least = {_size.X, _size.Y}, most;
  _corners.clear();
  for (const Vertex& vertex : vertices) {
    Vector2 place = _toPixels.Apply(vertex.Position);
    least = {std::min(least.X, place.X), std::min(least.Y, place.Y)};
    most = {std::max(most.X, place.X), std::max(most.Y, place.Y)};
    _corners.push_back({place, vertex.Uv, vertex.Tint.WithAlpha(vertex.Tint.A * _fade)});
  }
  if (most.X <= 0 || most.Y <= 0 || least.X >= _size.X || least.Y >= _size.Y) return;

  // Only the lines that pass through it cut it; one that has all of it on the wrong side leaves nothing.
  _cutting.clear();
  for (const Line& line : _clips) {
    size_t outside =
        std::ranges::count_if(_corners, [&](const Vertex& each) { return line.Distance(each.Position) < 0; });
    if (outside == _corners.size()) return;
    if (outside > 0) _cutting.push_back(line);
  }

  if (texture != _texture.get() || blend != _blend) {
    Flush();
    _texture = texture ? texture->shared_from_this() : nullptr;
    _blend = blend;
  }
  if (_cutting.empty()) {
    Add(_corners, indices);
    return;
  }
  for (size_t i = 0; i + 2 < indices.size(); i += 3) Cut(indices.subspan(i, 3));
}

void Painter::Cut(std::span<const int> triangle) {
  _polygon.clear();
  for (int corner : triangle) _polygon.push_back(_corners[static_cast<size_t>(corner)]);
  for (const Line& line : _cutting) {
    _kept.clear();
    for (size_t i = 0; i < _polygon.size(); ++i) {
      const Vertex &from = _polygon[i], &to = _polygon[(i + 1) % _polygon.size()];
      float fromSide = line.Distance(from.Position), toSide = line.Distance(to.Position);
      if (fromSide >= 0) _kept.push_back(from);
      if ((fromSide < 0) == (toSide < 0)) continue;
      float share = fromSide / (fromSide - toSide);
      _kept.push_back(
          {Lerp(from.Position, to.Position, share), Lerp(from.Uv, to.Uv, share), Lerp(from.Tint, to.Tint, share)});
    }
    std::swap(_polygon, _kept);
    if (_polygon.size() < 3) return;
  }
  _fan.clear();
  for (int i = 2; i < static_cast<int>(_polygon.size()); ++i) _fan.insert(_fan.end(), {0, i - 1, i});
  Add(_polygon, _fan);
}

void Painter::Add(std::span<const Vertex> corners, std::span<const int> indices) {
  constexpr float border = Texture::BorderWidth;
  Vector2 size = _texture ? _texture->Size() : Vector2{};
  int first = static_cast<int>(_batch.size());
  for (const Vertex& each : corners) {
    const Color& tint = each.Tint;
    auto place = [](float share, float pixels) {
      return std::clamp((share * pixels + border) / (pixels + 2 * border), 0.0f, 1.0f);
    };
    _batch.push_back({each.Position,
                      {place(each.Uv.X, size.X), place(each.Uv.Y, size.Y)},
                      {ToByte(tint.R * tint.A), ToByte(tint.G * tint.A), ToByte(tint.B * tint.A), ToByte(tint.A)}});
  }
  for (int index : indices) _indices.push_back(first + index);
}

void Painter::Flush() {
  if (_indices.empty()) return;
  SDL_Texture* texture = _texture ? _texture->OnDevice() : nullptr;
  if (texture || !_texture) {
    SDL_BlendMode mode = ModeOf(_blend);
    if (texture)
      SDL_SetTextureBlendMode(texture, mode);
    else
      SDL_SetRenderDrawBlendMode(_device, mode);
    const Corner& first = _batch.front();
    SDL_Color color;
    static_assert(sizeof(color) == sizeof(first.Tint));
    SDL_RenderGeometryRaw(_device, texture, &first.Position.X, sizeof(Corner),
                          reinterpret_cast<const SDL_Color*>(first.Tint.data()), sizeof(Corner), &first.Uv.X,
                          sizeof(Corner), static_cast<int>(_batch.size()), _indices.data(),
                          static_cast<int>(_indices.size()), sizeof(int));
  }
  _batch.clear();
  _indices.clear();
}

void Painter::DrawRect(const Texture* texture, const Matrix& toWorld, const Rect& rect, const Rect& uv, Color tint,
                       Blend blend) {
  constexpr int square[] = {0, 1, 2, 2, 3, 0};
  Vector2 from = rect.Min(), to = rect.Max(), uvFrom = uv.Min(), uvTo = uv.Max();
  const Vertex corners[] = {{toWorld.Apply(from), {uvFrom.X, uvTo.Y}, tint},
                            {toWorld.Apply({from.X, to.Y}), uvFrom, tint},
                            {toWorld.Apply(to), {uvTo.X, uvFrom.Y}, tint},
                            {toWorld.Apply({to.X, from.Y}), uvTo, tint}};
  Draw(texture, corners, square, blend);
}

void Painter::PushClip(const Matrix& toWorld, const Rect& rect) {
  Vector2 from = rect.Min(), to = rect.Max();
  Matrix toPixels = _toPixels * toWorld;
  Vector2 corners[] = {toPixels.Apply(from), toPixels.Apply({to.X, from.Y}), toPixels.Apply(to),
                       toPixels.Apply({from.X, to.Y})};
  // A mirrored rectangle goes round the other way, and a flat one keeps nothing.
  float area = (toPixels.A * toPixels.D - toPixels.B * toPixels.C) * rect.Width * rect.Height;
  float side = area < 0 ? -1.0f : 1.0f, keep = area == 0 ? -1.0f : 0.0f;
  for (size_t i = 0; i < 4; ++i) {
    Vector2 start = corners[i], along = (corners[(i + 1) % 4] - start).Normalized() * side;
    _clips.push_back({-along.Y, along.X, along.Y * start.X - along.X * start.Y + keep});
  }
}

void Painter::PopClip() { _clips.resize(_clips.size() - 4); }
void Painter::PopAllClips() { _clips.clear(); }

void Painter::BeginSheet() {
  Flush();
  _below = SDL_GetRenderTarget(_device);
  SDL_SetRenderTarget(_device, GraphicsDevice::GetSheet(GraphicsDevice::Sheet::Holes, static_cast<int>(_size.X),
                                                        static_cast<int>(_size.Y)));
  SDL_SetRenderDrawColor(_device, 0, 0, 0, 0);
  SDL_RenderClear(_device);
  _fadeBelow = std::exchange(_fade, 1.0f);
}

void Painter::EndSheet() {
  Flush();
  SDL_Texture* sheet = SDL_GetRenderTarget(_device);
  SDL_SetRenderTarget(_device, _below);
  SDL_SetTextureBlendMode(sheet, ModeOf(Blend::Normal));
  _fade = _fadeBelow;
  uint8_t fade = ToByte(_fade);
  SDL_SetTextureColorMod(sheet, fade, fade, fade);
  SDL_SetTextureAlphaMod(sheet, fade);
  SDL_RenderCopy(_device, sheet, nullptr, nullptr);
}

bool Painter::Sees(const Matrix& toWorld, const Rect& rect) const {
  Matrix toPixels = _toPixels * toWorld;
  Vector2 center = toPixels.Apply(rect.Center()), half = rect.Size() / 2;
  float width = std::abs(toPixels.A * half.X) + std::abs(toPixels.C * half.Y);
  float height = std::abs(toPixels.B * half.X) + std::abs(toPixels.D * half.Y);
  return center.X + width > 0 && center.X - width < _size.X && center.Y + height > 0 && center.Y - height < _size.Y;
}

Vector2 Painter::ToPixelCorner(Vector2 worldPoint) const {
  Vector2 pixel = _toPixels.Apply(worldPoint);
  return _toPixels.Inverse().Apply({std::round(pixel.X), std::round(pixel.Y)});
}

}  // namespace engine
