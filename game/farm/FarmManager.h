#pragma once

#include "game/configs/RobotsConfig.h"
#include "game/events/FarmEvents.h"
#include "game/events/QuestEvents.h"
#include "game/farm/BaseManager.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/farm/IFarm.h"
#include "game/robots/Abilities.h"

namespace Verdalis {

class BoostersManager;
class Conveyors;
class CoreSubBalanceController;
class FarmQuestsManager;
class Field;
class HardSubBalanceController;
class IFarmExits;
class IFarmReports;
class IFarmWindows;
class IRewardFlights;
class RobotsManager;
class Truck;

struct FarmServices {
  IFarmWindows& Windows;
  IFarmReports& Reports;
  IRewardFlights& RewardFlights;
  IFarmExits& Exits;
  bool IsProduction = true;  // otherwise each farm that begins is kept as a save, and time can be simulated
};

// Earned while the player was away.
struct OfflineIncome {
  SoftCurrency Money;
  VQ::TimeDelta PassedTime;
};

// The farm level that is current when it is made. It brings the saved fields, truck and conveyors to life, makes up for
// the time since it was last played, and then runs them once a frame. What the player does on the level goes through
// it. The farm scene's starter owns it; with it everything on the level ends.
class FarmManager final : public BaseManager, public IFarm, public IFreeUpgrades, public engine::Living {
 public:
  FarmManager(Verdalis::FarmInfoProvider& farmInfoProvider, GameState& gameState, const FarmServices& services);
  ~FarmManager() override;

  const Verdalis::LevelId& LevelId() const override { return _levelId; }
  bool IsActive() const { return _isActive; }  // until another scene begins to load
  Field* GetField(int fieldIndex) override;
  // There are none on a level that isn't configured.
  Verdalis::Truck& Truck() const { return *_truck; }
  Verdalis::Conveyors& Conveyors() const { return *_conveyors; }
  Verdalis::FarmQuestsManager& FarmQuestsManager() const { return *_farmQuestsManager; }
  Verdalis::BoostersManager& BoostersManager() const { return *_boostersManager; }
  Verdalis::RobotsManager& RobotsManager() const { return *_robotsManager; }
  CoreSubBalanceController& SoftController() const;
  HardSubBalanceController& HardController() const;
  UpgradeSwitchState CurUpgradeState() const;
  void SetCurUpgradeState(UpgradeSwitchState state);

  // Each pays the price and grants the hard currency of the tiers that are reached. False, and no price, when the
  // level can't pay or the machine can't be raised to that.
  bool TryUpgradeSoft(const Machine& machine, int nextUpgradeLevel, const SoftCurrency& upgradePrice);
  bool TryUpgradeFieldSoft(int fieldIndex, int nextUpgradeLevel, const SoftCurrency& upgradePrice) {
    return TryUpgradeSoft({RobotInstalledPlaceType::Field, fieldIndex}, nextUpgradeLevel, upgradePrice);
  }
  bool TryUpgradeTruckSoft(int nextUpgradeLevel, const SoftCurrency& upgradePrice) {
    return TryUpgradeSoft({RobotInstalledPlaceType::Truck}, nextUpgradeLevel, upgradePrice);
  }
  bool TryUpgradeConveyorSoft(int nextUpgradeLevel, const SoftCurrency& upgradePrice) {
    return TryUpgradeSoft({RobotInstalledPlaceType::Conveyor}, nextUpgradeLevel, upgradePrice);
  }
  void UpgradeForFree(RobotInstalledPlaceType machine, int levels) override;
  void ApplyBonus(const LevelUpgradeInfo& bonus, int fieldIndex);

  // Costs nothing, but its turn must have come. All fields but the first open by themselves with the end of their last
  // quest.
  bool TryOpenFieldSoft(int fieldIndex);
  void CalcAutomatePriceForField(int fieldIndex);  // once; it stays as it is then

  void AddMoney(const SoftCurrency& income) override;
  SoftCurrency GetTimeWarpMoney(VQ::TimeDelta span, bool useAutomate, bool fieldsHandicap) const {
    return _farmInfoProvider.GetTimeWarpMoney(span, useAutomate, fieldsHandicap);
  }

  // What the player has earned meanwhile and hasn't collected yet. It has been credited.
  const OfflineIncome& UncollectedIncome() const { return _offlineIncome; }
  OfflineIncome TakeOfflineIncome() { return std::exchange(_offlineIncome, {}); }

  // The end of the level, and of the scene

  bool TryEndLevel(const RewardInfo* levelReward);  // which the player has received already; null: none
  void TrySetLevelRewardTakenState() { _gameplayController.TrySetLevelRewardTakenState(); }
  void TrySetFairCompleteState(bool state) { _gameplayController.TrySetFairCompleteState(state); }
  void TrySetFairWonState(bool state) { _gameplayController.TrySetFairWonState(state); }
  void TrySetFairPrizeTakenState() { _gameplayController.TrySetFairPrizeTakenState(); }
  void GoToLevel();
  void GoToMap();

 private:
  void UpgradeForFree(const std::vector<Machine>& machines, int levels, bool withBonus);
  std::vector<Machine> OpenFields() const;
  void AddField(int fieldIndex);
  void BringToLife();
  void RefreshMachines();
  template <class... Event>
  void RefreshMachinesAfter();
  void CatchUp(bool isStart);
  void ReportReturn(bool isStart);
  void TellOfflineIncome(const SoftCurrency& income, VQ::TimeDelta timePassed);
  void StartFirstRun();
  void KeepLevelStart();
  void Update();
  void UpdateTimers(float delta);
  void OnQuestEnded(const Events::QuestEnded& event);
  void OnPause(const bool& isPaused);
  void OnReturn() { _isBack = true; }  // the game's clock goes on with the next frame
  void OnQuit();
  void OnSimulationTimePassed(const Events::SimulationTimePassed& event) { UpdateTimers(event.TimePassed); }

  static inline bool _isFirstLevelOfProcess = true;

  const FarmServices _services;
  GameplayController& _gameplayController;
  const DefsController& _defsController;
  const Verdalis::LevelId _levelId;
  std::unique_ptr<Verdalis::FarmQuestsManager> _farmQuestsManager;
  std::unique_ptr<Verdalis::BoostersManager> _boostersManager;
  std::unique_ptr<Verdalis::RobotsManager> _robotsManager;
  std::vector<std::unique_ptr<Field>> _fields;  // the open ones
  std::unique_ptr<Verdalis::Conveyors> _conveyors;
  std::unique_ptr<Verdalis::Truck> _truck;
  OfflineIncome _offlineIncome;
  bool _isActive = false;
  bool _isBack = false;  // the player was away, and the farm has not made up for it yet
};

}  // namespace Verdalis
