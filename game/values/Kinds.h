// The enumerations that several rooms of the game share. Saved and configured by name.
#pragma once

#include "engine/base/Enum.h"

namespace Verdalis {

ENUM(CurrencyType, Unknown = -1, Soft, Hard, Meta)
ENUM(BoosterType, Unknown = -1, Income, Delivery, Price, LevelSkip, TimeSkip, QuestSkip, InstantConveyor, InstantTruck)

// The machines of the farm, told by the place that a robot has there, and where else one can be dropped. `AreaType` is
// the same thing, as those call it who carry him.
ENUM(RobotInstalledPlaceType, Unknown, Truck, Conveyor, Field, Paddock, FarmerRestPlace)
using AreaType = RobotInstalledPlaceType;

ENUM(WindowState, Hidden, Appear, Shown, Disappear, Suspended)
ENUM(CloseType, Close, Download)  // of the window that ends a linked quest
ENUM(AdType, RewardAd, Interstitial)

// Farm quests below 100, world-map quests from 100 on.
ENUM(QuestType, Unknown = -1, CollectSoft, SpendSoft, CollectHard, SpendHard, UpgradeField, UpgradeAnyField,
     SetRobotOnFieldWithLevel, HireManager, AutomateAllOpenedFields, CollectSoftFromField, UpgradeTruck,
     UpgradeConveyor, UpgradeRobot, BuyField, BuyFields, SoftQuest = 17, ManagerQuest, RegularQuest, StorageQuest,
     FillerQuest, InstantQuest, CollectMetaSoft = 100, ReachMetaSoft, MergeAnyBuildings, MergeBuildings, OpenTerritory,
     OpenTerritoryWithChest, OpenNewBuilding, LevelUpBuilding, LevelUpAnyBuilding, CompleteFarmLevel)

namespace QuestGroups {

bool IsBalanceType(QuestType type);  // progress and target are amounts of currency, not counts

}  // namespace QuestGroups
}  // namespace Verdalis
