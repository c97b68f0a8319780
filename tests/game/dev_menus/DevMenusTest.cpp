#include <SDL.h>

#include "engine/drawing/Gui.h"
#include "game/dev_menus/DebugGuiController.h"
#include "game/dev_menus/SharedCheats.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct DevMenusTest : testing::Test {
  GameDriver play{"EntryPoint"};

  static GameplayController& Levels() { return Player<GameplayController>(); }
  void Press(SDL_Scancode key) {
    for (uint32_t type : {SDL_KEYDOWN, SDL_KEYUP}) {
      SDL_Event event{};
      event.type = type;
      event.key.keysym.scancode = key;
      engine::Gui::Take(event);
      play.Step();
    }
  }
  void Click(engine::Vector2 point) {  // from the upper left corner
    for (uint32_t type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
      SDL_Event event{};
      event.type = type;
      event.button.button = SDL_BUTTON_LEFT;
      event.button.x = static_cast<int>(point.X);
      event.button.y = static_cast<int>(point.Y);
      engine::Gui::Take(event);
      play.Step();
      play.Step();
    }
  }
};

TEST_F(DevMenusTest, AKeyOpensThemWhereABuildHasThem) {
  play.Run(6);
  Press(SDL_SCANCODE_F1);
  EXPECT_FALSE(engine::Scenes::Find<DebugGuiController>());

  StartDevMenus();
  SharedCheats::LoadEntryScene();
  play.Run(6);
  const auto before = play.Shot().Pixels;
  Press(SDL_SCANCODE_F1);
  play.Step();
  EXPECT_NE(play.Shot().Pixels, before);
  Click({60, 20});  // back
  Press(SDL_SCANCODE_F1);
  Press(SDL_SCANCODE_F1);
  play.Step();
  EXPECT_FALSE(engine::Gui::WantsPointer());
}

TEST_F(DevMenusTest, AJumpPassesTheLevelsBeforeAndResetsTheOthers) {
  play.Run(6);
  SharedCheats::JumpToLevel("3");
  EXPECT_EQ(Levels().CurLevelId().GlobalIndex(), 2);
  EXPECT_TRUE(Levels().IsLevelAlreadyPassed({0, 1}));
  EXPECT_FALSE(Levels().IsLevelAlreadyPassed({0, 2}));

  SharedCheats::JumpToLevel("no number");
  EXPECT_EQ(Levels().CurLevelId().GlobalIndex(), 2);
  SharedCheats::JumpToLevel("999");
  EXPECT_TRUE(Player<FarmController>().IsLastLevel(Levels().CurLevelId()));
  SharedCheats::LoadEntryScene();
  play.Run(6);
}

TEST_F(DevMenusTest, TheAdLibrariesAreTriedInPlaceOfTheGame) {
  play.Run(6);
  StartDevMenus();
  const auto isIn = [&](std::string_view scene) {
    return play.RunUntil([&] { return engine::Scenes::Active()->Name() == scene; });
  };
  SharedCheats::OpenAdExample("AdSystemExample");
  ASSERT_TRUE(isIn("AdSystemExample"));
  Press(SDL_SCANCODE_F1);
  play.Step();
  Click({60, 60});  // back to the game
  EXPECT_TRUE(isIn("Farm_Earth"));
}

TEST_F(DevMenusTest, AResetBringsTheFirstLevel) {
  play.Run(6);
  SharedCheats::JumpToLevel("4");
  struct Menu : engine::Component {  // where the game stands when a menu's button is pressed
    void WhenGui() override {
      SharedCheats::ResetProgress();
      SetEnabled(false);
    }
  };
  engine::Object::Make("Menu")->Add<Menu>();
  play.Run(6);
  EXPECT_EQ(Levels().CurLevelId(), LevelId(0, 0));
}

}  // namespace
}  // namespace Verdalis
