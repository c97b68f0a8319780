#include "game/world_map/MetaQuestManager.h"

#include "game/events/MetaEvents.h"
#include "game/quests/QuestWatchers.h"
#include "game/records/RewardInfo.h"
#include "game/state/IRewardCollector.h"
#include "game/state/MetaController.h"
#include "game/world_map/MetaInfoProvider.h"

namespace Verdalis {

MetaQuestManager::MetaQuestManager(IRewardCollector& rewardCollector, MetaController& meta, MetaInfoProvider& info,
                                   ShowReward showReward)
    : _rewardCollector(rewardCollector), _meta(meta), _info(info), _showReward(std::move(showReward)), _targets(info) {
  if (_info.CurLevelIndex() + 1 < _meta.MinLevelForQuests()) return;
  FillGroups();
  VQ::Hear<Events::MetaQuestEnded>(this, &MetaQuestManager::OnQuestEnded);
  VQ::Hear<Events::Meta::StoredMetaObjectsCountChanged>(this, &MetaQuestManager::FillGroups);
}

void MetaQuestManager::FillGroups() {
  const std::vector<MetaQuestIndex> saved = _meta.GetActiveQuestsIndexes();
  const int groups = std::min(_meta.GetQuestGroupsNum(), _meta.MaxSimulQuests());
  for (int group = 0; group < groups; ++group) {
    const auto isOfGroup = [group](const Watcher& each) { return each->QuestIndex().GroupIndex == group; };
    if (std::ranges::any_of(_watchers, isOfGroup)) continue;
    const auto running = std::ranges::find(saved, group, &MetaQuestIndex::GroupIndex);
    const bool isRunning = running != saved.end() && _meta.HasQuest(*running);
    if (const auto next = isRunning ? ReplaceIfStuck(*running) : GetNextQuestIndex(group, 0)) AddQuestWatcher(*next);
  }
}

MetaQuestManager::~MetaQuestManager() {
  for (const Watcher& each : _watchers) each->Deinit();
}

std::vector<MetaQuestIndex> MetaQuestManager::GetActiveQuestsIndexes() const {
  std::vector<MetaQuestIndex> indexes;
  for (const Watcher& each : _watchers) indexes.push_back(each->QuestIndex());
  return indexes;
}

// The one that has just ended is tried last.
std::optional<MetaQuestIndex> MetaQuestManager::GetNextQuestIndex(int group, int firstQuest) const {
  const int count = _meta.GetQuestNumInGroup(group);
  for (int i = 0; i < count; ++i) {
    const MetaQuestIndex index{group, (firstQuest + i) % count};
    const MetaQuestInfo& quest = *_meta.GetQuestInfo(index);
    MetaQuestState targets;
    if (_targets.TryProcessQuestState(targets, quest) && _targets.CanBeCompleted(targets, quest)) return index;
  }
  return {};
}

bool MetaQuestManager::WaitsForLevel(const MetaQuestIndex& index) const {
  const MetaQuestState& quest = *_meta.GetQuestState(index);
  const MetaQuestInfo& info = *_meta.GetQuestInfo(index);
  return !_targets.CanBeCompleted(quest, info, false) && _targets.CanBeCompleted(quest, info);
}

// Older games may have one that waits for buildings, or for a farm level, that never come.
std::optional<MetaQuestIndex> MetaQuestManager::ReplaceIfStuck(const MetaQuestIndex& index) {
  MetaQuestState& quest = *_meta.GetQuestState(index);
  if (_targets.CanBeCompleted(quest, *_meta.GetQuestInfo(index))) return index;
  const auto next = GetNextQuestIndex(index.GroupIndex, index.QuestIndex + 1);
  if (!next) return {};
  quest = {};
  quest.QuestIndex = *next;
  _targets.TryProcessQuestState(quest, *_meta.GetQuestInfo(*next));
  return next;
}

void MetaQuestManager::AddQuestWatcher(const MetaQuestIndex& index) {
  std::shared_ptr<MetaQuestState> state = _meta.GetQuestState(index);
  if (!state) {
    state = std::make_shared<MetaQuestState>();
    state->QuestIndex = index;
    _targets.TryProcessQuestState(*state, *_meta.GetQuestInfo(index));
    _meta.SetQuestState(state);
  }
  if (Watcher watcher = MetaQuestWatcherFactory::CreateQuestWatcher(state, _info)) {
    _watchers.push_back(std::move(watcher));
    VQ::EventManager::Fire(Events::MetaQuestStarted{index});
  }
}

void MetaQuestManager::OnQuestEnded(const Events::MetaQuestEnded& event) {
  const auto ended =
      std::ranges::find_if(_watchers, [&](const Watcher& each) { return each->QuestIndex() == event.QuestIndex; });
  if (ended == _watchers.end()) return;
  const Watcher watcher = *ended;
  _watchers.erase(ended);
  watcher->Deinit();
  if (const auto next = GetNextQuestIndex(event.QuestIndex.GroupIndex, event.QuestIndex.QuestIndex + 1))
    AddQuestWatcher(*next);
}

int MetaQuestManager::NextRewardIndex() const {
  const int rewards = std::max(1, _meta.GetQuestRewardsNum());
  for (int turn = 0; turn < rewards; ++turn) {
    const int index = (_meta.GetCurRewardIndex() + turn) % rewards;
    if (const auto reward = _meta.GetQuestReward(index); reward && _meta.IsOfUse(*reward)) return index;
  }
  return _meta.GetCurRewardIndex() % rewards;
}

bool MetaQuestManager::TryEndQuest(const MetaQuestIndex& index) {
  if (!_meta.IsQuestCompleted(index)) return false;
  const int turn = NextRewardIndex();
  if (const auto reward = _meta.GetQuestReward(turn); reward && !reward->IsEmpty())
    return _showReward(*reward, engine::WhileLives(*this, [=, this](const RewardInfo&) { End(index, turn); }));
  End(index, turn);
  return true;
}

// Its reward has been paid.
void MetaQuestManager::End(const MetaQuestIndex& index, int reward) {
  if (!_meta.TryEndQuest(index)) return;
  _meta.SetCurRewardIndex((reward + 1) % std::max(1, _meta.GetQuestRewardsNum()));
  _meta.IncCompletedQuestCount();
  _meta.Owner().Save();
}

void MetaQuestManager::CompleteAllActiveQuests() {
  for (const Watcher& each : std::vector(_watchers)) {
    const MetaQuestIndex index = each->QuestIndex();
    each->CompleteQuest();
    const int turn = NextRewardIndex();
    if (const auto reward = _meta.GetQuestReward(turn)) _rewardCollector.CollectReward(*reward, "free");
    End(index, turn);
  }
}

}  // namespace Verdalis
