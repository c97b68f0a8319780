// What a picture consists of, as the graphics device takes it; for this room only.
#pragma once

#include <SDL_rect.h>

#include <array>
#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/drawing/Painter.h"

namespace engine {

inline uint8_t ToByte(float share) { return static_cast<uint8_t>(std::clamp(share, 0.0F, 1.0F) * 255 + 0.5F); }

// Of a triangle: the place in the picture in pixels, that in the texture with its border from 0 to 1, and a colour with
// its alpha multiplied in.
struct Corner {
  Vector2 Position, Uv;
  std::array<uint8_t, 4> Tint;
  bool operator==(const Corner&) const = default;
};

// Triangles in pixels, the upper ones last. Compared with the list that was drawn before, it tells which parts of the
// picture have to be drawn again.
class DisplayList {
 public:
  // What triangles have in common.
  struct Look {
    std::shared_ptr<const Texture> Picture;
    int Reduction = 0;
    Blend Mode = Blend::Normal;
    bool operator==(const Look&) const = default;
  };
  // What a list is drawn on. Sheets lie on each other; whatever is drawn goes to the one on top.
  class Target {
   public:
    virtual void Fill(Color color) = 0;
    virtual void Draw(const Look& look, std::span<const Corner> corners, std::span<const int> indices) = 0;
    virtual void BeginSheet() = 0;
    virtual void EndSheet(const SDL_Rect& area, uint8_t alpha) = 0;

   protected:
    ~Target() = default;
  };

  DisplayList() = default;
  DisplayList(int width, int height, Color background) : _width(width), _height(height), _background(background) {}

  // What follows has this texture, until the next call.
  void Begin(const Texture* texture, int reduction, Blend blend);
  void Add(std::span<const Vertex> corners, std::span<const int> indices);  // in pixels

  // Everything until the matching end is drawn on a clear sheet of its own, which then fades as one.
  void BeginSheet();
  void EndSheet(float alpha);

  // With the greatest reduction in which each is needed.
  std::unordered_map<const Texture*, int> Textures() const;

  // Dirty rectangles, which don't overlap; none when both show the same.
  std::vector<SDL_Rect> ChangesSince(const DisplayList& last) const;
  // Draws at least what is seen in one part of the picture.
  void Show(Target& target, const SDL_Rect& part) const;
  SDL_Rect Whole() const { return {0, 0, _width, _height}; }

 private:
  enum class Kind { Triangles, SheetBegins, SheetEnds };
  struct Item {
    Kind What = Kind::Triangles;
    DisplayList::Look Look;
    uint8_t Alpha = 255;  // of a sheet
    size_t FirstCorner = 0, Corners = 0, FirstIndex = 0, Indices = 0;
    SDL_Rect Area = {0, 0, 0, 0};
  };

  Item& Append(Kind what);
  std::span<const Corner> CornersOf(const Item& item) const {
    return std::span(_corners).subspan(item.FirstCorner, item.Corners);
  }
  std::span<const int> IndicesOf(const Item& item) const {
    return std::span(_indices).subspan(item.FirstIndex, item.Indices);
  }
  bool IsSame(const Item& own, const DisplayList& other, const Item& others) const;

  int _width = 0, _height = 0;
  Color _background;
  std::vector<Item> _items;
  std::vector<size_t> _openSheets;  // where they begin
  std::vector<Corner> _corners;
  std::vector<int> _indices;  // counted from the item's first corner
};

}  // namespace engine
