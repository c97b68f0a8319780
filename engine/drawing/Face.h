// A font's file as text layout sees it; for this room only. Lengths are in ems, the unit of the letters' size.
#pragma once

#include <map>

#include "engine/drawing/Font.h"

struct SDL_Surface;
typedef struct _TTF_Font TTF_Font;

namespace engine {

class Face {
 public:
  static Face& Of(const Font& font);
  static void CloseAll();
  explicit Face(const std::string& path);
  ~Face();
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;

  bool Has(char32_t letter) const;
  float Width(char32_t before, char32_t letter);  // how much further a line goes with that letter
  float LineHeight() const { return _lineHeight; }
  float Ascent() const { return _ascent; }

  // One line in white, for letters of that many pixels; null when there is nothing to see. It is as high as a line and
  // so many pixels that letters like Ü rise above it.
  SDL_Surface* Render(const std::string& text, float pixels, int& above);

 private:
  TTF_Font* Open(float pixels) const;

  std::string _file;  // its content: letters are read from all over it
  TTF_Font* _measure;
  float _lineHeight = 1, _ascent = 0.8f;
  std::map<float, TTF_Font*> _sizes;
  std::unordered_map<uint64_t, float> _widths;
};

}  // namespace engine
