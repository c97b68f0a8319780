// What the farm info provider knows of the production.
#include "game/farm/FarmInfoProvider.h"
#include "game/state/BoostersController.h"

namespace Verdalis {
namespace {

template <class Boost>
SoftCurrency SizeAtLevel(const BaseFarmMachineInfo<Boost>& machine, const Boost* tier, int level) {
  return tier ? machine.InitProductivity * (level + 1) * tier->Coef : SoftCurrency::Zero;
}

template <class Boost>
VQ::TimeDelta TimeOf(const Boost* tier) {
  return tier ? tier->Time : VQ::TimeDelta::Zero;
}

}  // namespace

// Fields

SoftCurrency FarmInfoProvider::GetFieldBaseProductivityAtLevel(int fieldIndex, int upgradeLevel,
                                                               bool useAutomate) const {
  const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
  if (!field || (useAutomate && !IsFieldAutomated(fieldIndex))) return SoftCurrency::Zero;
  return SizeAtLevel(*field, GetFieldBoostInfoAtLevel(fieldIndex, upgradeLevel), upgradeLevel);
}

SoftCurrency FarmInfoProvider::GetFieldProductivityAtLevel(int fieldIndex, int upgradeLevel, bool useAutomate) const {
  return GetFieldBaseProductivityAtLevel(fieldIndex, upgradeLevel, useAutomate) * CurCommonIncomeMult() *
         CurBoostersIncomeMult() * GetCurFieldRobotIncomeMult(fieldIndex);
}

SoftCurrency FarmInfoProvider::GetCurFieldProductivityAtLevel(int fieldIndex, bool useAutomate) const {
  return GetFieldProductivityAtLevel(fieldIndex, GetCurFieldUpgradeLevel(fieldIndex, true), useAutomate);
}

VQ::TimeDelta FarmInfoProvider::GetFieldTime(int fieldIndex, int upgradeLevel) const {
  return TimeOf(GetFieldBoostInfoAtLevel(fieldIndex, upgradeLevel));
}

VQ::TimeDelta FarmInfoProvider::GetCurFieldTime(int fieldIndex) const {
  return GetFieldTime(fieldIndex, GetCurFieldUpgradeLevel(fieldIndex, true));
}

float FarmInfoProvider::GetRobotIncomeMult(const std::string& robotName) const {
  return robotName.empty() ? 1 : RobotInfoProvider.GetRobotIncomeMult(robotName);
}

float FarmInfoProvider::GetRobotSpeedMult(const std::string& robotName) const {
  return robotName.empty() ? 1 : RobotInfoProvider.GetRobotSpeedMultiplier(robotName);
}

float FarmInfoProvider::GetCurFieldRobotIncomeMult(int fieldIndex) const {
  return GetRobotIncomeMult(GetCurFieldRobotName(fieldIndex, true));
}

float FarmInfoProvider::GetCurFieldRobotSpeedMult(int fieldIndex) const {
  return GetRobotSpeedMult(GetCurFieldRobotName(fieldIndex, true));
}

float FarmInfoProvider::GetCurFieldTotalSpeedMult(int fieldIndex) const {
  bool isDelivery = BoostersInfoProvider.IsBoosterActive(BoosterType::Delivery);
  return static_cast<float>(isDelivery ? BoostersInfoProvider.DeliveryBoosterSpeedMultiplier() : 1) *
         (IsFieldAutomated(fieldIndex) ? GetCurFieldRobotSpeedMult(fieldIndex) : 1);
}

SoftCurrency FarmInfoProvider::GetFieldIncome(VQ::TimeDelta time, int fieldIndex, int fieldLevel,
                                              bool useAutomate) const {
  return GetFieldBaseProductivityAtLevel(fieldIndex, fieldLevel, useAutomate) * CurCommonIncomeMult() *
         GetGlobalRobotsIncomeMultiplier() * GetCurFieldRobotIncomeMult(fieldIndex) *
         GetCurFieldTotalSpeedMult(fieldIndex) * (time.Sec() / GetCurFieldTime(fieldIndex).Sec());
}

SoftCurrency FarmInfoProvider::GetBaseFieldIncome(VQ::TimeDelta time, int fieldIndex, int fieldLevel) const {
  return GetFieldBaseProductivityAtLevel(fieldIndex, fieldLevel, false) *
         (time.Sec() / GetCurFieldTime(fieldIndex).Sec());
}

SoftCurrency FarmInfoProvider::GetTotalFieldProductivity(VQ::TimeDelta time) const {
  int openFields = GetOpenFieldsNum();
  if (openFields == 0) return GetFieldBaseProductivityAtLevel(0, 0, false) * (time.Sec() / GetFieldTime(0, 0).Sec());
  SoftCurrency total;
  for (int field = 0; field < openFields; ++field)
    total += GetCurFieldProductivityAtLevel(field, false) * (time.Sec() / GetCurFieldTime(field).Sec());
  return total;
}

SoftCurrency FarmInfoProvider::GetFieldsBaseTotalTransportation(bool useAutomate) const {
  SoftCurrency total;
  for (int field = 0; field < GetOpenFieldsNum(); ++field)
    total += GetFieldBaseProductivityAtLevel(field, GetCurFieldUpgradeLevel(field, true), useAutomate);
  return total;
}

// The truck

SoftCurrency FarmInfoProvider::GetTruckBaseStorageSizeAtLevel(int truckUpgradeLevel) const {
  return SizeAtLevel(GetTruckInfo(), GetTruckBoostInfoAtLevel(truckUpgradeLevel), truckUpgradeLevel);
}

SoftCurrency FarmInfoProvider::GetTruckStorageSizeAtLevel(int truckUpgradeLevel, bool ignoreBooster) const {
  return GetTruckBaseStorageSizeAtLevel(truckUpgradeLevel) * CurCommonIncomeMult() *
         (ignoreBooster ? 1 : CurBoostersIncomeMult()) * RobotInfoProvider.GetTotalTruckStorageBonusFromRobots();
}

SoftCurrency FarmInfoProvider::GetCurTruckStorageSize(bool ignoreBooster) const {
  return GetTruckStorageSizeAtLevel(GetCurTruckUpgradeLevel(true), ignoreBooster);
}

float FarmInfoProvider::GetTruckMovingTime(int upgradeLevel) const {
  return GetBaseTruckMovingTime(upgradeLevel).Sec() / GetTruckSpeedMultiplierFromRobot();
}

VQ::TimeDelta FarmInfoProvider::GetBaseTruckMovingTime(int upgradeLevel) const {
  const TruckBoostInfo* tier = GetTruckBoostInfoAtLevel(upgradeLevel);
  return tier ? tier->MoveTime : VQ::TimeDelta::Zero;
}

float FarmInfoProvider::GetTruckLoadingTime(int upgradeLevel) const {
  return TimeOf(GetTruckBoostInfoAtLevel(upgradeLevel)).Sec() / GetTruckSpeedMultiplierFromRobot();
}

float FarmInfoProvider::GetCurTruckLoadingTime() const { return GetTruckLoadingTime(GetCurTruckUpgradeLevel(true)); }

VQ::TimeDelta FarmInfoProvider::GetBaseCurTruckLoadingTime() const {
  return TimeOf(GetTruckBoostInfoAtLevel(GetCurTruckUpgradeLevel(true)));
}

float FarmInfoProvider::GetTruckSpeedMultiplierFromRobot() const { return GetRobotSpeedMult(GetTruckRobotName()); }

// The conveyors

VQ::TimeDelta FarmInfoProvider::ConveyorsMovingTime() const {
  return _defsController.ConveyorsMovingTime() * (1 / RobotInfoProvider.GetConveyorSpeedRobotMultiplier());
}

float FarmInfoProvider::GetConveyorsMovingTime() const {
  return ConveyorsMovingTime().Sec() / GetRobotSpeedMult(GetConveyorRobotName());
}

VQ::TimeDelta FarmInfoProvider::GetConveyorsLoadingTime(int upgradeLevel) const {
  return TimeOf(GetConveyorsBoostInfoAtLevel(upgradeLevel)) *
         (1 / RobotInfoProvider.GetConveyorSpeedRobotMultiplier()) * (1 / GetRobotSpeedMult(GetConveyorRobotName()));
}

VQ::TimeDelta FarmInfoProvider::GetCurConveyorsLoadingTime() const {
  return GetConveyorsLoadingTime(GetCurConveyorsUpgradeLevel(true));
}

VQ::TimeDelta FarmInfoProvider::GetBaseCurConveyorsLoadingTime() const {
  return TimeOf(GetConveyorsBoostInfoAtLevel(GetCurConveyorsUpgradeLevel(true)));
}

int FarmInfoProvider::GetConveyorsNum(int upgradeLevel) const {
  const ConveyorsBoostInfo* tier = GetConveyorsBoostInfoAtLevel(upgradeLevel);
  return tier ? tier->ConveyorsNum : 0;
}

int FarmInfoProvider::GetCurConveyorsNum() const { return GetConveyorsNum(GetCurConveyorsUpgradeLevel(true)); }

SoftCurrency FarmInfoProvider::GetConveyorsBaseStorageSizeAtLevel(int upgradeLevel) const {
  return SizeAtLevel(GetConveyorsInfo(), GetConveyorsBoostInfoAtLevel(upgradeLevel), upgradeLevel);
}

SoftCurrency FarmInfoProvider::GetBaseConveyorsStorageSizeAtLevel(int upgradeLevel) const {
  return GetConveyorsBaseStorageSizeAtLevel(upgradeLevel) * CurCommonIncomeMult();
}

SoftCurrency FarmInfoProvider::GetConveyorsStorageSizeAtLevel(int upgradeLevel, bool ignoreBooster) const {
  return GetBaseConveyorsStorageSizeAtLevel(upgradeLevel) * RobotInfoProvider.GetTotalConveyorStorageBonusFromRobots() *
         (ignoreBooster ? 1 : CurBoostersIncomeMult());
}

// Time warps

SoftCurrency FarmInfoProvider::GetTimeWarpMoney(VQ::TimeDelta span, bool useAutomate, bool fieldsHandicap) const {
  int barnMult = GetBarnMultiplier();
  SoftCurrency fields;
  if (!GetFieldsBaseTotalTransportation(useAutomate).IsZero()) {
    for (int field = 0; field < GetOpenFieldsNum(); ++field)
      fields += GetFieldIncome(span, field, GetCurFieldUpgradeLevel(field, true), useAutomate);
  } else if (fieldsHandicap) {
    fields = GetFieldBaseProductivityAtLevel(0, 0, false) * GetGlobalRobotsIncomeMultiplier() * CurCommonIncomeMult() *
             barnMult * (span.Sec() / GetFieldTime(0, 0).Sec());
  }
  // A machine that Lightning has replaced holds nothing up.
  SoftCurrency money = fields;
  if (!BoostersInfoProvider.HasLightning(AreaType::Conveyor))
    money = SoftCurrency::Min(money, GetConveyorsTimeWarpMoney(span, barnMult));
  if (!BoostersInfoProvider.HasLightning(AreaType::Truck))
    money = SoftCurrency::Min(money, GetTruckTimeWarpMoney(span, barnMult, fieldsHandicap));
  return money;
}

SoftCurrency FarmInfoProvider::GetTimeWarpMoney(VQ::TimeDelta span, int fieldIndex, int upgradeLevel,
                                                bool useAutomate) const {
  int barnMult = GetBarnMultiplier();
  return SoftCurrency::Min(GetFieldIncome(span, fieldIndex, upgradeLevel, useAutomate) * barnMult,
                           {{GetConveyorsTimeWarpMoney(span, barnMult), GetTruckTimeWarpMoney(span, barnMult, false)}});
}

int FarmInfoProvider::GetBarnMultiplier() const {
  return _boostersController.IsBarnBoosterActive() ? _boostersController.BarnBoosterMultiplier() : 1;
}

SoftCurrency FarmInfoProvider::GetTruckTimeWarpMoney(VQ::TimeDelta time, int boosterMult, bool fieldHandicap) const {
  int openFields = GetOpenFieldsNum();
  if (openFields == 0 && !fieldHandicap) return SoftCurrency::Zero;
  int level = GetCurTruckUpgradeLevel(true);
  SoftCurrency load = GetTruckBaseStorageSizeAtLevel(level) * CurCommonIncomeMult() * boosterMult *
                      RobotInfoProvider.GetTotalTruckStorageBonusFromRobots();
  float stops = static_cast<float>(std::max(openFields, 1));
  return SoftCurrency::Divide(load * time.Sec(),
                              GetTruckMovingTime(level) * stops * 2 + 2 * GetTruckLoadingTime(level));
}

SoftCurrency FarmInfoProvider::GetBaseTruckTimeWarpMoney(VQ::TimeDelta time, bool fieldHandicap) const {
  int openFields = GetOpenFieldsNum();
  if (openFields == 0 && !fieldHandicap) return SoftCurrency::Zero;
  int level = GetCurTruckUpgradeLevel(true);
  float stops = static_cast<float>(std::max(openFields, 1));
  return SoftCurrency::Divide(GetTruckBaseStorageSizeAtLevel(level) * CurCommonIncomeMult() * time.Sec(),
                              GetBaseTruckMovingTime(level).Sec() * stops * 2 + 2 * GetBaseCurTruckLoadingTime().Sec());
}

// The robots' storage bonus lengthens the way too, as if a box were carried in parts.
float FarmInfoProvider::GetConveyorsCycle() const {
  return RobotInfoProvider.GetTotalConveyorStorageBonusFromRobots() * 2 * ConveyorsMovingTime().Sec() +
         2 * GetCurConveyorsLoadingTime().Sec();
}

SoftCurrency FarmInfoProvider::GetConveyorsTimeWarpMoney(VQ::TimeDelta time, int boosterMult) const {
  SoftCurrency load = GetConveyorsStorageSizeAtLevel(GetCurConveyorsUpgradeLevel(true), true) * boosterMult;
  return SoftCurrency::Divide(load * time.Sec(), GetConveyorsCycle());
}

TimeWarpInfo FarmInfoProvider::GetConveyorsTimeWarpMoney(VQ::TimeDelta time, int boosterMult,
                                                         const SoftCurrency& upperLimit) const {
  SoftCurrency load = GetConveyorsStorageSizeAtLevel(GetCurConveyorsUpgradeLevel(true), true) * boosterMult;
  float cycle = GetConveyorsCycle();
  TimeWarpInfo warp{engine::ToInt32(std::floor(time.Sec() / cycle)), GetConveyorsTimeWarpMoney(time, boosterMult)};
  // Whole loads are divided exactly: a rounded ratio could sell more than there is.
  if (!load.IsZero() && upperLimit / load * load < warp.Money) {
    SoftCurrency rounds = upperLimit / load;
    warp = {engine::ToInt32(static_cast<float>(rounds)), rounds * load};
  }
  warp.WarpedTime = cycle * static_cast<float>(warp.Rounds);
  return warp;
}

SoftCurrency FarmInfoProvider::GetBaseConveyorsTimeWarpMoney(VQ::TimeDelta time) const {
  return SoftCurrency::Divide(
      GetBaseConveyorsStorageSizeAtLevel(GetCurConveyorsUpgradeLevel(true)) * time.Sec(),
      2 * _defsController.ConveyorsMovingTime().Sec() + 2 * GetBaseCurConveyorsLoadingTime().Sec());
}

SoftCurrency FarmInfoProvider::GetMinProductivity(VQ::TimeDelta time) const {
  return SoftCurrency::Min(GetTotalFieldProductivity(time),
                           {{GetTruckTimeWarpMoney(time, 1, true), GetConveyorsTimeWarpMoney(time, 1)}});
}

}  // namespace Verdalis
