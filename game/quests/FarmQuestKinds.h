// Each type of farm quest is a row in the file of its subject: MoneyQuests.cpp, FieldQuests.cpp and so on.
#pragma once

#include <span>

#include "game/quests/BaseFarmQuestProcessor.h"
#include "game/quests/QuestWatchers.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {

template <class T>
std::unique_ptr<BaseFarmQuestProcessor> Processor(QuestType type, const BaseQuestParams& params) {
  return std::make_unique<T>(type, params);
}
template <class T>
std::shared_ptr<BaseFarmQuestWatcher> Watcher() {
  return std::make_shared<T>();
}

std::span<const FarmQuestKind> MoneyQuests();
std::span<const FarmQuestKind> FieldQuests();
std::span<const FarmQuestKind> MachineQuests();
std::span<const FarmQuestKind> RobotQuests();
std::span<const FarmQuestKind> SelectedQuests();  // types that only say what kind of quest is wanted

}  // namespace Verdalis
