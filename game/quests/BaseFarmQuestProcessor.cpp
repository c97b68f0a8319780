#include "game/quests/BaseFarmQuestProcessor.h"

#include <numeric>

#include "game/farm/FarmInfoProvider.h"
#include "game/farm/IFarmQuestManager.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {

QuestProcessingResult BaseFarmQuestProcessor::ProcessDynamicQuest(const FarmQuestInfo&, FarmQuestState&) {
  VQ::Log::TraceErrorFormat(VerdalisLogTag::QuestGenerator, "Dynamic generator for {0} not found.", Type);
  return FormReplaceRequest(QuestType::SoftQuest, QuestReplaceReason::NoDynamicQuest);
}

bool BaseFarmQuestProcessor::ProcessStaticQuest(const FarmQuestInfo& questInfo, FarmQuestState& questState) {
  const FarmQuestKind& kind = FarmQuestKind::Of(Type);
  questState.QuestType = Type;
  if (kind.NamesField) questState.FieldIndex = FarmInfoProvider().GetFieldIndex(questInfo.FieldType);
  if (kind.CountsMoney)
    questState.BalanceTarget = questInfo.BalanceTarget;
  else
    questState.Target = questInfo.Target;
  return true;
}

void BaseFarmQuestProcessor::LogStaticProcessorNotFound() const {
  VQ::Log::TraceErrorFormat(VerdalisLogTag::QuestGenerator, "Static generator for {0} not found.", Type);
}

void BaseFarmQuestProcessor::Limit(FarmQuestState& questState, int BaseQuestState::*value, int max) {
  if (questState.*value <= max) return;
  VQ::Log::TraceException(QuestValidateException(questState), true);
  questState.*value = max;
}

float BaseFarmQuestProcessor::GetQuestTime(const FarmQuestInfo& questInfo) const {
  float levelTime = FarmInfoProvider().GetLevelTime();
  return questInfo.QuestTime == 0 ? levelTime / static_cast<float>(FarmInfoProvider().GetQuestsNum())
                                  : levelTime * questInfo.QuestTime;
}

SoftCurrency BaseFarmQuestProcessor::GetProductivity(const FarmQuestInfo& questInfo) const {
  using enum RobotInstalledPlaceType;
  auto time = VQ::TimeDelta::FromSec(GetQuestTime(questInfo));
  Robots robots = FarmInfoProvider().RobotInfoProvider.AllStates();
  SoftCurrency truck = FarmInfoProvider().GetBaseTruckTimeWarpMoney(time, true) * TakeBestRobotForPlace(Truck, robots);
  SoftCurrency conveyors =
      FarmInfoProvider().GetBaseConveyorsTimeWarpMoney(time) * TakeBestRobotForPlace(Conveyor, robots);
  return std::min({conveyors, truck, GetBestFieldsProductivity(time, std::move(robots))});
}

SoftCurrency BaseFarmQuestProcessor::GetBudget(const FarmQuestInfo& questInfo) const {
  return GetProductivity(questInfo) + _params.State->SoftForQuest;
}

bool BaseFarmQuestProcessor::IsTooExpensive(const SoftCurrency& price, const SoftCurrency& budget) const {
  return SoftCurrency::DivideFloat(price, budget) >= FarmInfoProvider().GetFarmQuestGeneratorInfo().M;
}

float BaseFarmQuestProcessor::GetRobotProductivity(const RobotState& robotState, RobotInstalledPlaceType placeType) {
  float productivity = robotState.Income * robotState.Speed;
  for (const auto& ability : robotState.AbilityStates) {
    auto type = std::ranges::find(ability->AbilityTypes, placeType, &AbilityType::Type);
    if (type != ability->AbilityTypes.end()) productivity *= type->Multiplier;
  }
  return productivity;
}

void BaseFarmQuestProcessor::SortByProductivity(Robots& robotStates, RobotInstalledPlaceType placeType) {
  std::ranges::stable_sort(robotStates, std::greater(), [placeType](const std::shared_ptr<RobotState>& robot) {
    return GetRobotProductivity(*robot, placeType);
  });
}

// How much more is earned with it; 1 without robots.
float BaseFarmQuestProcessor::TakeBestRobotForPlace(RobotInstalledPlaceType placeType, Robots& robotStates) {
  if (robotStates.empty()) return 1;
  SortByProductivity(robotStates, placeType);
  float productivity = GetRobotProductivity(*robotStates.front(), placeType);
  robotStates.erase(robotStates.begin());
  return productivity;
}

// The best robots work on the best fields.
SoftCurrency BaseFarmQuestProcessor::GetBestFieldsProductivity(VQ::TimeDelta incomeTime, Robots robotStates) const {
  std::vector<SoftCurrency> incomes;
  for (int field : GetOpenFields())
    incomes.push_back(FarmInfoProvider().GetBaseFieldIncome(incomeTime, field,
                                                            FarmInfoProvider().GetCurFieldUpgradeLevel(field, true)));
  std::ranges::sort(incomes, std::greater());
  SortByProductivity(robotStates, RobotInstalledPlaceType::Field);
  SoftCurrency total;
  for (size_t i = 0; i < incomes.size(); ++i)
    total += i < robotStates.size() ? incomes[i] * GetRobotProductivity(*robotStates[i], RobotInstalledPlaceType::Field)
                                    : incomes[i];
  return total;
}

std::vector<int> BaseFarmQuestProcessor::GetOpenFields() const {
  std::vector<int> fields(static_cast<size_t>(FarmInfoProvider().GetOpenFieldsNum()));
  std::iota(fields.begin(), fields.end(), 0);
  return fields;
}

std::vector<std::shared_ptr<FarmQuestState>> BaseFarmQuestProcessor::GetRecentQuests(QuestType type) const {
  std::vector<std::shared_ptr<FarmQuestState>> quests;
  int ended = FarmInfoProvider().GetEndedQuestsNum();
  int length = FarmInfoProvider().GetFarmQuestGeneratorInfo().NotRepeatLength;
  for (int number = std::max(ended - length, 0); number < ended; ++number) {
    std::shared_ptr<FarmQuestState> quest = FarmInfoProvider().GetQuestState(number);
    if (quest->IsProcessed && quest->QuestType == type) quests.push_back(std::move(quest));
  }
  return quests;
}

std::vector<GlobalQuestIndex> BaseFarmQuestProcessor::GetActiveQuests() const {
  return _params.ActiveQuestsGetter->GetActiveQuestsIndexes();
}

}  // namespace Verdalis
