#include "game/farm/BoostersInfoProvider.h"

#include "framework/log/Log.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/state/DefsController.h"
#include "game/state/MetaController.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

using Locks = BoosterLocksInfo;
constexpr std::pair<BoosterType, int Locks::*> LockOfBooster[] = {
    {BoosterType::Income, &Locks::IncomeBoosterLevelLock},
    {BoosterType::Delivery, &Locks::DeliveryBoosterLevelLock},
    {BoosterType::Price, &Locks::PriceBoosterLevelLock},
    {BoosterType::LevelSkip, &Locks::LevelSkipBoosterLevelLock},
    {BoosterType::TimeSkip, &Locks::TimeSkipBoosterLevelLock},
    {BoosterType::QuestSkip, &Locks::QuestSkipBoosterLevelLock},
    {BoosterType::InstantConveyor, &Locks::InstantConveyorBoosterLevelLock},
    {BoosterType::InstantTruck, &Locks::InstantTruckBoosterLevelLock},
};

}  // namespace

int BoostersInfoProvider::GetBoosterAmount(BoosterType boosterType) const {
  return _boostersController.GetBoosterAmount(boosterType);
}

bool BoostersInfoProvider::HasBoostersFromArray(std::span<const BoosterType> boosters) const {
  return std::ranges::any_of(boosters, [this](BoosterType type) { return HasBooster(type); });
}

bool BoostersInfoProvider::HasAnyInGameBoost() const { return HasBoostersFromArray(BoosterTypeGroups::IngameBoosts); }
bool BoostersInfoProvider::HasAnyPreGameBoost() const { return HasBoostersFromArray(BoosterTypeGroups::PreGameBoosts); }

bool BoostersInfoProvider::HasAvailableOrActiveBooster(const LevelId&) const {
  return std::ranges::any_of(GetBoosterInfos(),
                             [this](BoosterType type) { return IsBoosterActive(type) || HasBooster(type); });
}

bool BoostersInfoProvider::IsBoosterActive(BoosterType boosterType) const {
  return _boostersController.IsBoosterActive(boosterType);
}

bool BoostersInfoProvider::HasLightning(RobotInstalledPlaceType machine) const {
  return _boostersController.HasLightning(machine);
}

std::string_view BoostersInfoProvider::GetBoosterName(BoosterType boosterType) const {
  return _boostersController.GetBoosterName(boosterType);
}

bool BoostersInfoProvider::IsBoostersPanelUnlocked() const { return _boostersController.IsInGameBoostersUnlocked(); }

std::vector<BoosterType> BoostersInfoProvider::GetBoosterInfos() const {
  std::vector<BoosterType> types;
  for (const BoosterTypeGroups::BoosterName& booster : BoosterTypeGroups::Names) types.push_back(booster.Type);
  return types;
}

float BoostersInfoProvider::PriceSaleCoeff() const {
  return static_cast<float>(_defsController.GetPriceSalePercent()) / -100 + 1;
}

int BoostersInfoProvider::DeliveryBoosterSpeedMultiplier() const {
  return _defsController.GetDeliverySpeedMultiplier();
}
VQ::TimeDelta BoostersInfoProvider::TimeSkipBoosterTime() const { return _defsController.GetTimeSkipBoosterTime(); }

const Locks& BoostersInfoProvider::BoosterLocksInfo() const { return _metaController.BoosterLocks(); }

int BoostersInfoProvider::GetBoosterUnlockLevel(BoosterType boosterType) const {
  for (auto [type, lock] : LockOfBooster)
    if (type == boosterType) return BoosterLocksInfo().*lock;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Unknown booster type {0}", boosterType);
  return -1;
}

}  // namespace Verdalis
