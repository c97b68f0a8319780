#include "framework/xml/XmlElementExtensions.h"
#include "game/configs/AbTestConfig.h"
#include "game/configs/AnalyticsConfig.h"
#include "game/configs/BundleConfig.h"
#include "game/configs/DefsConfig.h"
#include "game/configs/FarmConfig.h"
#include "game/configs/LocaleConfig.h"
#include "game/configs/MetaConfig.h"
#include "game/configs/RobotsConfig.h"
#include "game/configs/SalesConfig.h"
#include "game/configs/SoundConfig.h"
#include "game/records/RewardInfo.h"
#include "tests/support/Driver.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;
using testing::UnorderedElementsAre;

template <class Config>
Config Read(std::string_view text) {
  VQ::XmlDocument document;
  EXPECT_EQ(document.Parse(text).Reason, "");
  Config config;
  EXPECT_TRUE(VQ::CustomXmlParser::ParseConfig(config, document.FirstChild()));
  return config;
}
template <class Config>
Config Loaded(std::string_view text) {
  VQ::XmlDocument document;
  EXPECT_EQ(document.Parse(text).Reason, "");
  Config config;
  EXPECT_TRUE(config.Load(document.FirstChild()));
  return config;
}

TEST(FarmConfig, NumbersWhatStandsInOrder) {
  auto farm =
      Read<FarmInfo>(R"(<farm><truck><boost level="1" cfg_ver="0"/><boost/><boost level="9" cfg_ver="-1"/></truck>
    <regions><region/><region/><region><levels><level/><level/></levels></region></regions></farm>)");
  EXPECT_EQ(farm.Regions[2].RegionIndex, 2);
  EXPECT_EQ(farm.Regions[2].Levels[1].LevelId, (LevelId{2, 1}));
  EXPECT_EQ(farm.TruckInfo.Boosts[0].UpgradeLevel, 0);
  EXPECT_EQ(farm.TruckInfo.Boosts[0].MoveTime.Sec(), 1);
  EXPECT_EQ(farm.TruckInfo.Boosts[1].UpgradeLevel, -1);
  EXPECT_EQ(farm.TruckInfo.Boosts[2].UpgradeLevel, -1);
  EXPECT_EQ(farm.CommonInfo.FarmersSpeed, 1);
}

TEST(FarmConfig, ReadsQuestsWithTheirRewards) {
  auto level = Read<FarmLevelInfo>(R"(<level><quests>
    <quest type="BuyField" target="5" balance_target="1.5K"/>
    <quest type="UpgradeField" target="5" quest_time="0.125">
      <reward soft="2K" time_soft="1m 30s" super_barn="true">
        <meta_buildings><meta_building type="mill"/><meta_building type="mill" level="3" amount="2"/></meta_buildings>
        <boosters><booster type="Price" amount="2"/></boosters>
        <robots><robot amount="1" level="2" bonus_chance="0.5"/></robots>
      </reward>
    </quest></quests></level>)");
  EXPECT_EQ(level.Quests[0].Target, 1);
  EXPECT_EQ(level.Quests[0].BalanceTarget, 1500);
  EXPECT_FALSE(level.Quests[0].RewardInfo);
  EXPECT_EQ(level.Quests[1].Target, 5);
  EXPECT_EQ(level.Quests[1].QuestTime, 0.12F);
  const RewardInfo& reward = *level.Quests[1].RewardInfo;
  EXPECT_EQ(reward.Soft, 2000);
  EXPECT_EQ(reward.TimeSoft.Sec(), 90);
  EXPECT_TRUE(reward.SuperBarn);
  EXPECT_EQ(std::tuple(reward.MetaBuildings[0].Level, reward.MetaBuildings[0].Amount), std::tuple(0, 1));
  EXPECT_EQ(std::tuple(reward.MetaBuildings[1].Level, reward.MetaBuildings[1].Amount), std::tuple(2, 2));
  EXPECT_EQ(reward.Boosters[0].Type, BoosterType::Price);
  EXPECT_EQ(reward.RandomRobotInfos[0].BonusChance, 0.5F);
}

TEST(DefsConfig, IsNeutralWhereADocumentSaysNothing) {
  auto defs = Loaded<DefsConfig>(R"(<root><features><feature name="ad_system" value="true"/>
    <feature name="ad_network" value="yes"/></features><tutorials><tutorial value=""/><tutorial value="a"/></tutorials></root>)");
  EXPECT_THAT(defs.FeatureFlags, ElementsAre(Pair("ad_system", true), Pair("ad_network", false)));
  EXPECT_THAT(defs.Tutorials, ElementsAre("a"));
  EXPECT_EQ(defs.SuperBarnBoosterInfo.BoosterMult, 1);
  EXPECT_EQ(std::tuple(defs.RateFreqInfo.StartLevel, defs.RateFreqInfo.LevelStep, defs.RateFreqInfo.TimeStep.Hours()),
            std::tuple(5, 10, 24.0F));
}

TEST(RobotsConfig, PutsAFreeLevelInFront) {
  auto robots = Read<RobotsConfig>(R"(<root><levels><level meta="50"/><level meta="70"/></levels>
    <robots><robot name="Bolo"><levels><level soft="10"/></levels></robot></robots>
    <abilities><ability name="Haste"><int_params><int_param name="count"><level value="1"/><level value="3"/></int_param>
      </int_params><timedelta_params><timedelta_param name="period"><level value="1m"/></timedelta_param>
      </timedelta_params><ability_types><ability_type name="Field" quest_generator_multiplier="0.5"/></ability_types>
    </ability></abilities></root>)");
  EXPECT_EQ(robots.Levels.size(), 3U);
  EXPECT_EQ(robots.Levels[0].Meta, 1);
  EXPECT_EQ(robots.Levels[2].Meta, 70);
  const RobotInfo& robot = *robots.Robots.Find("Bolo");
  EXPECT_EQ(std::tuple(robot.Levels[0].Price, robot.Levels[1].Price), std::tuple(SoftCurrency(0), SoftCurrency(10)));

  const AbilityRangesInfo& ability = robots.AbilitiesContainer.Abilities[0];
  EXPECT_THAT(ability.IntParams.Find("count")->Levels, ElementsAre(1, 3));
  EXPECT_EQ(ability.TimeDeltaParams.Find("period")->Levels[0].Sec(), 60);

  // A robot's save has a form of its own for it.
  VQ::XmlDocument saved;
  VQ::SaveToNewChild(saved, "ability_type", ability.AbilityTypes[0]);
  EXPECT_EQ(saved.OuterXml(), R"(<ability_type type="Field" multiplier="0.5"/>)");
  AbilityType again;
  VQ::LoadRecord(saved.FirstChild(), again);
  EXPECT_EQ(std::tuple(again.Type, again.Multiplier), std::tuple(RobotInstalledPlaceType::Field, 0.5F));
}

TEST(MetaConfig, NumbersWhatStandsInOrder) {
  Driver play;
  auto meta = Read<MetaConfig>(R"(<root><zones><zone x="1" y="-1" open_price="1.5K"/><zone open_price=""/></zones>
    <objects><object type="mill"><levels><level production_period="1m 30s"/><level production_period="m"/></levels>
    </object></objects>
    <merge_rewards><field type="mill"><reward hard="1"/><reward hard="2"/></field></merge_rewards>
    <quests><group/><group/><group><quest type="MergeBuildings"/><quest k="2"/></group>
      <rewards><reward hard="1"/></rewards></quests></root>)");
  EXPECT_EQ(meta.CommonMetaInfo.StartOpenedPlacesCount, 4);
  EXPECT_EQ(meta.ZoneInfos[0].ZoneCoords(), (GridCoords{1, -1}));
  EXPECT_EQ(meta.ZoneInfos[0].OpenPrice, 1500);
  EXPECT_EQ(meta.ZoneInfos[1].OpenPrice, 0);
  EXPECT_EQ(meta.MergeRewardInfos[0].Rewards[1]->Hard, 2);
  EXPECT_EQ(meta.QuestControllerInfo.MaxSimulQuests, 3);
  EXPECT_EQ(meta.QuestControllerInfo.QuestGroups[2].Quests[1].MetaQuestIndex, (MetaQuestIndex{2, 1}));
  EXPECT_EQ(meta.QuestControllerInfo.QuestGroups[2].Quests[0].QuestType, QuestType::MergeBuildings);

  const MetaObjectInfo& mill = meta.ObjectInfos[0];
  EXPECT_EQ(mill.GetLevelInfo(0)->ProductionPeriod.Sec(), 90);
  EXPECT_EQ(mill.GetLevelInfo(1)->Level, 1);
  EXPECT_TRUE(mill.GetLevelInfo(1)->ProductionPeriod.IsZero());
  EXPECT_FALSE(mill.GetLevelInfo(-1));
  EXPECT_FALSE(mill.GetLevelInfo(2));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("field mill level -1"), HasSubstr("field mill level 2")));
}

TEST(ShopConfig, ReadsAChestWithItsRewardOnItself) {
  auto shop = Loaded<ShopConfig>(R"(<root><chests><chest type="big" price="7" hard="3">
    <boosters><booster type="Income" amount="2"/></boosters></chest></chests>
    <special_infos><special_info purchase_tag="gold" price_usd="1.99" start="2026-07-01 18-30" duration="2h"/>
    </special_infos></root>)");
  EXPECT_EQ(std::tuple(shop.Chests[0].ChestType, shop.Chests[0].Price), std::tuple("big", 7));
  EXPECT_EQ(shop.Chests[0].RewardInfo->Hard, 3);
  EXPECT_EQ(shop.Chests[0].RewardInfo->Boosters[0].Amount, 2);
  EXPECT_EQ(shop.SpecialInfos[0].PurchaseTag, "gold");
  EXPECT_EQ(shop.SpecialInfos[0].StartTime, engine::DateTime::Of(2026, 7, 1, 18, 30));
  EXPECT_EQ(shop.SpecialInfos[0].Duration.Hours(), 2);
  EXPECT_TRUE(shop.TimedSpecialInfos.empty());
}

TEST(SalesConfig, CountsAPauseInSecondsAndADurationByItsLetters) {
  auto sales = Loaded<SalesConfig>(R"(<root no_sale_period="3600"><sale duration="3600" purchase_tag="a">
    <max_purchases><purchase value="gold"/></max_purchases></sale><sale duration="1h"/></root>)");
  EXPECT_EQ(sales.NoSalePeriod.Hours(), 1);
  EXPECT_TRUE(sales.Sales[0].Duration.IsZero());
  EXPECT_THAT(sales.Sales[0].MaxPurchasesForSale, ElementsAre("gold"));
  EXPECT_EQ(sales.Sales[1].Duration.Hours(), 1);
}

TEST(AnalyticsConfig, FindsACountrysTier) {
  auto analytics = Loaded<AnalyticsConfig>(R"(<root><countries><tier index="1" countries="GB,US"/>
    <tier index="2" countries="IN,US"/></countries></root>)");
  EXPECT_EQ(analytics.GetCountryTier("US"), 1);
  EXPECT_EQ(analytics.GetCountryTier("IN"), 2);
  EXPECT_EQ(analytics.GetCountryTier("in"), 3);
}

TEST(BundleConfig, ReadsAndWritesItself) {
  constexpr std::string_view text =
      R"(<root><bundle name="a" tag="farm"><scene name="Farm_Earth"/></bundle><bundle name="b" tag=""/></root>)";
  auto bundles = Loaded<BundleConfig>(text);
  EXPECT_THAT(bundles.Bundles.Find("a")->Scenes, ElementsAre("Farm_Earth"));
  EXPECT_EQ(bundles.Bundles.Find("a")->Tag, BundleTag{"farm"});
  EXPECT_EQ(bundles.Bundles.Find("b")->Tag.ToString(), "none");
  VQ::XmlDocument written;
  VQ::CreateFrom(written, bundles);
  EXPECT_EQ(written.OuterXml(), text);

  EXPECT_EQ(Loaded<BundleConfig>(R"(<root><bundle name="a"/><bundle name="a" tag="x"/></root>)").Bundles.Find("a")->Tag,
            BundleTag{"x"});
  EXPECT_THROW(Loaded<BundleConfig>("<root><bundle/></root>"), VQ::InvalidOperationException);
  EXPECT_THROW(Loaded<BundleConfig>(R"(<root><bundle name="a"><scene/></bundle></root>)"),
               VQ::InvalidOperationException);
}

TEST(LocaleConfig, MakesKeysOfTheNamesOnTheWay) {
  Driver play;
  auto locale = Loaded<LocaleConfig>(R"(<root><a name="Gameplay" text=""><b name="Fair"><c name="Сonsolation" text="1"/>
    <d name="Сonsolation" text="2"/><e text="3"/></b></a><f name="Top" text="4"/></root>)");
  EXPECT_THAT(locale.Translations, UnorderedElementsAre(Pair("Gameplay.Fair.Сonsolation", "2"),
                                                        Pair("Gameplay.Fair.", "3"), Pair("Top", "4")));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Duplicate entries in loc file for 'Gameplay.Fair.Сonsolation'")));
}

TEST(AbTestConfig, CountsItsTests) {
  auto tests = Loaded<AbTestConfig>(R"(<root><test name="a"/><test name="b"><segment probability="0.5"/>
    <affected_configs><config value="ShopConfig"/></affected_configs></test></root>)");
  EXPECT_EQ(tests.AbTestInfos[1].DistributionId, 1);
  EXPECT_EQ(tests.AbTestInfos[1].MinClientVersion, "0.0.0");
  EXPECT_EQ(tests.AbTestInfos[1].Segments[0].Name, "A");
  EXPECT_THAT(tests.AbTestInfos[1].AffectedConfigs, ElementsAre("ShopConfig"));
}

}  // namespace
}  // namespace Verdalis
