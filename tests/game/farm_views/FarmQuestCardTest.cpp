#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/starters/FarmStarter.h"
#include "tests/game/GameDriver.h"

namespace Verdalis {
namespace {

struct FarmQuestCardTest : testing::Test {
  GameDriver play{"Farm_Earth"};
  FarmQuestCardTest() {
    play.Run(2.5F);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
  }
  FarmManager& Farm() { return FarmStarter::Of(play.Find("Farm")).Scope().FarmManager; }
  bool IsShown(const char* name) { return play.Find(name).IsActive(); }
  std::string Text(const char* name) { return play.Find<engine::Label>(name).Text(); }
};

TEST_F(FarmQuestCardTest, ItsIconTellsHowTheQuestIsDoneUntilTheNextTouch) {
  EXPECT_FALSE(IsShown("QuestBubbleView/Bubble"));
  for (int tap = 0; tap < 2; ++tap) {
    play.Tap("Quest/Card/IconBlock");
    play.Run(0.5F);
    EXPECT_TRUE(IsShown("QuestBubbleView/Bubble"));
  }
  play.Tap({0, -1000});
  play.Run(0.5F);
  EXPECT_FALSE(IsShown("QuestBubbleView/Bubble"));
}

TEST_F(FarmQuestCardTest, TheRewardCanBeTakenOnceTheNumberHasRunToItsTarget) {
  const auto quest = FarmStarter::Of(play.Find("Farm")).Scope().FarmInfoProvider.GetCurrentQuest();
  ASSERT_EQ(quest->QuestType, QuestType::CollectSoft);
  Farm().AddMoney(quest->BalanceTarget * 2);
  play.Step();
  EXPECT_FALSE(IsShown("Quest/Card/CompleteRoot"));
  play.Run(0.5F);
  EXPECT_TRUE(IsShown("Quest/Card/CompleteRoot"));
  EXPECT_EQ(Text("Quest/Card/ActiveRoot/Bar/ProgressText"),
            quest->BalanceTarget.ToString() + "/" + quest->BalanceTarget.ToString());
}

TEST_F(FarmQuestCardTest, AQuestThatIsDoneWithoutARunIsShownAsDoneToo) {
  Farm().FarmQuestsManager().CompleteAllActiveQuests();
  play.Run(0.5F);
  EXPECT_TRUE(IsShown("Quest/Card/CompleteRoot"));
}

}  // namespace
}  // namespace Verdalis
