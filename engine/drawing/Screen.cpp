#include "engine/drawing/Screen.h"

#include <SDL.h>
#include <SDL_image.h>
#include <SDL_opengl.h>
#include <malloc.h>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Clip.h"
#include "engine/drawing/Cover.h"
#include "engine/drawing/DisplayList.h"
#include "engine/drawing/Face.h"
#include "engine/drawing/Figure.h"
#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/files/Files.h"
#include "engine/frames/Application.h"
#include "engine/frames/Frames.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"
#include "engine/objects/Types.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {
namespace {

constexpr int ShapeWidth = 9, ShapeHeight = 16;

struct State {
  SDL_Window* Window = nullptr;
  SDL_Renderer* Device = nullptr;
  bool IsShown = false;    // a real window
  bool IsCovered = false;  // by others
  bool HasFailed = false;  // the machine can't draw: said once
  bool IsKept = false;     // what the window showed can be drawn on again
  SDL_Rect Area = {0, 0, 540, 960};
  std::vector<SDL_Texture*> Sheets;
  DisplayList Drawn;        // what the picture shows
  bool IsNewScene = false;  // not drawn yet
};

State& Now() {
  static State state;
  return state;
}

bool Fail(std::string_view what) {
  Console::Write(LogType::Error, "Drawing", Format("{0}: {1}", what, SDL_GetError()));
  return false;
}

// By name, since SDL would settle for its software renderer, which lacks the blend modes that the game needs. The first
// one is faster on machines without a graphics card; phones have only the second.
SDL_Renderer* MakeDevice(SDL_Window* window, uint32_t flags) {
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  for (std::string_view wanted : {"opengl", "opengles2"})
    for (int i = 0; i < SDL_GetNumRenderDrivers(); ++i) {
      SDL_RendererInfo driver;
      if (SDL_GetRenderDriverInfo(i, &driver) != 0 || driver.name != wanted) continue;
      if (SDL_Renderer* device = SDL_CreateRenderer(window, i, flags | SDL_RENDERER_TARGETTEXTURE)) return device;
    }
  return nullptr;
}

// Without a graphics card each picture is copied to the window, and the next one begins with it. Elsewhere the window's
// memory may hold an older one.
bool IsDrawnByProcessor() {
  using GetString = const GLubyte*(APIENTRY*)(GLenum);
  const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  const GLubyte* name = getString ? getString(GL_RENDERER) : nullptr;
  return name && std::string_view(reinterpret_cast<const char*>(name)).starts_with("llvmpipe");
}

// Leaves everything as it was before `Open`.
void CloseDevice() {
  State& now = Now();
  Texture::LeaveDevice();
  if (now.Device) SDL_DestroyRenderer(now.Device);  // and its textures
  if (now.Window) SDL_DestroyWindow(now.Window);
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  now.Window = nullptr;
  now.Device = nullptr;
  now.Sheets = {};
  now.Drawn = {};
  now.IsShown = now.IsKept = false;
}

// The largest area of the game's shape in the middle of the window.
void FitArea() {
  State& now = Now();
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(now.Device, &width, &height);
  SDL_Rect& area = now.Area;
  area.w = std::max(1, std::min(width, height * ShapeWidth / ShapeHeight));
  area.h = std::max(1, std::min(height, area.w * ShapeHeight / ShapeWidth));
  area.x = (width - area.w) / 2;
  area.y = (height - area.h) / 2;
}

bool Open(const std::string& title, bool isShown) {
  State& now = Now();
  if (!isShown && !SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("No video driver");
  SDL_Rect desk{0, 0, 0, 0};
  int height = 960;
  if (isShown && SDL_GetDisplayUsableBounds(0, &desk) == 0) height = desk.h * 9 / 10;
  // Without a display SDL settles for a driver whose windows nobody sees.
  if (isShown && !SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    SDL_SetError("There is no display");
  else
    now.Window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  height * ShapeWidth / ShapeHeight, height,
                                  isShown ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN);
  if (now.Window) now.Device = MakeDevice(now.Window, isShown ? SDL_RENDERER_PRESENTVSYNC : 0);
  if (!now.Device) {
    Fail("No graphics device");
    CloseDevice();
    return false;
  }
  now.IsShown = isShown;
  now.IsKept = isShown && IsDrawnByProcessor();
  if (isShown) FitArea();
  return true;
}

void ClearWindow() {
  SDL_SetRenderDrawColor(Now().Device, 0, 0, 0, 255);
  SDL_RenderClear(Now().Device);
}

// The picture stays where it is from frame to frame: in the window, or on the first sheet.
void TurnToPicture() {
  State& now = Now();
  SDL_SetRenderTarget(now.Device, now.IsKept ? nullptr : GraphicsDevice::GetSheet(0, now.Area.w, now.Area.h));
  if (now.IsKept) SDL_RenderSetViewport(now.Device, &now.Area);
}

void OpenFrame() {
  if (Now().IsShown) FitArea();
  OpenGui();
}

void Show() {
  State& now = Now();
  CloseGui();
  if (!now.IsShown || now.IsCovered) return;
  if (!GraphicsDevice::UpdatePicture()) return;
  if (!now.IsKept) {
    ClearWindow();
    SDL_SetTextureBlendMode(now.Sheets[0], SDL_BLENDMODE_NONE);
    SDL_RenderCopy(now.Device, now.Sheets[0], nullptr, &now.Area);
  }
  SDL_RenderPresent(now.Device);
}

void SceneWasLoaded(Scene&, SceneMode mode) {
  if (mode == SceneMode::Replace) Now().IsNewScene = true;
}

void Take(const SDL_Event& event) {
  if (Cover::IsTold(event)) Application::SetCovered(Now().IsCovered = Cover::IsFull(event));
  if (event.type == SDL_WINDOWEVENT || event.type == SDL_RENDER_TARGETS_RESET) Now().Drawn = {};  // it may be lost
}

}  // namespace

SDL_Renderer* GraphicsDevice::Get() {
  State& now = Now();
  if (!now.Device && !now.HasFailed) now.HasFailed = !Open("", false);
  return now.Device;
}

SDL_Texture* GraphicsDevice::GetSheet(size_t index, int width, int height) {
  std::vector<SDL_Texture*>& sheets = Now().Sheets;
  if (index >= sheets.size()) sheets.resize(index + 1);
  SDL_Texture*& sheet = sheets[index];
  int oldWidth = 0, oldHeight = 0;
  if (sheet) SDL_QueryTexture(sheet, nullptr, nullptr, &oldWidth, &oldHeight);
  if (sheet && oldWidth == width && oldHeight == height) return sheet;
  if (sheet) SDL_DestroyTexture(sheet);
  // In the order of colours that windows have, which is the one that machines without a graphics card draw fastest in.
  return sheet = SDL_CreateTexture(Get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
}

bool GraphicsDevice::UpdatePicture() {
  State& now = Now();
  SDL_Renderer* device = Get();
  if (!device) return false;
  DisplayList next = DrawWorld();
  DrawGui(next);
  const std::vector<SDL_Rect> changes = next.ChangesSince(now.Drawn);
  if (changes.empty()) return false;
  const SDL_Rect whole = next.Whole();
  const std::unordered_set<const Texture*> textures = next.Textures();
  if (std::exchange(now.IsNewScene, false)) {
    now.Drawn = {};
    Texture::KeepOnly(textures);
    malloc_trim(0);  // as much as a scene needs is all over the memory
  }
  Texture::Bring(textures);
  TurnToPicture();
  if (now.IsKept && SDL_RectEquals(&changes.front(), &whole)) ClearWindow();
  for (const SDL_Rect& each : changes) next.Show(device, each);
  SDL_SetRenderTarget(device, nullptr);
  now.Drawn = std::move(next);
  return true;
}

bool Screen::OpenWindow(const std::string& title) {
  Close();
  if (!Open(title, true)) return false;
  Cover::Ask(Now().Window);
  if (SDL_Surface* icon = IMG_Load(Files::FindResource("icon", ResourceKind::Picture).c_str())) {
    SDL_SetWindowIcon(Now().Window, icon);
    SDL_FreeSurface(icon);
  }
  return true;
}

int Screen::Width() { return Now().Area.w; }
int Screen::Height() { return Now().Area.h; }
Vector2 Screen::Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }

void Screen::SetSize(int width, int height) {
  if (!Now().IsShown && width > 0 && height > 0) Now().Area = {0, 0, width, height};
}

Vector2 Screen::FromWindow(Vector2 point) {
  const State& now = Now();
  if (now.IsShown) {
    // Windows count in points, of which a dense display has fewer than pixels.
    int points = 0, pixels = 0;
    SDL_GetWindowSize(now.Window, &points, nullptr);
    SDL_GetRendererOutputSize(now.Device, &pixels, nullptr);
    if (points > 0) point = point * (static_cast<float>(pixels) / static_cast<float>(points));
  }
  return {point.X - static_cast<float>(now.Area.x), static_cast<float>(now.Area.y + now.Area.h) - point.Y};
}

Picture Screen::Take() {
  SDL_Renderer* device = GraphicsDevice::Get();
  if (!device) return {};
  Picture picture{Width(), Height(), {}};
  GraphicsDevice::UpdatePicture();
  TurnToPicture();
  picture.Pixels.resize(static_cast<size_t>(picture.Width) * picture.Height * 4);
  int failed = SDL_RenderReadPixels(device, nullptr, SDL_PIXELFORMAT_RGBA32, picture.Pixels.data(), picture.Width * 4);
  SDL_SetRenderTarget(device, nullptr);
  if (failed) {
    Fail("No picture");
    return {};
  }
  return picture;
}

void Screen::Close() {
#ifdef __SANITIZE_ADDRESS__
  if (Now().Device) __lsan_do_leak_check();  // the graphics drivers lose some memory when they end
#endif
  CloseDevice();
  Now() = {};
}

Color Picture::At(Vector2 point) const {
  int x = static_cast<int>(std::floor(point.X)), y = Height - 1 - static_cast<int>(std::floor(point.Y));
  if (x < 0 || y < 0 || x >= Width || y >= Height) return {0, 0, 0, 1};
  const uint8_t* pixel = &Pixels[(static_cast<size_t>(y) * Width + x) * 4];
  return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

bool Picture::SavePng(const std::string& path) const {
  if (IsEmpty()) return false;
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(Pixels.data()), Width, Height, 32,
                                                            Width * 4, SDL_PIXELFORMAT_RGBA32);
  bool isSaved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
  SDL_FreeSurface(surface);
  return isSaved || Fail("Picture not saved to " + path);
}

void StartDrawing() {
  StartGui();
  Frames::Each().Draw.Add(&OpenFrame);
  Frames::Each().Gui.Add(&Show);
  Application::Events().Add(&Take);
  Scenes::WasLoaded().Add(&SceneWasLoaded);
  for (const char* ending : {".png", ".jpg"}) Packages::AddLoader<&Sprite::Load>(ending);
}

void StopDrawing() {
  Frames::Each().Draw.Remove(&OpenFrame);
  Frames::Each().Gui.Remove(&Show);
  Application::Events().Remove(&Take);
  Scenes::WasLoaded().Remove(&SceneWasLoaded);
  StopGui();
  ForgetWorld();
  Face::CloseAll();
  Screen::Close();
}

void RegisterDrawing() {
  Types::Add<Camera, Clip, ClipRenderer, Figure, FigureRenderer, Font, ParticleEffect, ParticleRenderer, SpriteMask,
             SpriteRenderer, TextRenderer>();
}

}  // namespace engine
