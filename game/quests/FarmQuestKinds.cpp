#include "game/quests/FarmQuestKinds.h"

#include "game/events/QuestEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/quests/MetaQuestsProcessor.h"

namespace Verdalis {
namespace {

template <class Act>
void ForAll(Act act) {
  for (const auto& subject : {MoneyQuests(), FieldQuests(), MachineQuests(), RobotQuests(), SelectedQuests()})
    for (const FarmQuestKind& kind : subject) act(kind);
}

}  // namespace

const FarmQuestKind& FarmQuestKind::Of(QuestType type) {
  static const FarmQuestKind none;
  const FarmQuestKind* found = &none;
  ForAll([&](const FarmQuestKind& kind) {
    if (kind.Type == type) found = &kind;
  });
  return *found;
}

bool QuestGroups::IsBalanceType(QuestType type) {
  return FarmQuestKind::Of(type).CountsMoney || MetaQuestsProcessor::CountsMoney(type);
}

std::vector<std::unique_ptr<BaseFarmQuestProcessor>> MakeFarmQuestProcessors(const BaseQuestParams& params) {
  std::vector<std::unique_ptr<BaseFarmQuestProcessor>> all;
  ForAll([&](const FarmQuestKind& kind) {
    if (kind.MakeProcessor) all.push_back(kind.MakeProcessor(kind.Type, params));
  });
  return all;
}

void BaseFarmQuestWatcher::Init(std::shared_ptr<FarmQuestState> questState,
                                Verdalis::FarmInfoProvider& farmInfoProvider) {
  _farmInfoProvider = &farmInfoProvider;
  std::shared_ptr<const FarmQuestInfo> questInfo = farmInfoProvider.GetQuestInfo(questState->QuestIndex);
  Start(std::move(questState), questInfo ? *questInfo : FarmQuestInfo());
}

void BaseFarmQuestWatcher::OnQuestProgressAdded() {
  VQ::EventManager::Fire(Events::QuestProgressAdded{QuestIndex(), QuestState->Progress, QuestState->BalanceProgress});
}

void BaseFarmQuestWatcher::OnQuestCompleted() { VQ::EventManager::Fire(Events::QuestCompleted{QuestIndex()}); }

std::shared_ptr<BaseFarmQuestWatcher> FarmQuestWatcherFactory::CreateQuestWatcher(
    std::shared_ptr<FarmQuestState> questState, FarmInfoProvider& farmInfoProvider) {
  const FarmQuestKind& kind = FarmQuestKind::Of(questState->QuestType);
  if (!kind.MakeWatcher) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Can't get watcher for quest type {0}", questState->QuestType);
    return nullptr;
  }
  std::shared_ptr<BaseFarmQuestWatcher> watcher = kind.MakeWatcher();
  watcher->Init(std::move(questState), farmInfoProvider);
  return watcher;
}

}  // namespace Verdalis
