#include "game/configs/DefsConfig.h"
#include "game/configs/ShopConfig.h"
#include "game/state/AbConfigLoader.h"
#include "game/state/AbTestController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;

AbTestInfo MakeTest(std::string name, int place, std::vector<Segment> segments, std::vector<std::string> configs = {}) {
  return {.Name = std::move(name),
          .Segments = std::move(segments),
          .AffectedConfigs = std::move(configs),
          .DistributionId = place};
}

struct AbTestControllerTest : StateTest {
  std::string Id = "0Q";  // the sum of (c - 48) × (c - 46) over its letters is 1155
  std::vector<AbTestInfo>& Tests = Configs.Edit<AbTestConfig>().AbTestInfos;

  AbTestControllerTest() { IsFirst = true; }
  std::string UserId() const override { return Id; }
  std::unique_ptr<AbTestController> Started() {
    auto controller = std::make_unique<AbTestController>(*this, Configs, *this);
    controller->Init();
    return controller;
  }
};

TEST_F(AbTestControllerTest, TheDeviceDecidesTheSegment) {
  // 1155 mod 13 = 11 → 143; (1155 + 143) mod 100 = 98. 1155 mod 17 = 16 → 272; 1427 mod 100 = 27.
  Tests = {MakeTest("a", 4, {{"A", 0.5F}, {"B", 0.5F}}), MakeTest("b", 5, {{"A", 0.3F}, {"B", 0.3F}}),
           MakeTest("c", 4, {{"A", 0.3F}, {"B", 0.3F}})};
  auto controller = Started();
  EXPECT_EQ(controller->GetSegment("a"), "B");
  EXPECT_EQ(controller->GetSegment("b"), "A");
  EXPECT_TRUE(controller->IsAffected("c"));  // but in no segment
  EXPECT_EQ(controller->GetSegmentForAnalytics("c"), std::nullopt);
  EXPECT_FALSE(controller->IsAffected("d"));

  controller->SetNextSegment("a");
  EXPECT_EQ(controller->GetSegment("a"), "A");
}

TEST_F(AbTestControllerTest, OnlyPlayersWhoStartedLateEnoughTakePart) {
  Tests = {MakeTest("new", 0, {{"First", 1}}), MakeTest("all", 1, {{"First", 1}})};
  Tests[0].MinClientVersion = "0.23.0";
  auto controller = Started();
  EXPECT_FALSE(controller->IsAffected("new"));
  EXPECT_EQ(controller->GetSegment("new"), "First");  // its first one stands for the test
  EXPECT_TRUE(controller->IsAffected("all"));
  EXPECT_EQ(SavedBy(*controller), "<save start_client_version=\"0.22.0.4\" is_before_this_version=\"false\"/>");

  IsFirst = false;
  auto later = Started();
  LoadInto(*later, "<a start_client_version=\"0.23.1.0\" is_before_this_version=\"false\"/>");
  EXPECT_TRUE(later->IsAffected("new"));
  EXPECT_THAT(WhatHappened(), ElementsAre("refresh"));
  LoadInto(*later, "<a/>");  // the save is older than the tests
  EXPECT_FALSE(later->IsAffected("all"));
  EXPECT_TRUE(later->IsBeforeStartVersion());
}

TEST_F(AbTestControllerTest, ATestThatCanNotBeDrawnIsLeftOut) {
  Tests = {MakeTest("empty", 0, {}), MakeTest("eleventh", 10, {{"A", 1}}), MakeTest("version", 1, {{"A", 1}}),
           MakeTest("good", 2, {{"A", 1}})};
  Tests[2].MinClientVersion = "1.0";
  auto controller = Started();
  for (std::string name : {"empty", "eleventh", "version"}) EXPECT_FALSE(controller->IsAffected(name)) << name;
  EXPECT_TRUE(controller->IsAffected("good"));
  EXPECT_EQ(TakeErrors().size(), 3U);
}

TEST_F(AbTestControllerTest, ConfigurationsComeInTheVariantsOfTheTests) {
  Tests = {MakeTest("a", 0, {{"cheap", 1}}, {"ShopConfig"}), MakeTest("b", 1, {{"control_group", 1}}, {"ShopConfig"}),
           MakeTest("c", 2, {{"rich", 1}}, {"ShopConfig", "DefsConfig"})};
  auto controller = Started();
  EXPECT_EQ(controller->GetAbTestConfigSuffix<ShopConfig>(), "cheap_rich");
  EXPECT_EQ(controller->GetAbTestConfigSuffix<AbTestConfig>(), "");

  AbConfigLoaderContext context(*controller, Configs);
  const auto& rich = Configs.Edit<DefsConfig>("rich");
  const auto& named = Configs.Edit<DefsConfig>("named");
  EXPECT_EQ(context.ConfigsLoader().GetLatest<DefsConfig>().get(), &rich);
  EXPECT_EQ(context.ConfigsLoader().GetLatest<DefsConfig>("named").get(), &named);
  EXPECT_EQ(context.ConfigsLoader().GetEmbedded<DefsConfig>("named"), nullptr);  // the one without a variant
}

}  // namespace
}  // namespace Verdalis
