#include <SDL.h>

#include <cstdio>

#include "engine/Engine.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/frames/Application.h"
#include "engine/objects/Scenes.h"
#include "game/Game.h"

namespace {

constexpr const char* Usage =
    "verdalis [--data DIR] [--deeplink VALUE] [--headless [--seconds S] [--shot FILE.png]]\n"
    "  --data DIR       keeps saves and settings there, not in ~/.local/share/verdalis\n"
    "  --deeplink VALUE what a link into the game carries\n"
    "  --headless       plays without a window, as fast as the machine can; fails when an error was reported\n"
    "  --seconds S      of game time; 10 unless said otherwise\n"
    "  --shot FILE.png  the last frame as a picture\n";

struct Options {
  engine::Settings Engine;
  double Seconds = 10;
  std::string DataFolder, Shot, Link;
};

bool Read(const std::vector<std::string>& words, Options& options) {
  for (size_t i = 0; i < words.size(); ++i) {
    if (words[i] == "--headless") {
      options.Engine.IsHeadless = true;
      continue;
    }
    if (i + 1 == words.size()) return false;
    const std::string& value = words[++i];
    if (words[i - 1] == "--data")
      options.DataFolder = value;
    else if (words[i - 1] == "--shot")
      options.Shot = value;
    else if (words[i - 1] == "--deeplink")
      options.Link = value;
    else if (words[i - 1] != "--seconds" || !engine::Parse(value, options.Seconds))
      return false;
  }
  return options.Engine.IsHeadless || options.Shot.empty();
}

// Nothing has started yet that could show it in the game's own way.
void SayThatItIsOpen(bool isHeadless) {
  constexpr const char* Text = "Verdalis is already open. Go on playing in its window, or close it first.";
  std::fprintf(stderr, "%s\n", Text);
  if (!isHeadless) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Verdalis", Text, nullptr);
}

bool Play(const Options& options) {
  if (!options.DataFolder.empty()) engine::Files::SetDataFolder(options.DataFolder);
  if (!engine::Files::TryLockDataFolder()) {
    SayThatItIsOpen(options.Engine.IsHeadless);
    return false;
  }
  if (!engine::Start(options.Engine)) return false;
  Verdalis::RegisterGame();
  if (!options.Link.empty()) Verdalis::FollowLink(options.Link);
  engine::Scenes::Load("EntryPoint");
  if (!options.Engine.IsHeadless) {
    engine::Application::Run();
    return true;
  }
  engine::Application::Run(options.Seconds);
  return options.Shot.empty() || engine::Screen::Take().SavePng(options.Shot);
}

}  // namespace

int main(int argc, char** argv) {
  std::vector<std::string> words(argv + 1, argv + argc);
  bool asksForHelp = words == std::vector<std::string>{"--help"};
  Options options;
  if (asksForHelp || !Read(words, options)) {
    std::fputs(Usage, asksForHelp ? stdout : stderr);
    return asksForHelp ? 0 : 2;
  }
  bool played = false;
  engine::Guarded([&] { played = Play(options); });
  engine::Scenes::DestroyAll();
  Verdalis::EndGame();
  engine::Stop();
  return played && (!options.Engine.IsHeadless || engine::Console::ErrorCount() == 0) ? 0 : 1;
}
