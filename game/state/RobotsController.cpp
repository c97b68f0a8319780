#include "game/state/RobotsController.h"

#include "engine/base/Lists.h"
#include "framework/core/Collections.h"
#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlRecord.h"
#include "game/events/RobotEvents.h"
#include "game/records/RewardInfo.h"
#include "game/state/LatestConfig.h"
#include "game/values/LogTags.h"
#include "game/values/WorkerName.h"

namespace Verdalis {
namespace {

// The farmer and the empty place have no level and no wins.
bool IsNoRobot(const std::string& robotName, std::string_view question) {
  if (WorkerName(robotName).IsRobot()) return false;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "{0}. There's no robot with name {1}", question, robotName);
  return true;
}

// The first entry for exactly that value.
template <class Entry, class Key, class Value>
Value FindValue(const std::vector<Entry>& entries, Key Entry::*key, int wanted, Value Entry::*value, Value otherwise) {
  const Entry* entry = engine::FindItem(entries, wanted, key);
  return entry ? entry->*value : otherwise;
}

int HighestLevel(const RobotsController::RobotStates& robots, int belowWins) {
  int level = 0;
  for (const auto& robot : robots)
    if (robot->FairWins < belowWins) level = std::max(level, robot->Level);
  return level;
}

}  // namespace

void RobotsControllerState::Describe(engine::Fields& f) {
  f("abilities_counter", AbilityCounterWithLevel);
  f("robot_state", RobotStates);
  f("champion_progress", ChampionProgress);
}

RobotsController::RobotsController(IGameState& owner, IGameStateContext& context, const MakeGenerator& makeGenerator)
    : BaseStateController(owner), _context(context), _generator(makeGenerator(*this)) {}

int RobotsController::GetNeededMeta(int curLevel, int toLevel) const {
  double meta = 0;
  for (int level = std::max(curLevel, 0); level < std::min(toLevel, GetRobotMaxLevel()); ++level)
    meta += _config->Levels[static_cast<size_t>(level)].Meta;
  return engine::ToInt32(meta);
}

int RobotsController::GetPossibleRobotLevelFromAllMeta(int curLevel, const SoftCurrency& meta) const {
  int levels = 0;
  SoftCurrency sum;
  while (!IsMaxedLevel(curLevel + levels)) {
    sum += GetRobotMetaForLevel(curLevel + levels);
    if (sum > meta) break;
    ++levels;
  }
  return levels;
}

float RobotsController::GetLevelBonus(int robotLevel, int entry, float LevelInfo::*bonus) const {
  if (robotLevel >= 0) return VQ::CollectionExtensions::FindByClampIndex(_config->Levels, entry).*bonus;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Invalid robot level {0}", robotLevel);
  return 1;
}

const RobotInfo* RobotsController::GetRobotInfo(const std::string& robotName, bool forCheck) const {
  const RobotInfo* info = _config->Robots.Find(robotName);
  if (!info && !forCheck)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't find robot info for name {0}", robotName);
  return info;
}

int RobotsController::GetRobotLevelsNum(const std::string& robotType) const {
  const RobotInfo* info = GetRobotInfo(robotType);
  return info ? static_cast<int>(info->Levels.size()) : -1;
}

const RobotLevelInfo* RobotsController::GetRobotLevelInfo(const std::string& robotType, int robotLevelIndex) const {
  const RobotInfo* info = GetRobotInfo(robotType);
  if (!info) return nullptr;
  const RobotLevelInfo* level = engine::ItemAt(info->Levels, robotLevelIndex);
  if (!level) VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Invalid robot level index: {0}", robotLevelIndex);
  return level;
}

std::shared_ptr<const RewardInfo> RobotsController::GetHonorableFairReward() const {
  return _config->RobotsFairInfo.ConsolationReward.Reward;
}
std::shared_ptr<const RewardInfo> RobotsController::GetFirstChampionBarReward() const {
  return _config->RobotChampionRewards.FirstReward;
}
std::shared_ptr<const RewardInfo> RobotsController::GetCompleteChampionBarReward() const {
  return _config->RobotChampionRewards.CompleteBarReward;
}

float RobotsController::GetWeightPoints(int level) const {
  return FindValue(_config->RobotsFairInfo.WeightsInfo, &RobotsFairWeightsInfo::Level, level,
                   &RobotsFairWeightsInfo::Value, 1.0F);
}

int RobotsController::GetPointsFromRobotLevel(int robotLevel) const {
  return FindValue(_config->RobotsFairInfo.RobotsFairPointsInfo.Levels, &RobotsFairBasePointsInfo::Value, robotLevel,
                   &RobotsFairBasePointsInfo::Point, 0);
}

int RobotsController::GetPointsFromAbilityLevel(int abilityLevel) const {
  return FindValue(_config->RobotsFairInfo.RobotsFairPointsInfo.Abilities, &RobotsFairBasePointsInfo::Value,
                   abilityLevel + 1, &RobotsFairBasePointsInfo::Point, 0);
}

int RobotsController::GetPointsFromIncome(const SoftCurrency& curIncome) const {
  const RobotsFairIncomesInfo* step = FairIncomeStep(curIncome);
  return step ? step->Point : 0;
}

std::pair<SoftCurrency, SoftCurrency> RobotsController::GetMinMaxValueIncome(const SoftCurrency& curIncome) const {
  const RobotsFairIncomesInfo* step = FairIncomeStep(curIncome);
  return step ? std::pair(step->Value, step->MaxValue) : std::pair<SoftCurrency, SoftCurrency>();
}

const RobotsFairIncomesInfo* RobotsController::FairIncomeStep(const SoftCurrency& curIncome) const {
  const RobotsFairIncomesInfo* reached = nullptr;
  for (const RobotsFairIncomesInfo& step : FairIncome().Incomes) {
    if (step.Value > curIncome) break;
    reached = &step;
  }
  return reached;
}

int RobotsController::GetRobotAbilitiesPoints(const RobotState& robotState, int forceAbilityLevel) const {
  int points = 0;
  for (const auto& ability : robotState.AbilityStates)
    points += GetPointsFromAbilityLevel(forceAbilityLevel > 0 ? forceAbilityLevel : ability->Level);
  return points;
}

int RobotsController::GetRobotAbilitiesStars(const RobotState& robotState) const {
  int stars = 0;
  for (const auto& ability : robotState.AbilityStates) stars += ability->Level + 1;
  return stars;
}

RobotsController::RobotStates RobotsController::AllStates() const {
  RobotStates states;
  for (const auto& [name, robot] : _state.RobotStates) states.push_back(robot);
  return states;
}

std::shared_ptr<RobotState> RobotsController::GetRobotState(const std::string& robotName) const {
  const std::shared_ptr<RobotState>* robot = _state.RobotStates.Find(robotName);
  return robot ? *robot : nullptr;
}

int RobotsController::GetRobotLevel(const std::string& robotName) const {
  std::shared_ptr<RobotState> robot = GetRobotState(robotName);
  return robot ? robot->Level : 1;
}

int RobotsController::GetRobotLevelAndCreate(const std::string& robotName) {
  std::shared_ptr<RobotState>& robot = _state.RobotStates[robotName];
  if (!robot) robot = std::make_shared<RobotState>(robotName);
  return robot->Level;
}

const std::vector<std::shared_ptr<BaseAbilityState>>& RobotsController::GetRobotAbilities(
    const std::string& robotName) const {
  static const std::vector<std::shared_ptr<BaseAbilityState>> none;
  std::shared_ptr<RobotState> robot = GetRobotState(robotName);
  return robot ? robot->AbilityStates : none;
}

int RobotsController::GetEstimatedAbilitiesCount(const std::string& robotName) const {
  int level = GetRobotLevel(robotName);
  return static_cast<int>(std::ranges::count_if(RobotAbilityLevels(), [=](int needed) { return needed <= level; }));
}

float RobotsController::GetRobotBase(const std::string& robotName, float RobotState::*value) const {
  if (std::shared_ptr<RobotState> robot = GetRobotState(robotName)) return (*robot).*value;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "A robot named {0} was not found", robotName);
  return 1;
}

int RobotsController::GetRobotWinPoints(const std::string& robotName) const {
  std::shared_ptr<RobotState> robot = GetRobotState(robotName);
  return robot ? robot->FairWins : 0;
}

bool RobotsController::IsMaxedLevel(const std::string& robotName) const {
  if (IsNoRobot(robotName, "IsMaxedRobotLevel")) return true;
  return IsMaxedLevel(HasRobot(robotName) ? GetRobotLevel(robotName) : 0);
}

bool RobotsController::IsRobotChampion(const std::string& robotName) const {
  return IsNoRobot(robotName, "IsMaxedRobotWins") || GetRobotWinPoints(robotName) >= MaxRobotWins();
}

int RobotsController::GetMaxLevelRobotOnFarm() const { return HighestLevel(AllStates(), INT_MAX); }
int RobotsController::GetMaxNoChampionLevelRobotOnFarm() const { return HighestLevel(AllStates(), MaxRobotWins()); }

int RobotsController::GetRobotDecompileMeta(const std::string& robotName) const {
  float spent = static_cast<float>(GetNeededMeta(1, GetRobotLevel(robotName)));
  return std::max(engine::ToInt32(PercentMetaFromRobot() * spent), MinimalMetaFromRobot());
}

int RobotsController::GetUpgradeMetaPrice(const std::string& robotName, int levelForAdding) const {
  int level = GetRobotLevel(robotName);
  return GetNeededMeta(level, level + levelForAdding);
}

int RobotsController::GetRobotLevelAndCardByMeta(const std::string& robotName,
                                                 const SoftCurrency& additionalMeta) const {
  int level = GetRobotLevel(robotName);
  return level + GetPossibleRobotLevelFromAllMeta(level, additionalMeta);
}

int RobotsController::GetTakenAbilitiesTiersAmount(int abilityTier) const {
  const int* amount = _state.AbilityCounterWithLevel.Find(engine::Print(abilityTier));
  return amount ? *amount : 0;
}

bool RobotsController::TryUpgradeRobot(const std::string& robotType) {
  std::shared_ptr<RobotState> robot = GetRobotState(robotType);
  if (!robot || IsMaxedLevel(robotType)) return false;
  if (!HasRobotInfo(robotType)) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't get robot info for type {0}", robotType);
    return false;
  }
  ++robot->Level;
  ReportUpgrade(*robot);
  return true;
}

bool RobotsController::TryUpgradeRobot(const std::string& robotType, const SoftCurrency& additionalMeta) {
  std::shared_ptr<RobotState> robot = GetRobotState(robotType);
  if (!robot || IsMaxedLevel(robotType)) return false;
  int levelsAdded = GetPossibleRobotLevelFromAllMeta(robot->Level, additionalMeta);
  robot->Level += levelsAdded;
  Owner().Save();
  VQ::EventManager::Fire(Events::RobotLevelUpgraded{robotType, levelsAdded});
  VQ::EventManager::Fire(Events::RobotUpgraded{robotType});
  return true;
}

bool RobotsController::TryUpgradeRobotCheat(const std::string& robotName) {
  std::shared_ptr<RobotState> robot = GetRobotState(robotName);
  if (!robot || !HasRobotInfo(robotName)) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "HasRobotThere's no robot for type {0}", robotName);
    return false;
  }
  ++robot->Level;
  ReportUpgrade(*robot);
  return true;
}

bool RobotsController::TryAddAbility(RobotState& robotState, std::shared_ptr<BaseAbilityState> abilityState) {
  int tier = abilityState->Tier;
  if (!robotState.AddAbilityState(std::move(abilityState))) return false;
  ++_state.AbilityCounterWithLevel[engine::Print(tier)];
  Owner().Save();
  VQ::EventManager::Fire(Events::AbilityAddedToRobot{robotState.Name});
  VQ::EventManager::Fire(Events::RobotUpgraded{robotState.Name});
  return true;
}

bool RobotsController::TryAddRobotState(std::shared_ptr<RobotState> state) {
  bool isAdded = AddRobotState(std::move(state));
  VQ::EventManager::Fire<Events::RobotAdded>();
  return isAdded;
}

void RobotsController::TryAddRobotStates(const RobotStates& states) {
  for (const auto& state : states) AddRobotState(state);
  VQ::EventManager::Fire<Events::RobotAdded>();
}

void RobotsController::TryAddRobots(const RandomRobotInfo& randomRobotInfo) {
  for (auto& state : CreateBundleRobotsStates(randomRobotInfo)) TryAddRobotState(std::move(state));
}

bool RobotsController::TryToRemoveRobot(std::string robotName) {
  if (!_state.RobotStates.Remove(robotName)) return false;
  ReturnNameToNameList(robotName);
  return true;
}

RobotsController::RobotStates RobotsController::CreateBundleRobotsStates(const RandomRobotInfo& randomRobotInfo) const {
  const auto& [amount, level, bonusChance] = randomRobotInfo;
  RobotStates robots;
  for (int made = 0; made < amount; ++made)
    if (auto robot = bonusChance > 0 ? GenerateShopRobotState(level, bonusChance) : GenerateRobotState(level))
      robots.push_back(std::move(robot));
  return robots;
}

RewardInfo RobotsController::CreateRandomRobots(const RewardInfo& reward) const {
  RewardInfo concrete = reward;
  for (const RandomRobotInfo& random : std::exchange(concrete.RandomRobotInfos, {}))
    for (auto& robot : CreateBundleRobotsStates(random)) concrete.RobotStates.push_back(std::move(robot));
  return concrete;
}

void RobotsController::CreateAbilityStatesForSelection(int abilitiesAmount, RobotState& robotState) const {
  if (!robotState.AbilityStatesForSelection.empty()) return;
  std::vector<AbilityRangesInfo> candidates = RobotAbilitiesList();
  std::erase_if(candidates, [&](const AbilityRangesInfo& each) { return robotState.GetAbilityState(each.Name); });
  robotState.AbilityStatesForSelection =
      _generator->GenerateAbilityStatesForSelection(abilitiesAmount, candidates, robotState);
}

void RobotsController::TryRefreshConfig() { _config = LatestConfig<RobotsConfig>(_context.ConfigsLoader()); }

void RobotsController::ReportUpgrade(const RobotState& robot) {
  Owner().Save();
  VQ::EventManager::Fire(Events::RobotUpgraded{robot.Name});
}

bool RobotsController::AddRobotState(std::shared_ptr<RobotState> state) {
  std::string name = state->Name;
  if (HasRobot(name)) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "can't add state {0} - state already exist", name);
    return false;
  }
  TakeName(name);  // which has come back to the free ones if his offer has ended meanwhile
  _state.RobotStates.Set(name, std::move(state));
  return true;
}

}  // namespace Verdalis
