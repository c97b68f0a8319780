#include "game/farm/FarmManager.h"

#include "engine/base/Clock.h"
#include "framework/events/EventManager.h"
#include "framework/scenes/EngineContext.h"
#include "game/events/ApplicationEvents.h"
#include "game/events/RobotEvents.h"
#include "game/farm/BoostersManager.h"
#include "game/farm/Conveyors.h"
#include "game/farm/FarmNeighbours.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm/Field.h"
#include "game/farm/RobotsManager.h"
#include "game/farm/Truck.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/BalanceController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/GameStateSerializer.h"
#include "game/state/InAppTimeController.h"
#include "game/state/MetaController.h"
#include "game/state/Purchase.h"

namespace Verdalis {

using Place = RobotInstalledPlaceType;

FarmManager::FarmManager(Verdalis::FarmInfoProvider& farmInfoProvider, GameState& gameState,
                         const FarmServices& services)
    : BaseManager(gameState, farmInfoProvider),
      _services(services),
      _gameplayController(gameState.Get<GameplayController>()),
      _defsController(gameState.Get<DefsController>()),
      _levelId(_gameplayController.CurLevelId()) {
  _farmQuestsManager = std::make_unique<Verdalis::FarmQuestsManager>(
      _gameplayController, farmInfoProvider, gameState.Get<MetaController>(), *this,
      gameState.Get<InAppTimeController>(), services.Reports, services.RewardFlights);
  _boostersManager = std::make_unique<Verdalis::BoostersManager>(
      gameState.Get<BoostersController>(), _gameplayController, *_farmQuestsManager, *this, services.Windows);
  _robotsManager = std::make_unique<Verdalis::RobotsManager>(_gameplayController, gameState.Get<RobotsController>(),
                                                             farmInfoProvider, *this);

  auto& context = VQ::EngineContext::Instance();
  context.OnPause.Subscribe(this, {this, &FarmManager::OnPause});
  context.OnQuit.Subscribe(this, {this, &FarmManager::OnQuit});
  if (gameState.Get<FarmController>().GetFieldInfos(_levelId)) {
    BringToLife();
    CatchUp(true);
    context.AddUpdateCallback({this, &FarmManager::Update});
    VQ::Hear<Events::QuestEnded>(this, &FarmManager::OnQuestEnded);
    VQ::Hear<Events::TimeChanged>(this, &FarmManager::OnReturn);  // only the network knows how long he was away
  } else {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Can't get field infos for farm {0}", _levelId);
  }
  _isActive = true;
  if (!_gameplayController.CurLevelHadFirstRun()) StartFirstRun();
  if (!services.IsProduction) KeepLevelStart();
}

FarmManager::~FarmManager() { _gameState.SaveNow(); }

void FarmManager::StartFirstRun() {
  auto& time = _gameState.Get<InAppTimeController>();
  time.ResetTimer(TimerName::LevelTime);
  time.ResetTimer(TimerName::LevelQuestTime);
  const auto isActive = [&](BoosterType type) { return _gameState.Get<BoostersController>().IsBoosterActive(type); };
  Reports().LogEvent(Events::Analytics::LevelStartEvent(_levelId, isActive(BoosterType::Income),
                                                        isActive(BoosterType::Price), isActive(BoosterType::Delivery)));
  _gameplayController.SetCurLevelHadFirstRun(true);
}

// Developers can come back to where the farm was entered.
void FarmManager::KeepLevelStart() {
  VQ::Hear<Events::SimulationTimePassed>(this, &FarmManager::OnSimulationTimePassed);
  GameStateSerializer::RemoveAllSaves("level*");
  _gameState.StashSave(engine::Format("level{0}.xml", _levelId.GlobalIndex()));
}

// Life

Field* FarmManager::GetField(int fieldIndex) {
  return fieldIndex >= 0 && fieldIndex < static_cast<int>(_fields.size())
             ? _fields[static_cast<size_t>(fieldIndex)].get()
             : nullptr;
}

void FarmManager::AddField(int fieldIndex) {
  CalcAutomatePriceForField(fieldIndex);
  _fields.push_back(
      std::make_unique<Field>(fieldIndex, _gameplayController.GetFieldState(_levelId, fieldIndex), _farmInfoProvider));
}

template <class... Event>
void FarmManager::RefreshMachinesAfter() {
  (VQ::Hear<Event>(this, &FarmManager::RefreshMachines), ...);
}

void FarmManager::BringToLife() {
  for (int field = 0; field < _farmInfoProvider.GetOpenFieldsNum(); ++field) AddField(field);
  _conveyors =
      std::make_unique<Verdalis::Conveyors>(_gameplayController.GetConveyorsState(_levelId), *this, _farmInfoProvider);
  _truck = std::make_unique<Verdalis::Truck>(_gameplayController.GetTruckState(_levelId), _farmInfoProvider, *this,
                                             *_conveyors);

  // All that their numbers are made of.
  using namespace Events;
  RefreshMachinesAfter<FieldOpened, FieldUpgraded, TruckUpgraded, ConveyorsUpgraded, TruckAutomated, ConveyorsAutomated,
                       RobotPlacedOnField, RobotRemovedFromField, RobotPlacedOnArea, RobotRemovedFromArea,
                       RobotUpgraded, BoosterActivated, BarnBoosterActivated>();
}

void FarmManager::RefreshMachines() {
  if (_farmInfoProvider.LevelId() != _levelId) return;  // this one has ended
  for (const auto& field : _fields) field->Refresh();
  _conveyors->Refresh();
  _truck->Refresh();
}

void FarmManager::Update() {
  if (!_isActive) return;  // the level may have ended
  if (std::exchange(_isBack, false)) CatchUp(false);
  float delta = engine::Clock::FrameSeconds();
  _robotsManager->TickAbilities(delta);
  if (!GameState::ExternalTimeControl) UpdateTimers(delta);
  _gameplayController.SetPlayedUntilNow();
}

void FarmManager::UpdateTimers(float delta) {
  if (!_truck) return;
  for (size_t field = 0; field < _fields.size(); ++field) _fields[field]->Tick(delta);  // one may open meanwhile
  _truck->Tick(delta);
  _conveyors->Tick(delta);
}

// The time that the player was away

void FarmManager::OnPause(const bool& isPaused) {
  if (isPaused)
    OnQuit();  // the game may not come back
  else
    OnReturn();
}

void FarmManager::OnQuit() { _services.Reports.SendFreeHardEvent(); }

void FarmManager::CatchUp(bool isStart) {
  if (!_truck) return;
  const auto timePassed = std::clamp(VQ::TimeDelta::FromSpan(_gameState.Now() - _gameplayController.LastSaveTime()),
                                     VQ::TimeDelta::Zero, _defsController.MaxOfflineTime());
  const std::vector<BoostedTimeDelta> times = _boostersManager->GetAdvanceTimes(timePassed);
  const SoftCurrency before = _farmInfoProvider.CurSoft();
  for (const auto& field : _fields) field->Advance(times);
  _robotsManager->WarpTimedAbilities(times);
  _truck->Advance(times);  // instant conveyors sell what it brings
  if (const SoftCurrency sold = _conveyors->Advance(times); !sold.IsZero()) SoftController().AddSoft(_levelId, sold);
  _gameplayController.SetPlayedUntilNow();
  ReportReturn(isStart);
  const SoftCurrency income = _farmInfoProvider.CurSoft() - before;
  if (!income.IsZero()) TellOfflineIncome(income, timePassed);
}

// Once, when the player comes back on the day after his first one. A level that starts in a running game is no return,
// even if midnight has passed.
void FarmManager::ReportReturn(bool isStart) {
  const bool isReturn = !isStart || std::exchange(_isFirstLevelOfProcess, false);
  auto& inAppTime = _gameState.Get<InAppTimeController>();
  if (!isReturn || !inAppTime.PassedOneDay() || inAppTime.HadDayOneEvent) return;
  inAppTime.HadDayOneEvent = true;
  Reports().LogEvent(Events::Analytics::ReturnedD1Event());
}

// It is the player's already, so that nothing is lost with a game that ends before he has seen it. The window tells of
// it and may add to it.
void FarmManager::TellOfflineIncome(const SoftCurrency& income, VQ::TimeDelta timePassed) {
  bool isWaiting = !_offlineIncome.Money.IsZero();  // for a window that has been asked for
  _offlineIncome.Money += income;
  _offlineIncome.PassedTime = _offlineIncome.PassedTime + timePassed;
  if (isWaiting) return;
  bool isAutomated = std::ranges::any_of(_fields, [](const auto& field) { return field->IsAutomated(); });
  bool isWorthAWindow = timePassed >= _defsController.MinOfflineTime() && isAutomated &&
                        _levelId.GlobalIndex() + 1 >= _gameState.Get<FarmController>().OfflineIncomeStartLevel() &&
                        _gameplayController.GetUnfinishedQuestsNum() > 0;  // else only the fair counts the coins
  if (!isWorthAWindow || !_services.Windows.ShowOfflineIncome()) TakeOfflineIncome();
}

// Money and upgrades

CoreSubBalanceController& FarmManager::SoftController() const {
  return _gameState.Get<BalanceController>().CoreSoftBalanceController;
}

HardSubBalanceController& FarmManager::HardController() const {
  return _gameState.Get<BalanceController>().HardBalanceController;
}

void FarmManager::AddMoney(const SoftCurrency& income) {
  SoftController().AddSoft(_levelId, income);
  _services.Reports.SendSoftAddedEvent(_levelId, income);
}

UpgradeSwitchState FarmManager::CurUpgradeState() const {
  return _gameplayController.BuysMostLevels() ? UpgradeSwitchState::MAX : UpgradeSwitchState::X1;
}

void FarmManager::SetCurUpgradeState(UpgradeSwitchState state) {
  _gameplayController.SetBuysMostLevels(state == UpgradeSwitchState::MAX);
  VQ::EventManager::Fire<Events::UpgradeSwitcherChanged>();
}

bool FarmManager::TryUpgradeSoft(const Machine& machine, int nextUpgradeLevel, const SoftCurrency& upgradePrice) {
  const int previous = _farmInfoProvider.GetUpgradeLevel(machine, false);
  const auto raise = [&] { return _gameplayController.TryUpgradeToLevel(_levelId, machine, nextUpgradeLevel); };
  if (nextUpgradeLevel > _farmInfoProvider.GetMaxUpgradeLevel(machine) || !Buy(Coins{_levelId, upgradePrice}, raise))
    return false;
  for (const BaseBoostInfo& tier : _farmInfoProvider.GetTiers(machine))
    if (tier.UpgradeLevel > previous && tier.UpgradeLevel <= nextUpgradeLevel)
      HardController().AddHard(tier.Hard, "free");

  const auto report = [this](std::string_view property, const Machine& about) {
    Reports().SetUserProperty(property, engine::Print(_farmInfoProvider.GetUpgradeLevel(about, true) + 1));
  };
  if (machine.PlaceType == Place::Truck) report("gameplay_truck_level", machine);
  if (machine.PlaceType == Place::Conveyor) report("gameplay_conveyor_level", machine);
  if (machine.PlaceType == Place::Field) {
    report("gameplay_lastfield_level", OpenFields().back());
    _services.Reports.SendFieldUpgradeEvent(_levelId, machine.FieldIndex, previous, nextUpgradeLevel, upgradePrice);
  }
  return true;
}

std::vector<Machine> FarmManager::OpenFields() const {
  std::vector<Machine> fields;
  for (int index = 0; index < _farmInfoProvider.GetOpenFieldsNum(); ++index) fields.push_back({Place::Field, index});
  return fields;
}

void FarmManager::UpgradeForFree(const std::vector<Machine>& machines, int levels, bool withBonus) {
  for (const Machine& each : machines) {
    const int level = std::min(_farmInfoProvider.GetUpgradeLevel(each, withBonus) + levels,
                               _farmInfoProvider.GetMaxUpgradeLevel(each) - 1);
    if (level > _farmInfoProvider.GetUpgradeLevel(each, false)) TryUpgradeSoft(each, level, {});
  }
}

void FarmManager::UpgradeForFree(Place machine, int levels) {
  UpgradeForFree(machine == Place::Field ? OpenFields() : std::vector<Machine>{{machine}}, levels, false);
}

void FarmManager::ApplyBonus(const LevelUpgradeInfo& bonus, int fieldIndex) {
  std::vector<Machine> machines;
  switch (bonus.ObjectToUpgrade) {
    case LevelObjectToUpgrade::Truck: machines = {{Place::Truck}}; break;
    case LevelObjectToUpgrade::Conveyor: machines = {{Place::Conveyor}}; break;
    case LevelObjectToUpgrade::CurrentField: machines = {{Place::Field, fieldIndex}}; break;
    case LevelObjectToUpgrade::AllObjects:
      machines = OpenFields();
      machines.insert(machines.begin(), {{Place::Truck}, {Place::Conveyor}});
      break;
    case LevelObjectToUpgrade::None:
      VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Unsupported instant bonus type {0}", bonus.ObjectToUpgrade);
  }
  UpgradeForFree(machines, bonus.LevelsCount, true);  // from the level that the player sees, with what robots add
}

// Fields

bool FarmManager::TryOpenFieldSoft(int fieldIndex) {
  CalcAutomatePriceForField(fieldIndex);  // what the farm earns without it
  TryLogFirstAction();
  if (!_gameplayController.TryOpenField(_levelId, fieldIndex)) return false;
  Reports().SetUserProperty("gameplay_fields_number", engine::Print(_farmInfoProvider.GetOpenFieldsNum()));
  Reports().SetUserProperty("gameplay_lastfield_level", "1");
  AddField(fieldIndex);
  if (fieldIndex == 0)
    _robotsManager->SetFarmerOnStartField();
  else
    _robotsManager->TrySetFarmerOnRemainigOpenedField();
  return true;
}

// The next quest is active by then. Fields without quests follow at once.
void FarmManager::OnQuestEnded(const Events::QuestEnded& event) {
  if (event.LevelId != _levelId) return;
  int field = _farmInfoProvider.GetOpenFieldsNum();
  while (field > 0 && _farmInfoProvider.HasField(field) &&
         _farmInfoProvider.GetRemainingQuestsCountOnField({QuestGroup::Field, field}) == 0 && TryOpenFieldSoft(field))
    ++field;
}

void FarmManager::CalcAutomatePriceForField(int fieldIndex) {
  if (_gameplayController.HasFieldAutomatePrice(_levelId, fieldIndex)) return;
  const auto& farm = _gameState.Get<FarmController>();
  SoftCurrency price = farm.GetFieldManagerPrice(_levelId, fieldIndex);
  if (price.IsZero()) {
    VQ::TimeDelta time = farm.GetFieldManagerTime(_levelId, fieldIndex);
    price = GetTimeWarpMoney(time.IsZero() ? _defsController.GeneratorInfo().ManagerTimeDefault : time, false, true);
  }
  _gameplayController.SetFieldAutomatePrice(_levelId, fieldIndex, price);
}

// Ways out

bool FarmManager::TryEndLevel(const RewardInfo* levelReward) {
  if (!_gameplayController.CanEndLevel()) {
    VQ::Log::TraceError(VerdalisLogTag::Gameplay, "Can't end level");
    return false;
  }
  _services.Reports.SendLevelEndEvent(levelReward);
  if (!_gameplayController.TryEndLevel()) return false;
  if (_defsController.MaxLevelWithoutMeta() < _levelId.GlobalIndex() + 2)
    GoToMap();
  else
    GoToLevel();
  return true;
}

// Once: the windows that a change of scenes closes may end the level, too.
void FarmManager::GoToLevel() {
  if (std::exchange(_isActive, false)) _services.Exits.LoadFarm();
}

void FarmManager::GoToMap() {
  if (!std::exchange(_isActive, false)) return;
  TryLogFirstAction();
  _services.Reports.ProcessGoToMapEvent();
  _services.Exits.LoadWorldMap();
}

}  // namespace Verdalis
