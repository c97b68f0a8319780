#include "engine/drawing/TextBlock.h"

#include <SDL.h>

#include <numbers>

#include "engine/drawing/Face.h"
#include "engine/drawing/Texture.h"

namespace engine {
namespace {

constexpr char32_t LineEnd = U'\n';
constexpr float LargestLetters = 160;  // in pixels; larger ones are drawn from these
constexpr float LargestSide = 8000;    // of a texture, which every device takes
constexpr float SmallLetters = 16;     // in pixels; a whole outline would fill them

struct Letter {
  char32_t Code = 0;
  Face* From = nullptr;
  int Tint = -1;    // of the colour tags; -1 is the text's own
  float Width = 0;  // in ems
};

struct Line {
  size_t First = 0, End = 0;  // without the blanks at its end
  float Width = 0;
};

struct Wrapped {
  std::vector<Line> Lines;
  bool CutsWord = false;
};

// A stretch of one line in one face and colour, as it lies in the texture and in the text. An outlined one has its
// outline right below it in the texture.
struct Run {
  Rect Place, Uv;
  int Tint = -1;
};

// Chinese and Japanese break between any two letters, but not before what closes a phrase.
bool BreaksAnywhere(char32_t code) { return (code >= 0x2E80 && code < 0xAC00) || (code >= 0xF900 && code < 0xFFF0); }
bool ClosesPhrase(char32_t code) {
  constexpr std::u32string_view closing = U"、。，．！？：；）」』】〉》”’ーっゃゅょッャュョ";
  return closing.find(code) != closing.npos;
}

// The font sets points and commas below the figures beside them, where nobody sees them: "$19.99" would be "$1999".
bool StandApart(char32_t before, char32_t letter) {
  const auto isFigure = [](char32_t code) { return code >= U'0' && code <= U'9'; };
  const auto isPoint = [](char32_t code) { return code == U'.' || code == U','; };
  return (isFigure(before) && isPoint(letter)) || (isPoint(before) && isFigure(letter));
}

uint32_t* RowOf(SDL_Surface* surface, int y) {
  return reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(surface->pixels) +
                                     static_cast<ptrdiff_t>(y) * surface->pitch);
}

// How much the outline covers: the letters, moved all around and a little down.
std::vector<uint8_t> Spread(const std::vector<uint8_t>& letters, int width, int height, float outline) {
  constexpr int Steps = 16;
  std::vector<uint8_t> covered = letters;
  for (int i = 0; i < Steps; ++i) {
    const float angle = static_cast<float>(i) * 2 * std::numbers::pi_v<float> / Steps;
    const float right = std::cos(angle) * outline, down = (std::sin(angle) + 0.35F) * outline;
    const int x0 = static_cast<int>(std::floor(right)), y0 = static_cast<int>(std::floor(down));
    const int shareX = static_cast<int>((right - std::floor(right)) * 256);
    const int shareY = static_cast<int>((down - std::floor(down)) * 256);
    const int weights[] = {(256 - shareX) * (256 - shareY), shareX * (256 - shareY), (256 - shareX) * shareY,
                           shareX * shareY};
    for (int y = std::max(0, y0 + 1); y < std::min(height, height + y0); ++y) {
      uint8_t* to = &covered[static_cast<size_t>(y) * width];
      const uint8_t* from = &letters[static_cast<size_t>(y - y0) * width];
      for (int x = std::max(0, x0 + 1); x < std::min(width, width + x0); ++x) {
        const uint8_t* at = from + x - x0;
        const int moved =
            (at[0] * weights[0] + at[-1] * weights[1] + at[-width] * weights[2] + at[-width - 1] * weights[3]) >> 16;
        to[x] = std::max(to[x], static_cast<uint8_t>(moved));
      }
    }
  }
  return covered;
}

// The letters with a margin around, and below them what is seen of their outline. Where the letters will be added to
// it, the outline is black but solid, so that both fade as one. Takes the surface.
SDL_Surface* WithOutline(SDL_Surface* piece, float outline, int margin, float outlineAlpha) {
  const int width = piece->w + 2 * margin, height = piece->h + 2 * margin;
  std::vector<uint8_t> letters(static_cast<size_t>(width) * height);
  for (int y = 0; y < piece->h; ++y)
    for (int x = 0; x < piece->w; ++x)
      letters[static_cast<size_t>(y + margin) * width + x + margin] = static_cast<uint8_t>(RowOf(piece, y)[x] >> 24);
  SDL_FreeSurface(piece);
  const std::vector<uint8_t> covered = Spread(letters, width, height, outline);
  SDL_Surface* both = SDL_CreateRGBSurfaceWithFormat(0, width, 2 * height, 32, SDL_PIXELFORMAT_ARGB8888);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const uint32_t letter = letters[static_cast<size_t>(y) * width + x];
      const float under = static_cast<float>(covered[static_cast<size_t>(y) * width + x]) * outlineAlpha;
      const uint32_t seen = static_cast<uint32_t>(under * static_cast<float>(255 - letter) / 255 + 0.5F);
      const uint32_t solid = letter + seen, light = solid > 0 ? seen * 255 / solid : 0;
      RowOf(both, y)[x] = letter << 24 | 0xFFFFFF;
      RowOf(both, y + height)[x] = solid << 24 | light << 16 | light << 8 | light;
    }
  return both;
}

void FindFaces(const std::shared_ptr<Font>& font, std::vector<const Font*>& seen, std::vector<Face*>& faces) {
  if (!font || std::ranges::find(seen, font.get()) != seen.end()) return;
  seen.push_back(font.get());
  faces.push_back(&Face::Of(*font));
  for (const auto& each : font->Fallbacks()) FindFaces(each, seen, faces);
}

}  // namespace

struct TextBlock::Layout {
  // What it was made from.
  std::string Text;
  TextStyle Style;
  int FontVersion = -1;
  Vector2 Box;
  bool IsPlaced = false, CutsWord = false;

  std::vector<Face*> Faces;  // the first has the say about lines
  std::vector<Letter> Letters;
  std::vector<Color> Tints;
  std::vector<Line> Lines;
  float FontSize = 0;

  std::shared_ptr<Texture> Picture;
  std::vector<Run> Runs;
  float MadeFor = 0, LastAsked = 0;  // pixels per unit

  void Read();
  Wrapped Wrap(size_t first, size_t last, float width) const;
  Wrapped WrapEvenly(size_t first, size_t last, float width) const;
  Wrapped Break(float width, bool isEven = false) const;
  float HeightOf(size_t lineCount) const;
  float TopOf(float height) const;  // of so high lines, below the upper edge of the box
  float LeftOf(float width) const;  // of so wide a line, beside its left edge
  void Place(Vector2 box);
  void Render(float pixelsPerUnit);
};

// Turns the text into letters: the tags are taken out, each letter gets a face that has it.
void TextBlock::Layout::Read() {
  Faces.clear();
  Letters.clear();
  Tints.clear();
  std::vector<const Font*> seen;
  FindFaces(Style.Font ? Style.Font : Font::Default(), seen, Faces);

  std::u32string text = ToUtf32(Text);
  std::vector<int> tints = {-1};
  auto takeTag = [&](std::u32string_view rest) -> size_t {
    if (rest.starts_with(U"<br>")) {
      Letters.push_back({LineEnd});
      return 4;
    }
    if (rest.starts_with(U"</color>")) {
      if (tints.size() > 1) tints.pop_back();
      return 8;
    }
    constexpr std::u32string_view start = U"<color=";
    size_t end = rest.find(U'>');
    Color tint;
    if (!rest.starts_with(start) || end == rest.npos ||
        !Parse(ToUtf8(rest.substr(start.size(), end - start.size())), tint))
      return 0;
    tints.push_back(static_cast<int>(Tints.size()));
    Tints.push_back(tint);
    return end + 1;
  };
  for (size_t i = 0; i < text.size();) {
    if (text[i] == U'<')
      if (size_t length = takeTag(std::u32string_view(text).substr(i))) {
        i += length;
        continue;
      }
    Letter letter{text[i++], Faces.front(), tints.back()};
    if (letter.Code != LineEnd) {
      if (letter.Code < U' ' && letter.Code != U'\t') continue;
      if (letter.Code == U'\t') letter.Code = U' ';
      for (Face* each : Faces)
        if (each->Has(letter.Code)) {
          letter.From = each;
          break;
        }
      bool goesOn = !Letters.empty() && Letters.back().From == letter.From && Letters.back().Code != LineEnd &&
                    !StandApart(Letters.back().Code, letter.Code);
      letter.Width = letter.From->Width(goesOn ? Letters.back().Code : 0, letter.Code);
    }
    Letters.push_back(letter);
  }
}

// What stands between two line ends.
Wrapped TextBlock::Layout::Wrap(size_t first, size_t last, float width) const {
  Wrapped result;
  auto end = [&](size_t from, size_t to) {
    while (to > from && Letters[to - 1].Code == U' ') --to;
    float total = 0;
    for (size_t i = from; i < to; ++i) total += Letters[i].Width;
    result.Lines.push_back({from, to, total});
  };
  size_t lastBreak = first;
  float reached = 0;
  for (size_t i = first; i < last; ++i) {
    char32_t code = Letters[i].Code;
    if (i > first && BreaksAnywhere(code) && !ClosesPhrase(code)) lastBreak = i;
    reached += Letters[i].Width;
    if (reached > width && i > first && code != U' ') {
      if (lastBreak <= first) {
        lastBreak = i;  // a word longer than the line
        result.CutsWord = true;
      }
      end(first, lastBreak);
      first = lastBreak;
      reached = 0;
      for (size_t k = first; k <= i; ++k) reached += Letters[k].Width;
    }
    if (code == U' ' || code == U'-' || BreaksAnywhere(code)) lastBreak = i + 1;
  }
  end(first, last);
  return result;
}

// Where the last line would be short or one word alone, all are alike in length, and no more than the width asks for.
Wrapped TextBlock::Layout::WrapEvenly(size_t first, size_t last, float width) const {
  Wrapped evenly = Wrap(first, last, width);
  const Line& end = evenly.Lines.back();
  const bool hasWords = std::any_of(Letters.begin() + static_cast<ptrdiff_t>(end.First),
                                    Letters.begin() + static_cast<ptrdiff_t>(end.End),
                                    [](const Letter& each) { return each.Code == U' '; });
  if (evenly.CutsWord || (hasWords && end.Width > width / 2)) return evenly;
  float low = width / 2;
  for (int step = 0; step < 6 && evenly.Lines.size() > 1; ++step) {
    const float middle = (low + width) / 2;
    Wrapped narrower = Wrap(first, last, middle);
    if (narrower.CutsWord || narrower.Lines.size() > evenly.Lines.size()) {
      low = middle;
    } else {
      width = middle;
      evenly = std::move(narrower);
    }
  }
  return evenly;
}

Wrapped TextBlock::Layout::Break(float width, bool isEven) const {
  Wrapped all;
  for (size_t first = 0, last = 0; first <= Letters.size(); first = last + 1) {
    last = first;
    while (last < Letters.size() && Letters[last].Code != LineEnd) ++last;
    const Wrapped each = isEven ? WrapEvenly(first, last, width) : Wrap(first, last, width);
    all.Lines.insert(all.Lines.end(), each.Lines.begin(), each.Lines.end());
    all.CutsWord |= each.CutsWord;
  }
  return all;
}

// In ems; further apart lines don't push the first one down.
float TextBlock::Layout::HeightOf(size_t lineCount) const {
  return Faces.front()->LineHeight() * (1 + static_cast<float>(lineCount - 1) * Style.LineSpacing);
}

float TextBlock::Layout::TopOf(float height) const {
  const float free = Box.Y - height;
  return Style.Place == TextPlace::Top ? 0 : Style.Place == TextPlace::Bottom ? free : free / 2;
}

float TextBlock::Layout::LeftOf(float width) const {
  const float free = Box.X - width;
  return Style.Align == TextAlign::Left ? 0 : Style.Align == TextAlign::Right ? free : free / 2;
}

void TextBlock::Layout::Place(Vector2 box) {
  Box = box;
  IsPlaced = true;
  MadeFor = 0;
  constexpr float tolerance = 0.001f, unlimited = std::numeric_limits<float>::max();
  auto widthAt = [&](float size) { return Style.Wraps ? box.X / size + tolerance : unlimited; };
  auto fits = [&](float size) {
    const Wrapped text = Break(widthAt(size));
    return !text.CutsWord && HeightOf(text.Lines.size()) * size <= box.Y + tolerance &&
           std::ranges::all_of(text.Lines, [&](const Line& each) { return each.Width * size <= box.X + tolerance; });
  };
  FontSize = Style.FontSize;
  if (Style.AutoSize) {
    // Steps of one unit, so that neighbouring texts seldom differ by a hair.
    float low = 0, high = std::max(0.0f, std::floor(Style.MaxSize - Style.MinSize));
    while (low < high) {
      float middle = std::ceil((low + high) / 2);
      if (fits(Style.MinSize + middle))
        low = middle;
      else
        high = middle - 1;
    }
    FontSize = Style.MinSize + low;
  }
  Wrapped text = Break(widthAt(FontSize), true);
  Lines = std::move(text.Lines);
  CutsWord = text.CutsWord;
}

void TextBlock::Layout::Render(float pixelsPerUnit) {
  MadeFor = pixelsPerUnit;
  Runs.clear();
  Picture = nullptr;
  float widest = 1;
  for (const Line& each : Lines) widest = std::max(widest, each.Width);
  float pixels = std::min({FontSize * pixelsPerUnit, LargestLetters, LargestSide / widest});
  pixels = std::max(1.0f, std::round(pixels * 4) / 4);
  float unitsPerPixel = FontSize / pixels;
  const float outline = Style.Outline / unitsPerPixel * (pixels < SmallLetters ? 0.5F : 1);
  const int margin = outline > 0 ? static_cast<int>(std::ceil(1.35F * outline)) + 1 : 0;

  // One below the other, in as many columns as it takes, each in white: the colour comes with drawing.
  std::vector<SDL_Surface*> pieces;
  int width = 0, height = 0, left = 0, next = 0;
  const float step = Faces.front()->LineHeight() * Style.LineSpacing * FontSize;
  float top = TopOf(HeightOf(Lines.size()) * FontSize);
  for (const Line& line : Lines) {
    float x = LeftOf(line.Width * FontSize);
    for (size_t i = line.First; i < line.End;) {
      const Letter& first = Letters[i];
      std::u32string text;
      float start = x;
      for (; i < line.End && Letters[i].From == first.From && Letters[i].Tint == first.Tint; ++i) {
        if (!text.empty() && StandApart(text.back(), Letters[i].Code)) break;
        text += Letters[i].Code;
        x += Letters[i].Width * FontSize;
      }
      int above = 0;
      SDL_Surface* piece = first.From->Render(ToUtf8(text), pixels, above);
      if (!piece) continue;
      if (margin > 0) piece = WithOutline(piece, outline, margin, Style.OutlineColor.A);
      const Vector2 size = {static_cast<float>(piece->w), static_cast<float>(margin > 0 ? piece->h / 2 : piece->h)};
      const float drop = (Faces.front()->Ascent() - first.From->Ascent()) * FontSize -  // onto the same base line
                         static_cast<float>(above) * unitsPerPixel;
      const float room = static_cast<float>(margin) * unitsPerPixel;
      if (static_cast<float>(next + piece->h) > LargestSide) {
        left = width + 1;
        next = 0;
      }
      Runs.push_back({{start - room, top + drop - room, size.X * unitsPerPixel, size.Y * unitsPerPixel},
                      {static_cast<float>(left), static_cast<float>(next), size.X, size.Y},
                      first.Tint});
      pieces.push_back(piece);
      width = std::max(width, left + piece->w);
      next += piece->h + 1;
      height = std::max(height, next);
    }
    top += step;
  }
  if (pieces.empty()) return;
  SDL_Surface* whole = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
  for (size_t i = 0; i < pieces.size(); ++i) {
    SDL_Rect place = {static_cast<int>(Runs[i].Uv.X), static_cast<int>(Runs[i].Uv.Y), 0, 0};
    SDL_SetSurfaceBlendMode(pieces[i], SDL_BLENDMODE_NONE);
    SDL_BlitSurface(pieces[i], nullptr, whole, &place);
    SDL_FreeSurface(pieces[i]);
    Rect& uv = Runs[i].Uv;
    uv = {uv.X / static_cast<float>(width), uv.Y / static_cast<float>(height), uv.Width / static_cast<float>(width),
          uv.Height / static_cast<float>(height)};
  }
  Picture = Texture::FromSurface(whole);
  if (!Picture) Runs.clear();
}

void TextStyle::Describe(Fields& f) {
  f("Font", Font, {.Optional = true});
  FIELDS(f, FontSize, Align, Place, LineSpacing, Wraps, AutoSize, MinSize, MaxSize, Outline, OutlineColor)
}

TextBlock::TextBlock() = default;
TextBlock::~TextBlock() = default;

TextBlock::Layout& TextBlock::Current() {
  if (!_layout || _layout->Text != Text || _layout->Style != Style || _layout->FontVersion != Font::Version()) {
    _layout = std::make_unique<Layout>();
    _layout->Text = Text;
    _layout->Style = Style;
    _layout->FontVersion = Font::Version();
    _layout->Read();
  }
  return *_layout;
}

Vector2 TextBlock::PreferredSize(float width) {
  const Layout& layout = Current();
  const std::vector<Line> lines =
      layout.Break(width > 0 ? width / Style.FontSize : std::numeric_limits<float>::max()).Lines;
  float widest = 0;
  for (const Line& each : lines) widest = std::max(widest, each.Width);
  return Vector2{widest, layout.HeightOf(lines.size())} * Style.FontSize;
}

TextBlock::Layout& TextBlock::PlacedIn(const Rect& box) {
  Layout& layout = Current();
  if (!layout.IsPlaced || layout.Box != box.Size()) layout.Place(box.Size());
  return layout;
}

TextBlock::Fit TextBlock::FitInto(const Rect& box) {
  const Layout& layout = PlacedIn(box);
  float width = 0;
  for (const Line& each : layout.Lines) width = std::max(width, each.Width * layout.FontSize);
  const float height = layout.HeightOf(layout.Lines.size()) * layout.FontSize;
  return {layout.FontSize,
          {box.X + layout.LeftOf(width), box.Max().Y - layout.TopOf(height) - height, width, height},
          layout.CutsWord};
}

void TextBlock::Draw(Painter& painter, const Matrix& toWorld, const Rect& box, Color tint) {
  if (Text.empty() || !painter.Sees(toWorld, box)) return;
  Layout& layout = PlacedIn(box);

  // While the size changes from frame to frame, letters that are nearly right will do.
  float scale = painter.PixelsPerUnit() * toWorld.ApplyToDirection({0, 1}).Length();
  if (scale <= 0) return;
  bool isFar = scale > layout.MadeFor * 1.5f || scale < layout.MadeFor / 1.5f;
  if (isFar || (scale != layout.MadeFor && scale == layout.LastAsked)) layout.Render(scale);
  layout.LastAsked = scale;

  const bool hasOutline = Style.Outline > 0;
  const auto drawAll = [&](bool isOutline) {
    for (const Run& each : layout.Runs) {
      Matrix place = toWorld;
      Rect rect = {box.X + each.Place.X, box.Max().Y - each.Place.Y - each.Place.Height, each.Place.Width,
                   each.Place.Height};
      if (toWorld.B == 0 && toWorld.C == 0) {
        // Sharp letters need their pixels on those of the screen.
        Vector2 corner = toWorld.Apply({rect.X, rect.Max().Y}), shift = painter.ToPixelCorner(corner) - corner;
        place.X += shift.X;
        place.Y += shift.Y;
      }
      Color color = each.Tint < 0 ? tint : layout.Tints[static_cast<size_t>(each.Tint)].WithAlpha(tint.A);
      Rect uv = each.Uv;
      if (isOutline) {
        uv.Y += uv.Height;
        color = Style.OutlineColor.WithAlpha(tint.A);
      }
      painter.DrawRect(layout.Picture.get(), place, rect, uv, color,
                       hasOutline && !isOutline ? Blend::Add : Blend::Normal);
    }
  };
  if (hasOutline) drawAll(true);
  drawAll(false);
}

}  // namespace engine
