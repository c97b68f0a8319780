// Takes pictures of the game.
#include <cstdio>

#include "game/state/LocaleController.h"
#include "tools/look/Faults.h"
#include "tools/look/Options.h"
#include "tools/look/Overview.h"
#include "tools/look/Samples.h"

namespace {

constexpr const char* Usage =
    "look [NAME…] [--size 540x960] [--language German] [--out DIR]\n"
    "  Takes a picture of every scene and every window, or of those that are named: a sample, all samples of a "
    "window,\n"
    "  or any scene or template alone. tools/look/Samples.cpp lists the samples.\n";

// "ShopWindow" means "ShopWindow, tokens" too.
bool IsMeant(const Sample& sample, const std::string& name) { return sample.Name == name || sample.Window() == name; }

std::vector<Sample> Chosen(const std::vector<std::string>& names) {
  if (names.empty()) return Samples();
  std::vector<Sample> chosen;
  for (const std::string& name : names) {
    const size_t before = chosen.size();
    std::ranges::copy_if(Samples(), std::back_inserter(chosen),
                         [&](const Sample& each) { return IsMeant(each, name); });
    if (chosen.size() == before) chosen.push_back({name, "Farm_Earth", [name](Stage& on) { on.ShowAlone(name); }});
  }
  return chosen;
}

bool Take(const Sample& sample, const Options& options, Overview& overview) {
  Stage stage(sample.Scene, options.Size);
  Verdalis::Player<Verdalis::LocaleController>().SetCurrentLocale(options.Language);
  bool isGood = engine::Guarded([&] {
    if (sample.Open) sample.Open(stage);
    stage.Run(sample.Seconds);
  });
  const std::filesystem::path file = options.Folder / (sample.Name + ".png");
  const engine::Picture picture = stage.Shot();
  isGood &= picture.SavePng(file.string());
  overview.Add(picture);
  std::vector<std::string> errors = TakeErrors();
  std::ranges::move(VisibleFaults(), std::back_inserter(errors));
  for (const std::string& each : std::set(errors.begin(), errors.end())) {
    std::fprintf(stderr, "%s: %s\n", sample.Name.c_str(), each.c_str());
    isGood = false;
  }
  std::puts(file.c_str());
  std::fflush(stdout);
  return isGood;
}

}  // namespace

int main(int argc, char** argv) {
  Options options{.Folder = "build/look"};
  if (!options.Read({argv + 1, argv + argc})) {
    std::fputs(Usage, stderr);
    return 2;
  }
  std::filesystem::create_directories(options.Folder);
  KeepConsoleLines();
  bool isGood = true;
  Overview overview;
  for (const Sample& each : Chosen(options.Names)) isGood &= Take(each, options, overview);
  isGood &= overview.Save(options.Folder / "all.png");
  return isGood ? 0 : 1;
}
