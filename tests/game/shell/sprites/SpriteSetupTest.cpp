#include "game/configs/RobotsConfig.h"
#include "game/farm_views/FarmSpritesController.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/RobotCatalogues.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "tests/game/GameDriver.h"
#include "tests/game/shell/LateBundles.h"

namespace Verdalis {
namespace {

struct SpriteSetupTest : testing::Test {
  GameDriver play{"Farm_Earth"};
  SpriteSetupController& Sprites = Player<SpriteSetupController>();

  SpriteSetupTest() {
    engine::Promise<> loaded = Sprites.OnSceneLoad();
    play.RunUntil([&] { return !loaded.IsPending(); });
    EXPECT_EQ(loaded.State(), engine::PromiseState::Resolved);
  }
};

TEST_F(SpriteSetupTest, ACropStandsInItsRows) {
  const engine::Object* content = FieldSpriteSetup::Of("wheat")->GetFieldViewContentInstance();
  EXPECT_EQ(content->Find("Blocks/Back/3")->Get<engine::SpriteRenderer>()->Sprite->Name(), "wheat-3");
  EXPECT_FALSE(FieldSpriteSetup::Of("clover"));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(SpriteSetupTest, EveryCropAndAbilityHasItsPicture) {
  const auto shared = Sprites.SharedFarmSpriteSetup();
  const auto& farm = Player<FarmController>();
  for (int region = 0; region < farm.GetRegionsNum(); ++region)
    for (int level = 0; level < farm.GetLevelsNum(region); ++level)
      for (const std::string& type : farm.GetFieldTypes({region, level})) {
        const auto look = FieldSpriteSetup::Of(type);
        EXPECT_TRUE(look && look->FieldSign) << type;
      }
  const auto robots = VerdalisContext::Instance().Content.ConfigsLoader->GetLatest<RobotsConfig>();
  for (const auto& ability : robots->AbilitiesContainer.Abilities)
    EXPECT_TRUE(shared->GetRobotAbilitySprite(ability.Name)) << ability.Name;
}

TEST_F(SpriteSetupTest, EveryRegionHasDrawingsOfItsOwn) {
  std::set<const engine::Sprite*> barns, roads;
  for (int region = 0; region < 3; ++region) {
    const auto setup = engine::Packages::Find<RegionSpriteSetup>(engine::Format("Farm_Region_{0}", region));
    ASSERT_TRUE(setup) << region;
    barns.insert(setup->BarnPrefab->Get<engine::SpriteRenderer>()->Sprite.get());
    roads.insert(setup->RoadSprite.get());
  }
  EXPECT_EQ(barns.size(), 3u);
  EXPECT_EQ(roads.size(), 3u);
}

TEST_F(SpriteSetupTest, EachLevelOfARegionLooksDifferent) {
  const auto& looks = play.Find<FarmSpritesController>("Sprites").LevelLooks;
  const auto& farm = Player<FarmController>();
  for (int region = 0; region < farm.GetRegionsNum(); ++region) {
    const auto* ofRegion = looks.Find(region);
    ASSERT_TRUE(ofRegion) << region;
    const std::set<TemplatePtr> different(ofRegion->begin(), ofRegion->end());
    EXPECT_EQ(different.size(), farm.GetLevelsNum(region)) << region;
  }
}

TEST_F(SpriteSetupTest, ARobotHasItsAvatarAndAStrangerTheFirstOne) {
  const auto find = [](const char* name) { return engine::Packages::Find<engine::Sprite>(name); };
  RobotAvatarsContainer avatars;
  avatars.Avatars = {{"Zip", {find("tin-head"), {}}}, {"Oak", {find("oak-head"), {{2, find("plum-head")}}}}};
  EXPECT_EQ(avatars.GetRobotAvatar("Oak", 1), find("oak-head"));
  EXPECT_EQ(avatars.GetRobotAvatar("Oak", 2), find("plum-head"));
  EXPECT_EQ(avatars.GetRobotAvatar("Rusty", 2), find("tin-head"));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(SpriteSetupTest, ClosedLandIsClearedStepByStep) {
  const auto region = Sprites.GetRegionSpriteSetup(0);
  const std::pair<int, const char*> looks[] = {
      {0, "field-cleared"}, {1, "field-cleared"}, {2, "field-dug"}, {7, "field-mown"}, {8, "field-closed"}};
  for (const auto& [quests, look] : looks) EXPECT_EQ(region->GetClosedFieldStateSprite(quests)->Name(), look) << quests;
  EXPECT_FALSE(region->GetClosedFieldStateSprite(-1));
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(SpriteSetupTest, QuestsShowTheirKindOrElseTheirField) {
  const auto shared = Sprites.SharedFarmSpriteSetup();
  EXPECT_EQ(shared->GetQuestIcon(QuestType::CollectSoft, "wheat")->Name(), "quest-CollectSoft");
  EXPECT_EQ(shared->GetQuestIcon(QuestType::UpgradeField, "wheat")->Name(), "wheat");
  EXPECT_FALSE(shared->GetQuestIcon(QuestType::UpgradeField, "clover"));
}

TEST_F(SpriteSetupTest, BuildingsWithoutAPictureForTheirLevelHaveTheNearestOne) {
  const auto map = Sprites.MetaObjectsSetup();
  EXPECT_EQ(map->GetCardIcon("bakery", 5)->Name(), "bakery-6");
  EXPECT_EQ(map->GetCardIcon("bakery", 9)->Name(), "bakery-6");
  EXPECT_EQ(map->GetCardIcon("bakery", -1)->Name(), "bakery-1");
  EXPECT_FALSE(map->GetObjectPrefab("castle", 0));
  EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(SpriteSetupTest, RobotsArePutTogetherFromItsParts) {
  const std::shared_ptr<RobotState> robot = Player<RobotsController>().GenerateRobotState(1);
  ASSERT_TRUE(robot);
  EXPECT_EQ(robot->RobotParts.Size(), 5u);
  for (const auto& [type, part] : robot->RobotParts)
    EXPECT_TRUE(Sprites.SharedFarmSpriteSetup()->GetRobotViewSpriteByTypeAndId(type, part)) << part;
}

TEST_F(SpriteSetupTest, AFigureWearsAllPartsOfItsRobotAndChampionsACrown) {
  engine::FigureRenderer& figure = *engine::Object::Make("Robot")->Add<engine::FigureRenderer>();
  figure.Figure = engine::Packages::Find<engine::Figure>("Robot");
  for (const auto& [type, parts] : Sprites.SharedFarmSpriteSetup()->RobotParts)
    for (const SpritePtr& part : parts) EXPECT_TRUE(figure.Figure->Skins.Has(part->Name())) << part->Name();

  RobotState robot("Rusty");
  robot.RobotParts = {{RobotPartType::Head, "moss-head"}, {RobotPartType::Body, "from an older game"}};
  Dress(figure, robot);
  EXPECT_THAT(figure.Skins(), testing::ElementsAre("tin", "moss-head"));
  robot.FairWins = Player<RobotsController>().MaxRobotWins();
  Dress(figure, robot);
  EXPECT_EQ(figure.Skins().back(), "champion");
}

TEST_F(SpriteSetupTest, ASceneWaitsForTheSharedPicturesAndCanDoWithoutThem) {
  LateBundles bundles(*VerdalisContext::Instance().Content.BundlesLoader);
  SpriteSetupController sprites(GameState::Instance(), bundles, Player<FarmController>(), Player<GameplayController>());
  sprites.PostLoad();
  const engine::Promise<> loaded = sprites.OnSceneLoad();
  for (const char* name : {"farm_region_0_spritesetup", "shopspritesetup", "sharedspritesetup"}) bundles.Arrive(name);
  play.Run(0.2f);
  EXPECT_TRUE(loaded.IsPending());

  bundles.Arrive("metaobjectssetup");
  bundles.Fail("sharedfarmspritesetup");
  play.Run(0.2f);
  EXPECT_EQ(loaded.State(), engine::PromiseState::Resolved);
  EXPECT_TRUE(sprites.SharedSpriteSetup());
  EXPECT_FALSE(sprites.SharedFarmSpriteSetup());
  EXPECT_EQ(TakeErrors().size(), 1u);

  sprites.OnSceneLoad();
  EXPECT_EQ(bundles.Requests("sharedfarmspritesetup"), 1u);
}

}  // namespace
}  // namespace Verdalis
