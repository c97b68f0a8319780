// What the generators of quests hand each other.
#pragma once

#include <memory>

#include "framework/core/WrapperException.h"
#include "game/records/QuestStates.h"

namespace Verdalis {

class FarmInfoProvider;
class MetaController;
class IFarmQuestManager;

// Why a quest becomes one of another type.
ENUM(QuestReplaceReason, None, NoAvailableFields, Randomizer, OnlyOneAutomatedField, NoAutomatedFields,
     ManagerQuestReplacer, NoActiveRobots, HaveEnoughSoftToComplete, NotEnoughHard, HasInHistoryQuest,
     AllFieldsAreMaxLevel, NoDynamicQuest, AllRobotsMaxLevelOrNotEnoughHardToUpgrade, ConveyorMaxLevel, TruckMaxLevel)

struct QuestProcessingResult {
  bool IsSuccessful = false;
  QuestType NewQuestType = QuestType::CollectSoft;  // to be processed instead, unless it was successful
  QuestReplaceReason Reason = QuestReplaceReason::None;
};

// What every processor of farm quests works with. Filled by their owner, who outlives them.
struct BaseQuestParams {
  Verdalis::FarmInfoProvider* FarmInfoProvider = nullptr;
  Verdalis::MetaController* MetaController = nullptr;
  std::shared_ptr<FarmQuestsProcessorState> State;  // of the current level
  IFarmQuestManager* ActiveQuestsGetter = nullptr;
};

// Tells of a target that can't be right. Reported, never thrown.
class QuestValidateException : public VQ::WrapperExceptionOf<QuestValidateException> {
 public:
  explicit QuestValidateException(const FarmQuestState& state);
};

}  // namespace Verdalis
