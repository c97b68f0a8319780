/*
 * Runs Dear ImGui on top of the engine's own Painter. Take turns SDL events into ImGui's input as
 * they arrive, OpenGui starts a frame with that input, CloseGui finishes the menus built since,
 * and DrawGui hands their triangles to a Painter. StartGui must come before OpenGui, which uses
 * ImGui's context without checking that there is one. One static State carries the font texture,
 * the mouse buttons and whether a frame is open from call to call.
 */
#include "engine/drawing/Gui.h"

#include <SDL.h>
#include <imgui.h>

#include "engine/drawing/DisplayList.h"
#include "engine/drawing/GraphicsDevice.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Texture.h"

namespace engine {
namespace {

struct State {
  std::shared_ptr<Texture> Letters;
  std::array<bool, 3> IsHeld{}, WasPressed{};  // a press and its release within one frame still count
  bool IsOpen = false;                         // between the start and the end of ImGui's frame
};

State& Now() {
  static State state;
  return state;
}

// KeyMap tells ImGui at which index of KeysDown to look for a key. Take fills KeysDown by
// scancode, so the second of each pair has to be a scancode too.
constexpr std::pair<ImGuiKey, SDL_Scancode> Keys[] = {{ImGuiKey_Tab, SDL_SCANCODE_TAB},
                                                      {ImGuiKey_LeftArrow, SDL_SCANCODE_LEFT},
                                                      {ImGuiKey_UpArrow, SDL_SCANCODE_UP},
                                                      {ImGuiKey_RightArrow, SDL_SCANCODE_RIGHT},
                                                      {ImGuiKey_DownArrow, SDL_SCANCODE_DOWN},
                                                      {ImGuiKey_Home, SDL_SCANCODE_HOME},
                                                      {ImGuiKey_End, SDL_SCANCODE_END},
                                                      {ImGuiKey_Delete, SDL_SCANCODE_DELETE},
                                                      {ImGuiKey_Enter, SDL_SCANCODE_RETURN},
                                                      {ImGuiKey_Backspace, SDL_SCANCODE_BACKSPACE},
                                                      {ImGuiKey_Escape, SDL_SCANCODE_ESCAPE},
                                                      {ImGuiKey_A, SDL_SCANCODE_A},
                                                      {ImGuiKey_C, SDL_SCANCODE_C},
                                                      {ImGuiKey_V, SDL_SCANCODE_V},
                                                      {ImGuiKey_X, SDL_SCANCODE_X}};

// SDL numbers the middle button 2 and the right one 3, ImGui right 1 and middle 2. Whatever else
// comes gives 0, so the result fits the three places of IsHeld and WasPressed.
int ButtonOf(uint8_t button) { return button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 0; }

}  // namespace

void StartGui() {
  ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
  for (auto [key, code] : Keys) io.KeyMap[key] = code;
  Picture letters;
  unsigned char* pixels = nullptr;
  io.Fonts->GetTexDataAsRGBA32(&pixels, &letters.Width, &letters.Height);
  // ImGui keeps ownership of `pixels`, hence the copy. At four bytes a pixel, 512 by 64 would be
  // 131072 bytes.
  letters.Pixels.assign(pixels, pixels + static_cast<ptrdiff_t>(letters.Width) * letters.Height * 4);
  Now().Letters = Texture::FromPicture(letters);
}

void StopGui() {
  Now() = {};
  if (ImGui::GetCurrentContext()) ImGui::DestroyContext();
}

void OpenGui() {
  State& now = Now();
  ImGuiIO& io = ImGui::GetIO();
  io.DisplaySize = {Screen::Size().X, Screen::Size().Y};
  // ImGui asserts that time moves on, so a frame of zero seconds counts as 0.0001.
  io.DeltaTime = std::max(Clock::UnscaledFrameSeconds(), 0.0001f);
  // A click that began and ended between two frames leaves IsHeld false and WasPressed true: the
  // button is down for this frame and, since exchange clears the mark, up in the next.
  for (size_t i = 0; i < now.IsHeld.size(); ++i)
    io.MouseDown[i] = now.IsHeld[i] || std::exchange(now.WasPressed[i], false);
  ImGui::NewFrame();
  now.IsOpen = true;
}

void CloseGui() {
  if (std::exchange(Now().IsOpen, false)) ImGui::Render();
}

void DrawGui(DisplayList& picture) {
  // ImGui's data is valid from Render to the next NewFrame, so nothing is drawn while a frame is
  // open.
  const ImDrawData* data = ImGui::GetCurrentContext() && !Now().IsOpen ? ImGui::GetDrawData() : nullptr;
  if (!data) return;
  Painter painter(picture, Matrix(), Screen::Size());
  std::vector<Vertex> corners;
  std::vector<int> indices;
  for (int i = 0; i < data->CmdListsCount; ++i) {
    const ImDrawList& list = *data->CmdLists[i];
    for (const ImDrawCmd& command : list.CmdBuffer) {
      corners.clear();
      indices.clear();
      // Each index becomes a corner of its own, so the new indices just count up. Painter::Draw
      // transforms every vertex it is given, and the list's whole buffer would be transformed
      // again for each command.
      for (unsigned k = 0; k < command.ElemCount; ++k) {
        const ImDrawVert& vertex = list.VtxBuffer[static_cast<int>(command.VtxOffset) +
                                                  list.IdxBuffer[static_cast<int>(command.IdxOffset + k)]];
        ImVec4 tint = ImGui::ColorConvertU32ToFloat4(vertex.col);
        corners.push_back({{vertex.pos.x, vertex.pos.y}, {vertex.uv.x, vertex.uv.y}, {tint.x, tint.y, tint.z, tint.w}});
        indices.push_back(static_cast<int>(k));
      }
      const ImVec4& clip = command.ClipRect;
      // ImGui gives the clip as two corners, Rect takes a size: (10, 20, 110, 70) becomes 100 wide
      // and 50 high.
      painter.PushClip({}, {clip.x, clip.y, clip.z - clip.x, clip.w - clip.y});
      painter.Draw(Now().Letters.get(), corners, indices);
      painter.PopClip();
    }
  }
}

void Gui::Take(const SDL_Event& event) {
  if (!ImGui::GetCurrentContext()) return;
  ImGuiIO& io = ImGui::GetIO();
  auto point = [&](int x, int y) {
    Vector2 onScreen = Screen::FromWindow({static_cast<float>(x), static_cast<float>(y)});
    // ImGui's y goes down from the top: on a screen 600 high, 450 becomes 150.
    io.MousePos = {onScreen.X, Screen::Size().Y - onScreen.Y};
  };
  switch (event.type) {
    case SDL_MOUSEMOTION: point(event.motion.x, event.motion.y); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      point(event.button.x, event.button.y);
      size_t button = static_cast<size_t>(ButtonOf(event.button.button));
      Now().IsHeld[button] = event.type == SDL_MOUSEBUTTONDOWN;
      if (Now().IsHeld[button]) Now().WasPressed[button] = true;
      break;
    }
    case SDL_MOUSEWHEEL: io.MouseWheel += static_cast<float>(event.wheel.y); break;
    case SDL_TEXTINPUT: io.AddInputCharactersUTF8(event.text.text); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      io.KeysDown[event.key.keysym.scancode] = event.type == SDL_KEYDOWN;
      io.KeyCtrl = (event.key.keysym.mod & KMOD_CTRL) != 0;
      io.KeyShift = (event.key.keysym.mod & KMOD_SHIFT) != 0;
      break;
    default: break;
  }
}

bool Gui::WantsPointer() { return ImGui::GetCurrentContext() && ImGui::GetIO().WantCaptureMouse; }

}  // namespace engine
