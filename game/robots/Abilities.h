// What the abilities of a robot do. Each reads its values from the saved state that it shares with the robot, so that a
// change there counts at once.
#pragma once

#include "framework/core/CustomTimer.h"
#include "game/records/AbilityStates.h"

namespace Verdalis {

class IAbility {
 public:
  virtual ~IAbility() = default;
  virtual const BaseAbilityState& GetState() const = 0;

  const std::string& Name() const { return GetState().Name; }
  const std::vector<AbilityType>& AbilityTypes() const { return GetState().AbilityTypes; }
};

// What an ability may be besides. Found with Robot::FindAbility.

class ISpeedModifier {
 public:
  virtual ~ISpeedModifier() = default;
  virtual float SpeedMultiplier() const = 0;
  virtual bool CanBeAppliedForPlace(RobotInstalledPlaceType machine) const = 0;
};
class IStorageModifier {
 public:
  virtual ~IStorageModifier() = default;
  virtual float StorageMultiplier() const = 0;
  virtual bool CanBeAppliedForPlace(RobotInstalledPlaceType machine) const = 0;
};
class IFieldIncomeModifier {
 public:
  virtual ~IFieldIncomeModifier() = default;
  virtual float IncomeMultiplier() const = 0;
};
class ITimedAbility {
 public:
  virtual ~ITimedAbility() = default;
  virtual void SetRobotInstalledPlace(const RobotInstalledPlace& place) = 0;
  virtual void Tick(float deltaTime) = 0;   // a frame, in seconds
  virtual void Warp(float passedTime) = 0;  // the time that the player was away, in seconds
};

// Acts once, when its robot is placed.
class IInstantAbility {
 public:
  virtual ~IInstantAbility() = default;
  virtual bool IsUsed() const = 0;
  virtual void SetIsUsed(bool isUsed) = 0;
  virtual void ApplyAbility(const RobotInstalledPlace& place) = 0;
};

// The farm as the timed abilities raise it.
class IFreeUpgrades {
 public:
  virtual ~IFreeUpgrades() = default;
  // So many levels more than have been bought, for nothing. `Field` means each open field. None goes beyond its
  // highest level.
  virtual void UpgradeForFree(RobotInstalledPlaceType machine, int levels) = 0;
};

template <class T>
class BaseAbility : public IAbility {
 public:
  using StateType = T;
  explicit BaseAbility(std::shared_ptr<T> state) : State(std::move(state)) {}
  const BaseAbilityState& GetState() const override { return *State; }

 protected:
  const std::shared_ptr<T> State;
};

// An ability with one factor. What most of them change is told by their names alone.
class FactorAbility : public BaseAbility<FloatOneParameterState> {
 public:
  using BaseAbility::BaseAbility;
  float Factor() const { return State->Parameter; }
};

class SpeedBonusAbility : public FactorAbility, public ISpeedModifier {
 public:
  SpeedBonusAbility(std::shared_ptr<FloatOneParameterState> state, MachineSet machines)
      : FactorAbility(std::move(state)), _machines(machines) {}
  float SpeedMultiplier() const override { return Factor(); }
  bool CanBeAppliedForPlace(RobotInstalledPlaceType machine) const override { return _machines.Has(machine); }

 private:
  const MachineSet _machines;
};

class StorageBonusAbility final : public FactorAbility, public IStorageModifier {
 public:
  StorageBonusAbility(std::shared_ptr<FloatOneParameterState> state, MachineSet machines)
      : FactorAbility(std::move(state)), _machines(machines) {}
  float StorageMultiplier() const override { return Factor(); }
  bool CanBeAppliedForPlace(RobotInstalledPlaceType machine) const override { return _machines.Has(machine); }

 private:
  const MachineSet _machines;
};

class IncomeBonusAbility final : public FactorAbility, public IFieldIncomeModifier {
 public:
  using FactorAbility::FactorAbility;
  float IncomeMultiplier() const override { return Factor(); }
};

class SpeedAndIncomeBoostAbility final : public SpeedBonusAbility, public IFieldIncomeModifier {
 public:
  using SpeedBonusAbility::SpeedBonusAbility;
  float IncomeMultiplier() const override { return Factor(); }
};

// Levels that machines have more as long as the robot works. They are not bought and not saved.
class ObjectUpgradeWhileWorkingOnPlace final : public BaseAbility<IntOneParameterState> {
 public:
  ObjectUpgradeWhileWorkingOnPlace(std::shared_ptr<IntOneParameterState> state, MachineSet machines)
      : BaseAbility(std::move(state)), _machines(machines) {}
  int LevelBonus() const { return State->Parameter; }
  bool Raises(RobotInstalledPlaceType machine) const { return _machines.Has(machine); }

 private:
  const MachineSet _machines;
};

// Upgrades of the farm from time to time, as long as the robot works.
class TimedUpgradeAbility final : public BaseAbility<TimedUpgradeState>, public ITimedAbility {
 public:
  // Without a farm it upgrades nothing.
  TimedUpgradeAbility(std::shared_ptr<TimedUpgradeState> state, MachineSet machines, IFreeUpgrades* farm);

  void SetRobotInstalledPlace(const RobotInstalledPlace& place) override { State->Place = place; }
  void Tick(float deltaTime) override;
  void Warp(float passedTime) override;

 private:
  void Upgrade(double levels);

  const MachineSet _machines;
  IFreeUpgrades* const _farm;
  VQ::CustomTimer _timer;
};

}  // namespace Verdalis
