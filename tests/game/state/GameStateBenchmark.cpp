// One save and one load of a player who has come far. A save falls into a frame, which has 16 ms; the disk may take
// longer.
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "framework/Framework.h"
#include "framework/scenes/EngineContext.h"
#include "game/configs/FarmConfig.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/GameplayController.h"
#include "game/state/RobotsController.h"
#include "tests/game/state/ShippedConfigs.h"
#include "tests/game/state/TestRobots.h"
#include "tests/support/TemporaryFolder.h"

namespace Verdalis {
namespace {

constexpr int Levels = 100, Robots = 60, Fields = 5, QuestsInGroup = 4;

struct Player {
  TemporaryFolder Folder;
  ShippedConfigs Configs;

  Player() {
    engine::Start({.IsHeadless = true});
    VQ::ResetFramework();
    FarmInfo& farm = Configs.Edit<FarmConfig>().FarmInfo;
    for (int number = 0; number < Levels; ++number) {
      if (number % 10 == 0) farm.Regions.emplace_back().RegionIndex = number / 10;
      FarmLevelInfo& level = farm.Regions.back().Levels.emplace_back();
      level.LevelId = {number / 10, number % 10};
      level.Fields.resize(Fields);
      for (FarmLevelFieldInfo& field : level.Fields) field.Quests.resize(QuestsInGroup);
      level.Quests.resize(QuestsInGroup);
    }
    GameState::TryCreate({Configs, VQ::EngineContext::Instance(),
                          [](const RobotsController&) { return std::make_unique<TestGenerator>(); }});
    Play();
  }
  ~Player() {
    GameState::DropInstance();
    VQ::ResetFramework();
    engine::Stop();
  }

  static void Play() {
    GameState& game = GameState::Instance();
    VQ::XmlDocument abilities;
    abilities.Parse(R"(<a name="speed_boost"/><a name="income_boost"/><a name="truck_speed_boost"/>)");
    for (int number = 0; number < Robots; ++number) {
      auto robot = std::make_shared<RobotState>(engine::Format("Robot {0}", number));
      robot->Level = number;
      for (RobotPartType part : {RobotPartType::Head, RobotPartType::Body, RobotPartType::Decor, RobotPartType::Back})
        robot->RobotParts.Set(part, "a_robots_part");
      for (VQ::XmlNode ability : abilities.Children())
        robot->AddAbilityState(AbilityStateFactory::CreateState(ability));
      game.Get<RobotsController>().TryAddRobotState(robot);
    }
    auto& gameplay = game.Get<GameplayController>();
    for (int number = 0; number < Levels; ++number) {
      LevelId level{number / 10, number % 10};
      game.Get<BalanceController>().CoreSoftBalanceController.AddSoft(level, SoftCurrency(123'456'789));
      gameplay.SetCurLevelId(level);
      for (int field = 0; field < Fields; ++field) {
        gameplay.TryOpenField(level, field);
        gameplay.TrySetRobot(level, field, "Robot 7");
        for (int quest = 0; quest < QuestsInGroup; ++quest)
          gameplay.GetQuestState(level, {{QuestGroup::Field, field}, quest})->RewardCollected = true;
      }
      for (int quest = 0; quest < QuestsInGroup; ++quest)
        gameplay.GetQuestState(level, {{QuestGroup::Road, -1}, quest})->RewardCollected = true;
      for (int index = 0; index < 3; ++index) gameplay.GetConveyorsState(level)->GetOrCreateConveyorState(index);
    }
  }
};

void SaveGame(benchmark::State& state) {
  Player player;
  for (auto _ : state)
    if (!GameState::Instance().SaveGlobalOnly()) state.SkipWithError("not saved");
  GameStateSerializer::Finish();
  state.counters["bytes"] = static_cast<double>(std::filesystem::file_size(player.Folder / "save.xml"));
}
BENCHMARK(SaveGame)->Unit(benchmark::kMillisecond)->UseRealTime();

void SaveGameToDisk(benchmark::State& state) {
  Player player;
  for (auto _ : state)
    if (!GameState::Instance().SaveNow()) state.SkipWithError("not saved");
}
BENCHMARK(SaveGameToDisk)->Unit(benchmark::kMillisecond)->UseRealTime();

void LoadGame(benchmark::State& state) {
  Player player;
  for (auto _ : state)
    if (!GameState::Instance().Reload()) state.SkipWithError("not loaded");
}
BENCHMARK(LoadGame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Verdalis
