// Every window of the game, as tools/look/Samples.cpp opens it.
#include "engine/controls/Control.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/LocaleController.h"
#include "tests/game/QuickFingers.h"
#include "tools/look/Faults.h"
#include "tools/look/Samples.h"

static void PrintTo(const Sample& sample, std::ostream* out) { *out << sample.Name; }

namespace Verdalis {
namespace {

WindowManager& Windows() { return VerdalisContext::Instance().WindowManager; }

// Those that both scenes have, in each.
std::vector<Sample> SamplesOfWindows() {
  const std::set<std::string> names = WindowNames();
  std::vector<Sample> windows;
  for (Sample each : Samples()) {
    if (!names.contains(each.Window())) continue;
    if (each.Scene.empty()) {
      each.Scene = "WorldMap";
      windows.push_back(each);
      each.Scene = "Farm_Earth";
    }
    windows.push_back(each);
  }
  return windows;
}

std::vector<Sample> SamplesOfScenes() {
  const std::set<std::string> windows = WindowNames();
  std::vector<Sample> scenes = Samples();
  std::erase_if(scenes, [&](const Sample& each) {
    return windows.contains(each.Window()) || each.Name.ends_with("from afar");  // where signs may be small
  });
  return scenes;
}

std::string NameOf(const testing::TestParamInfo<Sample>& test) {
  std::string name = test.param.Name + (test.param.Scene == "WorldMap" ? "OnTheMap" : "OnTheFarm");
  std::erase_if(name, [](char letter) { return !std::isalnum(static_cast<unsigned char>(letter)); });
  return name;
}

struct EveryWindow : testing::TestWithParam<Sample> {
  std::optional<Stage> Game;
  Possessions Before;  // the window closed

  ~EveryWindow() override { ExpectNoErrors(); }
  // Here the fair comes before the level's quests are done.
  void ExpectNoErrors() {
    if (!Game) return;
    EXPECT_THAT(TakeErrors(), testing::Each("Can't end level"));
  }
  void Begin() {
    ExpectNoErrors();
    Game.reset();
    Game.emplace(GetParam().Scene, engine::Vector2{540, 960});
  }
  BaseWindow* TryOpen() {
    GetParam().Open(*Game);
    Game->Run(GetParam().Seconds);
    Before = Possessions::OfPlayer();
    const WindowController* current = Windows().CurrentWindow();
    return current ? &current->Window() : nullptr;
  }
  // In a new game when the last one has no more of what it shows.
  BaseWindow& Open() {
    if (Game && engine::Scenes::Active()->Name() == GetParam().Scene) {
      BaseWindow* window = nullptr;
      try {
        window = TryOpen();
      } catch (const std::exception&) {
      }
      if (window) return *window;
      TakeErrors();
    }
    Begin();
    BaseWindow* window = TryOpen();
    if (!window) throw engine::Exception(GetParam().Name + " doesn't open");
    return *window;
  }
  // By a finger where one reaches it, which then finds what the first click has opened.
  void DoubleClick(engine::Button& button) {
    const auto seen = QuickFingers::Look();
    const auto aim =
        std::ranges::find(seen, &button.Owner(), [](const QuickFingers::Aim& each) { return each.On.Get(); });
    if (aim == seen.end()) return button.Click();
    for (int click = 0; click < 2; ++click) {
      QuickFingers(*Game).Tap(*aim, 0.08F);
      Game->Run(0.15F);
    }
  }
  // Whatever has come of it ends, and nothing is left.
  void Finish() {
    Game->Run(1.5F);
    for (int left = 10; Windows().CurrentWindow() && left > 0; --left) {
      Windows().CurrentWindow()->Kill();
      Game->Run(0.2F);
    }
    Game->Run(0.5F);
    EXPECT_TRUE(Game->RunUntil([] { return !VerdalisContext::Instance().LoadingService.IsActive(); }));
    EXPECT_FALSE(Windows().HasWindows() || Windows().HasAnyActiveWindows());
    ExpectNoErrors();
  }
};

TEST_P(EveryWindow, HasButtonsThatWork) {
  const auto buttons = [](const BaseWindow& window) {
    auto all = window.Owner().GetAllBelow<engine::Button>(false);
    std::erase_if(all, [](const engine::Button* each) { return !each->IsInteractable(); });
    return all;
  };
  const BaseWindow& opened = Open();
  const size_t count = buttons(opened).size();
  EXPECT_TRUE(count > 0 || opened.Controller().BackgroundHide) << "there is no way out";
  EXPECT_FALSE(opened.HoldsCounters() && opened.Controller().BackgroundHide)
      << "a tap beside it loses what a film adds";
  Finish();
  for (size_t i = 0; i < count; ++i) {
    const auto now = buttons(Open());
    if (i < now.size()) {
      SCOPED_TRACE(now[i]->Owner().Path());
      DoubleClick(*now[i]);
      Finish();
    }
  }
}

TEST_P(EveryWindow, GivesTheSameHoweverItCloses) {
  using Closing = std::function<void(BaseWindow&)>;
  const std::pair<const char*, Closing> closings[] = {
      {"at once", [](BaseWindow& window) { window.Controller().Kill(); }},
      {"beside it", [](BaseWindow&) { Windows().TryToHideByBackgroundClick(); }},
      {"the back key", [this](BaseWindow&) { Game->PressBack(); }},
      {"another scene", [](BaseWindow&) { VerdalisContext::Instance().LoadingService.LoadScene(GetParam().Scene); }}};
  std::optional<Possessions> first;
  for (const auto& [name, close] : closings) {
    SCOPED_TRACE(name);
    close(Open());
    Finish();
    const Possessions gained = Possessions::OfPlayer() - Before;
    if (!first) first = gained;
    if (GetParam().Window() == "LevelCompleteWindow" && name == std::string_view("another scene"))
      continue;  // its chest is still to be opened
    EXPECT_EQ(gained, *first);
  }
}

TEST_P(EveryWindow, CanBeReadAndReached) {
  for (const engine::Language language : {engine::Language::English, engine::Language::German}) {
    Begin();
    Player<LocaleController>().SetCurrentLocale(language);
    Open();
    for (const engine::Vector2 screen : {engine::Vector2{540, 960}, {540, 1200}, {720, 960}}) {
      engine::Screen::SetSize(static_cast<int>(screen.X), static_cast<int>(screen.Y));
      Game->Run(0.1F);
      EXPECT_THAT(VisibleFaults(), testing::IsEmpty()) << engine::Print(language) << " on " << engine::Print(screen);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, EveryWindow, testing::ValuesIn(SamplesOfWindows()), NameOf);

struct EveryScene : testing::TestWithParam<Sample> {};

TEST_P(EveryScene, CanBeReadAndReached) {
  for (const engine::Language language : {engine::Language::English, engine::Language::German}) {
    Stage stage(GetParam().Scene, {540, 960});
    Player<LocaleController>().SetCurrentLocale(language);
    if (GetParam().Open) GetParam().Open(stage);
    stage.Run(GetParam().Seconds);
    EXPECT_THAT(VisibleFaults(), testing::IsEmpty()) << engine::Print(language);
  }
}

INSTANTIATE_TEST_SUITE_P(, EveryScene, testing::ValuesIn(SamplesOfScenes()), NameOf);

}  // namespace
}  // namespace Verdalis
