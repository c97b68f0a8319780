#include "framework/xml/EncodingUtils.h"
#include "game/state/DeepLinkController.h"
#include "game/state/SparrowController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct DeepLinkTest : StateTest {
  DeepLinkController Links{*this};

  DeepLinkTest() {
    Links.OnDeepLinkReward.Subscribe(this, {this, &DeepLinkTest::OnReward});
    Links.OnRequestedQuest.Subscribe(this, {this, &DeepLinkTest::OnQuest});
    Links.Init();
  }
  void OnReward(const RewardInfo& reward) {
    std::string text = engine::Format("reward {0}", reward.Hard);
    for (const BoosterRewardInfo& each : reward.Boosters) text += engine::Format(" {0} {1}", each.Type, each.Amount);
    Happened.push_back(text);
  }
  void OnQuest(const int& level) { Happened.push_back(engine::Format("quest {0}", level)); }
  static void Receive(const std::string& json) {
    VQ::DeepLinkAppsFlyerRuntimeProvider::LinkReceived().Fire(VQ::EncodingUtils::StringToBase64(json));
  }
};

TEST_F(DeepLinkTest, ARewardWaitsUntilItIsAppliedAndCountsOnce) {
  const std::string link = R"({"Type":1,"Id":"x1","Hard":50,"Boosters":{"TimeSkip":2,"Income":1}})";
  Receive(link);
  Links.HandlePendingDeepLink();
  EXPECT_THAT(WhatHappened(), ElementsAre(R"(deeplink_activated{"type":"Reward","id":"x1"})", "save",
                                          "reward 50 TimeSkip 2 Income 1", "reward 50 TimeSkip 2 Income 1"));

  Links.ApplyDeepLinkReward();
  EXPECT_THAT(
      WhatHappened(),
      ElementsAre("save",
                  R"(cross_promo_reward_received{"id":"x1","hard":50,"boost_time_skip":2,"boost_extra_income":1})"));
  EXPECT_EQ(SavedBy(Links), "<save><deep_link name=\"x1\"/></save>");
  Receive(link);
  Links.HandlePendingDeepLink();
  EXPECT_THAT(WhatHappened(), ElementsAre());

  Links.ApplyDeepLinkReward();  // nothing waits
  EXPECT_THAT(WhatHappened(), ElementsAre());
  EXPECT_EQ(TakeErrors().size(), 1U);
}

TEST_F(DeepLinkTest, SeveralRewardsWaitOneAfterTheOtherAlsoForTheNextStart) {
  for (const char* id : {"a", "b", "b"})
    Receive(engine::Format(R"({"Type":1,"Id":"{0}","Hard":5,"Boosters":{"Income":1})", id) + "}");
  const std::string saved = SavedBy(Links);
  WhatHappened();
  LoadInto(Links, saved);
  Links.HandlePendingDeepLink();
  EXPECT_THAT(WhatHappened(), ElementsAre("reward 5 Income 1"));
  Links.ApplyDeepLinkReward();
  EXPECT_THAT(WhatHappened(), ElementsAre("save", HasSubstr(R"("id":"a")"), "reward 5 Income 1"));
  Links.ApplyDeepLinkReward();
  EXPECT_THAT(WhatHappened(), ElementsAre("save", HasSubstr(R"("id":"b")")));
}

TEST_F(DeepLinkTest, ALinkWithoutBoostersOrThatTakesOrNamesUnknownOnesGivesNothing) {
  const std::string unknown = R"({"Type":1,"Id":"x4","Hard":5,"Boosters":{"Income":1,"1000":1}})";
  Receive(R"({"Type":1,"Id":"x2","Hard":50})");
  Receive(R"({"Type":1,"Id":"x3","Hard":-50,"Boosters":{}})");
  Receive(unknown);
  Links.HandlePendingDeepLink();
  EXPECT_THAT(WhatHappened(), testing::Each(HasSubstr("deeplink_activated")));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("No boosters defined for deepLink ID: 'x2'"), HasSubstr("'x3'"),
                                        HasSubstr("'x4'")));
  LoadInto(Links, "<d><waiting link='" + unknown + "'/></d>");  // as an older game has kept it
  Links.HandlePendingDeepLink();
  EXPECT_THAT(WhatHappened(), ElementsAre());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("'x4'")));
}

TEST_F(DeepLinkTest, AQuestIsAskedForAndRemembered) {
  LoadInto(Links, "<d><deep_link name=\"old\"/><deep_link name=\"\"/><deep_link/></d>");
  EXPECT_FALSE(Links.CanUseDeepLink("old"));
  Receive(R"({"Type":"StartDeeplinkQuest","Id":"q","QuestLevelTarget":7})");
  Links.ApplyDeeplinkQuestResponse();
  EXPECT_THAT(WhatHappened(), ElementsAre(R"(deeplink_activated{"type":"StartDeeplinkQuest","id":"q"})", "quest 7",
                                          "save", R"(deeplink_quest_started{"id":"q","target_level_index":7})"));
  EXPECT_FALSE(Links.CanUseDeepLink("q"));
}

TEST_F(StateTest, TheSparrowsRewardsAreDrawnByTheirWeight) {
  SparrowInfo& info = Configs.Edit<SparrowConfig>().SparrowInfo;
  info.MetaSoftSparrowRewardInfo.MinValue = info.MetaSoftSparrowRewardInfo.MaxValue = 7;
  info.SoftSparrowRewardInfo.MinValue = info.SoftSparrowRewardInfo.MaxValue = 9;
  SparrowController sparrow(*this, Configs);
  sparrow.Init();
  const auto drawAt = [&](double roll) {
    engine::Random::Script([=] { return roll; });
    RewardInfo reward = sparrow.GenerateReward();
    engine::Random::Script(nullptr);
    return std::pair(reward.MetaSoft, reward.Soft);
  };
  const std::pair<SoftCurrency, SoftCurrency> nothing(0, 0), metaSoft(7, 0), soft(0, 9);
  EXPECT_EQ(drawAt(0), nothing);
  EXPECT_THAT(TakeErrors(), ElementsAre("Can't generate reward from sparrow. Total items count 2."));
  info.MetaSoftSparrowRewardInfo.Chance = info.SoftSparrowRewardInfo.Chance = 1;
  EXPECT_EQ(drawAt(0), metaSoft);
  EXPECT_EQ(drawAt(0.9), soft);
  info.MetaSoftSparrowRewardInfo.Chance = 0;
  EXPECT_EQ(drawAt(0), soft);
}

TEST_F(StateTest, TheSparrowsVisitIsSaved) {
  SparrowController sparrow(*this, Configs);
  sparrow.SparrowState = {SparrowState::State::Sitting, 0.25F};
  EXPECT_EQ(SavedBy(sparrow), "<save state=\"Sitting\" progress=\"0.25\"/>");
  LoadInto(sparrow, "<s state=\"flying\" progress=\"0.5\"/>");
  EXPECT_EQ(sparrow.SparrowState.CurState, SparrowState::State::Flying);
  SparrowController another(*this, Configs);
  LoadInto(another, "<s/>");
  EXPECT_EQ(another.SparrowState.CurState, SparrowState::State::None);
  EXPECT_EQ(another.SparrowState.Progress, 0);
}

}  // namespace
}  // namespace Verdalis
