#pragma once

#include <vector>

#include "framework/core/TimeDelta.h"
#include "game/quests/QuestProcessing.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct FarmQuestInfo;
struct RobotState;

// Makes quests of one type concrete: it writes type, target and field into the quest's record, or asks for another type
// that suits the farm better. Here is what they all estimate with.
class BaseFarmQuestProcessor {
 public:
  BaseFarmQuestProcessor(QuestType type, const BaseQuestParams& params) : Type(type), _params(params) {}
  virtual ~BaseFarmQuestProcessor() = default;

  const QuestType Type;

  virtual void ResetState() {}  // before each quest
  // Makes the targets from the farm's state. A type that has none but configured ones becomes a quest for money.
  virtual QuestProcessingResult ProcessDynamicQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState);
  // Takes the targets over from the configuration. False when there can't be any: the quest is to be made dynamically.
  virtual bool ProcessStaticQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState);
  virtual void Validate(FarmQuestState&) const {}  // lowers what is more than possible

 protected:
  using Robots = std::vector<std::shared_ptr<RobotState>>;

  Verdalis::FarmInfoProvider& FarmInfoProvider() const { return *_params.FarmInfoProvider; }
  Verdalis::MetaController& MetaController() const { return *_params.MetaController; }

  static QuestProcessingResult FormSuccessfulResult() { return {.IsSuccessful = true}; }
  static QuestProcessingResult FormReplaceRequest(QuestType newQuestType, QuestReplaceReason replaceReason) {
    return {false, newQuestType, replaceReason};
  }
  void LogStaticProcessorNotFound() const;
  static void Limit(FarmQuestState& questState, int BaseQuestState::*value, int max);

  float GetQuestTime(const FarmQuestInfo& questInfo) const;            // in seconds
  SoftCurrency GetProductivity(const FarmQuestInfo& questInfo) const;  // at best, during the quest's time
  SoftCurrency GetBudget(const FarmQuestInfo& questInfo) const;        // with the quest's share of the money there is
  bool IsTooExpensive(const SoftCurrency& price, const SoftCurrency& budget) const;

  std::vector<int> GetOpenFields() const;
  std::vector<std::shared_ptr<FarmQuestState>> GetRecentQuests(QuestType type) const;
  bool HasInHistoryQuest(QuestType type) const { return !GetRecentQuests(type).empty(); }
  std::vector<GlobalQuestIndex> GetActiveQuests() const;

 private:
  static float GetRobotProductivity(const RobotState& robotState, RobotInstalledPlaceType placeType);
  static void SortByProductivity(Robots& robotStates, RobotInstalledPlaceType placeType);
  static float TakeBestRobotForPlace(RobotInstalledPlaceType placeType, Robots& robotStates);
  SoftCurrency GetBestFieldsProductivity(VQ::TimeDelta incomeTime, Robots robotStates) const;

  const BaseQuestParams _params;
};

// One for each type that the generator knows.
std::vector<std::unique_ptr<BaseFarmQuestProcessor>> MakeFarmQuestProcessors(const BaseQuestParams& params);

}  // namespace Verdalis
