// How the quests of the farm and of the map get on.
#pragma once

#include "game/values/Places.h"
#include "game/values/QuestIndexes.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis::Events {

struct QuestStarted {
  Verdalis::LevelId LevelId;
  GlobalQuestIndex QuestIndex;
};
struct QuestProgressAdded {
  GlobalQuestIndex QuestIndex;
  int QuestProgress = 0;
  SoftCurrency QuestBalanceProgress;
};
struct QuestCompleted {
  GlobalQuestIndex QuestIndex;
  bool Silent = false;
};
// The quest's reward has been taken.
struct QuestEnded {
  Verdalis::LevelId LevelId;
  GlobalQuestIndex QuestIndex;
};
struct MetaQuestStarted {
  MetaQuestIndex QuestIndex;
};
struct MetaQuestProgressAdded {
  MetaQuestIndex QuestIndex;
  int QuestProgress = 0;
  SoftCurrency QuestBalanceProgress;
};
struct MetaQuestCompleted {
  MetaQuestIndex QuestIndex;
  bool Silent = false;
};
struct MetaQuestEnded {
  MetaQuestIndex QuestIndex;
};

}  // namespace Verdalis::Events
