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
// next one that can be done; if there is none, it looks again when buildings come. From a certain level on; the gate is
// asked at each visit.
class MetaQuestManager final : public engine::Living {
 public:
  // Grants a reward and shows it, and tells in the same frame that it has been paid. False when it can't be shown now.
  using ShowReward = std::function<bool(const RewardInfo& reward, std::function<void(const RewardInfo&)> whenPaid)>;

  MetaQuestManager(IRewardCollector& rewardCollector, MetaController& meta, MetaInfoProvider& info,
                   ShowReward showReward);
  ~MetaQuestManager() override;

  std::vector<MetaQuestIndex> GetActiveQuestsIndexes() const;
  bool WaitsForLevel(const MetaQuestIndex& index) const;  // which brings buildings that an active one still needs
  // Pays a completed quest and shows for what; the next one of its group follows. Rewards come in turn, whatever quest
  // they are for.
  bool TryEndQuest(const MetaQuestIndex& index);
  void CompleteAllActiveQuests();  // for developers: without a word

 private:
  using Watcher = std::shared_ptr<BaseMetaQuestWatcher>;

  void FillGroups();  // those without a quest
  std::optional<MetaQuestIndex> GetNextQuestIndex(int group, int firstQuest) const;
  std::optional<MetaQuestIndex> ReplaceIfStuck(const MetaQuestIndex& index);  // none while nothing can be done
  void AddQuestWatcher(const MetaQuestIndex& index);
  void OnQuestEnded(const Events::MetaQuestEnded& event);
  // What the next quest pays: rewards that are of no use any more lose their turn.
  int NextRewardIndex() const;
  void End(const MetaQuestIndex& index, int reward);

  IRewardCollector& _rewardCollector;
  MetaController& _meta;
  MetaInfoProvider& _info;
  ShowReward _showReward;
  MetaQuestsProcessor _targets;
  std::vector<Watcher> _watchers;  // of the active quests
};

}  // namespace Verdalis
