#include <fstream>

#include "game/farm_views/FieldPlacesController.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

struct FaultyView final : FarmView {
  void Init() override { throw engine::Exception("a faulty view"); }
};

// Its own package comes before the game's templates.
TEST(FieldPlacesTest, AFaultyPartOfAFieldTakesNothingElseWithIt) {
  FarmDriver play;
  engine::Types::Add<FaultyView>();
  const auto package = play.Folder() / "faulty";
  std::filesystem::create_directories(package);
  std::ofstream(package / "Field.xml")
      << R"(<FieldView template="farm/Field"> <FaultyView name="Faulty"/> </FieldView>)";
  auto opening = engine::Packages::Open(package);
  ASSERT_TRUE(play.RunUntil([&] { return !opening->Done.IsPending(); }));
  play.Load("Farm_Earth");
  play.Run(2.5F);
  const std::vector<std::string> errors = TakeErrors();
  const int fields = play.Scope().FarmInfoProvider.GetFieldsNum();
  EXPECT_EQ(errors.size(), fields);
  EXPECT_THAT(errors, testing::Each(testing::HasSubstr("a faulty view")));

  EXPECT_EQ(play.Find<FieldPlacesController>("Page/Fields").Fields().size(), fields);
  EXPECT_TRUE(play.Find("Page/Truck/Body/Picture").IsActive());
  play.Tap("Field 0/Field/ClosedRoot/Open/OpenFieldSoftButton");
  play.Run(1);
  EXPECT_TRUE(play.Find("Field 0/Field/OpenRoot").IsActive());
}

}  // namespace
}  // namespace Verdalis
