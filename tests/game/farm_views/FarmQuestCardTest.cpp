#include "game/farm/FarmQuestsManager.h"
#include "game/quests/QuestWatchers.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BoostersController.h"
#include "game/state/FarmController.h"
#include "game/state/LocaleController.h"
#include "game/ui/Texts.h"
#include "game/values/FarmQuestKind.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

struct FarmQuestCardTest : testing::Test {
  FarmDriver play;
  FarmQuestCardTest() {
    play.Run(2.5F);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
  }
  FarmManager& Farm() { return play.Scope().FarmManager; }
  bool IsShown(const char* name) { return play.Find(name).IsActive(); }
  std::string Text(const char* name) { return play.Find<engine::Label>(name).Text(); }
  bool IsEmpty() {
    return std::ranges::all_of(
        std::array{"Card/DescriptionText", "Card/ActiveRoot/Bar", "Card/Reward"},
        [this](const char* name) { return play.Find<engine::Group>(std::string("Quest/") + name).Alpha() == 0; });
  }
};

// Also the longest number and the longest word.
TEST_F(FarmQuestCardTest, EveryQuestOfEveryLevelFitsOnItsCard) {
  constexpr float Margin = 30, RoomForHint = 370;  // up to the signs of the field above
  const auto& levels = Player<FarmController>();
  const auto check = [&] {
    const auto& label = play.Find<engine::Label>("Quest/Card/DescriptionText");
    const engine::Rect card = engine::Layout::Of(&play.Find("Quest/Card"))->LocalRect();
    const engine::TextBlock::Fit fit = label.Fit();
    const float right = label.Owner().LocalPosition().X + fit.Lines.Max().X;
    EXPECT_LT(right, card.Max().X - Margin) << label.Text();
    EXPECT_LT(fit.Lines.Height, label.Bounds().LocalRect().Height + fit.FontSize * 0.2F) << label.Text();
    EXPECT_FALSE(fit.CutsWord) << label.Text();
    EXPECT_LT(engine::Layout::Of(&play.Find("QuestBubbleView/Bubble/MainPart"))->Size().Y, RoomForHint)
        << play.Find<engine::Label>("QuestBubbleView/Bubble/MainPart/Text").Text();
  };
  int count = 0;
  for (LevelId level{0, 0};; level = levels.GetNextLevelId(level)) {
    Player<GameplayController>().SetCurLevelId(level);
    VerdalisContext::Instance().LoadingService.LoadScene("Farm_Earth");
    play.Run(4);
    TakeErrors();  // of the old farm, which has shown a level that isn't its own
    if (!play.Scope().FarmInfoProvider.IsFieldOpen(0)) Farm().TryOpenFieldSoft(0);
    do {
      for (const engine::Language language : {engine::Language::German, engine::Language::English}) {
        Player<LocaleController>().SetCurrentLocale(language);
        play.Step();
        check();
      }
      ++count;
    } while (Farm().FarmQuestsManager().EndAllActiveQuests() && Farm().FarmQuestsManager().ActiveQuestCount() > 0);
    if (levels.IsLastLevel(level)) break;
  }
  EXPECT_GT(count, 50);
}

// A new kind of quest is easily forgotten in one of these places.
TEST_F(FarmQuestCardTest, EveryKindOfQuestIsCountedAndExplained) {
  FarmInfoProvider& info = play.Scope().FarmInfoProvider;
  for (const auto& [name, value] : engine::EnumOf<QuestType>().Members) {
    const auto type = static_cast<QuestType>(value);
    if (!FarmQuestKind::Of(type).MakeWatcher) continue;  // nobody asks for it on the farm
    auto quest = std::make_shared<FarmQuestState>();
    quest->QuestIndex = {{QuestGroup::Road, -1}, 0};
    quest->QuestType = type;
    quest->Target = 1000;
    quest->FieldIndex = 0;
    const auto watcher = FarmQuestWatcherFactory::CreateQuestWatcher(quest, info);
    EXPECT_TRUE(watcher) << name;
    if (watcher) watcher->Deinit();
    const bool showsCrop = type == QuestType::BuyField || FarmQuestKind::Of(type).NamesField;
    EXPECT_TRUE(Player<SpriteSetupController>().GetQuestIcon(type, showsCrop ? "wheat" : "")) << name;
    const bool isCounted = type == QuestType::BuyFields || type == QuestType::UpgradeAnyField;
    for (const std::string& text :
         {"QuestDesc." + std::string(name) + (isCounted ? "2" : ""), "QuestHint." + std::string(name)})
      EXPECT_GT(Trans("Gameplay.QuestInfoWindow." + text).size(), 3U) << text;
  }
}

TEST_F(FarmQuestCardTest, ItShowsTheTruckThatDrives) {
  const auto quest = play.Scope().FarmInfoProvider.GetCurrentQuest();
  quest->QuestType = QuestType::UpgradeTruck;
  quest->Target = 100;
  const auto icon = [&] {
    play.Run(0.1F);
    return play.Find<engine::Image>("Quest/Card/IconBlock/ActiveQuestTypeIcon").Sprite;
  };
  const auto first = icon();
  Farm().TryUpgradeSoft({AreaType::Truck}, 50, {});
  EXPECT_NE(icon(), first);
}

TEST_F(FarmQuestCardTest, ItDoesNotExplainATruckThatLightningHasReplaced) {
  play.Scope().FarmInfoProvider.GetCurrentQuest()->QuestType = QuestType::CollectSoftFromField;
  const auto hint = [&] {
    engine::Changes::Note();
    play.Run(0.1F);
    return Text("QuestBubbleView/Bubble/MainPart/Text");
  };
  EXPECT_THAT(hint(), testing::HasSubstr("truck"));
  auto& boosters = Player<BoostersController>();
  EXPECT_TRUE(boosters.TryAddBooster(BoosterType::InstantTruck, 1) &&
              boosters.TryActivateBooster(BoosterType::InstantTruck));
  EXPECT_THAT(hint(), testing::Not(testing::HasSubstr("truck")));
}

TEST_F(FarmQuestCardTest, ItsIconTellsHowTheQuestIsDoneUntilTheNextTouch) {
  EXPECT_FALSE(IsShown("QuestBubbleView/Bubble"));
  for (int tap = 0; tap < 2; ++tap) {
    play.Tap("Quest/Card/IconBlock");
    play.Run(0.5F);
    EXPECT_TRUE(IsShown("QuestBubbleView/Bubble"));
    EXPECT_TRUE(IsEmpty()) << "The bubble cuts through what the card says";
  }
  const auto area = [this](const char* name) { return engine::Layout::Of(&play.Find(name))->WorldRect(); };
  EXPECT_GT(area("QuestBubbleView/Bubble/MainPart").X, area("Field 0/Field/OpenRoot/Hud/FieldUpgradeButton").Max().X)
      << "The bubble hides the number that it may speak of";
  EXPECT_LT(area("QuestBubbleView/Bubble/MainPart").Max().Y, area("Field 0/Field/OpenRoot/Hud/RobotSign").Y)
      << "The bubble hides the sign that it may speak of";
  play.Tap({0, -1000});
  play.Run(0.5F);
  EXPECT_FALSE(IsShown("QuestBubbleView/Bubble"));
  EXPECT_FALSE(IsEmpty());
}

TEST_F(FarmQuestCardTest, TheRewardCanBeTakenOnceTheNumberHasRunToItsTarget) {
  const auto quest = play.Scope().FarmInfoProvider.GetCurrentQuest();
  ASSERT_EQ(quest->QuestType, QuestType::CollectSoft);
  Farm().AddMoney(quest->BalanceTarget * 2);
  play.Step();
  EXPECT_FALSE(IsShown("Quest/Card/CompleteRoot"));
  play.Run(0.5F);
  EXPECT_TRUE(IsShown("Quest/Card/CompleteRoot"));
  EXPECT_EQ(Text("Quest/Card/ActiveRoot/Bar/ProgressText"),
            quest->BalanceTarget.ToString() + "/" + quest->BalanceTarget.ToString());
}

TEST_F(FarmQuestCardTest, AQuestThatIsDoneNeedsNoHintAndTakesATouchAnywhere) {
  const FarmInfoProvider& info = play.Scope().FarmInfoProvider;
  play.Tap("Quest/Card/IconBlock");
  play.Run(0.5F);
  ASSERT_TRUE(IsShown("QuestBubbleView/Bubble"));
  Farm().AddMoney(info.GetCurrentQuest()->BalanceTarget);
  play.Run(1);
  EXPECT_FALSE(IsShown("QuestBubbleView/Bubble"));
  EXPECT_EQ(play.Find<engine::Group>("Quest/Card/Reward").Alpha(), 1);
  play.Tap("Quest/Card/IconBlock");
  EXPECT_EQ(info.GetEndedQuestsNum(), 1);
  play.Run(1);
  EXPECT_FALSE(IsShown("QuestBubbleView/Bubble"));
}

TEST_F(FarmQuestCardTest, WhatTheQuestAsksForIsATapAwayWhenItIsOutOfSight) {
  Player<GameplayController>().SetCurLevelId({2, 1});
  play.Load("Farm_Earth");
  play.Run(2.5F);
  const FarmInfoProvider& info = play.Scope().FarmInfoProvider;
  Farm().TryOpenFieldSoft(0);
  const auto isAsked = [&] {
    const auto quest = info.GetCurrentQuest();
    return quest->QuestType == QuestType::UpgradeField && info.GetOpenFieldsNum() - quest->FieldIndex > 3;
  };
  while (!isAsked() && Farm().FarmQuestsManager().EndAllActiveQuests()) play.Step();
  play.Run(2);
  const auto scrollTo = [this](float height) {
    play.Find<engine::ScrollArea>("Farm/Main").SetVerticalPosition(height);
    play.Run(0.2F);
  };
  const auto asked = info.GetCurrentQuest();
  scrollTo(0);
  ASSERT_TRUE(IsShown("QuestGuide/Lead"));
  play.Tap("QuestGuide/Lead");
  play.Run(1);
  EXPECT_TRUE(
      IsShown(engine::Format("Field {0}/Field/OpenRoot/Hud/FieldUpgradeButton/FullRoot", asked->FieldIndex).c_str()));
  EXPECT_FALSE(IsShown("QuestGuide/Lead"));

  Farm().FarmQuestsManager().CompleteAllActiveQuests();
  play.Run(1);
  scrollTo(1);
  play.Tap("QuestGuide/Lead");
  play.Run(1);
  const int ended = info.GetEndedQuestsNum();
  play.Tap("Quest/Card/CompleteRoot");
  EXPECT_EQ(info.GetEndedQuestsNum(), ended + 1);
}

TEST_F(FarmQuestCardTest, AQuestThatIsDoneWithoutARunIsShownAsDoneToo) {
  Farm().FarmQuestsManager().CompleteAllActiveQuests();
  play.Run(0.5F);
  EXPECT_TRUE(IsShown("Quest/Card/CompleteRoot"));
}

}  // namespace
}  // namespace Verdalis
