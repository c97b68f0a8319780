#include "game/state/GameplayController.h"

#include "framework/events/EventManager.h"
#include "framework/xml/XmlRecord.h"
#include "game/events/FarmEvents.h"
#include "game/events/QuestEvents.h"
#include "game/events/RobotEvents.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/RobotsController.h"

namespace Verdalis {
namespace {

template <class... A>
bool Refuse(std::string_view reason, const A&... values) {
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, reason, values...);
  return false;
}

}  // namespace

GameplayController::GameplayController(IGameState& owner, const FarmController& farmController,
                                       const DefsController& defsController)
    : BaseStateController(owner), _farmController(farmController), _defsController(defsController) {}

std::shared_ptr<GameplayLevelState> GameplayController::CurLevel() {
  return CurLevelId().IsValid() ? _state.GetOrCreateLevelState(CurLevelId()) : std::make_shared<GameplayLevelState>();
}

void GameplayController::SetCurLevelId(const LevelId& levelId) {
  _state.CurLevelId = levelId;
  VQ::EventManager::Fire(Events::CurLevelChanged{levelId});
}

void GameplayController::StartLevel() {
  _isActiveLevel = true;
  if (!CurLevelId().IsValid()) _state.CurLevelId = {};
}

void GameplayController::StopLevel() {
  if (!_isActiveLevel) return;
  SaveGame();
  _isActiveLevel = false;
}

bool GameplayController::TrySetFirstChampionRewardTaken() {
  if (IsFirstChampionRewardTaken()) return false;
  _state.IsFirstChampionRewardTaken = true;
  SaveGame();
  return true;
}

void GameplayController::SetIsShopAvailable(bool isAvailable) {
  CurLevel()->IsShopAvailable = isAvailable;
  SaveGame();
}

void GameplayController::SetDeeplinkQuestRequiredLevelProgress(int level) {
  _state.DeeplinkLevelQuestTarget = level;
  SaveGame();
}

void GameplayController::SetBuysMostLevels(bool buysMost) {
  _state.BuysMostLevels = buysMost;
  SaveGame();
}

void GameplayController::SetMigrationRewardCollected(bool isCollected) {
  _state.MigrationRewardCollected = isCollected;
  SaveGame();
}

void GameplayController::AddMergeRewardState(MergeRewardState state) {
  _state.MergeRewardStates.push_back(std::move(state));
  SaveGame();
}

void GameplayController::RemoveMergeRewardState(const MergeRewardState& state) {
  std::erase(_state.MergeRewardStates, state);
  SaveGame();
}

void GameplayController::SetPlayedUntilNow() {
  std::shared_ptr<GameplayLevelState> level = CurLevel();
  engine::DateTime until = Owner().Now();
  // The farm rests while the map is played. Who leaves the game there finds the income of his absence on the farm.
  if (IsOnMeta())
    until = std::min(until, _state.LastSaveTime + engine::TimeSpan::FromSeconds(engine::Clock::UnscaledFrameSeconds()));
  _state.UpdateSaveTimes(until, level->HadFirstEnterEvent && !level->IsLevelPassed);
}

std::shared_ptr<GameplayLevelState> GameplayController::GetLevelState(const LevelId& levelId) {
  return CheckLevelId(levelId, true) ? _state.GetOrCreateLevelState(levelId) : nullptr;
}

bool GameplayController::CheckLevelId(const LevelId& levelId, bool logError) const {
  if (_farmController.CheckLevelId(levelId, !logError)) return true;
  return logError ? Refuse("There's no level {0}", levelId) : false;
}

bool GameplayController::IsLevelAlreadyPassed(const LevelId& levelId) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return !level || level->IsLevelPassed;
}

bool GameplayController::IsMetaRewardCollected(const LevelId& levelId) {
  if (levelId == LevelId::Invalid) return true;
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return !level || level->MetaRewardCollected;
}

void GameplayController::SetCollectedMetaReward(const LevelId& levelId) {
  if (std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId)) level->MetaRewardCollected = true;
}

std::shared_ptr<FarmQuestsProcessorState> GameplayController::GetQuestProcessorState(const LevelId& levelId) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level ? level->QuestProcessorState : nullptr;
}

LevelId GameplayController::GetPrevLevelId(const LevelId& levelId) const {
  if (levelId.LevelIndex >= 1) return {levelId.RegionIndex, levelId.LevelIndex - 1};
  if (levelId.RegionIndex <= 0) return LevelId::Invalid;
  return {levelId.RegionIndex - 1, _farmController.GetLevelsNum(levelId.RegionIndex - 1) - 1};
}

bool GameplayController::TryResetAllLevels(const LevelId& levelId) {
  if (!levelId.IsValid()) return false;
  StopLevel();
  for (LevelId level = levelId; level.IsValid(); level = _farmController.GetNextLevelId(level)) {
    _state.ResetLevelState(level);
    if (_farmController.IsLastLevel(level)) break;
  }
  SaveGame();
  return true;
}

// Fields

bool GameplayController::CheckFieldIndex(const LevelId& levelId, int fieldIndex) const {
  if (!CheckLevelId(levelId, true)) return false;
  return _farmController.HasField(levelId, fieldIndex, true) ||
         Refuse("There's no field {0} on level {1}", fieldIndex, levelId);
}

std::shared_ptr<FieldState> GameplayController::GetFieldState(const LevelId& levelId, int fieldIndex) {
  if (!CheckFieldIndex(levelId, fieldIndex)) return nullptr;
  const auto& fields = _state.GetOrCreateLevelState(levelId)->FieldStates;
  return fieldIndex < static_cast<int>(fields.size()) ? fields[static_cast<size_t>(fieldIndex)] : nullptr;
}

int GameplayController::GetFieldUpgradeLevel(const LevelId& levelId, int fieldIndex) {
  std::shared_ptr<FieldState> field = GetFieldState(levelId, fieldIndex);
  return field ? std::max(field->UpgradeLevel, -1) : -1;
}

WorkerName GameplayController::GetFieldRobotName(const LevelId& levelId, int fieldIndex) {
  std::shared_ptr<FieldState> field = GetFieldState(levelId, fieldIndex);
  return field ? field->ActiveWorkerName : WorkerName();
}

bool GameplayController::TryOpenField(const LevelId& levelId, int fieldIndex) {
  if (!CheckFieldIndex(levelId, fieldIndex) || IsFieldOpen(levelId, fieldIndex)) return false;
  auto& fields = _state.GetOrCreateLevelState(levelId)->FieldStates;
  int count = static_cast<int>(fields.size());
  if (fieldIndex > count)
    return Refuse("Opening field {0} when previous fields aren't opened yet, level: {1}", fieldIndex, levelId);
  if (fieldIndex == count) fields.push_back(std::make_shared<FieldState>());
  fields[static_cast<size_t>(fieldIndex)]->UpgradeLevel = 0;
  VQ::EventManager::Fire(Events::FieldOpened{levelId, fieldIndex});
  SaveGame();
  return true;
}

bool GameplayController::TryUpgradeFieldToLevel(const LevelId& levelId, int fieldIndex, int newUpgradeLevel) {
  if (!CheckFieldIndex(levelId, fieldIndex)) return false;
  if (newUpgradeLevel < 0) return Refuse("Invalid new field upgrade level {0} for level {1}", newUpgradeLevel, levelId);
  int level = GetFieldUpgradeLevel(levelId, fieldIndex);
  if (level < 0) return Refuse("Can't upgrade closed field, level: {0}, field index: {1}", levelId, fieldIndex);
  if (newUpgradeLevel <= level)
    return Refuse(
        "Current field upgrade level is equal or higher than the new one. "
        "Level: {0}, field index: {1}, current level: {2}, new level: {3}",
        levelId, fieldIndex, level, newUpgradeLevel);
  GetFieldState(levelId, fieldIndex)->UpgradeLevel = newUpgradeLevel;
  SaveGame();
  VQ::EventManager::Fire(Events::FieldUpgraded{levelId, fieldIndex, newUpgradeLevel});
  return true;
}

bool GameplayController::TryUpgradeToLevel(const LevelId& levelId, const Machine& machine, int newUpgradeLevel) {
  switch (machine.PlaceType) {
    case RobotInstalledPlaceType::Truck: return TryUpgradeTruckToLevel(levelId, newUpgradeLevel);
    case RobotInstalledPlaceType::Conveyor: return TryUpgradeConveyorsToLevel(levelId, newUpgradeLevel);
    default: return TryUpgradeFieldToLevel(levelId, machine.FieldIndex, newUpgradeLevel);
  }
}

bool GameplayController::TrySetRobot(const LevelId& levelId, int fieldIndex, const WorkerName& worker) {
  std::shared_ptr<FieldState> field = GetFieldState(levelId, fieldIndex);
  if (!field) return false;
  field->ActiveWorkerName = worker;
  if (worker.IsNobody()) {
    field->BonusAvailable = false;
    field->NormalizedBonusProgress = 0;
  }
  SaveGame();
  if (worker.IsNobody())
    VQ::EventManager::Fire(Events::RobotRemovedFromField{levelId, fieldIndex});
  else
    VQ::EventManager::Fire(Events::RobotPlacedOnField{levelId, fieldIndex, worker.IsRobot(), worker});
  return true;
}

bool GameplayController::HasFieldAutomatePrice(const LevelId& levelId, int fieldIndex) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level && std::ranges::count(level->PriceStates, fieldIndex, &FieldPriceState::FieldIndex) > 0;
}

SoftCurrency GameplayController::GetFieldAutomatePrice(const LevelId& levelId, int fieldIndex) {
  if (!HasFieldAutomatePrice(levelId, fieldIndex)) return SoftCurrency::Zero;
  return std::ranges::find(GetLevelState(levelId)->PriceStates, fieldIndex, &FieldPriceState::FieldIndex)
      ->AutomatePrice;
}

void GameplayController::SetFieldAutomatePrice(const LevelId& levelId, int fieldIndex,
                                               const SoftCurrency& automatedPrice) {
  if (std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId))
    level->PriceStates.push_back({fieldIndex, automatedPrice});
}

// Truck and conveyors

std::shared_ptr<TruckState> GameplayController::GetTruckState(const LevelId& levelId) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level ? level->TruckState : nullptr;
}

std::shared_ptr<ConveyorsState> GameplayController::GetConveyorsState(const LevelId& levelId) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level ? level->ConveyorsState : nullptr;
}

int GameplayController::GetTruckUpgradeLevel(const LevelId& levelId) {
  std::shared_ptr<TruckState> truck = GetTruckState(levelId);
  return truck ? truck->UpgradeLevel : -1;
}

int GameplayController::GetConveyorsUpgradeLevel(const LevelId& levelId) {
  std::shared_ptr<ConveyorsState> conveyors = GetConveyorsState(levelId);
  return conveyors ? conveyors->UpgradeLevel : -1;
}

std::string GameplayController::GetTruckRobotName(const LevelId& levelId) {
  std::shared_ptr<TruckState> truck = GetTruckState(levelId);
  return truck ? truck->ActiveWorkerName : WorkerName();
}

std::string GameplayController::GetConveyorRobotName(const LevelId& levelId) {
  std::shared_ptr<ConveyorsState> conveyors = GetConveyorsState(levelId);
  return conveyors ? conveyors->ActiveWorkerName : WorkerName();
}

template <class Event>
bool GameplayController::TryUpgradeMachine(int& level, std::string_view name, const LevelId& levelId,
                                           int newUpgradeLevel) {
  if (newUpgradeLevel < 0)
    return Refuse("Invalid new {0} upgrade level {1} for level {2}", name, newUpgradeLevel, levelId);
  if (newUpgradeLevel <= level)
    return Refuse(
        "Current {0} upgrade level is equal or higher than the new one. "
        "Farm level: {1}, current level: {2}, new level: {3}",
        name, levelId, level, newUpgradeLevel);
  level = newUpgradeLevel;
  SaveGame();
  VQ::EventManager::Fire(Event{levelId, newUpgradeLevel});
  return true;
}

bool GameplayController::TryUpgradeTruckToLevel(const LevelId& levelId, int newUpgradeLevel) {
  std::shared_ptr<TruckState> truck = GetTruckState(levelId);
  return truck && TryUpgradeMachine<Events::TruckUpgraded>(truck->UpgradeLevel, "truck", levelId, newUpgradeLevel);
}

bool GameplayController::TryUpgradeConveyorsToLevel(const LevelId& levelId, int newUpgradeLevel) {
  std::shared_ptr<ConveyorsState> conveyors = GetConveyorsState(levelId);
  return conveyors &&
         TryUpgradeMachine<Events::ConveyorsUpgraded>(conveyors->UpgradeLevel, "conveyor", levelId, newUpgradeLevel);
}

template <class Event>
bool GameplayController::TryAutomateMachine(bool& isAutomated, std::string_view name, const LevelId& levelId) {
  if (isAutomated) return Refuse("{0} on level {1} is already automated", name, levelId);
  isAutomated = true;
  SaveGame();
  VQ::EventManager::Fire(Event{levelId});
  return true;
}

bool GameplayController::TryAutomateTruck(const LevelId& levelId) {
  std::shared_ptr<TruckState> truck = GetTruckState(levelId);
  return truck && TryAutomateMachine<Events::TruckAutomated>(truck->IsAutomated, "Truck", levelId);
}

bool GameplayController::TryAutomateConveyors(const LevelId& levelId) {
  std::shared_ptr<ConveyorsState> conveyors = GetConveyorsState(levelId);
  return conveyors && TryAutomateMachine<Events::ConveyorsAutomated>(conveyors->IsAutomated, "Conveyors", levelId);
}

bool GameplayController::TrySetRobotOnTruck(const LevelId& levelId, const std::string& robotName) {
  std::shared_ptr<TruckState> truck = GetTruckState(levelId);
  if (truck) SetWorker(truck->ActiveWorkerName, levelId, RobotInstalledPlaceType::Truck, robotName);
  return truck != nullptr;
}

bool GameplayController::TrySetRobotOnConveyor(const LevelId& levelId, const std::string& robotName) {
  std::shared_ptr<ConveyorsState> conveyors = GetConveyorsState(levelId);
  if (conveyors) SetWorker(conveyors->ActiveWorkerName, levelId, RobotInstalledPlaceType::Conveyor, robotName);
  return conveyors != nullptr;
}

void GameplayController::SetWorker(WorkerName& worker, const LevelId& levelId, RobotInstalledPlaceType place,
                                   const std::string& robotName) {
  worker = robotName;
  SaveGame();
  if (robotName.empty())
    VQ::EventManager::Fire<Events::RobotRemovedFromArea>();
  else
    VQ::EventManager::Fire(Events::RobotPlacedOnArea{levelId, place, true, robotName});
}

// Quests

bool GameplayController::CheckQuestIndex(const LevelId& levelId, const GlobalQuestIndex& questIndex) const {
  if (!CheckLevelId(levelId, true)) return false;
  const auto& [group, index] = questIndex;
  return _farmController.HasQuest(levelId, questIndex) ||
         Refuse("There's no quest {0} {1} {2} on level {3}", group.QuestGroup, group.SubGroupIndex, index, levelId);
}

std::shared_ptr<FarmQuestState> GameplayController::GetQuestState(const LevelId& levelId,
                                                                  const GlobalQuestIndex& questIndex) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level ? level->GetOrCreateNextQuestState(questIndex) : nullptr;
}

bool GameplayController::IsQuestCompleted(const LevelId& levelId, const GlobalQuestIndex& questIndex) {
  if (!CheckQuestIndex(levelId, questIndex)) return false;
  std::shared_ptr<FarmQuestState> quest = GetQuestState(levelId, questIndex);
  if (!quest->IsProcessed) return false;
  return QuestGroups::IsBalanceType(quest->QuestType) ? quest->BalanceProgress >= quest->BalanceTarget
                                                      : quest->Progress >= quest->Target;
}

bool GameplayController::IsQuestEnded(const LevelId& levelId, const GlobalQuestIndex& questIndex) {
  if (!CheckQuestIndex(levelId, questIndex)) return false;
  return GetQuestState(levelId, questIndex)->RewardCollected ||
         (questIndex.Group.IsFieldQuestGroup() && IsFieldOpen(levelId, questIndex.FieldIndex()));
}

int GameplayController::GetEndedQuestsNum(const LevelId& levelId) {
  if (!CheckLevelId(levelId, true)) return -1;
  int ended = GetEndedQuestsNum(levelId, {QuestGroup::Road, -1});
  for (int field = 0; _farmController.HasField(levelId, field); ++field)
    ended += GetEndedQuestsNum(levelId, {QuestGroup::Field, field});
  return ended;
}

int GameplayController::GetEndedQuestsNum(const LevelId& levelId, const QuestGroupIndex& groupIndex) {
  if (!CheckLevelId(levelId, true)) return -1;
  int quests = _farmController.GetQuestsNum(levelId, groupIndex);
  if (groupIndex.IsFieldQuestGroup() && IsFieldOpen(levelId, groupIndex.SubGroupIndex)) return quests;
  int ended = 0;
  for (int quest = 0; quest < quests; ++quest) ended += IsQuestEnded(levelId, {groupIndex, quest});
  return ended;
}

bool GameplayController::TryEndQuest(const LevelId& levelId, const GlobalQuestIndex& questIndex) {
  if (!IsQuestCompleted(levelId, questIndex) || IsQuestEnded(levelId, questIndex))
    return Refuse("Can't end quest: invalid conditions");
  GetQuestState(levelId, questIndex)->RewardCollected = true;
  VQ::EventManager::Fire(Events::QuestEnded{levelId, questIndex});
  return true;
}

GlobalQuestIndex GameplayController::GetNextQuestIndex(const LevelId& levelId) {
  QuestGroupIndex group{QuestGroup::Road, -1};
  for (int field = 0; _farmController.HasField(levelId, field) && !group.IsFieldQuestGroup(); ++field)
    if (!IsFieldOpen(levelId, field)) group = {QuestGroup::Field, field};
  for (int quest = 0; quest < _farmController.GetQuestsNum(levelId, group); ++quest)
    if (!IsQuestEnded(levelId, {group, quest})) return {group, quest};
  return GlobalQuestIndex::Invalid;
}

int GameplayController::GetUnfinishedQuestsNum() {
  const LevelId& level = CurLevelId();
  if (CurLevelPassed()) return 0;
  const GlobalQuestIndex next = GetNextQuestIndex(level);
  const bool waitsForReward = next != GlobalQuestIndex::Invalid && IsQuestCompleted(level, next);
  return _farmController.GetQuestsNum(level) - GetEndedQuestsNum(level) - waitsForReward;
}

int GameplayController::GetLevelsAhead() const {
  return _farmController.GetTotalLevelsNum() - CurLevelId().GlobalIndex() - 1;
}

// The end of a level and its fair

bool GameplayController::IsLevelCompleted(const LevelId& levelId) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level && GetEndedQuestsNum(levelId) >= _farmController.GetQuestsNum(levelId) && !level->IsLevelPassed;
}

bool GameplayController::CanEndLevel() {
  return _isActiveLevel && CheckLevelId(_farmController.GetNextLevelId(CurLevelId()), true) &&
         IsLevelCompleted(CurLevelId());
}

bool GameplayController::TrySetOnLevelEnd(bool& flag, bool value) {
  if (!CanEndLevel()) return false;
  flag = value;
  SaveGame();
  return true;
}

bool GameplayController::TryEndLevel(bool cheats) {
  if (!cheats && !CanEndLevel()) return false;
  StopLevel();
  CurLevel()->IsLevelPassed = true;
  SetCurLevelId(_farmController.GetNextLevelId(CurLevelId()));
  SaveGame();
  return true;
}

bool GameplayController::IsFairUnlocked() const {
  return _defsController.MaxLevelWithoutFair() < CurLevelId().GlobalIndex() + 1;
}

bool GameplayController::IsFairCompleted(const LevelId& levelId) {
  std::shared_ptr<GameplayLevelState> level = GetLevelState(levelId);
  return level && level->RobotFairState.IsCompleted;
}

void GameplayController::SetRobotFairEnemyRobot(std::shared_ptr<RobotState> robot) {
  CurLevel()->RobotFairState.SetFairEnemyRobotState(std::move(robot));
  SaveGame();
}

void GameplayController::SetRobotFairEnemyIncome(const SoftCurrency& income) {
  CurLevel()->RobotFairState.EnemyIncome = income;
  SaveGame();
}

void GameplayController::SetRobotFairEnemyStars(int stars) {
  CurLevel()->RobotFairState.EnemyStars = stars;
  SaveGame();
}

// The life of the controller

void GameplayController::Load(VQ::XmlNode node) {
  _state.LastSaveTime = _state.LastMetaTime = _state.LastFarmTime = Owner().Now();  // unless the save knows better
  BaseStateController::Load(node);
  TryFixCurrentLevelId();
}

// In place of a level that the configuration no longer has: the second one after the last that has a record.
void GameplayController::TryFixCurrentLevelId() {
  if (CheckLevelId(CurLevelId())) return;
  LevelId best;
  for (const auto& [name, level] : _state.LevelStates)
    if (CheckLevelId(level->LevelId) && level->LevelId > best) best = level->LevelId;
  _state.CurLevelId = _farmController.GetNextLevelId(_farmController.GetNextLevelId(best));
}

void GameplayController::PostLoad() { _saveTimer.Reset(_defsController.SavePeriod().Sec()); }

void GameplayController::Update() {
  if (_saveTimer.DeltaTick()) SaveGame();
}

}  // namespace Verdalis
