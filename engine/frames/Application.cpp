#include "engine/frames/Application.h"

#include <SDL.h>

#include <csignal>
#include <thread>

#include "engine/frames/Frames.h"
#include "engine/objects/Scenes.h"

namespace engine::Application {
namespace {

constexpr double UsualFrame = 1.0 / 60;
constexpr double UnwatchedFrame = 1.0 / 30;  // while the player works in another window
constexpr double CoveredFrame = 1.0 / 5;     // while that window hides this one
constexpr double LongestFrame = 1.0 / 3;
constexpr double Sleep = 10;  // after a longer gap the machine must have slept

std::atomic<bool> mustEnd = false;
bool isFresh = true;  // the time until the next frame was no time of play
bool isCovered = false;

// Ctrl+C and the system's own request; a second one ends the program at once.
void ListenForSignals() {
  mustEnd = false;
  for (int each : {SIGINT, SIGTERM})
    std::signal(each, [](int signal) {
      mustEnd = true;
      std::signal(signal, SIG_DFL);
    });
  // A closed terminal is often told twice, by its shell and by the system. Who starts the game with `nohup` wants it to
  // go on.
  if (std::signal(SIGHUP, [](int) { mustEnd = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

void SceneWasLoaded(Scene&, SceneMode) { isFresh = true; }

void Leave() {
  Frames::SetFocused(false);
  Frames::SetPaused(true);
}

void Return() {
  if (!Frames::IsPaused()) return;
  Frames::SetPaused(false);
  Frames::SetFocused(true);
  isFresh = true;
}

void Take(const SDL_Event& event) {
  if (event.type == SDL_QUIT) return Frames::Quit();
  if (event.type != SDL_WINDOWEVENT) return Events().Fire(event);
  switch (event.window.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      if (!Frames::IsPaused()) Frames::SetFocused(true);  // else `Return` does, once the game goes on
      return;
    case SDL_WINDOWEVENT_FOCUS_LOST: return Frames::SetFocused(false);
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: return Leave();
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED: return Return();
    default: return Events().Fire(event);
  }
}

// While the player is at the game, not while it waits behind his work.
void KeepScreenOn(bool isWanted) {
  if (isWanted)
    SDL_DisableScreenSaver();
  else
    SDL_EnableScreenSaver();
}

// The game hears of a sleep as of any other pause, and that it began with the last frame.
void TellSleep(double seconds) {
  Clock::LookBack(seconds);
  Frames::SetPaused(true);
  Clock::LookBack(0);
  Frames::SetPaused(false);
  isFresh = true;
}

}  // namespace

void Run() {
  ListenForSignals();
  SDL_InitSubSystem(SDL_INIT_EVENTS);
  Scenes::WasLoaded().Add(&SceneWasLoaded);
  isFresh = true;
  isCovered = false;
  double last = Clock::SinceStart();
  while (!Frames::IsQuitting()) {
    for (SDL_Event event; SDL_PollEvent(&event);) Take(event);
    if (mustEnd) Frames::Quit();
    if (Frames::IsQuitting()) break;
    KeepScreenOn(Frames::IsFocused() && !isCovered);
    if (Frames::IsPaused()) {
      SDL_WaitEventTimeout(nullptr, 100);
      WhilePaused().Fire();
      last = Clock::SinceStart();
      continue;
    }
    double passed = Clock::SinceStart() - last;
    if (passed > Sleep) TellSleep(passed);
    last += passed;
    Frames::Step(static_cast<float>(std::exchange(isFresh, false) ? UsualFrame : std::min(passed, LongestFrame)));
    const double frame = isCovered ? CoveredFrame : Frames::IsFocused() ? UsualFrame : UnwatchedFrame;
    const double left = frame - (Clock::SinceStart() - last);
    if (left <= 0) continue;
    if (frame == UsualFrame)
      std::this_thread::sleep_for(std::chrono::duration<double>(left));
    else
      SDL_WaitEventTimeout(nullptr, static_cast<int>(left * 1000));  // the player may come back
  }
  Scenes::WasLoaded().Remove(&SceneWasLoaded);
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

void Run(double seconds) {
  ListenForSignals();
  for (int64_t frames = std::llround(seconds / UsualFrame); frames > 0 && !mustEnd && !Frames::IsQuitting(); --frames)
    Frames::Step(static_cast<float>(UsualFrame));
  Frames::Quit();
}

void SetCovered(bool isHidden) { isCovered = isHidden; }

Signal<const SDL_Event&>& Events() {
  static Signal<const SDL_Event&> events;
  return events;
}

Signal<>& WhilePaused() {
  static Signal<> paused;
  return paused;
}

}  // namespace engine::Application
