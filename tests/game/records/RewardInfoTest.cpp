#include "framework/xml/CustomXmlParser.h"
#include "framework/xml/XmlRecord.h"
#include "game/records/RewardInfo.h"
#include "game/records/RobotState.h"

namespace Verdalis {
namespace {

RewardInfo Configured(std::string_view text) {
  VQ::XmlDocument document;
  document.Parse(text);
  RewardInfo reward;
  EXPECT_TRUE(VQ::CustomXmlParser::ParseConfig(reward, document.FirstChild()));
  return reward;
}

TEST(RewardInfo, IsConfiguredAndSavedInItsTwoForms) {
  RewardInfo reward = Configured(R"(<reward soft="1.5K" meta_soft="20" hard="3" time_soft="1h" super_barn="true">
    <boosters><booster type="InstantTruck" amount="2"/></boosters>
    <meta_buildings><meta_building type="mill"/><meta_building type="mill" level="3" amount="2"/></meta_buildings>
    <robots><robot amount="1" level="2" bonus_chance="0.5"/></robots></reward>)");
  std::string saved;
  for (int i = 0; i < 3; ++i) {
    VQ::XmlDocument document;
    VQ::SaveRecord(document.AddChild("reward"), reward);
    saved = document.OuterXml();
    reward = {};
    VQ::LoadRecord(document.FirstChild(), reward);
  }
  EXPECT_EQ(saved, R"(<reward soft="1500" hard="3" time_soft="3600000" meta_soft="20" super_barn="true">)"
                   R"(<boosters><booster type="InstantTruck" amount="2"/></boosters>)"
                   R"(<meta_buildings><meta_building type="mill" level="1" amount="1"/>)"
                   R"(<meta_building type="mill" level="3" amount="2"/></meta_buildings>)"
                   R"(<robots><robot amount="1" level="2" bonus_chance="0.5"/></robots></reward>)");
  EXPECT_EQ(reward.MetaBuildings[0].Level, 0);
  EXPECT_EQ(reward.MetaBuildings[1].Level, 2);
}

TEST(RewardInfo, SumsTakeEverythingOver) {
  RewardInfo sum = Configured(R"(<r hard="2147483000"><boosters><booster type="Income" amount="3"/></boosters>
    <meta_buildings><meta_building type="mill" level="1"/></meta_buildings></r>)");
  RewardInfo::Accumulate(sum, Configured(R"(<r soft="5" hard="1000" super_barn="true">
    <boosters><booster type="Income" amount="1"/><booster type="Price" amount="2"/></boosters>
    <meta_buildings><meta_building type="mill" level="2"/><meta_building type="mill" level="1"/></meta_buildings>
    <robots><robot amount="1" level="1"/></robots></r>)"));
  EXPECT_EQ(sum.Soft, 5);
  EXPECT_EQ(sum.Hard, INT32_MAX);
  EXPECT_TRUE(sum.SuperBarn);
  ASSERT_EQ(sum.Boosters.size(), 2U);
  EXPECT_EQ(sum.Boosters[0].Amount, 4);
  EXPECT_EQ(sum.Boosters[1].Amount, 2);
  ASSERT_EQ(sum.MetaBuildings.size(), 2U);
  EXPECT_EQ(sum.MetaBuildings[0].Amount, 2);
  EXPECT_EQ(sum.RandomRobotInfos.size(), 1U);

  RewardInfo doubled = sum.MultiplyAllItems(2);
  EXPECT_EQ(doubled.Soft, 10);
  EXPECT_EQ(doubled.Hard, INT32_MAX);
  EXPECT_EQ(doubled.Boosters[0].Amount, 8);
  EXPECT_EQ(doubled.MetaBuildings[0].Amount, 4);
  EXPECT_EQ(doubled.RandomRobotInfos[0].Amount, 1);
  EXPECT_EQ(sum.Boosters[0].Amount, 4);
}

TEST(RewardInfo, IsEmptyWhenItGrantsNothing) {
  for (const char* text : {"<r/>", R"(<r time_soft="1h"/>)", R"(<r hard="-1"/>)"})
    EXPECT_TRUE(Configured(text).IsEmpty()) << text;
  for (const char* text : {R"(<r soft="1"/>)", R"(<r meta_soft="1"/>)", R"(<r hard="1"/>)", R"(<r super_barn="true"/>)",
                           R"(<r><robots><robot amount="1" level="1"/></robots></r>)"})
    EXPECT_FALSE(Configured(text).IsEmpty()) << text;
  RewardInfo robot;
  robot.RobotStates = {std::make_shared<RobotState>("Rolo")};
  EXPECT_FALSE(robot.IsEmpty());
}

}  // namespace
}  // namespace Verdalis
