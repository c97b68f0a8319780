#include "framework/core/WrapperException.h"
#include "game/values/Places.h"
#include "game/values/QuestIndexes.h"

namespace Verdalis {
namespace {

TEST(LevelId, HasOneTextThatIsReadBack) {
  EXPECT_EQ((LevelId{0, 3}.ToString()), "(0, 3)");
  EXPECT_EQ((LevelId{-1, 5}.ToString()), "invalid");
  EXPECT_EQ(LevelId::FromString("(0, 4)"), (LevelId{0, 4}));
  EXPECT_EQ(LevelId::FromString("2,1"), (LevelId{2, 1}));
  for (const char* text : {"(0,-1)", "(1, 2, 3)", "(1)", "invalid", "", "(a, b)"})
    EXPECT_EQ(LevelId::FromString(text), LevelId::Invalid) << text;
}

TEST(LevelId, IsOrderedByRegionAndOnlyWhenValid) {
  EXPECT_LT((LevelId{0, 3}), (LevelId{1, 0}));
  EXPECT_LT((LevelId{1, 2}), (LevelId{1, 3}));
  EXPECT_FALSE((LevelId{2, 0} < LevelId{1, 9}));
  EXPECT_THROW(static_cast<void>(LevelId::Invalid < LevelId{}), VQ::InvalidArgumentException);
  EXPECT_FALSE(LevelId::Invalid > LevelId::Invalid);
}

TEST(LevelId, CountsTheLevelsOfEarlierRegions) {
  LevelId::SetRegions({10, 10, 5});
  EXPECT_EQ((LevelId{0, 3}.GlobalIndex()), 3);
  EXPECT_EQ((LevelId{2, 3}.GlobalIndex()), 23);
  EXPECT_EQ(LevelId::Invalid.GlobalIndex(), -1);
  LevelId::SetRegions({});
  EXPECT_EQ((LevelId{2, 3}.GlobalIndex()), 3);
}

TEST(GridCoords, WrapAround) {
  EXPECT_EQ(Print(GridCoords{3, -2}), "(3,-2)");
  EXPECT_TRUE(GridCoords::Empty.IsEmpty());
  EXPECT_EQ((GridCoords::Empty - GridCoords{1, 0}), (GridCoords{INT32_MAX, INT32_MIN}));
}

TEST(QuestIndexes, AbsentOnesEqualNothing) {
  std::optional<GlobalQuestIndex> none, other, quest = GlobalQuestIndex{{QuestGroup::Field, 2}, 0};
  EXPECT_FALSE(none == other);
  EXPECT_EQ(quest, std::optional(GlobalQuestIndex{{QuestGroup::Field, 2}, 0}));
  EXPECT_NE(quest, std::optional(GlobalQuestIndex{{QuestGroup::Field, 1}, 0}));
  EXPECT_EQ(GlobalQuestIndex::Invalid.FieldIndex(), -1);
}

}  // namespace
}  // namespace Verdalis
