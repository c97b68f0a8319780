#pragma once

#include "game/farm/BoostersManager.h"
#include "game/farm/FarmManager.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/state/GameStateSerializer.h"

namespace Verdalis {

// What is saved while it lives is lost again, as if the game had stopped without notice.
class LostSaves {
 public:
  explicit LostSaves(std::filesystem::path folder) : _folder(std::move(folder)) {
    GameStateSerializer::Finish();
    for (const char* file : Files) copy_file(_folder / file, _folder / (std::string("kept ") + file));
  }
  ~LostSaves() {
    GameStateSerializer::Finish();
    for (const char* file : Files) rename(_folder / (std::string("kept ") + file), _folder / file);
  }

 private:
  static constexpr const char* Files[] = {"save.xml", "localSave.xml"};
  const std::filesystem::path _folder;
};

// What stands above a farm level. It writes down what it is asked for.
struct FarmSurroundings : IFarmWindows, IFarmReports, IRewardFlights, IFarmExits {
  std::vector<std::string> Asked;
  bool HasRoomForWindows = true;
  engine::Callback<> WhenConfirmationHidden;

  FarmServices Services() { return {.Windows = *this, .Reports = *this, .RewardFlights = *this, .Exits = *this}; }
  std::vector<std::string> WhatWasAsked() { return std::exchange(Asked, {}); }

  bool ShowOfflineIncome(FarmManager&) override { return Ask("offline income"); }
  bool ConfirmBooster(BoostersManager&, BoosterType type, engine::Callback<> whenHidden) override {
    WhenConfirmationHidden = whenHidden;
    return Ask(engine::Print(type));
  }
  bool AskRobotReplace(int fieldIndex, const std::string& robotName) override {
    return Ask(engine::Format("replace {0} by {1}", fieldIndex, robotName));
  }

  void TryLogFirstAction() override {}
  void SendQuestAnalytics(int, int, const GlobalQuestIndex&, bool) override {}
  void SendFieldUpgradeEvent(const LevelId&, int, int, int, const SoftCurrency&) override {}
  void SendSoftAddedEvent(const LevelId&, const SoftCurrency&) override {}
  void SendFreeHardEvent() override {}
  void SendLevelEndEvent(const RewardInfo*) override {}
  void ProcessGoToMapEvent() override {}
  void ShowReward(const RewardInfo&, const engine::Object*) override {}

  void LoadFarm() override { Ask("farm"); }
  void LoadWorldMap() override { Ask("world map"); }

 private:
  bool Ask(std::string what) {
    Asked.push_back(std::move(what));
    return HasRoomForWindows;
  }
};

}  // namespace Verdalis
