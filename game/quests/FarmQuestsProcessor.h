#pragma once

#include <vector>

#include "game/quests/QuestProcessing.h"

namespace Verdalis {

class BaseFarmQuestProcessor;
struct FarmQuestInfo;

// Makes quests concrete when they become active: a configured quest gets its final type, its target and, when it is
// about a field, the field. Targets that are not written in the configuration are made from what the farm earns.
class FarmQuestsProcessor {
 public:
  static constexpr float MaxMissedSec = 86400;

  FarmQuestsProcessor(FarmInfoProvider& farmInfoProvider, MetaController& metaController,
                      IFarmQuestManager& activeQuestGetter);
  ~FarmQuestsProcessor();

  // Quests that have their targets keep them, within what is possible by now.
  void TryProcessQuests(const std::vector<GlobalQuestIndex>& quests);

 private:
  BaseFarmQuestProcessor* Find(QuestType type) const;
  void PrepareQuestsProcessor(int questCount);
  void TryProcessQuestState(FarmQuestState& questState, const FarmQuestInfo& questInfo);
  bool ProcessStaticQuestState(FarmQuestState& questState, const FarmQuestInfo& questInfo);
  bool ProcessDynamicQuestState(FarmQuestState& questState, const FarmQuestInfo& questInfo, QuestType type);
  void ValidateQuest(FarmQuestState& questState) const;
  void UpdateCommonState(const FarmQuestState& questState, int questsLeftToProcess);
  void PostprocessQuestsProcessing();

  FarmInfoProvider& _farmInfoProvider;
  std::shared_ptr<FarmQuestsProcessorState> _state;
  std::vector<std::unique_ptr<BaseFarmQuestProcessor>> _processors;
};

}  // namespace Verdalis
