#include "game/events/FarmEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/Hiders.h"
#include "game/state/BalanceController.h"
#include "tests/game/farm_views/FarmDriver.h"

namespace Verdalis {
namespace {

struct HidersTest : testing::Test, engine::Living {
  FarmDriver play;
  int disabled = 0;

  HidersTest() {
    play.Run(2.5F);
    play.Tap("OpenFieldSoftButton");
    play.Run(1);
    VQ::Hear<Events::HiderDisabled>(this, &HidersTest::OnDisabled);
  }
  void OnDisabled() { ++disabled; }

  // A hider with an element, as content has it, switched on at once.
  template <class T>
  T& Add(const std::function<void(T&)>& set = {}, bool hasElement = true) {
    engine::Object& place = *engine::Object::Make("Hider", &play.Find("Farm/Main/Content/Page"));
    place.SetActive(false);
    T& hider = *place.Add<T>();
    if (hasElement) hider.Element = engine::Object::Make("Element", &place)->template Add<engine::Group>();
    if (set) set(hider);
    place.SetActive(true);
    play.Step();
    return hider;
  }
  static bool IsSeen(const BaseHider& hider) {
    return hider.Element->Owner().IsActive() && hider.Element->Alpha() == 1;
  }
  static void SetMoney(int money) {
    auto& soft = Player<BalanceController>().CoreSoftBalanceController;
    soft.SubSoft({0, 0}, soft.GetSoft({0, 0}));
    soft.AddSoft({0, 0}, money);
  }
};

TEST_F(HidersTest, WhatCanBePaidFadesInAndStays) {
  const auto& one = Add<AnyFieldUpgradeBasedHider>();
  const auto& five = Add<AnyFieldUpgradeBasedHider>([](auto& hider) { hider.MinUpgradeStep = 5; });
  const auto& tooFar = Add<UpgradeFieldHider>([](auto& hider) { hider.FieldIndex = 0, hider.FieldDestLevel = 100000; });
  EXPECT_FALSE(IsSeen(one));
  disabled = 0;
  SetMoney(100);
  play.Step();
  EXPECT_FALSE(IsSeen(one));
  play.Run(0.4F);
  EXPECT_TRUE(IsSeen(one));
  EXPECT_FALSE(IsSeen(five));
  SetMoney(0);
  play.Run(0.4F);
  EXPECT_TRUE(IsSeen(one));
  EXPECT_FALSE(IsSeen(tooFar));  // a level beyond the last one costs as much as that
  EXPECT_TRUE(IsSeen(Add<AnyFieldUpgradeBasedHider>([](auto&) { SetMoney(100); }))) << "at once";
}

TEST_F(HidersTest, LevelsAreComparedInFourWays) {
  const std::tuple<LevelCheck, int, bool> cases[] = {
      {LevelCheck::MoreOrEqual, 1, true}, {LevelCheck::MoreOrEqual, 2, false}, {LevelCheck::More, 1, false},
      {LevelCheck::Less, 2, true},        {LevelCheck::Less, 1, false},        {LevelCheck::Equal, 1, true}};
  for (const auto& [check, level, isSeen] : cases)
    EXPECT_EQ(IsSeen(Add<LevelBasedHider>([&](auto& hider) { hider.Check = check, hider.MinShowLevel = level; })),
              isSeen)
        << engine::Print(check) << level;
}

TEST_F(HidersTest, JoinedOnesWaitForBothOrForOne) {
  for (bool needsBoth : {true, false}) {
    SetMoney(0);
    auto& level = Add<LevelBasedHider>({}, true);
    level.Element->Owner().SetActive(false);
    auto join = [&](auto& joining) {
      joining.First = engine::Handle<BaseHider>(&Add<LevelBasedHider>({}, false));
      joining.Second = engine::Handle<BaseHider>(&Add<AnyFieldUpgradeBasedHider>({}, false));
    };
    const BaseHider& joining = needsBoth ? static_cast<BaseHider&>(Add<AndHider>(join)) : Add<OrHoder>(join);
    EXPECT_EQ(IsSeen(joining), !needsBoth);
    SetMoney(100);
    play.Run(0.5F);
    EXPECT_TRUE(IsSeen(joining));
  }
}

TEST_F(HidersTest, OneThatHasHeldIsDoneWithThoughTheOtherIsStillToCome) {
  SetMoney(0);
  auto& quest = Add<ActiveQuestBasedHider>([](auto& hider) { hider.Type = QuestType::UpgradeField; }, false);
  auto& money = Add<AnyFieldUpgradeBasedHider>({}, false);
  const auto& both = Add<AndHider>([&](AndHider& joining) { joining.First = &quest, joining.Second = &money; });
  SetMoney(100);
  play.Step();
  SetMoney(0);
  auto& quests = play.Scope().FarmManager.FarmQuestsManager();
  quests.EndAllActiveQuests();
  SetMoney(0);
  play.Run(1.5F);
  EXPECT_TRUE(IsSeen(both));
}

// Also one of a field that is still closed.
TEST_F(HidersTest, AQuestThatHasBeenReachedCountsForGood) {
  auto& quests = play.Scope().FarmManager.FarmQuestsManager();
  const auto endQuest = [&] {
    quests.CompleteAllActiveQuests();
    quests.EndAllCompletedQuests();
    play.Run(0.1F);
  };
  const auto wheat = [](auto& hider) { hider.Type = QuestType::UpgradeField, hider.FieldType = "wheat"; };
  const auto carrot = [](auto& hider) { hider.Type = QuestType::UpgradeField, hider.FieldType = "carrot"; };
  const auto& waiting = Add<ActiveQuestBasedHider>(wheat);
  EXPECT_FALSE(IsSeen(waiting));
  endQuest();
  EXPECT_FALSE(IsSeen(waiting)) << "not before the card has changed";
  play.Run(1.2F);
  EXPECT_TRUE(IsSeen(waiting));
  for (int i = 0; i < 3; ++i) endQuest();
  EXPECT_TRUE(IsSeen(Add<ActiveQuestBasedHider>(wheat)));
  EXPECT_FALSE(IsSeen(Add<ActiveQuestBasedHider>(carrot)));
}

}  // namespace
}  // namespace Verdalis
