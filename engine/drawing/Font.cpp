#include "engine/drawing/Font.h"

#include <SDL_ttf.h>

#include "engine/drawing/DefaultFont.h"
#include "engine/drawing/Face.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

constexpr float MeasuredPixels = 1000;  // large enough for widths without rounding
constexpr size_t MostSizes = 16;        // kept open of one face

struct State {
  std::map<std::string, std::unique_ptr<Face>> Faces;
  std::shared_ptr<Font> Default;
  int Version = 0;
};

State& Now() {
  static State state;
  return state;
}

}  // namespace

// --- Font

void Font::Describe(Fields& f) {
  FIELDS(f, File)
  f("Fallbacks", _fallbacks, {.Optional = true});
}

int Font::Version() { return Now().Version; }

std::shared_ptr<Font> Font::Default() {
  std::shared_ptr<Font>& font = Now().Default;
  if (!font) {
    auto asian = std::make_shared<Font>();
    asian->File = "fonts/DroidSansFallback.ttf";
    font = std::make_shared<Font>();
    font->File = "fonts/Comfortaa-Bold.ttf";
    font->_fallbacks = {asian};
  }
  return font;
}

void SetDefaultFont(std::shared_ptr<Font> font) {
  Now().Default = std::move(font);
  ++Now().Version;  // all texts are laid out anew
}

// --- Face

Face& Face::Of(const Font& font) {
  std::unique_ptr<Face>& face = Now().Faces[font.File];
  if (!face) face = std::make_unique<Face>((Files::ContentFolder() / font.File).string());
  return *face;
}

void Face::CloseAll() {
  int version = Now().Version + 1;  // what was laid out with these faces isn't used again
  Now() = {};
  Now().Version = version;
  if (TTF_WasInit()) TTF_Quit();
}

Face::Face(const std::string& path) {
  if (!TTF_WasInit()) TTF_Init();
  Guarded([&] { _file = Files::Read(path); });
  _measure = Open(MeasuredPixels);
  if (!_measure) {
    Console::Write(LogType::Error, "Drawing", Format("Can't open the font {0}: {1}", path, TTF_GetError()));
    return;
  }
  _lineHeight = static_cast<float>(TTF_FontLineSkip(_measure)) / MeasuredPixels;
  _ascent = static_cast<float>(TTF_FontAscent(_measure)) / MeasuredPixels;
}

Face::~Face() {
  if (_measure) TTF_CloseFont(_measure);
  for (auto& [pixels, font] : _sizes) TTF_CloseFont(font);
}

TTF_Font* Face::Open(float pixels) const {
  // A letter of one point has as many pixels as there are in a 72nd of an inch, which allows sizes between two pixels.
  auto density = static_cast<unsigned>(std::lround(pixels * 72));
  SDL_RWops* file = SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size()));
  TTF_Font* font = TTF_OpenFontDPIRW(file, 1, 1, density, density);
  if (font) TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
  return font;
}

bool Face::Has(char32_t letter) const { return _measure && TTF_GlyphIsProvided32(_measure, letter); }

float Face::Width(char32_t before, char32_t letter) {
  auto [found, isNew] = _widths.try_emplace(static_cast<uint64_t>(before) << 32 | letter, 0.0f);
  if (isNew && _measure) {
    auto measure = [&](std::u32string_view text) {
      int width = 0;
      TTF_SizeUTF8(_measure, ToUtf8(text).c_str(), &width, nullptr);
      return static_cast<float>(width) / MeasuredPixels;
    };
    // With the one before it, since some pairs stand closer.
    char32_t pair[] = {before, letter};
    found->second = before ? measure({pair, 2}) - measure({pair, 1}) : measure({pair + 1, 1});
  }
  return found->second;
}

SDL_Surface* Face::Render(const std::string& text, float pixels, int& above) {
  if (!_measure) return nullptr;
  TTF_Font*& font = _sizes[pixels];
  if (!font && _sizes.size() > MostSizes) {
    for (auto& [each, old] : _sizes)
      if (old) TTF_CloseFont(old);
    _sizes.clear();
    return Render(text, pixels, above);
  }
  if (!font) font = Open(pixels);
  above = 0;
  for (const char32_t letter : ToUtf32(text)) {
    int top = 0;
    TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, &top, nullptr);
    above = std::max(above, top - TTF_FontAscent(font));
  }
  return TTF_RenderUTF8_Blended(font, text.c_str(), {255, 255, 255, 255});
}

}  // namespace engine
