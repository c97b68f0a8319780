// How the game's enumerations are written in saves, configurations, paths and reports: by the names of their members.
// Text that names none is reported and reads as the member with the value 0. Enumerations of higher rooms have their
// factory beside them.
#pragma once

#include "framework/core/BaseEnumFactory.h"
#include "game/records/GameplayRecords.h"

namespace Verdalis {

// How a reward chooses among the robots' cards.
ENUM(RobotCardRewardType, Unknown = -1, DirectCard, NeedCard, NeedCardLvl, AvailableCard, AvailableCardPlus,
     AvailableCardNext, AvailableCardNextPlus, LvlCard, LvlCardPlus, RegionCard, RegionCardPlus, AllCard, AllCardPlus,
     NonField)

using BoosterTypeFactory = VQ::BaseEnumFactory<BoosterType>;
using CurrencyTypeFactory = VQ::BaseEnumFactory<CurrencyType>;
using QuestGroupTypeFactory = VQ::BaseEnumFactory<QuestGroup>;
using QuestTypeFactory = VQ::BaseEnumFactory<QuestType>;
using RobotCardRewardTypeFactory = VQ::BaseEnumFactory<RobotCardRewardType>;
using RobotInstalledPlaceTypeFactory = VQ::BaseEnumFactory<RobotInstalledPlaceType>;
using RobotPartTypeFactory = VQ::BaseEnumFactory<RobotPartType>;
using RobotRarityTypeFactory = VQ::BaseEnumFactory<RobotRarity>;
using RobotStateStateFactory = VQ::BaseEnumFactory<WorkerState::State>;
using TruckStateFactory = VQ::BaseEnumFactory<TruckPhase>;
using ConveyorStateFactory = VQ::BaseEnumFactory<ConveyorPhase>;

}  // namespace Verdalis
