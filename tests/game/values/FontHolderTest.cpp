#include <filesystem>

#include "engine/drawing/TextBlock.h"
#include "engine/files/Files.h"
#include "engine/objects/Packages.h"
#include "game/values/FontHolder.h"
#include "tests/support/Driver.h"

namespace Verdalis {
namespace {

TEST(FontHolder, ALanguageMayHaveLettersOfItsOwn) {
  Driver play;
  const std::filesystem::path package = play.Folder() / "letters";
  std::filesystem::create_directories(package);
  engine::Files::Write(package / "Font_Japanese.xml", R"(<Font File="fonts/DroidSansFallback.ttf"/>)");
  engine::Packages::Open(package);
  play.Step();

  engine::TextBlock text;
  text.Text = "Harvest";
  const engine::Vector2 usual = text.PreferredSize();
  FontHolder::UpdateFontSettings(engine::Language::Japanese);
  EXPECT_NE(text.PreferredSize(), usual);
  FontHolder::UpdateFontSettings(engine::Language::German);
  EXPECT_EQ(text.PreferredSize(), usual);
}

}  // namespace
}  // namespace Verdalis
