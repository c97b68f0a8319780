#include "game/configs/DroneConfig.h"
#include "game/farm/AdIntegrationsManager.h"
#include "game/farm/DroneManager.h"
#include "tests/game/farm/FarmTest.h"

namespace Verdalis {
namespace {

struct DroneManagerTest : FarmTest {
  DroneConfig& Rules = Configs.Edit<DroneConfig>();
  DroneManager Drone{*Info, Player<DefsController>()};

  DroneManagerTest() { Enter(); }
};

TEST_F(DroneManagerTest, TheDroneBringsWhatTheFarmEarns) {
  Rules.RewardWorkTime = VQ::TimeDelta::FromSec(50);
  Rules.AdIncomeMultiplier = 3;
  GameState::Instance().TryRefreshConfigs();
  Scene->TryOpenFieldSoft(0);
  EXPECT_EQ(Drone.GetDroneWorkSoftRaw(), 500);
  EXPECT_EQ(Drone.GetDroneWorkSoftAd(), 1500);
}

TEST_F(DroneManagerTest, TheBalloonBringsARewardForEachSlot) {
  BalloonRewardSlotInfo slot;
  slot.BoostersSlotItem.Chance = 50;
  slot.HardPackSlotItem.Chance = 30;
  slot.RobotCardsSlotItem.Chance = 20;
  slot.BoostersSlotItem.Packs.resize(2);
  slot.BoostersSlotItem.Packs[0].Chance = 40;
  slot.BoostersSlotItem.Packs[1].Chance = 20;
  slot.BoostersSlotItem.Packs[1].Type = BoosterType::Price;
  slot.HardPackSlotItem.HardPacks.resize(1);
  slot.HardPackSlotItem.HardPacks[0].Chance = 100;
  slot.HardPackSlotItem.HardPacks[0].Amount = 7;
  Defs.BalloonSlotInfos = {slot};

  const auto draw = [&](double pack, double section) {
    engine::Random::Script([&, isPack = false]() mutable { return (isPack = !isPack) ? pack : section; });
    Drone.RegenerateBalloonReward();
    auto reward = Drone.GetBalloonReward().at(0);
    EXPECT_EQ(reward, Drone.GetBalloonReward().at(0));  // until the next balloon
    return !reward                    ? "nothing"
           : reward->Boosters.empty() ? engine::Format("{0} hard", reward->Hard)
                                      : engine::Print(reward->Boosters[0].Type);
  };
  EXPECT_EQ(draw(0.39, 0.49), "Income");
  EXPECT_EQ(draw(0.41, 0.49), "Price");
  EXPECT_EQ(draw(0.41, 0.51), "7 hard");
  EXPECT_EQ(draw(0.41, 0.81), "nothing");  // robot cards
  EXPECT_EQ(draw(0.75, 0.1), "7 hard");    // no booster has that chance
  EXPECT_EQ(draw(0.75, 0.4), "nothing");
}

TEST_F(DroneManagerTest, ABalloonThatCameBeforeTheEndBringsNothingForAFarmAfterIt) {
  BalloonRewardSlotInfo boosters, gems;
  boosters.BoostersSlotItem.Chance = gems.HardPackSlotItem.Chance = 100;
  boosters.BoostersSlotItem.Packs.resize(1);
  boosters.BoostersSlotItem.Packs[0].Chance = 100;
  gems.HardPackSlotItem.HardPacks.resize(1);
  gems.HardPackSlotItem.HardPacks[0].Chance = 100;
  gems.HardPackSlotItem.HardPacks[0].Amount = 7;
  Defs.BalloonSlotInfos = {boosters, gems};
  Drone.RegenerateBalloonReward();
  EXPECT_TRUE(Drone.GetBalloonReward().at(0));
  Progress().SetCurLevelId(NextLevel);
  Progress().GetLevelState(NextLevel)->IsLevelPassed = true;
  EXPECT_FALSE(Drone.GetBalloonReward().at(0));
  EXPECT_TRUE(Drone.GetBalloonReward().at(1));
}

TEST_F(DroneManagerTest, NoAdMultipliesRewardsOnTheFirstLevel) {
  struct : IAdIntegrations {
    int GetAdMultiplier(std::string_view) const override { return 5; }
    int GetRewardWindowAdMaxViews() const override { return 1; }
    int GetMetaRewardWindowAdMaxViews() const override { return 2; }
  } rules;
  AdIntegrationsManager ads(rules, Progress());
  EXPECT_EQ(ads.GetAdMultiplier("drone"), 1);
  Progress().SetCurLevelId(NextLevel);
  EXPECT_EQ(ads.GetAdMultiplier("drone"), 5);
}

}  // namespace
}  // namespace Verdalis
