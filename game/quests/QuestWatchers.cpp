/*
 * Runs a watcher from start to end and holds the single path by which progress gets into a quest's
 * record. Start stores the record before InitInternal, which may already set progress.
 * AddProgress, SetProgress and CompleteQuest all lead to Set, which writes the value, tells of
 * progress and, at the target, of completion.
 */
#include "game/quests/QuestWatchers.h"

namespace Verdalis {

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::Start(std::shared_ptr<TQuestState> questState, TQuestInfo questInfo) {
  QuestState = std::move(questState);
  QuestInfo = std::move(questInfo);
  InitInternal();
}

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::Deinit() {
  QuestState = nullptr;
  // The list is emptied before the calls, so a second Deinit finds nothing left to unsubscribe.
  for (const auto& unsubscribe : std::exchange(_unsubscribe, {})) unsubscribe();
}

template <class TQuestInfo, class TQuestState>
bool BaseQuestWatcher<TQuestInfo, TQuestState>::IsBalanceQuestType() const {
  if constexpr (std::is_same_v<TQuestState, FarmQuestState>)
    return QuestGroups::IsBalanceType(QuestState->QuestType);  // which the generator may have changed
  else
    return QuestGroups::IsBalanceType(QuestInfo.QuestType);
}

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::CompleteQuest() {
  if (IsBalanceQuestType())
    SetProgress(QuestState->BalanceTarget);
  else
    SetProgress(QuestState->Target);
}

template <class TQuestInfo, class TQuestState>
template <class Number>
void BaseQuestWatcher<TQuestInfo, TQuestState>::Set(Number BaseQuestState::*progress, Number BaseQuestState::*target,
                                                    Number value) {
  // Both copies are needed because a listener may end the quest during the calls below: self keeps
  // the watcher alive, and quest keeps the record after Deinit has cleared QuestState.
  auto self = this->shared_from_this();
  std::shared_ptr<TQuestState> quest = QuestState;
  if ((*quest).*progress >= (*quest).*target) return;  // "Collect" stands there already
  (*quest).*progress = std::move(value);
  // Listeners see the value before it is cut to the target: with 8 of 10 and 5 more they find 13,
  // and the record is set to 10 afterwards.
  OnQuestProgressAdded();
  if ((*quest).*progress < (*quest).*target) return;
  (*quest).*progress = (*quest).*target;
  // Null here means that a listener of the progress has ended the quest already, so completion
  // isn't told.
  if (QuestState) OnQuestCompleted();
}

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::SetProgress(int progress) {
  Set(&BaseQuestState::Progress, &BaseQuestState::Target, progress);
}

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::SetProgress(const SoftCurrency& progress) {
  Set(&BaseQuestState::BalanceProgress, &BaseQuestState::BalanceTarget, progress);
}

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::AddProgress(int added) {
  SetProgress(QuestState->Progress + added);
}

template <class TQuestInfo, class TQuestState>
void BaseQuestWatcher<TQuestInfo, TQuestState>::AddProgress(const SoftCurrency& added) {
  SetProgress(QuestState->BalanceProgress + added);
}

// The bodies are in this file and not in the header, so each pair of info and state that is used
// elsewhere has to be instantiated here.
template class BaseQuestWatcher<FarmQuestInfo, FarmQuestState>;
template class BaseQuestWatcher<MetaQuestInfo, MetaQuestState>;

}  // namespace Verdalis
