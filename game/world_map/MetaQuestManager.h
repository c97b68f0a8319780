#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Living.h"
#include "game/events/QuestEvents.h"
#include "game/quests/MetaQuestsProcessor.h"

namespace Verdalis {

class BaseMetaQuestWatcher;
class IRewardCollector;
class MetaController;
struct RewardInfo;

// The quests of the world map. There are groups of them; each group has one at a time, and when that has been paid the
// next one that can be done. From a certain level on; the gate is asked at each visit.
class MetaQuestManager final : public engine::Living {
 public:
  // Shows a reward, grants it, and tells when that is done. False when it can't be shown now.
  using ShowReward = std::function<bool(const RewardInfo& reward, std::function<void(const RewardInfo&)> whenTaken)>;

  MetaQuestManager(IRewardCollector& rewardCollector, MetaController& meta, MetaInfoProvider& info,
                   ShowReward showReward);
  ~MetaQuestManager() override;

  std::vector<MetaQuestIndex> GetActiveQuestsIndexes() const;
  // Shows the reward of a completed quest, and ends it when that has been taken. Rewards come in turn, whatever quest
  // they are for.
  bool TryEndQuest(const MetaQuestIndex& index);
  void CompleteAllActiveQuests();  // for developers: without a word

 private:
  using Watcher = std::shared_ptr<BaseMetaQuestWatcher>;

  std::optional<MetaQuestIndex> GetNextQuestIndex(int group, int firstQuest) const;
  void AddQuestWatcher(const MetaQuestIndex& index);
  void OnQuestEnded(const Events::MetaQuestEnded& event);
  std::shared_ptr<const RewardInfo> TakeNextReward();

  void End(const MetaQuestIndex& index);

  IRewardCollector& _rewardCollector;
  MetaController& _meta;
  MetaInfoProvider& _info;
  ShowReward _showReward;
  MetaQuestsProcessor _targets;
  std::vector<Watcher> _watchers;  // of the active quests
};

}  // namespace Verdalis
