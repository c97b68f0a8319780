#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/frames/Frames.h"
#include "engine/objects/ContentFile.h"
#include "engine/objects/Packages.h"
#include "engine/objects/Scenes.h"
#include "game/Game.h"
#include "tests/support/TemporaryFolder.h"

namespace engine {
namespace {

// Everything that is shipped: each asset loads, each scene comes up, and nobody complains.
TEST(Content, IsWithoutMistakes) {
  TemporaryFolder folder;
  std::vector<std::string> scenes;
  Start({.IsHeadless = true});
  Verdalis::RegisterGame();

  const auto loadAll = [&](Package& package) {
    package.LoadAll<Asset>();
    for (const auto& each : package.LoadAll<SceneFile>()) scenes.push_back(each->Name());
  };
  loadAll(Packages::BuiltIn());
  std::error_code none;
  for (std::string folder : {"bundles", "bundles/HD"})
    for (const auto& each : std::filesystem::directory_iterator(Files::ContentFolder() / folder, none))
      if (each.path().filename() != "HD") {
        auto opening = Packages::Open(each.path());
        while (opening->Done.IsPending()) Frames::Step(0.02f);
        loadAll(*opening->Done.Result());
      }
  for (const std::string& scene : scenes) {
    Scenes::Load(scene);
    Frames::Step(0.02f);
  }

  Scenes::DestroyAll();
  Verdalis::EndGame();
  Stop();
  EXPECT_THAT(scenes, testing::Not(testing::IsEmpty()));
}

}  // namespace
}  // namespace engine
