#pragma once

#include "engine/frames/Frames.h"
#include "game/configs/LocaleConfig.h"
#include "game/records/AbilityStates.h"
#include "game/records/RewardInfo.h"
#include "game/state/BoostersController.h"
#include "game/state/FarmController.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"
#include "tests/game/farm/FarmWorld.h"
#include "tests/game/state/TestConfigs.h"
#include "tests/game/state/TestRobots.h"

namespace Verdalis {

// A player on the first of two levels, by rules that a test can change at any time. There are three fields. Each of
// them earns 10 a second for each of its levels, truck and conveyors 1000 a second; every upgrade costs 100. The level
// lasts 100 seconds.
struct FarmTest : FarmWorld {
  TestConfigs Configs;
  decltype(GameStateServices::Controllers) Controllers;  // from the rooms above
  FarmConfig& Farm = Configs.Edit<FarmConfig>();
  DefsConfig& Defs = Configs.Edit<DefsConfig>();
  RobotsConfig& RobotRules = Configs.Edit<RobotsConfig>();
  MetaConfig& MapRules = Configs.Edit<MetaConfig>();

  static constexpr LevelId Level{0, 0}, NextLevel{0, 1};
  static constexpr QuestGroupIndex Road{QuestGroup::Road, -1};
  static QuestGroupIndex Field(int field) { return {QuestGroup::Field, field}; }
  static VQ::TimeDelta Sec(float seconds) { return VQ::TimeDelta::FromSec(seconds); }

  FarmTest() {
    engine::Random::Script([] { return 0.0; });  // the first of all choices
    Configs.Edit<LocaleConfig>("English");
    FarmInfo& farm = Farm.FarmInfo;
    farm.Fields.resize(3);
    for (FarmFieldInfo& field : farm.Fields)
      SetUp(field, {10, 1, 30}, FieldBoostInfo{{0, 1, Sec(1), 0}}, FieldBoostInfo{{29, 1, Sec(1), 0}});
    SetUp(farm.TruckInfo, {4000, 1, 30}, TruckBoostInfo{{0, 1, Sec(1), 0}, 0, Sec(1)},
          TruckBoostInfo{{29, 1, Sec(1), 0}, 0, Sec(1)});
    SetUp(farm.ConveyorsInfo, {4000, 1, 30}, ConveyorsBoostInfo{{0, 1, Sec(1), 0}, 1},
          ConveyorsBoostInfo{{29, 1, Sec(1), 0}, 1});
    for (LevelId level : {Level, NextLevel}) {
      FarmLevelInfo& info = (level == Level ? farm.Regions.emplace_back() : farm.Regions[0]).Levels.emplace_back();
      info.LevelId = level;
      info.CommonInfo = {1, Sec(100)};
      for (const char* type : {"wheat", "carrot", "pumpkin"}) info.Fields.emplace_back().Type = type;
    }
    Defs.FarmQuestGeneratorInfo = {3, 2, 0.5F, 4, {}};
    Defs.CommonInfo.MinOfflineTime = VQ::TimeDelta::FromMin(2);
    Defs.CommonInfo.MaxOfflineTime = VQ::TimeDelta::FromHours(4);
    Defs.CommonInfo.MaxLevelWithoutMeta = 9;
    Defs.IncomeBooster.Multiplier = Defs.DeliveryBooster.Multiplier = 2;
    Defs.PriceBooster.SalePercent = 20;
    Defs.SuperBarnBoosterInfo.BoosterMult = 3;
    Start();
  }
  ~FarmTest() override {
    Stop();
    engine::Random::Script(nullptr);
  }

  void Start() {
    FarmWorld::Start({Configs, VQ::EngineContext::Instance(),
                      [](const RobotsController&) { return std::make_unique<TestGenerator>(); }, Controllers});
  }
  // After an end without notice.
  void Restart(float secondsAway = 0) {
    Frame();
    StopWithoutNotice();
    engine::Clock::Advance(secondsAway);
    Start();
    Enter();
  }
  void BeAway(float seconds) {
    engine::Frames::SetPaused(true);
    engine::Clock::Advance(seconds);
    engine::Frames::SetPaused(false);
    Frame();  // in which a save may come
    Frame();
  }

  // --- The level

  struct Growth {
    int Productivity;
    float PriceCoef;
    int MaxLevel;
  };
  template <class Machine, class... Tier>
  static void SetUp(Machine& machine, Growth growth, const Tier&... tiers) {
    machine.InitProductivity = growth.Productivity;
    machine.InitUpgradePrice = 100;
    machine.UpgradePriceCoef = growth.PriceCoef;
    machine.MaxUpgradeLevel = growth.MaxLevel;
    machine.Boosts = {tiers...};
  }
  // Machines as in the game. Prices rise, and a second tier begins with level 9. Before, fields grow 10 a level in 4 s,
  // the truck carries 60 a level, two conveyors together 40 a level.
  void SetRisingMachines() {
    FarmInfo& farm = Farm.FarmInfo;
    for (FarmFieldInfo& field : farm.Fields)
      SetUp(field, {10, 1.15F, 50}, FieldBoostInfo{{0, 1, Sec(4), 0}}, FieldBoostInfo{{9, 2, Sec(2), 1}});
    SetUp(farm.TruckInfo, {60, 1.15F, 50}, TruckBoostInfo{{0, 1, Sec(2), 0}, 0, Sec(1.5F)},
          TruckBoostInfo{{9, 2, Sec(2), 1}, 2, Sec(1)});
    SetUp(farm.ConveyorsInfo, {40, 1.15F, 50}, ConveyorsBoostInfo{{0, 1, Sec(2), 0}, 2},
          ConveyorsBoostInfo{{9, 2, Sec(2), 1}, 3});
    Defs.CommonInfo.ConveyorsMovingTime = Sec(2);
  }

  FarmLevelInfo& LevelInfo() { return Farm.FarmInfo.Regions[0].Levels[0]; }
  static FarmQuestInfo Quest(QuestType type, int target, std::string fieldType = {}) {
    FarmQuestInfo quest;
    quest.QuestType = type;
    quest.IsStatic = true;
    quest.Target = target;
    quest.BalanceTarget = target;
    quest.FieldType = std::move(fieldType);
    auto reward = std::make_shared<RewardInfo>();
    reward->Hard = 1;
    quest.RewardInfo = std::move(reward);
    return quest;
  }
  static void Open(int fields) {
    for (int field = 0; field < fields; ++field) Progress().TryOpenField(Level, field);
  }
  // For each field a robot, the farmer or nobody. Robots that there aren't are made.
  static void Open(const std::vector<WorkerName>& workers) {
    for (int field = 0; field < static_cast<int>(workers.size()); ++field) {
      const WorkerName& worker = workers[static_cast<size_t>(field)];
      if (worker.IsRobot() && !Player<RobotsController>().HasRobot(worker)) AddRobot(worker);
      Progress().TryOpenField(Level, field);
      Progress().TrySetRobot(Level, field, worker);
    }
  }
  static SoftCurrency Money() { return Soft().GetSoft(Level); }
  static void Activate(BoosterType type) {
    Player<BoostersController>().TryAddBooster(type, 1);
    Player<BoostersController>().TryActivateBooster(type);
  }

  // --- Robots

  struct Ability {
    std::string_view Name;
    float Value;
    std::vector<RobotInstalledPlaceType> WorksAt = {RobotInstalledPlaceType::Field};
  };
  static std::shared_ptr<BaseAbilityState> MakeAbility(const Ability& ability) {
    AbilityRangesInfo ranges;
    ranges.Name = ability.Name;
    ranges.FloatParams["n"].Levels = {ability.Value};
    ranges.IntParams["n"].Levels = {static_cast<int>(ability.Value)};
    ranges.IntParams["upgrade_levels"].Levels = {static_cast<int>(ability.Value)};
    ranges.TimeDeltaParams["period"].Levels = {Sec(60)};
    for (RobotInstalledPlaceType place : ability.WorksAt) ranges.AbilityTypes.push_back({place, 1});
    return AbilityStateFactory::CreateState(AbilityInfo(ranges, 0, 0));
  }
  static std::shared_ptr<RobotState> AddRobot(std::string name, int level = 1,
                                              const std::vector<Ability>& abilities = {}) {
    auto robot = std::make_shared<RobotState>(std::move(name));
    robot->Level = level;
    robot->Speed = robot->Income = 1;
    for (const Ability& each : abilities) robot->AddAbilityState(MakeAbility(each));
    Player<RobotsController>().TryAddRobotState(robot);
    return robot;
  }
};

}  // namespace Verdalis
