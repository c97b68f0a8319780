#pragma once

#include <span>
#include <vector>

#include "framework/core/TimeDelta.h"
#include "game/values/Kinds.h"
#include "game/values/Places.h"

namespace Verdalis {

class BoostersController;
class DefsController;
class MetaController;
struct BoosterLocksInfo;

// What the farm and the windows ask about boosters.
class BoostersInfoProvider {
 public:
  BoostersInfoProvider(const DefsController& defsController, const BoostersController& boostersController,
                       const MetaController& metaController)
      : _defsController(defsController), _boostersController(boostersController), _metaController(metaController) {}

  int GetBoosterAmount(BoosterType boosterType) const;
  bool HasBooster(BoosterType boosterType) const { return GetBoosterAmount(boosterType) > 0; }
  bool HasBoostersFromArray(std::span<const BoosterType> boosters) const;
  bool HasAnyInGameBoost() const;                          // that is used on a level
  bool HasAnyPreGameBoost() const;                         // that is chosen before a level
  bool HasAvailableOrActiveBooster(const LevelId&) const;  // the same on every level
  bool IsBoosterActive(BoosterType boosterType) const;
  bool HasLightning(RobotInstalledPlaceType machine) const;  // which does its work until the level ends
  std::string_view GetBoosterName(BoosterType boosterType) const;
  bool IsBoostersPanelUnlocked() const;
  std::vector<BoosterType> GetBoosterInfos() const;  // all that there are

  float PriceSaleCoeff() const;  // what is left of a price
  int DeliveryBoosterSpeedMultiplier() const;
  VQ::TimeDelta TimeSkipBoosterTime() const;

  const Verdalis::BoosterLocksInfo& BoosterLocksInfo() const;
  int GetBoosterUnlockLevel(BoosterType boosterType) const;  // a level's number; -1 for a booster without a lock
  bool IsBoosterUnlocked(const LevelId& levelId, BoosterType boosterType) const {
    return levelId.GlobalIndex() + 1 >= GetBoosterUnlockLevel(boosterType);
  }

 private:
  const DefsController& _defsController;
  const BoostersController& _boostersController;
  const MetaController& _metaController;
};

}  // namespace Verdalis
