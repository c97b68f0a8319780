#include <set>

#include "engine/files/Files.h"
#include "framework/content/XmlValidator.h"
#include "framework/xml/XmlUtils.h"
#include "game/configs/AbTestConfig.h"
#include "game/configs/AdConfig.h"
#include "game/configs/AnalyticsConfig.h"
#include "game/configs/BundleConfig.h"
#include "game/configs/DefsConfig.h"
#include "game/configs/DroneConfig.h"
#include "game/configs/FarmConfig.h"
#include "game/configs/LocaleConfig.h"
#include "game/configs/MetaConfig.h"
#include "game/configs/RobotsConfig.h"
#include "game/configs/SalesConfig.h"
#include "game/configs/SoundConfig.h"
#include "game/configs/SparrowConfig.h"
#include "game/records/RewardInfo.h"
#include "game/values/FarmQuestKind.h"
#include "tests/game/configs/UnreadParts.h"
#include "tests/support/Driver.h"

namespace Verdalis {
namespace {

template <class Config>
Config Shipped(std::string_view name) {
  Config config;
  auto document = VQ::XmlUtils::LoadXmlDocumentFromAssets("Configs/" + std::string(name));
  const VQ::XmlNode root = document ? document->FirstChild("root") : VQ::XmlNode();
  EXPECT_TRUE(root && config.Load(root)) << name;
  if constexpr (engine::Record<Config>) {
    EXPECT_THAT(UnreadParts::In<Config>(root), testing::IsEmpty()) << name;
  }
  return config;
}

// The document with something else in place of a text that it has.
VQ::XmlDocument Changed(std::string_view name, std::string_view from, std::string_view to) {
  auto document = VQ::XmlUtils::LoadXmlDocumentFromAssets("Configs/" + std::string(name));
  std::string text = document->OuterXml();
  const size_t at = text.find(from);
  EXPECT_NE(at, std::string::npos) << from;
  if (at != std::string::npos) text.replace(at, from.size(), to);
  document->Parse(text);
  return std::move(*document);
}

TEST(ShippedConfigs, AreReadWholeAndWithoutAnError) {
  Driver play;  // fails for an error in the log
  Shipped<FarmConfig>("Balance/FarmConfig");
  Shipped<DefsConfig>("Main/DefsConfig");
  Shipped<DroneConfig>("Main/DroneConfig");
  Shipped<RobotsConfig>("Main/RobotsConfig");
  Shipped<ShopConfig>("Main/ShopConfig");
  Shipped<SalesConfig>("Main/SalesConfig");
  Shipped<SparrowConfig>("Main/SparrowConfig");
  Shipped<BundleConfig>("Main/BundleConfig");
  EXPECT_EQ(Shipped<AnalyticsConfig>("Main/AnalyticsConfig").GetCountryTier("de"), 1);
  Shipped<SoundConfig>("Main/SoundConfig_Common");
  Shipped<SoundConfig>("Main/SoundConfig_region_0");
  Shipped<MetaConfig>("Meta/MetaConfig");
  Shipped<AbTestConfig>("AbTests/AbTestConfig");
  Shipped<AdConfig>("Ad/AdConfig");
  EXPECT_EQ(Shipped<LocaleConfig>("Locales/LocaleConfig_English").Translations["Common.TimeHours"], "h");
}

TEST(UnreadParts, AreFoundAtEveryDepth) {
  const Driver play;
  const auto finds = []<class Config>(Config, std::string_view name, std::string_view from, std::string_view to,
                                      const char* part) {
    EXPECT_THAT(UnreadParts::In<Config>(Changed(name, from, to).FirstChild("root")), testing::ElementsAre(part));
  };
  finds(ShopConfig(), "Main/ShopConfig", "scroll_duration", "scrol_duration", "root/@scrol_duration");
  finds(DefsConfig(), "Main/DefsConfig", "<income_booster", "<incom_booster", "root/incom_booster");
  finds(DefsConfig(), "Main/DefsConfig", "<slot>", "<slots/><slot>", "root/balloon_reward/slots");
  finds(DefsConfig(), "Main/DefsConfig", "<tutorial value", "<tutorial valeu", "root/tutorials/tutorial/@valeu");
  finds(FarmConfig(), "Balance/FarmConfig", "moving_time", "movingtime", "root/farm/truck/boost/@movingtime");
  finds(RobotsConfig(), "Main/RobotsConfig", "<float_param name=\"n\"><level value",
        "<float_param name=\"n\"><level valeu", "root/abilities/ability/float_params/float_param/level/@valeu");
  finds(AdConfig(), "Ad/AdConfig", "<multiplier name", "<multiplier nmae", "root/ad_multipliers/multiplier/@nmae");
  finds(BundleConfig(), "Main/BundleConfig", "<scene name", "<scene value", "root/bundle/scene/@value");
}

// As a refresh would compare them if they came from a server.
TEST(ShippedConfigs, FitTheirSchemas) {
  Driver play;
  VQ::XmlValidator validator;
  std::filesystem::path resources = engine::Files::ContentFolder() / "resources";
  size_t withSchema = 0;
  for (const auto& each : std::filesystem::recursive_directory_iterator(resources / "Configs")) {
    if (!each.is_regular_file()) continue;
    std::string path = std::filesystem::relative(each.path(), resources).replace_extension();
    std::string name = each.path().stem(), schema = "ConfigSchemas/" + name.substr(0, name.find('_'));
    EXPECT_TRUE(validator.LoadXmlDocumentFromAssetsWithSchema(path, schema)) << path;
    withSchema += !engine::Files::FindResource(schema, engine::ResourceKind::Text).empty();
  }
  EXPECT_GT(withSchema, 0);

  VQ::XmlDocument wrong;
  wrong.Parse("<root><boosters><booster type=\"Tractor\" price=\"5\"/></boosters></root>");
  EXPECT_FALSE(validator.ValidateXmlDocument("ShopConfig.xml", wrong, "ConfigSchemas/ShopConfig"));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("'Tractor'")));
}

// What the farm's numbers must keep to, whoever changes them.
class ShippedFarm : public testing::Test {
 protected:
  Driver Play;
  FarmConfig Config = Shipped<FarmConfig>("Balance/FarmConfig");
  const FarmInfo& Farm = Config.FarmInfo;
};

TEST_F(ShippedFarm, HasMachinesThatCanBeUpgradedToTheEnd) {
  const auto check = [](const auto& machine) {
    EXPECT_EQ(machine.Boosts.front().UpgradeLevel, 0);
    EXPECT_EQ(machine.Boosts.back().UpgradeLevel + 1, machine.MaxUpgradeLevel);  // or the last ones have no price
  };
  check(Farm.TruckInfo);
  check(Farm.ConveyorsInfo);
  for (const FarmFieldInfo& field : Farm.Fields) check(field);
}

TEST_F(ShippedFarm, LoadsAtLeastOnePieceASecond) {
  const auto check = [](const auto& machine, int parts) {
    for (const auto& boost : machine.Boosts)
      EXPECT_GE(static_cast<float>(machine.InitProductivity * boost.Coef) / static_cast<float>(parts),
                boost.Time.Sec());
  };
  check(Farm.TruckInfo, 1);
  check(Farm.ConveyorsInfo, 3);
  for (const ConveyorsBoostInfo& boost : Farm.ConveyorsInfo.Boosts) EXPECT_LE(boost.ConveyorsNum, 3);  // in the scene
}

TEST_F(ShippedFarm, EarnsFromItsFirstFieldOn) {
  const FarmFieldInfo& field = Farm.Fields.front();
  EXPECT_GE(static_cast<float>(field.InitProductivity * field.Boosts.front().Coef), field.Boosts.front().Time.Sec());
}

TEST_F(ShippedFarm, HasLevelsThatCanBeEnded) {
  using enum QuestType;
  int robots = 0;  // that the player has won by then
  const auto play = [&](const std::vector<FarmQuestInfo>& quests) {
    for (const FarmQuestInfo& quest : quests) {
      EXPECT_TRUE(FarmQuestKind::Of(quest.QuestType).MakeProcessor) << engine::Print(quest.QuestType);
      if (quest.QuestType == HireManager) --robots;
      EXPECT_GE(robots, 0);
      ASSERT_TRUE(quest.RewardInfo);
      for (const RandomRobotInfo& robot : quest.RewardInfo->RandomRobotInfos) robots += robot.Amount;
    }
  };
  for (const FarmRegionInfo& region : Farm.Regions)
    for (const FarmLevelInfo& level : region.Levels) {
      EXPECT_TRUE(level.Fields.front().Quests.empty());  // nothing could earn its opening
      for (const FarmLevelFieldInfo& field : level.Fields) play(field.Quests);
      play(level.Quests);
      EXPECT_FALSE(level.Quests.empty());
    }
}

TEST_F(ShippedFarm, BeginsEachLevelWithANewCrop) {
  std::set<std::string> known;
  for (const FarmRegionInfo& region : Farm.Regions)
    for (const FarmLevelInfo& level : region.Levels) {
      EXPECT_FALSE(known.contains(level.Fields.front().Type)) << level.Fields.front().Type;
      for (const FarmLevelFieldInfo& field : level.Fields) known.insert(field.Type);
    }
}

TEST(ShippedConfigs, HaveBoostersThatDoWhatTheirTextsSay) {
  const Driver play;
  const auto rules = Shipped<DefsConfig>("Main/DefsConfig");
  EXPECT_EQ(rules.IncomeBooster.Multiplier, 2);
  EXPECT_EQ(rules.DeliveryBooster.Multiplier, 2);
  EXPECT_EQ(rules.PriceBooster.SalePercent, 70);
}

TEST(ShippedConfigs, SellNoLandWithoutSomethingToBuildOnIt) {
  for (const ZoneInfo& land : Shipped<MetaConfig>("Meta/MetaConfig").ZoneInfos)
    EXPECT_TRUE(land.OpenRewardInfo && !land.OpenRewardInfo->MetaBuildings.empty()) << land.X << ", " << land.Y;
}

// A missing text shows as "---", and one with another placeholder too.
TEST(ShippedConfigs, HaveTheSameTextsInEveryLanguage) {
  const Driver play;
  const auto placeholders = [](const std::string& text) {
    std::set<std::string> all;
    for (size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at)
      all.insert(text.substr(at, text.find('}', at) - at));
    return all;
  };
  const auto english = Shipped<LocaleConfig>("Locales/LocaleConfig_English").Translations;
  int languages = 0;
  for (const auto& file :
       std::filesystem::directory_iterator(engine::Files::ContentFolder() / "resources/Configs/Locales")) {
    const std::string name = file.path().stem();
    SCOPED_TRACE(name);
    const auto texts = Shipped<LocaleConfig>("Locales/" + name).Translations;
    for (const auto& [key, text] : texts) EXPECT_TRUE(english.contains(key)) << key;
    for (const auto& [key, text] : english) {
      const auto found = texts.find(key);
      if (found == texts.end() || found->second.empty())
        ADD_FAILURE() << key << " is missing";
      else
        EXPECT_EQ(placeholders(text), placeholders(found->second)) << key;
    }
    ++languages;
  }
  EXPECT_GE(languages, 2);
}

TEST(ShippedConfigs, HaveATextForWhateverTheyName) {
  const Driver play;
  const auto texts = Shipped<LocaleConfig>("Locales/LocaleConfig_English").Translations;
  const auto needs = [&](const std::string& key) { EXPECT_TRUE(texts.contains("Gameplay." + key)) << key; };
  const auto needsQuest = [&](QuestType type) {
    for (const char* each : {"QuestDesc", "QuestHint"}) needs(engine::Format("QuestInfoWindow.{0}.{1}", each, type));
  };
  const auto farm = Shipped<FarmConfig>("Balance/FarmConfig").FarmInfo;
  for (const FarmRegionInfo& region : farm.Regions)
    for (const FarmLevelInfo& level : region.Levels) {
      for (const FarmQuestInfo& quest : level.Quests) needsQuest(quest.QuestType);
      for (const FarmLevelFieldInfo& field : level.Fields) {
        for (const char* each : {"Fields.", "FieldsForSomeWindows.", "FieldsForSomeWindows_Part2."})
          needs(each + field.Type);
        for (const FarmQuestInfo& quest : field.Quests) needsQuest(quest.QuestType);
      }
    }
  const auto map = Shipped<MetaConfig>("Meta/MetaConfig");
  for (const MetaGroupInfo& group : map.QuestControllerInfo.QuestGroups)
    for (const MetaQuestInfo& quest : group.Quests) needsQuest(quest.QuestType);
  for (const MetaObjectInfo& building : map.ObjectInfos) {
    needs("Meta.FieldNamesForQuests.GenitiveCase." + building.Type);
    needs("Meta.FieldNamesForQuests.AccusativeCase." + building.Type);
    for (size_t level = 0; level < building.LevelInfos.size(); ++level)
      for (const char* each : {"FieldNames", "FieldNamesForQuests.AccusativeCase"})
        needs(engine::Format("Meta.{0}.{1}.level{2}", each, building.Type, level));
  }
  for (const AbilityRangesInfo& ability : Shipped<RobotsConfig>("Main/RobotsConfig").AbilitiesContainer.Abilities) {
    std::string key;  // of "speed_boost" it is "SpeedBoost"
    for (size_t i = 0; i < ability.Name.size(); ++i)
      if (ability.Name[i] != '_')
        key += i == 0 || ability.Name[i - 1] == '_' ? engine::ToUpper(ability.Name.substr(i, 1))
                                                    : ability.Name.substr(i, 1);
    for (const char* each : {"RobotAbilityNames.", "RobotAbilities."}) needs(each + key);
  }
}

TEST(ShippedConfigs, CanBeMissing) {
  const auto fault = []<class... Config>() { return std::vector{Config().Validate()...}; };
  EXPECT_THAT((fault.operator()<DefsConfig, DroneConfig, MetaConfig, SparrowConfig, ShopConfig, SalesConfig>()),
              testing::Each(""));
}

// Texts of the documents, each changed into something that would stop the game.
TEST(ShippedConfigs, AreRefusedOnceTheyCantBePlayed) {
  Driver play;
  const auto refuses = [&]<class Config>(Config config, std::string_view name, std::string_view from,
                                         std::string_view to) {
    EXPECT_FALSE(config.Load(Changed(name, from, to).FirstChild("root"))) << from;
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(" is refused: "))) << from;
  };
  refuses(FarmConfig(), "Balance/FarmConfig", "<truck ", "<lorry ");
  refuses(FarmConfig(), "Balance/FarmConfig", "conveyors_num=\"1\"", "conveyors_num=\"0\"");
  refuses(FarmConfig(), "Balance/FarmConfig", "moving_time=\"1.5s\"", "moving_time=\"1.5\"");
  refuses(FarmConfig(), "Balance/FarmConfig", "level=\"10\"", "level=\"30\"");
  refuses(FarmConfig(), "Balance/FarmConfig", "<complete_reward", "<reward");
  refuses(FarmConfig(), "Balance/FarmConfig", "<regions>", "<regions><region/>");
  refuses(FarmConfig(), "Balance/FarmConfig", "field_type=\"wheat\"", "field_type=\"rice\"");
  refuses(FarmConfig(), "Balance/FarmConfig", "field_type=\"wheat\"", "field_type=\"carrot\"");  // opened by it
  refuses(DefsConfig(), "Main/DefsConfig", "save_period=\"30s\"", "save_period=\"30\"");
  refuses(DefsConfig(), "Main/DefsConfig", "mult=\"2\"", "mult=\"0\"");
  refuses(DroneConfig(), "Main/DroneConfig", "repeat_time_ad=\"4m\"", "repeat_time_ad=\"4\"");
  refuses(RobotsConfig(), "Main/RobotsConfig", "min_bonus=\"1\"", "min_bonus=\"0\"");
  refuses(MetaConfig(), "Meta/MetaConfig", "1h", "1");
  refuses(SparrowConfig(), "Main/SparrowConfig", "10m", "1m");
  refuses(ShopConfig(), "Main/ShopConfig", "\"TimeSkip\" price=\"5\"", "\"TimeSkip\" price=\"-5\"");
}

}  // namespace
}  // namespace Verdalis
