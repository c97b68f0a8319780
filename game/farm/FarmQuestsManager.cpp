#include "game/farm/FarmQuestsManager.h"

#include "game/events/FarmEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/farm/FarmNeighbours.h"
#include "game/quests/QuestWatchers.h"
#include "game/records/RewardInfo.h"
#include "game/state/GameplayController.h"
#include "game/state/IRewardCollector.h"
#include "game/state/InAppTimeController.h"
#include "game/state/Reports.h"

namespace Verdalis {

FarmQuestsManager::FarmQuestsManager(GameplayController& gameplayController, FarmInfoProvider& farmInfoProvider,
                                     MetaController& metaController, IRewardCollector& rewardCollector,
                                     InAppTimeController& inAppTimeController, IQuestReports& questReports,
                                     IRewardFlights& rewardFlights)
    : _gameplayController(gameplayController),
      _farmInfoProvider(farmInfoProvider),
      _rewardCollector(rewardCollector),
      _inAppTimeController(inAppTimeController),
      _questReports(questReports),
      _rewardFlights(rewardFlights),
      _levelId(gameplayController.CurLevelId()),
      _questsProcessor(farmInfoProvider, metaController, *this) {
  // Before everything else on the level: when a quest ends, the next one is active before a view opens the next field.
  VQ::Hear<Events::FieldOpened>(this, &FarmQuestsManager::ActivateNextQuest);
  VQ::Hear<Events::QuestEnded>(this, &FarmQuestsManager::OnQuestEnded);
  ActivateNextQuest();
}

FarmQuestsManager::~FarmQuestsManager() { Deinit(); }

void FarmQuestsManager::Deinit() {
  VQ::EventManager::Unsubscribe<Events::QuestEnded>({this, &FarmQuestsManager::OnQuestEnded});
  VQ::EventManager::Unsubscribe<Events::FieldOpened>({this, &FarmQuestsManager::ActivateNextQuest});
  while (!_activeQuests.empty()) Drop(_activeQuests.back());
}

void FarmQuestsManager::ActivateNextQuest() {
  // Opening a field ends its quests without an event for each.
  for (const GlobalQuestIndex& quest : GetActiveQuestsIndexes())
    if (_gameplayController.IsQuestEnded(_levelId, quest)) Drop(quest);
  GlobalQuestIndex next = _gameplayController.GetNextQuestIndex(_levelId);
  if (!_activeQuests.empty() || next == GlobalQuestIndex::Invalid) return;

  _activeQuests.push_back(next);
  _questsProcessor.TryProcessQuests(_activeQuests);
  Watcher watcher =
      FarmQuestWatcherFactory::CreateQuestWatcher(_gameplayController.GetQuestState(_levelId, next), _farmInfoProvider);
  // It may have found the quest completed, and somebody may have ended it at once.
  bool isStillActive = std::ranges::count(_activeQuests, next) > 0;
  if (watcher && isStillActive) _watchers.push_back(watcher);
  if (watcher && !isStillActive) watcher->Deinit();
  if (isStillActive) VQ::EventManager::Fire(Events::QuestStarted{_levelId, next});
}

void FarmQuestsManager::Drop(const GlobalQuestIndex& questIndex) {
  GlobalQuestIndex quest = questIndex;
  std::erase(_activeQuests, quest);
  std::erase_if(_watchers, [&](const Watcher& watcher) {
    bool isIts = watcher->QuestIndex() == quest;
    if (isIts) watcher->Deinit();
    return isIts;
  });
}

void FarmQuestsManager::OnQuestEnded(const Events::QuestEnded& event) {
  if (event.LevelId != _levelId) return;
  bool isHalf = _farmInfoProvider.GetEndedQuestsNum() == (_farmInfoProvider.GetQuestsNum() + 1) / 2;
  ActivateNextQuest();
  if (isHalf) VQ::EventManager::Fire<Events::Tutorials::TutorialHalfQuestsPassed>();
}

bool FarmQuestsManager::TryEndQuest(const GlobalQuestIndex& questIndex, bool silent, const engine::Object* spawnPoint) {
  TryLogFirstAction();
  if (!_gameplayController.IsQuestCompleted(_levelId, questIndex) ||
      _gameplayController.IsQuestEnded(_levelId, questIndex))
    return false;
  std::shared_ptr<const RewardInfo> reward = _farmInfoProvider.GetQuestInfo(questIndex)->RewardInfo;
  std::optional<RewardInfo> ready;
  if (reward) ready = _farmInfoProvider.RobotInfoProvider.TryMakeRobots(*reward);
  if (reward && !ready) return false;  // the quest waits until its robot is there
  int completed = _farmInfoProvider.GetEndedQuestsNum() + 1;
  int left = _farmInfoProvider.GetQuestsNum() - completed;
  if (reward)
    _rewardCollector.CollectReward(*ready, silent ? "free" : "quest_complete");
  else
    VQ::Log::TraceError(VerdalisLogTag::Gameplay, "A quest has no reward");
  _gameplayController.TryEndQuest(_levelId, questIndex);
  _gameplayController.Owner().Save();
  if (!silent && reward) _rewardFlights.ShowReward(*reward, spawnPoint);
  _questReports.SendQuestAnalytics(left, completed, questIndex, questIndex == QuestSkipIndex);
  _inAppTimeController.ResetTimer(TimerName::LevelQuestTime);
  return true;
}

bool FarmQuestsManager::CanSkipQuest(const GlobalQuestIndex& index) const {
  return std::ranges::count(_activeQuests, index) > 0 && !_gameplayController.IsQuestCompleted(_levelId, index);
}

void FarmQuestsManager::EndQuest(const GlobalQuestIndex& index) {
  for (const Watcher& watcher : std::vector(_watchers))
    if (watcher->IsWatching() && watcher->QuestIndex() == index) watcher->CompleteQuest();
  if (std::ranges::count(_activeQuests, index)) TryEndQuest(index, false, nullptr);
}

void FarmQuestsManager::CompleteAllActiveQuests() {
  for (const Watcher& watcher : std::vector(_watchers))
    if (watcher->IsWatching()) watcher->CompleteQuest();
}

bool FarmQuestsManager::EndAllActiveQuests() {
  CompleteAllActiveQuests();
  bool hasEnded = false;
  for (const GlobalQuestIndex& quest : GetActiveQuestsIndexes()) {
    if (!TryEndQuest(quest, true, nullptr)) {
      VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Can't end quest {0} {1} {2}", quest.Group.QuestGroup,
                                quest.FieldIndex(), quest.QuestIndex);
      break;
    }
    hasEnded = true;
  }
  return hasEnded;
}

void FarmQuestsManager::EndAllQuestsOnLevel() {
  while (!_activeQuests.empty() && EndAllActiveQuests()) {
  }
}

void FarmQuestsManager::EndAllCompletedQuests() {
  for (const GlobalQuestIndex& quest : GetActiveQuestsIndexes()) TryEndQuest(quest, true, nullptr);
}

}  // namespace Verdalis
