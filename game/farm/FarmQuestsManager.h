#pragma once

#include <memory>

#include "engine/base/Living.h"
#include "game/events/QuestEvents.h"
#include "game/farm/IFarmQuestManager.h"
#include "game/quests/FarmQuestsProcessor.h"

namespace Verdalis {

class BaseFarmQuestWatcher;
class GameplayController;
class InAppTimeController;
class IQuestReports;
class IRewardCollector;
class IRewardFlights;

// Leads through the quests of the level that is current when it is made: first those of the next field to open, field
// by field, then those of the road. One quest is active at a time; the next one follows when its reward has been taken.
class FarmQuestsManager final : public IFarmQuestManager, public engine::Living {
 public:
  GlobalQuestIndex QuestSkipIndex;  // the quest that a booster skips, for the reports

  FarmQuestsManager(GameplayController& gameplayController, FarmInfoProvider& farmInfoProvider,
                    MetaController& metaController, IRewardCollector& rewardCollector,
                    InAppTimeController& inAppTimeController, IQuestReports& questReports,
                    IRewardFlights& rewardFlights);
  ~FarmQuestsManager() override;

  std::vector<GlobalQuestIndex> GetActiveQuestsIndexes() const override { return _activeQuests; }
  bool CanSkipQuest(const GlobalQuestIndex& index) const;  // there is something left of it to be done
  int ActiveQuestCount() const { return static_cast<int>(_activeQuests.size()); }
  void EndQuest(const GlobalQuestIndex& index) override;
  bool TryEndQuest(const GlobalQuestIndex& questIndex, bool silent, const engine::Object* spawnPoint) override;
  void EndAllQuestsOnLevel() override;
  void EndAllCompletedQuests() override;
  void CompleteAllActiveQuests();
  bool EndAllActiveQuests();  // false when none has ended
  void Deinit();

 private:
  using Watcher = std::shared_ptr<BaseFarmQuestWatcher>;

  void ActivateNextQuest();
  void Drop(const GlobalQuestIndex& questIndex);
  void OnQuestEnded(const Events::QuestEnded& event);

  GameplayController& _gameplayController;
  FarmInfoProvider& _farmInfoProvider;
  IRewardCollector& _rewardCollector;
  InAppTimeController& _inAppTimeController;
  IQuestReports& _questReports;
  IRewardFlights& _rewardFlights;
  const Verdalis::LevelId _levelId;
  FarmQuestsProcessor _questsProcessor;
  std::vector<GlobalQuestIndex> _activeQuests;
  std::vector<Watcher> _watchers;  // of the active quests
};

}  // namespace Verdalis
