#include <SDL.h>
#include <SDL_opengl.h>

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Texture.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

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

// Textures to draw on, kept until another size is asked for. The first one is for the whole picture, the others for
// what fades.
class Sheets {
 public:
  explicit Sheets(SDL_Renderer* renderer) : _renderer(renderer) {}

  SDL_Texture* Get(size_t index, const SDL_Rect& whole) {
    if (index >= _sheets.size()) _sheets.resize(index + 1);
    SDL_Texture*& sheet = _sheets[index];
    int width = 0, height = 0;
    if (sheet) SDL_QueryTexture(sheet, nullptr, nullptr, &width, &height);
    if (sheet && width == whole.w && height == whole.h) return sheet;
    if (sheet) SDL_DestroyTexture(sheet);
    return sheet = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, whole.w, whole.h);
  }

 private:
  SDL_Renderer* _renderer;
  std::vector<SDL_Texture*> _sheets;
};

// One part of the picture. Triangles that look the same go to the card together.
class Batches final : public DisplayList::Target {
 public:
  Batches(SDL_Renderer* renderer, Sheets& sheets, const SDL_Rect& whole, const SDL_Rect& part)
      : _renderer(renderer), _sheets(sheets), _whole(whole), _part(part) {
    Turn();
  }
  ~Batches() {
    Flush();
    SDL_RenderSetClipRect(_renderer, nullptr);
  }

  void Fill(Color color) override {
    SDL_SetRenderDrawBlendMode(_renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(_renderer, ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));
    SDL_RenderFillRect(_renderer, &_part);
  }

  void Draw(const DisplayList::Look& look, std::span<const Corner> corners, std::span<const int> indices) override {
    if (!(look == _look)) Flush();
    _look = look;
    const int first = static_cast<int>(_corners.size());
    _corners.insert(_corners.end(), corners.begin(), corners.end());
    for (const int index : indices) _indices.push_back(first + index);
  }

  void BeginSheet() override {
    Flush();
    ++_depth;
    Turn();
    Fill({0, 0, 0, 0});
  }

  void EndSheet(const SDL_Rect& area, uint8_t alpha) override {
    Flush();
    SDL_Texture* sheet = _sheets.Get(_depth--, _whole);
    Turn();
    SDL_SetTextureBlendMode(sheet, ModeOf(Blend::Normal));
    SDL_SetTextureColorMod(sheet, alpha, alpha, alpha);
    SDL_SetTextureAlphaMod(sheet, alpha);
    SDL_RenderCopy(_renderer, sheet, &area, &area);
  }

 private:
  void Turn() {
    SDL_SetRenderTarget(_renderer, _sheets.Get(_depth, _whole));
    SDL_RenderSetClipRect(_renderer, &_part);
  }

  void Flush() {
    SDL_Texture* texture = _look.Picture ? _look.Picture->OnCard(_look.Reduction) : nullptr;
    if (!_indices.empty() && (texture || !_look.Picture)) {
      if (texture)
        SDL_SetTextureBlendMode(texture, ModeOf(_look.Mode));
      else
        SDL_SetRenderDrawBlendMode(_renderer, ModeOf(_look.Mode));
      const Corner& first = _corners.front();
      static_assert(sizeof(SDL_Color) == sizeof(first.Tint));
      SDL_RenderGeometryRaw(_renderer, texture, &first.Position.X, sizeof(Corner),
                            reinterpret_cast<const SDL_Color*>(first.Tint.data()), sizeof(Corner), &first.Uv.X,
                            sizeof(Corner), static_cast<int>(_corners.size()), _indices.data(),
                            static_cast<int>(_indices.size()), sizeof(int));
    }
    _corners.clear();
    _indices.clear();
  }

  SDL_Renderer* _renderer;
  Sheets& _sheets;
  SDL_Rect _whole, _part;
  size_t _depth = 0;  // sheets that are open
  DisplayList::Look _look;
  std::vector<Corner> _corners;
  std::vector<int> _indices;
};

class Card final : public GraphicsDevice {
 public:
  explicit Card(SDL_Renderer* renderer) : _renderer(renderer), _sheets(renderer) {}
  ~Card() override {
#ifdef __SANITIZE_ADDRESS__
    __lsan_do_leak_check();  // the drivers lose some memory when they end
#endif
    SDL_DestroyRenderer(_renderer);  // and its textures
  }

  void Draw(const DisplayList& list, const std::vector<SDL_Rect>& parts) override {
    _whole = list.Whole();
    Texture::Bring(list.Textures(), _renderer);
    for (const SDL_Rect& each : parts) {
      Batches batches(_renderer, _sheets, _whole, each);
      list.Show(batches, each);
    }
    SDL_SetRenderTarget(_renderer, nullptr);
  }

  void Show(const SDL_Rect& place, const std::vector<SDL_Rect>&) override {
    SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
    SDL_RenderClear(_renderer);
    SDL_Texture* picture = _sheets.Get(0, _whole);
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(_renderer, picture, nullptr, &place);
    SDL_RenderPresent(_renderer);
  }

  Picture Read() override {
    Picture picture{_whole.w, _whole.h, {}};
    picture.Pixels.resize(static_cast<size_t>(picture.Width) * picture.Height * 4);
    SDL_SetRenderTarget(_renderer, _sheets.Get(0, _whole));
    const int failed =
        SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture.Pixels.data(), picture.Width * 4);
    SDL_SetRenderTarget(_renderer, nullptr);
    return failed ? Picture() : picture;
  }

  bool IsEmulated() const override {
    using GetString = const GLubyte*(APIENTRY*)(GLenum);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const GLubyte* name = getString ? getString(GL_RENDERER) : nullptr;
    return name && std::string_view(reinterpret_cast<const char*>(name)).starts_with("llvmpipe");
  }

 private:
  SDL_Renderer* _renderer;
  Sheets _sheets;
  SDL_Rect _whole = {0, 0, 0, 0};
};

}  // namespace

// By name, since SDL would settle for its software renderer, which lacks the blend modes that the game needs. Phones
// have only the second one.
std::unique_ptr<GraphicsDevice> GraphicsDevice::OpenCard(SDL_Window* window) {
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  for (const std::string_view wanted : {"opengl", "opengles2"})
    for (int i = 0; i < SDL_GetNumRenderDrivers(); ++i) {
      SDL_RendererInfo driver;
      if (SDL_GetRenderDriverInfo(i, &driver) != 0 || driver.name != wanted) continue;
      if (SDL_Renderer* device = SDL_CreateRenderer(window, i, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE))
        return std::make_unique<Card>(device);
    }
  return nullptr;
}

}  // namespace engine
