#include "game/farm/FarmInfoProvider.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/FarmController.h"
#include "game/state/GameState.h"
#include "game/state/MetaController.h"
#include "game/values/FarmQuestKind.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

// The last tier that the level has reached; the first one for all levels below it. Null without tiers.
template <class Boost>
const Boost* TierAt(const std::vector<Boost>& tiers, int level) {
  const Boost* tier = tiers.empty() ? nullptr : &tiers.front();
  for (const Boost& each : tiers) {
    if (each.UpgradeLevel > level) break;
    tier = &each;
  }
  return tier;
}

template <class Boost>
const Boost* NextTier(const std::vector<Boost>& tiers, int level) {
  auto next = std::ranges::find_if(tiers, [&](const Boost& tier) { return tier.UpgradeLevel > level; });
  return next == tiers.end() ? nullptr : &*next;
}

// The level to buy for the next tier, which comes sooner by what robots add; none above the last one.
template <class Boost>
std::optional<int> LevelOfNextTier(const std::vector<Boost>& tiers, int level, int bonus) {
  if (const Boost* next = NextTier(tiers, level + bonus)) return next->UpgradeLevel - bonus;
  return NextTier(tiers, level) ? std::optional(tiers.back().UpgradeLevel) : std::nullopt;
}

template <class Boost>
std::vector<Boost> TiersBetween(const std::vector<Boost>& tiers, int fromLevel, int toLevel) {
  std::vector<Boost> between;
  std::ranges::copy_if(tiers, std::back_inserter(between), [&](const Boost& tier) {
    return tier.UpgradeLevel > fromLevel && tier.UpgradeLevel <= toLevel;
  });
  return between;
}

// A damaged save may hold any number.
int Possible(int savedLevel, int lowest, int maxLevel) { return std::clamp(savedLevel, lowest, maxLevel); }

// Of the truck or the conveyors. Where MAX can buy nothing it shows the price of one level.
template <class Boost>
UpgradePriceInfo MachineUpgradePrice(const BaseFarmMachineInfo<Boost>& machine, int level, int bonus,
                                     UpgradeSwitchState state, const SoftCurrency& budget, float priceCoeff) {
  const auto next = LevelOfNextTier(machine.Boosts, level, bonus);
  if (state == UpgradeSwitchState::MAX && next) {
    UpgradePriceInfo price = DefaultPriceController::GetMaxUpgradePrice(machine, level, *next + 1, budget, priceCoeff);
    if (price.Level != level) return price;
  }
  return DefaultPriceController::GetUpgradePrice(machine, level, level + 1, priceCoeff);
}

}  // namespace

FarmInfoProvider::FarmInfoProvider(const GameState& gameState, const IFarmArt* art)
    : BoostersInfoProvider(gameState.Get<DefsController>(), gameState.Get<BoostersController>(),
                           gameState.Get<MetaController>()),
      TruckInfoProvider(*this, art),
      RobotInfoProvider(gameState.Get<GameplayController>(), gameState.Get<DefsController>(),
                        gameState.Get<RobotsController>(), gameState.Get<BoostersController>()),
      _gameplayController(gameState.Get<GameplayController>()),
      _farmController(gameState.Get<FarmController>()),
      _defsController(gameState.Get<DefsController>()),
      _boostersController(gameState.Get<BoostersController>()),
      _balanceController(gameState.Get<BalanceController>()),
      _robotsController(gameState.Get<RobotsController>()) {
  SetCurLevelId(_gameplayController.CurLevelId());
  VQ::Hear<Events::CurLevelChanged>(this, &FarmInfoProvider::OnCurLevelChanged);
}

int FarmInfoProvider::CurCommonIncomeMult() const { return _farmController.GetLevelIncomeMult(_levelId); }

// Balances

SoftCurrency FarmInfoProvider::CurSoft() const {
  return _balanceController.CoreSoftBalanceController.GetSoft(_levelId);
}
SoftCurrency FarmInfoProvider::CurCheatSoft() const {
  return _balanceController.CoreSoftBalanceController.GetCheatSoft(_levelId);
}
int FarmInfoProvider::CurHard() const { return _balanceController.HardBalanceController.Hard(); }
const SoftCurrency& FarmInfoProvider::CurMeta() const { return _balanceController.MetaBalanceController.MetaSoft(); }

// Rules

float FarmInfoProvider::FarmersSpeed() const { return _farmController.FarmersSpeed(); }
int FarmInfoProvider::CurBoostersIncomeMult() const { return _boostersController.CurMultiplier(); }
float FarmInfoProvider::GetLevelTime() const { return _farmController.GetLevelTime(_levelId); }
const FarmFieldInfo* FarmInfoProvider::GetFieldInfo(int fieldIndex) const {
  return _farmController.GetFieldInfo(fieldIndex);
}
const TruckInfo& FarmInfoProvider::GetTruckInfo() const { return _farmController.GetTruckInfo(); }
const ConveyorsInfo& FarmInfoProvider::GetConveyorsInfo() const { return _farmController.GetConveyorsInfo(); }
std::shared_ptr<const RewardInfo> FarmInfoProvider::GetCurLevelCompleteReward() const {
  return _farmController.GetLevelCompleteReward(_levelId);
}
std::shared_ptr<const RewardInfo> FarmInfoProvider::GetCurFairWinReward() const {
  return _farmController.GetRobotsFairWinReward(_levelId);
}
int FarmInfoProvider::GetCurRegionIndexForSprites() const { return _farmController.GetRegionSpritesIndex(_levelId); }

// The level's fields

int FarmInfoProvider::GetFieldsNum() const {
  const std::vector<FarmLevelFieldInfo>* fields = _farmController.GetFieldInfos(_levelId);
  return fields ? static_cast<int>(fields->size()) : 0;
}

int FarmInfoProvider::GetOpenFieldsNum() const {
  int open = 0;
  for (int fields = GetFieldsNum(); open < fields && IsFieldOpen(open);) ++open;
  return open;
}

bool FarmInfoProvider::HasField(int fieldIndex) const { return _farmController.HasField(_levelId, fieldIndex, true); }
bool FarmInfoProvider::HasField(std::string_view fieldType) const {
  return _farmController.HasField(_levelId, fieldType);
}
int FarmInfoProvider::GetFieldIndex(std::string_view fieldType) const {
  return _farmController.GetFieldIndex(_levelId, fieldType);
}
std::string FarmInfoProvider::GetFieldType(int fieldIndex) const {
  return _farmController.GetFieldType(_levelId, fieldIndex);
}

int FarmInfoProvider::GetRobotsNumForQuests() const {
  int wanted = 0;
  for (int i = 0; i < GetQuestsNum(); ++i) {
    const auto quest = GetQuestInfo(ConvertIntToGlobalQuestIndex(i));
    const FarmQuestKind& kind = FarmQuestKind::Of(quest ? quest->QuestType : QuestType::Unknown);
    if (kind.WantsRobots) wanted = std::max(wanted, kind.NamesField ? 1 : quest->Target);
  }
  return wanted;
}

// Quests that are done keep their robots as well: those of the next levels count on them,
// also of levels that an update may bring.
bool FarmInfoProvider::CanSpareRobot() const {
  return std::ssize(_robotsController.AllStates()) > GetRobotsNumForQuests();
}

bool FarmInfoProvider::HasNonAutomatedField() const {
  for (int field = 0; field < GetOpenFieldsNum(); ++field)
    if (!HasWorkerOnField(field)) return true;
  return false;
}

// Quests

std::shared_ptr<const FarmQuestInfo> FarmInfoProvider::GetQuestInfo(const GlobalQuestIndex& questIndex) const {
  return _farmController.GetQuestInfo(_levelId, questIndex);
}

GlobalQuestIndex FarmInfoProvider::ConvertIntToGlobalQuestIndex(int questIndex) const {
  for (int field = 0; field < GetFieldsNum(); ++field) {
    int quests = GetFieldQuestNum(field);
    if (questIndex < quests) return {{QuestGroup::Field, field}, questIndex};
    questIndex -= quests;
  }
  return {{QuestGroup::Road, -1}, questIndex};
}

int FarmInfoProvider::GetQuestsNum() const { return _farmController.GetQuestsNum(_levelId); }
int FarmInfoProvider::GetQuestsNum(const QuestGroupIndex& groupIndex) const {
  return _farmController.GetQuestsNum(_levelId, groupIndex);
}
int FarmInfoProvider::GetFieldQuestNum(int fieldIndex) const {
  return _farmController.GetQuestsNumOnField(_levelId, fieldIndex);
}

// Robots

std::string FarmInfoProvider::GetRobotNameForAreaType(RobotInstalledPlaceType placeType) const {
  return placeType == RobotInstalledPlaceType::Truck      ? GetTruckRobotName()
         : placeType == RobotInstalledPlaceType::Conveyor ? GetConveyorRobotName()
                                                          : std::string();
}

std::string FarmInfoProvider::GetRobotTextId(const std::string& robotName) const {
  return robotName == RobotsController::TruckRobotType ? TruckInfoProvider.GetTruckLocaleId() : robotName;
}

float FarmInfoProvider::GetNextRobotIncomeMult(const std::string& robotType) const {
  if (IsRobotLevelMaxed(robotType)) return -1;
  const RobotLevelInfo* next = _robotsController.GetRobotLevelInfo(robotType, GetRobotLevel(robotType));
  return next ? next->BaseIncomeMult : -1;
}

SoftCurrency FarmInfoProvider::GetNextRobotLevelSoftPrice(const std::string& robotType) const {
  const RobotLevelInfo* next = _robotsController.GetRobotLevelInfo(robotType, GetRobotLevel(robotType));
  return next ? next->Price : SoftCurrency::Zero;
}

bool FarmInfoProvider::CanSelectRobot(const std::string& robotName,
                                      const std::vector<std::string>& alreadyPlacedRobots) const {
  return IsDefaultRobot(robotName) ||
         (std::ranges::count(alreadyPlacedRobots, robotName) == 0 && GetRobotLevel(robotName) != 0);
}

RobotsController::RobotStates FarmInfoProvider::GetAvailableToSelectRobots() const {
  RobotsController::RobotStates robots = _robotsController.GetSelectableRobotStates();
  std::erase_if(robots, [this, placed = RobotInfoProvider.GetPlacedWorkerNames()](const auto& robot) {
    return !CanSelectRobot(robot->Name, placed);
  });
  return robots;
}

RobotsController::RobotStates FarmInfoProvider::GetUnavailableToSelectRobots() const {
  RobotsController::RobotStates robots = _robotsController.GetSelectableRobotStates();
  std::erase_if(robots, [this](const auto& robot) { return !IsRobotUnavailable(robot->Name); });
  return robots;
}

RobotsController::RobotStates FarmInfoProvider::GetRobotsForPaddock() const {
  RobotsController::RobotStates robots = GetAvailableToSelectRobots();
  std::erase_if(robots, [](const auto& robot) { return IsRobotTruckOrConveyor(robot->Name); });
  std::ranges::stable_sort(robots, std::greater(), [](const auto& robot) { return robot->Level; });
  return robots;
}

// Upgrades

int FarmInfoProvider::GetUpgradeLevel(const Machine& machine, bool withBonus) const {
  switch (machine.PlaceType) {
    case RobotInstalledPlaceType::Truck: return GetCurTruckUpgradeLevel(withBonus);
    case RobotInstalledPlaceType::Conveyor: return GetCurConveyorsUpgradeLevel(withBonus);
    default: return GetCurFieldUpgradeLevel(machine.FieldIndex, withBonus);
  }
}

int FarmInfoProvider::GetMaxUpgradeLevel(const Machine& machine) const {
  switch (machine.PlaceType) {
    case RobotInstalledPlaceType::Truck: return GetMaxTruckUpgradeLevel();
    case RobotInstalledPlaceType::Conveyor: return GetMaxConveyorUpgradeLevel();
    default: return GetMaxFieldUpgradeLevel(machine.FieldIndex);
  }
}

UpgradePriceInfo FarmInfoProvider::GetUpgradePrice(const Machine& machine, UpgradeSwitchState state) const {
  switch (machine.PlaceType) {
    case RobotInstalledPlaceType::Truck: return GetTruckUpgradePrice(state);
    case RobotInstalledPlaceType::Conveyor: return GetConveyorsUpgradePrice(state);
    default: return GetFieldUpgradePrice(machine.FieldIndex, state);
  }
}

std::vector<BaseBoostInfo> FarmInfoProvider::GetTiers(const Machine& machine) const {
  const auto of = [](const auto& info) { return std::vector<BaseBoostInfo>(info.Boosts.begin(), info.Boosts.end()); };
  if (machine.PlaceType == RobotInstalledPlaceType::Truck) return of(GetTruckInfo());
  if (machine.PlaceType == RobotInstalledPlaceType::Conveyor) return of(GetConveyorsInfo());
  const FarmFieldInfo* field = GetFieldInfo(machine.FieldIndex);
  return field ? of(*field) : std::vector<BaseBoostInfo>();
}

int FarmInfoProvider::GetCurFieldUpgradeLevel(int fieldIndex, bool withBonus) const {
  const int max = GetMaxFieldUpgradeLevel(fieldIndex);
  const int level = Possible(_gameplayController.GetFieldUpgradeLevel(_levelId, fieldIndex), -1, max);
  return std::min(level + (withBonus ? GetFieldFakeUpgradeLevel(fieldIndex) : 0), max - 1);
}

int FarmInfoProvider::GetCurTruckUpgradeLevel(bool withBonus) const {
  return Possible(_gameplayController.GetTruckUpgradeLevel(_levelId), 0, GetMaxTruckUpgradeLevel()) +
         (withBonus ? GetTruckFakeUpgradeLevel() : 0);
}

int FarmInfoProvider::GetCurConveyorsUpgradeLevel(bool withBonus) const {
  return Possible(_gameplayController.GetConveyorsUpgradeLevel(_levelId), 0, GetMaxConveyorUpgradeLevel()) +
         (withBonus ? GetConveyorsFakeUpgradeLevel() : 0);
}

int FarmInfoProvider::GetFieldFakeUpgradeLevel(int fieldIndex) const {
  return RobotInfoProvider.GetTotalUpgradeBonusFromRobots(RobotInstalledPlaceType::Field) +
         RobotInfoProvider.GetFieldUpgradeBonusFromRobot(GetCurFieldRobotName(fieldIndex, true));
}

int FarmInfoProvider::GetTruckFakeUpgradeLevel() const {
  return RobotInfoProvider.GetTotalUpgradeBonusFromRobots(RobotInstalledPlaceType::Truck);
}

int FarmInfoProvider::GetConveyorsFakeUpgradeLevel() const {
  return RobotInfoProvider.GetTotalUpgradeBonusFromRobots(RobotInstalledPlaceType::Conveyor);
}

int FarmInfoProvider::GetMaxFieldUpgradeLevel(int fieldIndex) const {
  return _farmController.GetMaxFieldUpgradeLevel(fieldIndex);
}

// Tiers

const FieldBoostInfo* FarmInfoProvider::GetFieldBoostInfoAtLevel(int fieldIndex, int upgradeLevel) const {
  const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
  return field ? TierAt(field->Boosts, upgradeLevel) : nullptr;
}

const TruckBoostInfo* FarmInfoProvider::GetTruckBoostInfoAtLevel(int upgradeLevel) const {
  return TierAt(GetTruckInfo().Boosts, upgradeLevel);
}

const ConveyorsBoostInfo* FarmInfoProvider::GetConveyorsBoostInfoAtLevel(int upgradeLevel) const {
  return TierAt(GetConveyorsInfo().Boosts, upgradeLevel);
}

int FarmInfoProvider::GetCurTruckStage() const {
  const TruckBoostInfo* tier = GetTruckBoostInfoAtLevel(GetCurTruckUpgradeLevel(true));
  return tier ? tier->Stage : 0;
}

std::vector<FieldBoostInfo> FarmInfoProvider::GetFieldsBoostInfos(int fieldIndex, int fromLevel, int toLevel) const {
  const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
  return field ? TiersBetween(field->Boosts, fromLevel, toLevel) : std::vector<FieldBoostInfo>();
}

std::vector<TruckBoostInfo> FarmInfoProvider::GetTruckBoostInfos(int fromLevel, int toLevel) const {
  return TiersBetween(GetTruckInfo().Boosts, fromLevel, toLevel);
}

std::vector<ConveyorsBoostInfo> FarmInfoProvider::GetConveyorBoostInfos(int fromLevel, int toLevel) const {
  return TiersBetween(GetConveyorsInfo().Boosts, fromLevel, toLevel);
}

const FieldBoostInfo* FarmInfoProvider::GetNextFieldBoostInfo(int fieldIndex) const {
  const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
  return field ? NextTier(field->Boosts, GetCurFieldUpgradeLevel(fieldIndex, false)) : nullptr;
}

const TruckBoostInfo* FarmInfoProvider::GetNextTruckBoostInfo() const {
  return NextTier(GetTruckInfo().Boosts, GetCurTruckUpgradeLevel(true));
}

const ConveyorsBoostInfo* FarmInfoProvider::GetNextConveyorBoostInfo() const {
  return NextTier(GetConveyorsInfo().Boosts, GetCurConveyorsUpgradeLevel(true));
}

// Prices

UpgradePriceInfo FarmInfoProvider::GetFieldUpgradePrice(int fieldIndex, UpgradeSwitchState state) const {
  int level = GetCurFieldUpgradeLevel(fieldIndex, false);
  switch (state) {
    case UpgradeSwitchState::MAX: {
      const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
      const int bonus = GetCurFieldUpgradeLevel(fieldIndex, true) - level;
      const auto next = field ? LevelOfNextTier(field->Boosts, level, bonus) : std::nullopt;
      if (!next) return UpgradePriceInfo::Invalid;
      UpgradePriceInfo price = GetFieldUpgradePriceInternal(fieldIndex, level, *next + 1, true);
      if (price.Level != level) return price;
      [[fallthrough]];  // when not even one level can be paid
    }
    case UpgradeSwitchState::X1: return GetFieldUpgradePriceInternal(fieldIndex, level, level + 1, false);
  }
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay,
                            "Can't calculate field upgrade price for switch state {0} - switch is not supported",
                            state);
  return UpgradePriceInfo::Invalid;
}

UpgradePriceInfo FarmInfoProvider::GetFieldUpgradePriceInternal(int fieldIndex, int currentLevel, int nextLevel,
                                                                bool useCurrencyLimit) const {
  const FarmFieldInfo* field = GetFieldInfo(fieldIndex);
  if (!field) return UpgradePriceInfo::Invalid;
  if (nextLevel < 0 || nextLevel > field->MaxUpgradeLevel) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay, "Invalid field {0} upgrade level: {1}", fieldIndex, nextLevel);
    return UpgradePriceInfo::Invalid;
  }
  float priceCoeff = RobotInfoProvider.GetFieldPriceMultiplierFromRobot(fieldIndex);
  return useCurrencyLimit
             ? DefaultPriceController::GetMaxUpgradePrice(*field, currentLevel, nextLevel, CurSoft(), priceCoeff)
             : DefaultPriceController::GetUpgradePrice(*field, currentLevel, nextLevel, priceCoeff);
}

UpgradePriceInfo FarmInfoProvider::GetTruckUpgradePrice(UpgradeSwitchState state, const SoftCurrency& curSoft) const {
  return MachineUpgradePrice(GetTruckInfo(), GetCurTruckUpgradeLevel(false), GetTruckFakeUpgradeLevel(), state, curSoft,
                             GetPriceBoosterCoeff() * RobotInfoProvider.GetTruckUpgradePriceMultiplier());
}

UpgradePriceInfo FarmInfoProvider::GetConveyorsUpgradePrice(UpgradeSwitchState state,
                                                            const SoftCurrency& availableSoft) const {
  return MachineUpgradePrice(GetConveyorsInfo(), GetCurConveyorsUpgradeLevel(false), GetConveyorsFakeUpgradeLevel(),
                             state, availableSoft,
                             GetPriceBoosterCoeff() * RobotInfoProvider.GetConveyorUpgradePriceMultiplier());
}

float FarmInfoProvider::GetPriceBoosterCoeff() const {
  return BoostersInfoProvider.IsBoosterActive(BoosterType::Price) ? BoostersInfoProvider.PriceSaleCoeff() : 1;
}

SoftCurrency FarmInfoProvider::GetMinFieldUpgradePrice() const {
  SoftCurrency min = SoftCurrency::MinusOne;
  for (int field = 0; field < GetOpenFieldsNum(); ++field) {
    SoftCurrency price = GetFieldUpgradePrice(field, UpgradeSwitchState::X1).Price;
    if (min == SoftCurrency::MinusOne || price < min) min = price;
  }
  return min;
}

SoftCurrency FarmInfoProvider::GetAutomatePriceSoft(int fieldIndex) const {
  if (_gameplayController.HasFieldAutomatePrice(_levelId, fieldIndex))
    return _gameplayController.GetFieldAutomatePrice(_levelId, fieldIndex);
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Gameplay,
                            "Can't get automation price for field {0} - it's not calculated yet", fieldIndex);
  return SoftCurrency::Zero;
}

}  // namespace Verdalis
