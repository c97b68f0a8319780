#pragma once

#include <memory>

#include "game/values/Kinds.h"

namespace Verdalis {

class BaseFarmQuestProcessor;
class BaseFarmQuestWatcher;
struct BaseQuestParams;

// All that the game knows of a type of farm quest. The rows stand in game/quests, in the file of their subject.
struct FarmQuestKind {
  QuestType Type = QuestType::Unknown;
  // Sets the target: `Processor<BaseFarmQuestProcessor>` the configured one. Null: no level can ask for it.
  std::unique_ptr<BaseFarmQuestProcessor> (*MakeProcessor)(QuestType, const BaseQuestParams&) = nullptr;
  // Counts. Null: the quest becomes one of another type before it begins.
  std::shared_ptr<BaseFarmQuestWatcher> (*MakeWatcher)() = nullptr;

  bool CountsMoney = false;  // progress and target are amounts of currency
  bool HappensOnce = false;  // so that its target is one, whatever is configured
  bool CostsSoft = false;    // what it asks for
  bool NamesField = false;   // it is about one open field
  bool WantsRobots = false;  // on the field that it names, or on as many as it counts
  RobotInstalledPlaceType Upgrades = RobotInstalledPlaceType::Unknown;  // the machine whose level it asks for

  // An empty row for what is no quest of the farm.
  static const FarmQuestKind& Of(QuestType type);
};

}  // namespace Verdalis
