// Draws a list into memory, for machines without a graphics card; for this room only.
#pragma once

#include <SDL_surface.h>

#include "engine/drawing/DisplayList.h"

namespace engine {

// One part of a picture. Threads can draw several at once.
class Raster final : public DisplayList::Target {
 public:
  Raster(const SDL_Surface& picture, const SDL_Rect& part);

  void Fill(Color color) override;
  void Draw(const DisplayList::Look& look, std::span<const Corner> corners, std::span<const int> indices) override;
  void BeginSheet() override;
  void EndSheet(const SDL_Rect& area, uint8_t alpha) override;

 private:
  // Where pixels are found by their place in the whole picture.
  struct Sheet {
    uint32_t* First;  // of the part
    ptrdiff_t Pitch;
  };
  uint32_t* At(const Sheet& sheet, int x, int y) const {
    return sheet.First + (y - _part.y) * sheet.Pitch + x - _part.x;
  }
  void DrawTriangle(const SDL_Surface& texture, Blend mode, const std::array<const Corner*, 3>& corners);

  SDL_Rect _part;
  int _width;                                  // of the whole picture
  std::vector<Sheet> _sheets;                  // the open one last
  std::vector<std::vector<uint32_t>> _memory;  // of all but the first
};

}  // namespace engine
