// What a picture consists of, as the graphics device takes it; for this room only.
#pragma once

#include <SDL_rect.h>

#include <array>
#include <memory>
#include <span>
#include <unordered_set>
#include <vector>

#include "engine/drawing/Painter.h"

struct SDL_Renderer;

namespace engine {

// Triangles in pixels, the upper ones last. Compared with the list that was drawn before, it tells which parts of the
// picture have to be drawn again.
class DisplayList {
 public:
  DisplayList() = default;
  DisplayList(int width, int height, Color background) : _width(width), _height(height), _background(background) {}

  // What follows has this texture, until the next call.
  void Begin(const Texture* texture, int reduction, Blend blend);
  void Add(std::span<const Vertex> corners, std::span<const int> indices);  // in pixels

  // Everything until the matching end is drawn on a clear sheet of its own, which then fades as one.
  void BeginSheet();
  void EndSheet(float alpha);

  std::unordered_set<const Texture*> Textures() const;

  // Rectangles that don't overlap; none when both show the same.
  std::vector<SDL_Rect> ChangesSince(const DisplayList& last) const;
  // Draws one part of the picture onto the device's target, which has its size.
  void Show(SDL_Renderer* device, const SDL_Rect& part) const;
  SDL_Rect Whole() const { return {0, 0, _width, _height}; }

 private:
  struct Corner {
    Vector2 Position, Uv;
    std::array<uint8_t, 4> Tint;
    bool operator==(const Corner&) const = default;
  };
  enum class Kind { Triangles, SheetBegins, SheetEnds };
  struct Item {
    Kind What = Kind::Triangles;
    std::shared_ptr<const Texture> Picture;
    int Reduction = 0;
    Blend Mode = Blend::Normal;
    uint8_t Alpha = 255;  // of a sheet
    size_t FirstCorner = 0, Corners = 0, FirstIndex = 0, Indices = 0;
    SDL_Rect Area = {0, 0, 0, 0};
  };

  Item& Append(Kind what);
  bool IsSame(const Item& own, const DisplayList& other, const Item& others) const;

  int _width = 0, _height = 0;
  Color _background;
  std::vector<Item> _items;
  std::vector<size_t> _openSheets;  // where they begin
  std::vector<Corner> _corners;
  std::vector<int> _indices;  // counted from the item's first corner
};

}  // namespace engine
