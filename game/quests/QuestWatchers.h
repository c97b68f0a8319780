// Watchers follow active quests: they hear what happens in the game, write the progress into the quest's record and
// tell of progress and completion.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "framework/events/EventManager.h"
#include "game/configs/FarmConfig.h"
#include "game/configs/MetaConfig.h"
#include "game/records/QuestStates.h"

namespace Verdalis {

class FarmInfoProvider;
class MetaController;
class MetaInfoProvider;

// Whoever hears of progress or completion may end the quest at once, and with it the watcher. So a watcher lives in a
// shared_ptr, and telling of progress is the last thing that its functions do.
template <class TQuestInfo, class TQuestState>
class BaseQuestWatcher : public engine::Living,
                         public std::enable_shared_from_this<BaseQuestWatcher<TQuestInfo, TQuestState>> {
 public:
  bool IsWatching() const { return QuestState != nullptr; }  // what follows is for one that does
  const auto& QuestIndex() const { return QuestState->QuestIndex; }
  bool IsBalanceQuestType() const;  // it is about money
  void CompleteQuest();             // brings the progress to the target
  void Deinit();

 protected:
  void Start(std::shared_ptr<TQuestState> questState, TQuestInfo questInfo);
  virtual void InitInternal() = 0;  // subscribes, then sets the progress that there is already
  virtual void OnQuestProgressAdded() = 0;
  virtual void OnQuestCompleted() = 0;

  // Counts, or amounts of money for the quests that are about money. Once the target is reached nothing changes it any
  // more, whatever is spent or taken away afterwards.
  void SetProgress(int progress);
  void SetProgress(const SoftCurrency& progress);
  void AddProgress(int added);
  void AddProgress(const SoftCurrency& added);

  template <class Watcher, class Event>
  void Listen(void (Watcher::*handler)(const Event&)) {
    auto* self = static_cast<Watcher*>(this);
    VQ::EventManager::Subscribe<Event>(this, {self, handler});
    _unsubscribe.push_back([self, handler] { VQ::EventManager::Unsubscribe<Event>({self, handler}); });
  }

  std::shared_ptr<TQuestState> QuestState;  // null after Deinit
  TQuestInfo QuestInfo;

 private:
  template <class Number>
  void Set(Number BaseQuestState::*progress, Number BaseQuestState::*target, Number value);

  std::vector<std::function<void()>> _unsubscribe;
};

class BaseFarmQuestWatcher : public BaseQuestWatcher<FarmQuestInfo, FarmQuestState> {
 public:
  void Init(std::shared_ptr<FarmQuestState> questState, Verdalis::FarmInfoProvider& farmInfoProvider);

 protected:
  Verdalis::FarmInfoProvider& FarmInfoProvider() const { return *_farmInfoProvider; }

 private:
  void OnQuestProgressAdded() override;
  void OnQuestCompleted() override;

  Verdalis::FarmInfoProvider* _farmInfoProvider = nullptr;
};

class BaseMetaQuestWatcher : public BaseQuestWatcher<MetaQuestInfo, MetaQuestState> {
 public:
  void Init(std::shared_ptr<MetaQuestState> questState, MetaQuestInfo questInfo,
            Verdalis::MetaInfoProvider& metaInfoProvider);

 protected:
  Verdalis::MetaInfoProvider& MetaInfoProvider() const { return *_metaInfoProvider; }

 private:
  void OnQuestProgressAdded() override;
  void OnQuestCompleted() override;

  Verdalis::MetaInfoProvider* _metaInfoProvider = nullptr;
};

// They give a watcher that is at work: it may have told of completion already. Null for a type that nobody watches,
// which a farm quest must not have: that one is reported. The providers outlive the watchers.
class FarmQuestWatcherFactory {
 public:
  static std::shared_ptr<BaseFarmQuestWatcher> CreateQuestWatcher(std::shared_ptr<FarmQuestState> questState,
                                                                  FarmInfoProvider& farmInfoProvider);
};
class MetaQuestWatcherFactory {
 public:
  static std::shared_ptr<BaseMetaQuestWatcher> CreateQuestWatcher(std::shared_ptr<MetaQuestState> questState,
                                                                  MetaInfoProvider& metaInfoProvider);
};

}  // namespace Verdalis
