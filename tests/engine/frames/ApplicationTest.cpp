#include <SDL.h>

#include <csignal>

#include "engine/frames/Application.h"
#include "tests/engine/frames/FramesFixture.h"

namespace engine {
namespace {

// Writes down what the game is told, and with which time on the clock.
struct ApplicationTest : FramesTest, Living {
  std::string Told;
  std::vector<std::function<void()>> Script;  // one act a frame, then the end
  std::vector<float> Frames;

  ApplicationTest() {
    Clock::Stop(DateTime::Of(2024, 5, 1, 12));
    Frames::PauseChanged().Add({this, &ApplicationTest::OnPause});
    Frames::FocusChanged().Add({this, &ApplicationTest::OnFocus});
    Frames::Quitting().Add({this, &ApplicationTest::OnQuit});
    Frames::Each().Update.Add({this, &ApplicationTest::OnUpdate});
    Application::Events().Add({this, &ApplicationTest::OnEvent});
    Application::WhilePaused().Add({this, &ApplicationTest::WhilePaused});
  }
  ~ApplicationTest() override { Clock::Run(); }

  void OnPause(bool isPaused) {
    Told += (isPaused ? "pause " : "go on ") + Print(Clock::UtcNow().Minute()) + " ";
    if (isPaused) Send(SDL_WINDOWEVENT_RESTORED);
  }
  void OnFocus(bool inFocus) { Told += inFocus ? "focus " : "no focus "; }
  void WhilePaused() { Told += "wait "; }
  void OnQuit() { Told += "quit "; }
  void OnEvent(const SDL_Event& event) { Told += event.type == SDL_KEYDOWN ? "key " : ""; }
  void OnUpdate() {
    Frames.push_back(Clock::FrameSeconds());
    if (Frames.size() > Script.size()) return engine::Frames::Quit();
    Script[Frames.size() - 1]();
  }
  static void Send(SDL_WindowEventID what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    SDL_PushEvent(&event);
  }
  static void Send(SDL_EventType type) {
    SDL_Event event{};
    event.type = type;
    SDL_PushEvent(&event);
  }
};

TEST_F(ApplicationTest, TheWindowTellsFocusAndPause) {
  Script = {[] { Send(SDL_WINDOWEVENT_FOCUS_LOST); },
            [] {
              Send(SDL_WINDOWEVENT_MINIMIZED);
              Send(SDL_WINDOWEVENT_FOCUS_GAINED);  // some desktops tell it before the window is back
            },
            [] { Send(SDL_KEYDOWN); }, [] { Send(SDL_QUIT); }};
  Application::Run();
  EXPECT_EQ(Told, "no focus pause 0 wait go on 0 focus key quit ");
  EXPECT_EQ(Frames.size(), 4U);
}

TEST_F(ApplicationTest, ASleepOfTheMachineIsAPauseThatBeganWithTheLastFrame) {
  Script = {[] { Clock::Advance(0.2); }, [] { Clock::Advance(5); }, [] { Clock::Advance(180); }};
  Application::Run();
  EXPECT_EQ(Told, "pause 0 go on 3 quit ");
  EXPECT_THAT(Frames, testing::ElementsAre(1.0F / 60, testing::FloatNear(0.2167F, 1e-3), 1.0F / 3, 1.0F / 60));
}

TEST_F(ApplicationTest, ASignalEndsItAsItsWindowDoes) {
  Script = {[] { std::raise(SIGTERM); }, [] {}};
  Application::Run();
  EXPECT_EQ(Told, "quit ");
  EXPECT_EQ(Frames.size(), 1U);
}

TEST_F(ApplicationTest, AClosedTerminalEndsItHoweverOftenItIsTold) {
  std::signal(SIGHUP, SIG_DFL);
  Script = {[] {
              std::raise(SIGHUP);
              std::raise(SIGHUP);
            },
            [] {}};
  Application::Run();
  EXPECT_EQ(Told, "quit ");
  EXPECT_EQ(Frames.size(), 1U);

  std::signal(SIGHUP, SIG_IGN);  // as `nohup` starts it
  Application::Run();
  EXPECT_EQ(std::signal(SIGHUP, SIG_DFL), SIG_IGN);
}

TEST_F(ApplicationTest, WithoutAWindowItRunsTheSecondsItWasGiven) {
  Script.resize(1000, [] {});
  Application::Run(2.5);
  EXPECT_EQ(Frames.size(), 150U);
  EXPECT_EQ(Told, "quit ");
}

}  // namespace
}  // namespace engine
