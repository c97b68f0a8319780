#include "engine/controls/Input.h"

#include <SDL.h>

#include "engine/drawing/Screen.h"

namespace engine::Input {
namespace {

enum class Act { Press, Move, Release };
struct Happening {
  Act What;
  int64_t Finger;
  Vector2 Position;
};

struct State {
  std::vector<Happening> Coming;
  std::vector<Finger> Fingers, Pinching;
  Vector2 Pointer;
  int64_t First = 0;  // the finger that is the pointer while it is held
  bool IsPressed = false, IsHeld = false, IsReleased = false;
  bool HasMultiTouch = true;
  bool IsBackComing = false, IsBackPressed = false;
  float Notches = 0;  // of the wheel, still to be turned into movement
};

State& Now() {
  static State state;
  return state;
}

void Do(const Happening& happening) {
  State& now = Now();
  auto finger = std::ranges::find(now.Fingers, happening.Finger, &Finger::Id);
  bool isFirst = now.IsHeld ? happening.Finger == now.First : happening.What == Act::Press || now.Fingers.empty();
  switch (happening.What) {
    case Act::Press:
      if (finger != now.Fingers.end() || (!isFirst && !now.HasMultiTouch)) return;
      now.Fingers.push_back({happening.Finger, happening.Position});
      if (isFirst) now.First = happening.Finger, now.IsHeld = now.IsPressed = true;
      break;
    case Act::Move:
      if (finger != now.Fingers.end()) finger->Position = happening.Position;
      break;
    case Act::Release:
      if (finger == now.Fingers.end()) return;
      now.Fingers.erase(finger);
      if (isFirst) now.IsHeld = false, now.IsReleased = true;
      return;
  }
  if (isFirst) now.Pointer = happening.Position;
}

// Who taps faster than pictures come is answered late for his last touches and not at all for older ones. What is still
// held stays, and a press goes with its release.
void ForgetOldTouch() {
  constexpr int MostWaiting = 2;  // before the newest
  auto& coming = Now().Coming;
  if (std::ranges::count(coming, Act::Press, &Happening::What) <= MostWaiting) return;
  const auto press = std::ranges::find(coming, Act::Press, &Happening::What);
  const auto isSame = [finger = press->Finger](const Happening& each) { return each.Finger == finger; };
  const auto release = std::find_if(press, coming.end(),
                                    [&](const Happening& each) { return isSame(each) && each.What == Act::Release; });
  if (release != coming.end()) coming.erase(std::remove_if(press, release + 1, isSame), release + 1);
}

Vector2 FromFinger(const SDL_TouchFingerEvent& event) {
  int width = 0, height = 0;
  SDL_GetWindowSize(SDL_GetWindowFromID(event.windowID), &width, &height);
  return Screen::FromWindow({event.x * static_cast<float>(width), event.y * static_cast<float>(height)});
}

Vector2 FromMouse(int x, int y) { return Screen::FromWindow({static_cast<float>(x), static_cast<float>(y)}); }

// Behind the bars beside the game the world goes on, but nobody sees what he would touch there.
void PressOnScreen(Vector2 position, int64_t finger = Mouse) {
  const Vector2 size = Screen::Size();
  if (Rect{0, 0, size.X, size.Y}.Contains(position)) Press(position, finger);
}

}  // namespace

Vector2 PointerPosition() { return Now().Pointer; }
bool IsPointerPressed() { return Now().IsPressed; }
bool IsPointerReleased() { return Now().IsReleased; }
const std::vector<Finger>& Fingers() { return Now().Pinching.empty() ? Now().Fingers : Now().Pinching; }
void SetMultiTouch(bool isOn) { Now().HasMultiTouch = isOn; }
bool IsBackPressed() { return Now().IsBackPressed; }
bool TakeBack() { return std::exchange(Now().IsBackPressed, false); }

void Press(Vector2 position, int64_t finger) {
  ForgetOldTouch();
  Now().Coming.push_back({Act::Press, finger, position});
}
void Move(Vector2 position, int64_t finger) { Now().Coming.push_back({Act::Move, finger, position}); }
void Release(int64_t finger) { Now().Coming.push_back({Act::Release, finger, {}}); }
void ReleaseAll() {
  Now().Coming.clear();  // a press among it would be held for ever
  for (const Finger& each : Now().Fingers) Release(each.Id);
}
void TurnWheel(float notches) { Now().Notches += notches; }
void PressBack() { Now().IsBackComing = true; }

void Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID) Move(FromMouse(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
      if (event.type == SDL_MOUSEBUTTONDOWN)
        PressOnScreen(FromMouse(event.button.x, event.button.y));
      else
        Release();
      break;
    case SDL_MOUSEWHEEL: TurnWheel(event.wheel.preciseY); break;
    case SDL_FINGERDOWN: PressOnScreen(FromFinger(event.tfinger), event.tfinger.fingerId); break;
    case SDL_FINGERMOTION: Move(FromFinger(event.tfinger), event.tfinger.fingerId); break;
    case SDL_FINGERUP: Release(event.tfinger.fingerId); break;
    case SDL_KEYDOWN:
      if (event.key.repeat == 0 && (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK))
        PressBack();
      break;
  }
}

void BeginFrame() {
  State& now = Now();
  now.IsPressed = now.IsReleased = false;
  now.IsBackPressed = std::exchange(now.IsBackComing, false);
  // A press keeps its place for a whole frame, and so does the place of a release; another finger that comes down when
  // the first one lifts waits for its end.
  std::vector<int64_t> settled;
  size_t taken = 0;
  for (; taken < now.Coming.size(); ++taken) {
    const Happening& next = now.Coming[taken];
    if (std::ranges::find(settled, next.Finger) != settled.end()) break;
    if (now.IsReleased && next.What == Act::Press) break;
    if (next.What != Act::Move) settled.push_back(next.Finger);
    Do(next);
  }
  now.Coming.erase(now.Coming.begin(), now.Coming.begin() + static_cast<std::ptrdiff_t>(taken));
}

bool IsWheelTurning() { return Now().Notches != 0; }
float TakeWheel() {
  constexpr float Speed = 15;  // notches a second, however few pictures they have
  const float most = Speed * Clock::UnscaledFrameSeconds(), share = std::clamp(Now().Notches, -most, most);
  Now().Notches -= share;
  return share;
}

// A notch spreads two fingers around the pointer by a tenth.
void Pinch() {
  State& now = Now();
  if (now.Notches == 0 || !now.HasMultiTouch) {
    now.Notches = 0;
    now.Pinching.clear();
  } else if (now.Pinching.empty()) {
    now.Pinching = {{1, now.Pointer - Vector2{100, 0}}, {2, now.Pointer + Vector2{100, 0}}};
  } else {
    const float factor = std::pow(1.1f, TakeWheel());
    for (Finger& each : now.Pinching) each.Position = now.Pointer + (each.Position - now.Pointer) * factor;
  }
}

void Reset() { Now() = {}; }

}  // namespace engine::Input
