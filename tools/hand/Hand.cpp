// Plays the game from its first start by what a script says, and takes pictures of it.
#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/controls/Input.h"
#include "engine/frames/Frames.h"
#include "engine/sound/Sound.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/GameplayController.h"
#include "game/state/LocaleController.h"
#include "tests/game/PlayerOnScreen.h"
#include "tools/look/Options.h"
#include "tools/look/Overview.h"

namespace {

constexpr const char* Usage =
    "hand SCRIPT [--size 540x960] [--language German] [--out DIR]\n"
    "  Plays a new game; always the same one. The script has a command on each line; places are pixels from the top "
    "left:\n"
    "    tap X Y              press X Y, move X Y, release    drag X Y X Y\n"
    "    click X Y (as long as people press)\n"
    "    wait SECONDS         back (the key)                  away MINUTES (the game is paused meanwhile)\n"
    "    shot NAME            film NAME COUNT SECONDS (so many pictures side by side, one every so many seconds)\n"
    "    look X Y WIDTH HEIGHT (films show this part alone from now on, at its full size)\n"
    "    sounds (heard since the last time)\n"
    "    play SECONDS (somebody goes on who does what the screen says, in English)\n"
    "    save FILE            load FILE (goes on with that game)\n"
    "  After the last line it takes last.png. Errors are said with the line that they came with.\n";

class Hand {
 public:
  explicit Hand(const Options& options) : _options(options), _play({}, options.Size) {
    _play.Load("EntryPoint");
    Verdalis::Player<Verdalis::LocaleController>().SetCurrentLocale(options.Language);
  }

  bool Do(const std::string& line) {
    std::istringstream words(line);
    std::string command, name;
    float x = 0, y = 0, toX = 0, toY = 0;
    if (!(words >> command) || command.starts_with("#")) return true;
    if ((command == "tap" || command == "click") && words >> x >> y) {
      Press({x, y});
      _play.Run(command == "click" ? 0.1F : 0.05F);
      _play.Release();
    } else if (command == "press" && words >> x >> y) {
      Press({x, y});
    } else if (command == "move" && words >> x >> y) {
      MoveTo({x, y});
    } else if (command == "release") {
      _play.Release();
    } else if (command == "drag" && words >> x >> y >> toX >> toY) {
      Press({x, y});
      MoveTo({toX, toY});
      _play.Run(0.1F);
      _play.Release();
    } else if (command == "wait" && words >> x) {
      _play.Run(x);
    } else if (command == "back") {
      _play.PressBack();
    } else if (command == "away" && words >> x) {
      engine::Frames::SetPaused(true);
      engine::Clock::Advance(60.0 * x);
      engine::Frames::SetPaused(false);
      _play.Run(1);
    } else if (command == "shot" && words >> name) {
      return Shoot(name);
    } else if (command == "film" && words >> name >> x >> y) {
      return Film(name, static_cast<int>(x), y);
    } else if (command == "look" && words >> x >> y >> toX >> toY) {
      _part = {x, y, toX, toY};
    } else if (command == "play" && words >> x) {
      for (; x > 0; --x) {
        _player.Act();
        for (int frame = 0; frame < 20; ++frame) _play.Step(0.05F);
      }
    } else if (command == "save" && words >> name) {
      Verdalis::GameState::Instance().SaveNow();
      engine::Files::Write(name, Verdalis::GameStateSerializer::ReadSave());
    } else if (command == "load" && words >> name) {
      Load(name);
    } else if (command == "sounds") {
      for (const std::string& each : engine::Sound::TakePlayed()) std::puts(each.c_str());
    } else {
      return false;
    }
    return true;
  }

  bool Shoot(const std::string& name) {
    const std::filesystem::path file = _options.Folder / (name + ".png");
    std::puts(file.c_str());
    return _play.Shot().SavePng(file.string());
  }

  bool Film(const std::string& name, int count, float seconds) {
    const bool isWhole = _part.Width <= 0;
    Overview film(isWhole ? 2 : 1);
    for (int i = 0; i < count; ++i) {
      film.Add(isWhole ? _play.Shot() : Cut(_play.Shot()));
      _play.Run(seconds);
    }
    const std::filesystem::path file = _options.Folder / (name + ".png");
    std::puts(file.c_str());
    return count > 0 && film.Save(file);
  }

 private:
  // As if no time had passed since then
  void Load(const std::string& name) {
    _play.EndWith(engine::Files::Read(name));
    Verdalis::VerdalisContext::Instance().TryCreateGame();  // which knows when that was, on the farm or on the map
    const auto& gameplay = Verdalis::Player<Verdalis::GameplayController>();
    _play.SetTime(std::max(gameplay.LastSaveTime(), gameplay.LastMetaTime()));
    _play.Crash();
  }

  engine::Picture Cut(const engine::Picture& whole) const {
    const int left = std::clamp(static_cast<int>(_part.X), 0, whole.Width - 1),
              top = std::clamp(static_cast<int>(_part.Y), 0, whole.Height - 1);
    engine::Picture part{std::min(static_cast<int>(_part.Width), whole.Width - left),
                         std::min(static_cast<int>(_part.Height), whole.Height - top),
                         {}};
    for (int y = 0; y < part.Height; ++y) {
      const auto row = whole.Pixels.begin() + (static_cast<ptrdiff_t>(top + y) * whole.Width + left) * 4;
      part.Pixels.insert(part.Pixels.end(), row, row + static_cast<ptrdiff_t>(part.Width) * 4);
    }
    return part;
  }

  void Press(engine::Vector2 at) {
    engine::Input::Press(ToScreen(_at = at));
    _play.Step();
  }
  void MoveTo(engine::Vector2 to) {
    constexpr int Frames = 12;
    const engine::Vector2 from = _at;
    for (int i = 1; i <= Frames; ++i) {
      engine::Input::Move(ToScreen(_at = engine::Lerp(from, to, static_cast<float>(i) / Frames)));
      _play.Step();
    }
  }

  engine::Vector2 ToScreen(engine::Vector2 at) const { return {at.X, _options.Size.Y - at.Y}; }

  const Options& _options;
  GameDriver _play;
  Verdalis::PlayerOnScreen _player{_play};
  engine::Vector2 _at;
  engine::Rect _part;  // of the screen, which films show; all of it when it is empty
};

}  // namespace

int main(int argc, char** argv) {
  Options options{.Folder = "build/hand"};
  if (!options.Read({argv + 1, argv + argc}) || options.Names.size() != 1) {
    std::fputs(Usage, stderr);
    return 2;
  }
  std::filesystem::create_directories(options.Folder);
  std::ifstream script(options.Names.front());
  bool isGood = script.good();
  KeepConsoleLines();
  Hand hand(options);
  int number = 0;
  for (std::string line; std::getline(script, line);) {
    ++number;
    if (!hand.Do(line)) std::fprintf(stderr, "%d: what is \"%s\"?\n", number, line.c_str()), isGood = false;
    for (const std::string& each : TakeErrors())
      std::fprintf(stderr, "%d: %s: %s\n", number, line.c_str(), each.c_str()), isGood = false;
  }
  return hand.Shoot("last") && isGood ? 0 : 1;
}
