#include "engine/drawing/Screen.h"

#include <SDL.h>
#include <SDL_image.h>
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

namespace engine {
namespace {

constexpr int ShapeWidth = 9, ShapeHeight = 16;
constexpr int SmallestHeight = 480;  // of the window: nobody could read a smaller one

struct State {
  SDL_Window* Window = nullptr;
  std::unique_ptr<GraphicsDevice> Device;
  bool IsCovered = false;  // by other windows
  SDL_Rect Area = {0, 0, 540, 960};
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

// Without a graphics card OpenGL draws by the processor, too, which takes it three times as long. Asking there first
// would cost the start a third of a second.
std::unique_ptr<GraphicsDevice> OpenDevice(SDL_Window* window) {
  const auto hasFile = [](const char* path) { return std::filesystem::exists(path); };
  const bool mayHaveCard =
      SDL_GetPlatform() != std::string_view("Linux") || hasFile("/dev/dri/renderD128") || hasFile("/dev/nvidiactl");
  std::unique_ptr<GraphicsDevice> card = mayHaveCard ? GraphicsDevice::OpenCard(window) : nullptr;
  return card && !card->IsEmulated() ? std::move(card) : GraphicsDevice::OpenProcessor(window);
}

// A pixel more rather than a black line at the edge.
constexpr int WidthFor(int height) { return (height * ShapeWidth + ShapeHeight - 1) / ShapeHeight; }
constexpr int HeightFor(int width) { return (width * ShapeHeight + ShapeWidth - 1) / ShapeWidth; }

// The largest area of the game's shape in the middle of the window.
void FitArea() {
  State& now = Now();
  int width = 0, height = 0;
  SDL_GetWindowSizeInPixels(now.Window, &width, &height);
  SDL_Rect& area = now.Area;
  area.w = std::max(1, std::min(width, WidthFor(height)));
  area.h = std::max(1, std::min(height, HeightFor(area.w)));
  area.x = (width - area.w) / 2;
  area.y = (height - area.h) / 2;
}

void OpenFrame() {
  if (Now().Window) FitArea();
  OpenGui();
}

void Show() {
  State& now = Now();
  CloseGui();
  if (!now.Window || now.IsCovered) return;
  if (const std::vector<SDL_Rect> changes = UpdatePicture(); !changes.empty()) now.Device->Show(now.Area, changes);
}

void SceneWasLoaded(Scene&, SceneMode mode) {
  if (mode == SceneMode::Replace) Now().IsNewScene = true;
}

void Take(const SDL_Event& event) {
  if (Cover::IsTold(event)) Application::SetCovered(Now().IsCovered = Cover::IsFull(event));
  if (event.type == SDL_WINDOWEVENT || event.type == SDL_RENDER_TARGETS_RESET) Now().Drawn = {};  // it may be lost
}

}  // namespace

std::vector<SDL_Rect> UpdatePicture() {
  State& now = Now();
  if (!now.Device) now.Device = GraphicsDevice::OpenProcessor(nullptr);
  DisplayList next = DrawWorld();
  DrawGui(next);
  const std::vector<SDL_Rect> changes = next.ChangesSince(now.Drawn);
  if (changes.empty()) return {};
  if (std::exchange(now.IsNewScene, false)) {
    now.Drawn = {};
    Texture::KeepOnly(next.Textures());
    malloc_trim(0);  // as much as a scene needs is all over the memory
  }
  now.Device->Draw(next, changes);
  now.Drawn = std::move(next);
  return changes;
}

bool Screen::OpenWindow(const std::string& title) {
  Close();
  State& now = Now();
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front is one, too
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("No video driver");
  SDL_Rect desk{0, 0, 0, 0};
  const int height = SDL_GetDisplayUsableBounds(0, &desk) == 0 ? desk.h * 9 / 10 : 960;
  // Without a display SDL settles for a driver whose windows nobody sees.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    SDL_SetError("There is no display");
  else
    now.Window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, WidthFor(height),
                                  height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!now.Window) {
    Fail("No window");
    Close();
    return false;
  }
  SDL_SetWindowMinimumSize(now.Window, WidthFor(SmallestHeight), SmallestHeight);
  now.Device = OpenDevice(now.Window);
  FitArea();
  Cover::Ask(now.Window);
  if (SDL_Surface* icon = IMG_Load(Files::FindResource("icon", ResourceKind::Picture).c_str())) {
    SDL_SetWindowIcon(now.Window, icon);
    SDL_FreeSurface(icon);
  }
  return true;
}

int Screen::Width() { return Now().Area.w; }
int Screen::Height() { return Now().Area.h; }
Vector2 Screen::Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }

void Screen::SetSize(int width, int height) {
  if (!Now().Window && width > 0 && height > 0) Now().Area = {0, 0, width, height};
}

Vector2 Screen::FromWindow(Vector2 point) {
  const State& now = Now();
  if (now.Window) {
    // Windows count in points, of which a dense display has fewer than pixels.
    int points = 0, pixels = 0;
    SDL_GetWindowSize(now.Window, &points, nullptr);
    SDL_GetWindowSizeInPixels(now.Window, &pixels, nullptr);
    if (points > 0) point = point * (static_cast<float>(pixels) / static_cast<float>(points));
  }
  return {point.X - static_cast<float>(now.Area.x), static_cast<float>(now.Area.y + now.Area.h) - point.Y};
}

Picture Screen::Take() {
  UpdatePicture();
  return Now().Device->Read();
}

void Screen::Close() {
  State& now = Now();
  Texture::KeepOnly({});
  now.Device = nullptr;
  if (now.Window) SDL_DestroyWindow(now.Window);
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  now = {};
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
