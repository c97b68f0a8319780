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
    case Blend::Add:  // light, which covers nothing
      return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD,
                                        SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD);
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
  if (vertices.empty()) return;
  Vector2 least = {_size.X, _size.Y}, most;
  _corners.clear();
  for (const Vertex& vertex : vertices) {
    Vector2 place = _toPixels.Apply(vertex.Position);
    least = {std::min(least.X, place.X), std::min(least.Y, place.Y)};
    most = {std::max(most.X, place.X), std::max(most.Y, place.Y)};
    _corners.push_back({place, vertex.Uv, vertex.Tint});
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

  const int reduction = texture ? ReductionFor(*texture) : 0;
  if (texture != _texture.get() || reduction != _reduction || blend != _blend) {
    Flush();
    _texture = texture ? texture->shared_from_this() : nullptr;
    _reduction = reduction;
    _blend = blend;
  }
  if (!_sheets.empty()) {
    Sheet& sheet = _sheets.back();
    sheet.Least = {std::min(sheet.Least.X, least.X), std::min(sheet.Least.Y, least.Y)};
    sheet.Most = {std::max(sheet.Most.X, most.X), std::max(sheet.Most.Y, most.Y)};
  }
  if (_cutting.empty()) {
    Add(_corners, indices);
    return;
  }
  for (size_t i = 0; i + 2 < indices.size(); i += 3) Cut(indices.subspan(i, 3));
}

// Shown much smaller than it is, a picture would lose every other pixel.
int Painter::ReductionFor(const Texture& texture) const {
  constexpr float Tolerated = 1.7F;  // pixels of the picture for one of the screen
  const Vector2 way = _corners[1].Uv - _corners[0].Uv, size = texture.Size();
  const float own = Vector2{way.X * size.X, way.Y * size.Y}.Length();
  const float shown = (_corners[1].Position - _corners[0].Position).Length();
  int reduction = 0;
  while (reduction < Texture::Reductions && own > shown * Tolerated * static_cast<float>(1 << reduction)) ++reduction;
  return reduction;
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
  const Vector2 size = _texture ? _texture->Size() : Vector2{};
  const Vector2 reduced = _texture ? _texture->Size(_reduction) : Vector2{};
  int first = static_cast<int>(_batch.size());
  for (const Vertex& each : corners) {
    const Color& tint = each.Tint;
    // The border around the picture is as wide around a reduced one.
    auto place = [](float share, float pixels, float reducedPixels) {
      const float inside = std::clamp(share, 0.0F, 1.0F);
      const float at = inside * reducedPixels + (share - inside) * pixels + border;
      return std::clamp(at / (reducedPixels + 2 * border), 0.0F, 1.0F);
    };
    _batch.push_back({each.Position,
                      {place(each.Uv.X, size.X, reduced.X), place(each.Uv.Y, size.Y, reduced.Y)},
                      {ToByte(tint.R * tint.A), ToByte(tint.G * tint.A), ToByte(tint.B * tint.A), ToByte(tint.A)}});
  }
  for (int index : indices) _indices.push_back(first + index);
}

void Painter::Flush() {
  if (_indices.empty()) return;
  SDL_Texture* texture = _texture ? _texture->OnDevice(_reduction) : nullptr;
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
  _sheets.push_back({SDL_GetRenderTarget(_device), _size, {}});
  SDL_SetRenderTarget(_device,
                      GraphicsDevice::GetSheet(_sheets.size(), static_cast<int>(_size.X), static_cast<int>(_size.Y)));
  SDL_SetRenderDrawColor(_device, 0, 0, 0, 0);
  SDL_RenderClear(_device);
}

void Painter::EndSheet(float alpha) {
  Flush();
  SDL_Texture* sheet = SDL_GetRenderTarget(_device);
  const auto [below, least, most] = _sheets.back();
  _sheets.pop_back();
  SDL_SetRenderTarget(_device, below);
  SDL_Rect drawn = {std::max(0, static_cast<int>(least.X) - 1), std::max(0, static_cast<int>(least.Y) - 1), 0, 0};
  drawn.w = std::min(static_cast<int>(_size.X), static_cast<int>(most.X) + 2) - drawn.x;
  drawn.h = std::min(static_cast<int>(_size.Y), static_cast<int>(most.Y) + 2) - drawn.y;
  if (drawn.w <= 0 || drawn.h <= 0) return;
  if (!_sheets.empty()) {
    Sheet& outer = _sheets.back();
    outer.Least = {std::min(outer.Least.X, least.X), std::min(outer.Least.Y, least.Y)};
    outer.Most = {std::max(outer.Most.X, most.X), std::max(outer.Most.Y, most.Y)};
  }
  SDL_SetTextureBlendMode(sheet, ModeOf(Blend::Normal));
  const uint8_t fade = ToByte(alpha);
  SDL_SetTextureColorMod(sheet, fade, fade, fade);
  SDL_SetTextureAlphaMod(sheet, fade);
  SDL_RenderCopy(_device, sheet, &drawn, &drawn);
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
