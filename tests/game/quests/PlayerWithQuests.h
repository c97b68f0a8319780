#pragma once

#include "engine/device/Device.h"
#include "framework/scenes/EngineContext.h"
#include "game/configs/LocaleConfig.h"
#include "game/events/GameEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/records/RewardInfo.h"
#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"
#include "tests/game/state/StateTest.h"
#include "tests/game/state/TestRobots.h"

namespace Verdalis {

// The whole game on a level with three fields. Each of them earns 10 a second for each of its levels, truck and
// conveyors 1000 a second; every upgrade costs 100. The level lasts 100 seconds.
struct PlayerWithQuests : VQ::FrameworkTest, engine::Living {
  TestConfigs Configs;
  decltype(GameStateServices::Controllers) Controllers;  // from the rooms above
  FarmConfig& Farm = Configs.Edit<FarmConfig>();
  DefsConfig& Defs = Configs.Edit<DefsConfig>();
  RobotsConfig& RobotRules = Configs.Edit<RobotsConfig>();

  static constexpr LevelId Level{0, 0};
  static constexpr QuestGroupIndex Road{QuestGroup::Road, -1};
  static QuestGroupIndex Field(int field) { return {QuestGroup::Field, field}; }

  PlayerWithQuests() {
    engine::Files::SetDataFolder(Folder.Path());
    engine::Device::Current().Reachability = [] { return engine::Reachability::NotReachable; };
    engine::Random::Script([] { return 0.0; });  // the first of all choices
    Configs.Edit<LocaleConfig>("English");
    auto second = VQ::TimeDelta::FromSec(1);
    auto setUp = [&](auto& machine, int productivity) {
      machine.InitUpgradePrice = 100;
      machine.UpgradePriceCoef = 1;
      machine.MaxUpgradeLevel = 30;
      machine.InitProductivity = productivity;
      machine.Boosts.resize(2);
      machine.Boosts[1].UpgradeLevel = 29;
      for (auto& tier : machine.Boosts) {
        tier.Coef = 1;
        tier.Time = second;
      }
    };
    Farm.FarmInfo.Fields.resize(3);
    for (FarmFieldInfo& field : Farm.FarmInfo.Fields) setUp(field, 10);
    setUp(Farm.FarmInfo.TruckInfo, 4000);
    setUp(Farm.FarmInfo.ConveyorsInfo, 4000);
    FarmLevelInfo& level = Farm.FarmInfo.Regions.emplace_back().Levels.emplace_back();
    level.LevelId = Level;
    level.CommonInfo = {1, VQ::TimeDelta::FromSec(100)};
    for (const char* type : {"wheat", "carrot", "pumpkin"}) level.Fields.emplace_back().Type = type;
    Defs.FarmQuestGeneratorInfo = {3, 2, 0.5F, 4, {}};
    Start();
  }
  ~PlayerWithQuests() override {
    Info.reset();
    GameState::DropInstance();
    engine::Random::Script(nullptr);
  }
  void Start() {
    Info.reset();
    GameState::DropInstance();
    GameState::TryCreate({Configs, VQ::EngineContext::Instance(),
                          [](const RobotsController&) { return std::make_unique<TestGenerator>(); }, Controllers});
    Get<GameplayController>().StartLevel();
    Info = std::make_unique<FarmInfoProvider>(GameState::Instance());
  }

  template <class Controller>
  static Controller& Get() {
    return GameState::Instance().Get<Controller>();
  }
  static CoreSubBalanceController& Soft() { return Get<BalanceController>().CoreSoftBalanceController; }
  static HardSubBalanceController& Hard() { return Get<BalanceController>().HardBalanceController; }
  static MetaSubBalanceController& MetaSoft() { return Get<BalanceController>().MetaBalanceController; }
  static void Open(int fields) {
    for (int field = 0; field < fields; ++field) Get<GameplayController>().TryOpenField(Level, field);
  }
  static void AddRobot(const std::string& name, int level) {
    auto robot = std::make_shared<RobotState>(name);
    robot->Level = level;
    robot->Speed = robot->Income = 1;
    Get<RobotsController>().TryAddRobotState(robot);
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

  std::unique_ptr<FarmInfoProvider> Info;
};

}  // namespace Verdalis
