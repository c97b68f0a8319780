#include "engine/drawing/DisplayList.h"

#include "engine/drawing/Texture.h"

namespace engine {
namespace {

// The picture in squares, so that many small changes side by side become few rectangles.
class Squares {
 public:
  explicit Squares(const SDL_Rect& whole)
      : _whole(whole), _across((whole.w + Side - 1) / Side), _down((whole.h + Side - 1) / Side) {
    _marked.resize(static_cast<size_t>(_across) * _down);
  }

  void Mark(const SDL_Rect& changed) {
    SDL_Rect area;
    if (!SDL_IntersectRect(&changed, &_whole, &area)) return;
    for (int y = area.y / Side; y <= (area.y + area.h - 1) / Side; ++y)
      for (int x = area.x / Side; x <= (area.x + area.w - 1) / Side; ++x) _marked[At(x, y)] = true;
  }

  std::vector<SDL_Rect> Join() const {
    std::vector<SDL_Rect> joined;  // in squares
    for (int y = 0; y < _down; ++y)
      for (int x = 0; x < _across; ++x) {
        const int from = x;
        while (x < _across && _marked[At(x, y)]) ++x;
        if (x == from) continue;
        const auto above = std::ranges::find_if(
            joined, [&](const SDL_Rect& each) { return each.x == from && each.w == x - from && each.y + each.h == y; });
        if (above != joined.end())
          ++above->h;
        else
          joined.push_back({from, y, x - from, 1});
      }
    for (SDL_Rect& each : joined) {
      const SDL_Rect area{each.x * Side, each.y * Side, each.w * Side, each.h * Side};
      SDL_IntersectRect(&area, &_whole, &each);
    }
    return joined;
  }

 private:
  static constexpr int Side = 32;

  size_t At(int x, int y) const { return static_cast<size_t>(y) * _across + x; }

  SDL_Rect _whole;
  int _across, _down;
  std::vector<bool> _marked;
};

}  // namespace

DisplayList::Item& DisplayList::Append(Kind what) {
  Item& item = _items.emplace_back();
  item.What = what;
  item.FirstCorner = _corners.size();
  item.FirstIndex = _indices.size();
  return item;
}

void DisplayList::Begin(const Texture* texture, int reduction, Blend blend) {
  Item& item = Append(Kind::Triangles);
  item.Look = {texture ? texture->shared_from_this() : nullptr, reduction, blend};
}

void DisplayList::Add(std::span<const Vertex> corners, std::span<const int> indices) {
  Item& item = _items.back();
  constexpr float border = Texture::BorderWidth;
  const auto& [picture, reduction, mode] = item.Look;
  const Vector2 size = picture ? picture->Size() : Vector2{}, reduced = picture ? picture->Size(reduction) : Vector2{};
  // The border around the picture is as wide around a reduced one.
  const auto place = [](float share, float pixels, float reducedPixels) {
    const float inside = std::clamp(share, 0.0F, 1.0F);
    const float at = inside * reducedPixels + (share - inside) * pixels + border;
    return std::clamp(at / (reducedPixels + 2 * border), 0.0F, 1.0F);
  };
  Vector2 least{static_cast<float>(_width), static_cast<float>(_height)}, most;
  for (const auto& [position, uv, tint] : corners) {
    least = {std::min(least.X, position.X), std::min(least.Y, position.Y)};
    most = {std::max(most.X, position.X), std::max(most.Y, position.Y)};
    _corners.push_back({position,
                        {place(uv.X, size.X, reduced.X), place(uv.Y, size.Y, reduced.Y)},
                        {ToByte(tint.R * tint.A), ToByte(tint.G * tint.A), ToByte(tint.B * tint.A), ToByte(tint.A)}});
  }
  for (const int index : indices) _indices.push_back(static_cast<int>(item.Corners) + index);
  item.Corners += corners.size();
  item.Indices += indices.size();
  const int x = std::max(0, static_cast<int>(least.X)), y = std::max(0, static_cast<int>(least.Y));
  const SDL_Rect added{x, y, std::min(_width, static_cast<int>(most.X) + 1) - x,
                       std::min(_height, static_cast<int>(most.Y) + 1) - y};
  SDL_UnionRect(&item.Area, &added, &item.Area);
}

void DisplayList::BeginSheet() {
  _openSheets.push_back(_items.size());
  Append(Kind::SheetBegins);
}

void DisplayList::EndSheet(float alpha) {
  Item& end = Append(Kind::SheetEnds);
  const size_t begin = _openSheets.back();
  _openSheets.pop_back();
  end.Alpha = ToByte(alpha);
  for (size_t i = begin + 1; i + 1 < _items.size(); ++i) SDL_UnionRect(&end.Area, &_items[i].Area, &end.Area);
  _items[begin].Area = end.Area;
}

bool DisplayList::IsSame(const Item& own, const DisplayList& other, const Item& others) const {
  return own.What == others.What && own.Look == others.Look && own.Alpha == others.Alpha &&
         SDL_RectEquals(&own.Area, &others.Area) && std::ranges::equal(CornersOf(own), other.CornersOf(others)) &&
         std::ranges::equal(IndicesOf(own), other.IndicesOf(others));
}

// Both lists are walked side by side. Where all that covers a pixel is in both of them and in the same order, the pixel
// is the same.
std::vector<SDL_Rect> DisplayList::ChangesSince(const DisplayList& last) const {
  constexpr size_t Ahead = 50;  // what has moved further in the order counts as new
  if (_width != last._width || _height != last._height || _background != last._background) return {Whole()};
  Squares changes(Whole());
  auto old = last._items.begin();
  for (const Item& each : _items) {
    const auto end = last._items.end() - old > static_cast<ptrdiff_t>(Ahead) ? old + Ahead : last._items.end();
    const auto same = std::find_if(old, end, [&](const Item& known) { return IsSame(each, last, known); });
    if (same == end) {
      changes.Mark(each.Area);
      continue;
    }
    for (; old != same; ++old) changes.Mark(old->Area);
    ++old;
  }
  for (; old != last._items.end(); ++old) changes.Mark(old->Area);
  return changes.Join();
}

std::unordered_map<const Texture*, int> DisplayList::Textures() const {
  std::unordered_map<const Texture*, int> textures;
  for (const Item& each : _items) {
    if (!each.Look.Picture) continue;
    int& reduction = textures[each.Look.Picture.get()];
    reduction = std::max(reduction, each.Look.Reduction);
  }
  return textures;
}

void DisplayList::Show(Target& target, const SDL_Rect& part) const {
  target.Fill(_background);
  for (const Item& each : _items) {
    if (!SDL_HasIntersection(&each.Area, &part)) continue;
    if (each.What == Kind::SheetBegins)
      target.BeginSheet();
    else if (each.What == Kind::SheetEnds)
      target.EndSheet(each.Area, each.Alpha);
    else
      target.Draw(each.Look, CornersOf(each), IndicesOf(each));
  }
}

}  // namespace engine
