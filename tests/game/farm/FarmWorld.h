#pragma once

#include "framework/scenes/EngineContext.h"
#include "game/farm/BoostersManager.h"
#include "game/farm/Conveyors.h"
#include "game/farm/FarmManager.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/Field.h"
#include "game/farm/RobotsManager.h"
#include "game/farm/Truck.h"
#include "game/state/BalanceController.h"
#include "game/state/GameState.h"
#include "game/state/GameStateSerializer.h"
#include "tests/framework/FrameworkTest.h"

namespace Verdalis {

// A player's whole game without a picture, and the farm level that he is on. What the level asks of the rooms above it
// is written down.
struct FarmWorld : VQ::FrameworkTest, engine::Living, IFarmWindows, IFarmReports, IRewardFlights, IFarmExits {
  std::unique_ptr<FarmInfoProvider> Info;
  std::unique_ptr<FarmManager> Scene;  // from `Enter` on
  std::vector<std::string> Asked;
  bool HasRoomForWindows = true;
  engine::Callback<> WhenConfirmationHidden;

  void Start(const GameStateServices& services) {
    Stop();
    GameState::TryCreate(services);
    Progress().StartLevel();
    Info = std::make_unique<FarmInfoProvider>(GameState::Instance());
  }
  // As when the farm's scene is loaded.
  void Enter() {
    Scene.reset();
    Progress().StartLevel();
    Scene = std::make_unique<FarmManager>(*Info, GameState::Instance(), Services());
  }
  void Stop() {
    Scene.reset();
    Info.reset();
    GameState::DropInstance();
  }
  // What is saved at the end is lost.
  void StopWithoutNotice() {
    constexpr const char* files[] = {"save.xml", "localSave.xml"};
    GameStateSerializer::Finish();
    for (const char* file : files) copy_file(Folder / file, Folder / (std::string("kept ") + file));
    Stop();
    for (const char* file : files) rename(Folder / (std::string("kept ") + file), Folder / file);
  }

  static GameplayController& Progress() { return Player<GameplayController>(); }
  static CoreSubBalanceController& Soft() { return Player<BalanceController>().CoreSoftBalanceController; }
  static HardSubBalanceController& Hard() { return Player<BalanceController>().HardBalanceController; }
  static MetaSubBalanceController& MetaSoft() { return Player<BalanceController>().MetaBalanceController; }

  // Everything that has grown and isn't spent, sold or not.
  SoftCurrency Crop() const {
    SoftCurrency crop = Info->CurSoft() + Scene->Truck().Storage() + Scene->Conveyors().Storage();
    for (int field = 0; field < Info->GetOpenFieldsNum(); ++field) crop += Scene->GetField(field)->Storage();
    for (const auto& line : Scene->Conveyors().ConveyorLines()) crop += line->BoxStorage();
    return crop;
  }

  std::vector<std::string> WhatWasAsked() { return std::exchange(Asked, {}); }
  FarmServices Services() { return {.Windows = *this, .Reports = *this, .RewardFlights = *this, .Exits = *this}; }
  bool ShowOfflineIncome() override { return Ask("offline income"); }
  bool ConfirmBooster(BoosterType type, engine::Callback<> whenHidden) override {
    WhenConfirmationHidden = whenHidden;
    return Ask(engine::Print(type));
  }
  bool AskRobotReplace(int fieldIndex, const std::string& robotName) override {
    return Ask(engine::Format("replace {0} by {1}", fieldIndex, robotName));
  }
  void LoadFarm() override { Ask("farm"); }
  void LoadWorldMap() override { Ask("world map"); }
  void SendQuestAnalytics(int, int, const GlobalQuestIndex&, bool) override {}
  void SendFieldUpgradeEvent(const LevelId&, int, int, int, const SoftCurrency&) override {}
  void SendSoftAddedEvent(const LevelId&, const SoftCurrency&) override {}
  void SendFreeHardEvent() override {}
  void SendLevelEndEvent(const RewardInfo*) override {}
  void ProcessGoToMapEvent() override {}
  void ShowReward(const RewardInfo&, const engine::Object*) override {}

 private:
  bool Ask(std::string what) {
    Asked.push_back(std::move(what));
    return HasRoomForWindows;
  }
};

}  // namespace Verdalis
