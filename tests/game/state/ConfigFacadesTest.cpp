#include "game/records/RewardInfo.h"
#include "game/state/BundleController.h"
#include "game/state/GameplayController.h"
#include "game/state/SoundController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Two levels, an empty region, one level. Each has two fields, wheat with two quests, and one quest of the road.
struct FarmFacade : StateTest {
  FarmFacade() {
    FarmInfo& farm = Configs.Edit<FarmConfig>().FarmInfo;
    int region = 0;
    for (int levels : {2, 0, 1}) {
      FarmRegionInfo& info = farm.Regions.emplace_back();
      info.RegionIndex = region++;
      for (int level = 0; level < levels; ++level) {
        FarmLevelInfo& each = info.Levels.emplace_back();
        each.LevelId = {info.RegionIndex, level};
        each.Fields.resize(2);
        each.Fields[0].Type = "wheat";
        each.Fields[0].Quests.resize(2);
        each.Fields[1].Type = "corn";
        each.Quests.resize(1);
        each.Quests[0].Target = 7;
      }
    }
    Farm.Init();
  }
};

TEST_F(FarmFacade, LevelsFollowEachOther) {
  EXPECT_EQ(Farm.GetPrevLevelId({0, 0}), (LevelId{0, 0}));
  EXPECT_EQ(Farm.GetNextLevelId({0, 0}), (LevelId{0, 1}));
  EXPECT_EQ(Farm.GetPrevLevelId({0, 1}), (LevelId{0, 0}));
  EXPECT_TRUE(Farm.IsLastLevel({2, 0}));
  EXPECT_EQ(Farm.GetTotalLevelsNum(), 3);
  EXPECT_EQ(Farm.GetLevelsBefore(2), 2);

  EXPECT_EQ(Farm.GetNextLevelId({0, 1}), LevelId::Invalid);
  EXPECT_EQ(Farm.GetNextLevelId({0, 2}), LevelId::Invalid);
  EXPECT_EQ(Farm.GetPrevLevelId({3, 0}), LevelId::Invalid);
  EXPECT_THAT(TakeErrors(),
              ElementsAre("Region 1 has no levels", "Invalid level index: (0, 2)", "Invalid region index: 3"));
}

TEST_F(FarmFacade, FieldsAndQuestsAreFoundWhereTheyAre) {
  EXPECT_EQ(Farm.GetFieldIndex({0, 1}, "corn"), 1);
  EXPECT_EQ(Farm.GetFieldIndex({0, 1}, "rice"), -1);
  EXPECT_EQ(Farm.GetFieldType({0, 1}, 2), "");
  EXPECT_THAT(Farm.GetAllFieldTypes(0, 0), ElementsAre("wheat", "corn"));
  EXPECT_THAT(Farm.GetAllFieldTypes(1, 1), IsEmpty());
  EXPECT_FALSE(Farm.HasField({0, 1}, 7, true));
  EXPECT_EQ(Farm.GetQuestsNum({0, 0}), 3);
  EXPECT_EQ(Farm.GetQuestsNum({0, 0}, {QuestGroup::Road, -1}), 1);
  EXPECT_EQ(Farm.GetQuestsNumOnField({0, 0}, 0), 2);
  EXPECT_TRUE(Farm.HasQuest({0, 0}, {{QuestGroup::Field, 0}, 1}));
  EXPECT_FALSE(Farm.HasQuest({0, 0}, {{QuestGroup::Field, 9}, 0}));
  EXPECT_EQ(Farm.GetQuestInfo({0, 0}, {{QuestGroup::Road, -1}, 0})->Target, 7);
  EXPECT_EQ(Farm.GetQuestInfo({0, 0}, GlobalQuestIndex::Invalid), nullptr);
  EXPECT_EQ(Farm.GetQuestInfo({0, 0}, {{QuestGroup::Road, -1}, 1}), nullptr);
  EXPECT_EQ(Farm.GetQuestInfo({0, 0}, {{QuestGroup::Field, 5}, 0}), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre("Invalid quest index: 1", "Invalid field group quest index: 5"));
}

struct DefsFacade : StateTest {};

TEST_F(DefsFacade, TheLastStepReachedPaysTheMigration) {
  MigrationInfo& migration = Configs.Edit<DefsConfig>().MigrationInfo;
  for (int level : {2, 0, 1, 3}) {
    RewardInfo reward;
    reward.Hard = level;
    migration.DelayedRewards.push_back({std::make_shared<RewardInfo>(reward), level});
  }
  migration.IapMultiplier = 3;
  Defs.Init();
  EXPECT_EQ(Defs.GetDelayedMigrationReward({0, 2})->Hard, 1);
  EXPECT_EQ(Defs.GetBaseMigrationReward(5)->Hard, 15);
}

TEST_F(DefsFacade, MissingDocumentsLeaveTheGameItsDefaults) {
  Defs.Init();
  EXPECT_THAT(Defs.GetSaleInfos(), IsEmpty());
  EXPECT_FALSE(Defs.IsFeatureAvailable("ad_system"));
  EXPECT_EQ(Defs.GetIncomeBoosterMultiplier(), 1);
  EXPECT_EQ(Defs.GetShopBoosterPrice(BoosterType::Income), -1);
  EXPECT_EQ(Defs.GetDelayedMigrationReward({0, 0}), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre("No ShopBoosterInfo for booster Income"));
}

TEST_F(StateTest, PackagesAreFoundByTheirTag) {
  BundleConfig& config = Configs.Edit<BundleConfig>();
  for (auto [name, tag] : {std::pair("farm", "embedded"), std::pair("map", "meta"), std::pair("common", "embedded")})
    config.Bundles.Set(name, {name, {tag}, {}});
  BundleController bundles(*this, Configs);
  bundles.Init();
  EXPECT_THAT(bundles.GetEmbeddedBundles(), ElementsAre("farm", "common"));
  EXPECT_EQ(bundles.GetTagForBundle("map").Value, "meta");
  EXPECT_FALSE(bundles.GetTagForBundle("moon").IsValid());
  EXPECT_TRUE(bundles.GetTag("meta").IsValid());
  EXPECT_FALSE(bundles.GetTag("map").IsValid());
}

TEST_F(StateTest, SoundsOfVisitedRegionsStay) {
  GameplayController gameplay(*this, Farm, Defs);
  for (std::string_view variant : {"Common", "region_0", "region_1", "region_2"})
    Configs.Edit<SoundConfig>(variant).Sounds.push_back({std::string(variant), "", ""});
  SoundController sounds(*this, Configs, gameplay);
  sounds.PostLoad();
  gameplay.SetCurLevelId({1, 0});
  sounds.TryRefreshConfig();
  EXPECT_EQ(sounds.CommonSoundConfig()->Sounds[0].Id, "Common");
  EXPECT_EQ(sounds.GetSoundConfigForRegion(0)->Sounds[0].Id, "region_0");
  EXPECT_EQ(sounds.GetSoundConfigForRegion(1)->Sounds[0].Id, "region_1");
  EXPECT_EQ(sounds.GetSoundConfigForRegion(2), nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre("SoundController: No sound config for region 2"));
}

}  // namespace
}  // namespace Verdalis
