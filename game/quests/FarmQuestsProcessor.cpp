/*
 * Gives a batch of quests their targets out of one shared pot of money. The pot is split by the
 * number of quests, then a new quest goes to the processor of its type, is validated and has its
 * share taken off, and what remains is turned back into time for the next batch. The pot lives in
 * a state object that comes from the farm provider and is also handed to the processors, so
 * preparing, processing and settling have to happen in this order.
 */
#include "game/quests/FarmQuestsProcessor.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/quests/FarmQuestKinds.h"

namespace Verdalis {
namespace {

// What is no number counts as none.
float LimitMissedTime(float seconds) { return std::fmin(std::fmax(seconds, 0.0F), FarmQuestsProcessor::MaxMissedSec); }

}  // namespace

// _processors is built from _state, so _state has to stay declared before it in the class.
FarmQuestsProcessor::FarmQuestsProcessor(FarmInfoProvider& farmInfoProvider, MetaController& metaController,
                                         IFarmQuestManager& activeQuestGetter)
    : _farmInfoProvider(farmInfoProvider),
      _state(farmInfoProvider.GetCurQuestProcessorState()),
      _processors(MakeFarmQuestProcessors({&farmInfoProvider, &metaController, _state, &activeQuestGetter})) {}

// Defined here because the header only declares BaseFarmQuestProcessor, and the unique_ptrs need
// the full type to delete it.
FarmQuestsProcessor::~FarmQuestsProcessor() = default;

void FarmQuestsProcessor::TryProcessQuests(const std::vector<GlobalQuestIndex>& quests) {
  // An empty batch would divide by zero in the split. It also leaves the missed time as it was.
  if (quests.empty()) return;
  int left = static_cast<int>(quests.size());
  PrepareQuestsProcessor(left);
  for (const GlobalQuestIndex& index : quests) {
    --left;
    std::shared_ptr<FarmQuestState> quest = _farmInfoProvider.GetQuestState(index);
    // Read before processing, which sets IsProcessed. A quest done in an earlier batch is
    // validated again but takes no share.
    bool isNew = !quest->IsProcessed;
    if (isNew) TryProcessQuestState(*quest, *_farmInfoProvider.GetQuestInfo(index));
    ValidateQuest(*quest);
    if (isNew) UpdateCommonState(*quest, left);
  }
  PostprocessQuestsProcessing();
}

// The player's money, and what the farm earns in the time that the last quests left over, is shared out evenly.
void FarmQuestsProcessor::PrepareQuestsProcessor(int questCount) {
  auto missedTime = VQ::TimeDelta::FromSec(LimitMissedTime(_state->MissedTimeSec));
  _state->BaseReservedMoney =
      _farmInfoProvider.CurSoftWithoutCheat() + _farmInfoProvider.GetTimeWarpMoney(missedTime, false, true);
  _state->SoftForQuest = _state->BaseReservedMoney / questCount;
}

void FarmQuestsProcessor::TryProcessQuestState(FarmQuestState& questState, const FarmQuestInfo& questInfo) {
  // A quest can pass through several processors in a row, so all of them start clean, not just the
  // one of its own type.
  for (const auto& processor : _processors) processor->ResetState();
  questState.IsProcessed = questInfo.IsStatic ? ProcessStaticQuestState(questState, questInfo)
                                              : ProcessDynamicQuestState(questState, questInfo, questInfo.QuestType);
  if (questState.IsProcessed) return;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::QuestGenerator,
                            "Quest Type: {0} can't be processed. Trying to convert to dynamic collect soft quest",
                            questInfo.QuestType);
  // If this fails too, IsProcessed stays false and the next batch treats the quest as new.
  questState.IsProcessed = ProcessDynamicQuestState(questState, questInfo, QuestType::CollectSoft);
}

bool FarmQuestsProcessor::ProcessStaticQuestState(FarmQuestState& questState, const FarmQuestInfo& questInfo) {
  BaseFarmQuestProcessor* processor = Find(questInfo.QuestType);
  return (processor && processor->ProcessStaticQuest(questInfo, questState)) ||
         ProcessDynamicQuestState(questState, questInfo, questInfo.QuestType);
}

bool FarmQuestsProcessor::ProcessDynamicQuestState(FarmQuestState& questState, const FarmQuestInfo& questInfo,
                                                   QuestType questTypeToProcess) {
  QuestType type = questTypeToProcess;
  // A processor that can't serve the quest names another type, and the search goes on from there.
  // The loop ends on success or at a type without a processor, so processors must not send a quest
  // round in a circle.
  while (BaseFarmQuestProcessor* processor = Find(type)) {
    QuestProcessingResult result = processor->ProcessDynamicQuest(questInfo, questState);
    if (result.IsSuccessful) return true;
    type = result.NewQuestType;
  }
  VQ::Log::TraceErrorFormat(VerdalisLogTag::QuestGenerator,
                            "Can't find quest processor for quest type {0} - type isn't supported", questTypeToProcess);
  return false;
}

BaseFarmQuestProcessor* FarmQuestsProcessor::Find(QuestType type) const {
  auto found = std::ranges::find(_processors, type, [](const auto& processor) { return processor->Type; });
  return found == _processors.end() ? nullptr : found->get();
}

void FarmQuestsProcessor::ValidateQuest(FarmQuestState& questState) const {
  // Goes by the type in the state, which processing may have changed from the configured one.
  if (BaseFarmQuestProcessor* processor = Find(questState.QuestType)) processor->Validate(questState);
}

void FarmQuestsProcessor::UpdateCommonState(const FarmQuestState& questState, int questsLeftToProcess) {
  // The last share is not taken off, so PostprocessQuestsProcessing can still turn it into time.
  if (questsLeftToProcess == 0) return;
  // With 1000 for 4 quests, the first of them done earlier, the second leaves 750 for the other 2.
  // If its type costs no soft the share rises to 375, otherwise it stays 250.
  _state->BaseReservedMoney -= _state->SoftForQuest;
  if (!FarmQuestKind::Of(questState.QuestType).CostsSoft)
    _state->SoftForQuest = _state->BaseReservedMoney / questsLeftToProcess;
}

// What is left over is kept as the time in which the farm earns it.
void FarmQuestsProcessor::PostprocessQuestsProcessing() {
  constexpr int Seconds = 1000;
  SoftCurrency productivity =
      _farmInfoProvider.GetTimeWarpMoney(VQ::TimeDelta::FromSec(Seconds), false, false) / Seconds;
  if (productivity.IsZero()) {
    VQ::Log::TraceError(VerdalisLogTag::QuestGenerator, "Can't post process missed time cause productivity is zero");
    _state->MissedTimeSec = 0;
  } else {
    // With 6000 left and 20 earned per second this keeps 300 seconds, which the next batch turns
    // into money again.
    _state->MissedTimeSec = LimitMissedTime(SoftCurrency::DivideFloat(_state->BaseReservedMoney, productivity));
  }
}

}  // namespace Verdalis
