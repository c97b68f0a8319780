#include "game/records/RewardInfo.h"
#include "tests/game/farm/PlayedLevel.h"

namespace Verdalis {
namespace {

constexpr float Minutes = 60;

// He plays more plainly than the players for whom the levels are made. tools/balance/play tells how long all levels
// last.
TEST_F(PlayedLevel, LastsAsLongAsItShould) {
  for (size_t level = 1; level <= 2; ++level) {
    const float wanted = Info->GetLevelTime();
    Play(level, 2 * wanted);
    ASSERT_EQ(LevelsEnded.size(), level);
    EXPECT_GT(LevelsEnded.back(), 0.7F * wanted);
    EXPECT_LT(LevelsEnded.back(), 1.9F * wanted);
  }
}

TEST_F(PlayedLevel, SellsSomethingAllTheTime) {
  Play(1, 20 * Minutes);
  ASSERT_EQ(LevelsEnded.size(), 1);
  EXPECT_LT(Sales.front(), 13);
  float longestWait = 0;
  for (size_t sale = 1; sale < Sales.size(); ++sale) longestWait = std::max(longestWait, Sales[sale] - Sales[sale - 1]);
  EXPECT_LT(longestWait, 12);
}

TEST_F(PlayedLevel, LastsALittleLongerForSlowPlayers) {
  const float wanted = Info->GetLevelTime();
  Play(1, 2 * wanted, 3);
  ASSERT_EQ(LevelsEnded.size(), 1);
  EXPECT_LT(LevelsEnded[0], 1.6F * wanted);
}

// The player's game is stopped at any moment, half of the times without a chance to save.
struct StoppedLevel : PlayedLevel {
  // What the levels and ended quests of the farm have brought
  int HardEarned() const {
    int hard = 0;
    const auto add = [&](const auto& tiers) {
      for (const auto& tier : tiers) hard += tier.Hard;
    };
    add(Info->GetTruckBoostInfos(0, Info->GetCurTruckUpgradeLevel(false)));
    add(Info->GetConveyorBoostInfos(0, Info->GetCurConveyorsUpgradeLevel(false)));
    for (int field = 0; field < Info->GetOpenFieldsNum(); ++field)
      add(Info->GetFieldsBoostInfos(field, 0, Info->GetCurFieldUpgradeLevel(field, false)));
    for (int quest = 0; quest < Info->GetEndedQuestsNum(); ++quest)
      hard += Info->GetQuestInfo(Info->ConvertIntToGlobalQuestIndex(quest))->RewardInfo->Hard;
    return hard;
  }
};

TEST_F(StoppedLevel, LosesNothingAndPaysNothingTwice) {
  for (int stop = 0; LevelsEnded.empty() && stop < 200; ++stop) {
    Play(1, engine::Random::Float(0.1F, 12));
    if (!LevelsEnded.empty()) break;
    bool canSave = stop % 2 == 0;
    if (canSave) engine::Frames::SetPaused(true);
    SoftCurrency before = Crop();
    SoftCurrency aCycle;  // of each field: it may end in the second by which the time of a save can be off
    for (int field = 0; field < Info->GetOpenFieldsNum(); ++field) aCycle += Scene->GetField(field)->Productivity();
    canSave ? Stop() : StopWithoutNotice();
    engine::Frames::SetPaused(false);
    Start();
    EXPECT_EQ(Hard().Hard(), HardEarned()) << "after " << Seconds << " s";
    if (canSave) {
      EXPECT_GE(Crop(), before) << "after " << Seconds << " s";
      EXPECT_LE(Crop(), before + aCycle) << "after " << Seconds << " s";
    }
  }
  ASSERT_EQ(LevelsEnded.size(), 1);
  EXPECT_LT(LevelsEnded[0], 12 * Minutes);
}

}  // namespace
}  // namespace Verdalis
