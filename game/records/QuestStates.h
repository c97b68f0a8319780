// The saved progress of quests. Watchers raise the progress, the quest generators set what is to be reached.
#pragma once

#include "game/values/Kinds.h"
#include "game/values/QuestIndexes.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

// Quests for money count in BalanceProgress and BalanceTarget, the others in Progress and Target.
struct BaseQuestState {
  int Progress = 0;
  SoftCurrency BalanceProgress;
  bool RewardCollected = false;  // the quest has ended
  int Target = 0;
  int RobotLevel = 0;  // that a robot must have
  SoftCurrency BalanceTarget;
  void Describe(engine::Fields& f);
};

struct FarmQuestState : BaseQuestState {
  bool IsProcessed = false;  // it has its type and target
  int FieldIndex = 0;
  GlobalQuestIndex QuestIndex;
  Verdalis::QuestType QuestType = Verdalis::QuestType::CollectSoft;  // what the generator made of the configured one

  FarmQuestState() = default;
  explicit FarmQuestState(const GlobalQuestIndex& questIndex) : QuestIndex(questIndex) {}
  void Describe(engine::Fields& f);
};

struct MetaQuestState : BaseQuestState {
  MetaQuestIndex QuestIndex;
  int ParametricBuildingLevel = 0;  // that a building must have

  MetaQuestState() = default;
  explicit MetaQuestState(const MetaQuestIndex& questIndex) : QuestIndex(questIndex) {}
  void Describe(engine::Fields& f);
};

// What the generator of farm quests remembers of a level.
struct FarmQuestsProcessorState {
  float MissedTimeSec = 0;  // the farm's production that the last quests left over
  // While it works on a batch; not saved.
  SoftCurrency BaseReservedMoney;
  SoftCurrency SoftForQuest;
  void Describe(engine::Fields& f);
};

}  // namespace Verdalis
