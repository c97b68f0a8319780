/*
 * Keeps the player's stock of boosters, decides when one may be used and switches its effect on.
 * Lookups of a booster's state go through Find, which logs an unknown type and returns null.
 * Boosters come in through TryAddBooster and are taken out one at a time by TryActivateBooster.
 * That method checks stock and activity but not the state of the level, so callers ask CanUse
 * first. A change of level ends what was active. The suspended boosters form a queue of their own
 * that doesn't touch the stock.
 */
#include "game/state/BoostersController.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlRecord.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/Reports.h"
#include "game/values/Counts.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void BaseConsumableBoosterState::Describe(engine::Fields& f) {
  f("booster_type", BoosterType);
  f("enabled", Enabled);
  f("stored_boosters", StoredBoosters);
  f("known", IsKnown);
  f("kept", IsKept);
}

BoostersControllerState::BoostersControllerState() {
  // One entry for each booster in the table, so that Find succeeds in a new game as well.
  for (const auto& each : BoosterTypeGroups::Names) Boosters.push_back({each.Type});
}

void BoostersControllerState::Describe(engine::Fields& f) {
  f("super_barn", IsSuperBarnActive);
  f("ingame_boosters_unlocked", IsInGameBoostersUnlocked);
  f("suspended_boost", SuspendedBoosters, {.In = "suspended_boosts"});
  f("boosters_state", Boosters);
  if (!f.Reading()) return;
  // A save written before a booster existed has no entry for it. Append the missing ones, or Find
  // would return null for them.
  for (const auto& each : BoosterTypeGroups::Names)
    if (!std::ranges::count(Boosters, each.Type, &BaseConsumableBoosterState::BoosterType))
      Boosters.push_back({each.Type});
}

BoostersController::BoostersController(IGameState& owner, const DefsController& defsController,
                                       GameplayController& gameplayController)
    : BaseStateController(owner), _defsController(defsController), _gameplayController(gameplayController) {
  VQ::Hear<Events::CurLevelChanged>(this, &BoostersController::OnCurLevelChanged);
}

int BoostersController::CurMultiplier() const {
  // The two effects multiply: an income booster of 2 and a barn of 3 give 6, and with neither
  // active the result is 1.
  int multiplier = IsBoosterActive(BoosterType::Income) ? _defsController.GetIncomeBoosterMultiplier() : 1;
  return _state.IsSuperBarnActive ? multiplier * BarnBoosterMultiplier() : multiplier;
}

int BoostersController::BarnBoosterMultiplier() const { return _defsController.SuperBarnBoosterInfo().BoosterMult; }

bool BoostersController::IsBoosterActive(BoosterType type) const {
  // Unknown is sorted out first, because Find returns null for it and logs an error.
  return type != BoosterType::Unknown && Find(type)->Enabled;
}

bool BoostersController::HasLightning(RobotInstalledPlaceType machine) const {
  return (machine == RobotInstalledPlaceType::Truck && IsBoosterActive(BoosterType::InstantTruck)) ||
         (machine == RobotInstalledPlaceType::Conveyor && IsBoosterActive(BoosterType::InstantConveyor));
}

bool BoostersController::IsBoosterKnown(BoosterType type) const {
  const BaseConsumableBoosterState* booster = Find(type);
  return booster && booster->IsKnown;
}

void BoostersController::SetBoosterKnown(BoosterType type) {
  if (BaseConsumableBoosterState* booster = Find(type)) booster->IsKnown = true;
}

bool BoostersController::IsBoosterKept(BoosterType type) const {
  const BaseConsumableBoosterState* booster = Find(type);
  return booster && booster->IsKept;
}

void BoostersController::SetBoosterKept(BoosterType type, bool isKept) {
  if (BaseConsumableBoosterState* booster = Find(type)) booster->IsKept = isKept;
  Owner().Save();
}

int BoostersController::GetBoosterAmount(BoosterType type) const {
  const BaseConsumableBoosterState* booster = Find(type);
  // -1 means that there is no such booster, as distinct from 0 for an empty stock.
  return booster ? booster->StoredBoosters : -1;
}

std::string_view BoostersController::GetBoosterName(BoosterType type) const {
  return Find(type) ? std::ranges::find(BoosterTypeGroups::Names, type, &BoosterTypeGroups::BoosterName::Type)->Name
                    : std::string_view();
}

bool BoostersController::CanUse(BoosterType type) const {
  if (IsBoosterActive(type)) return false;
  // Boosters chosen before a level need the opposite of the rest: no level running and the current
  // one not yet passed. The others below need a running level with unfinished quests.
  if (BoosterTypeGroups::IsPreGameBooster(type))
    return !_gameplayController.IsActiveLevel() && !_gameplayController.CurLevelPassed();
  if (!_gameplayController.IsActiveLevel() || _gameplayController.GetUnfinishedQuestsNum() == 0) return false;
  if (type != BoosterType::QuestSkip && type != BoosterType::LevelSkip) return true;
  // While a field waits for its opening there is no quest to be skipped; nor is one that waits for its reward.
  const LevelId& level = _gameplayController.CurLevelId();
  const GlobalQuestIndex next = _gameplayController.GetNextQuestIndex(level);
  return next != GlobalQuestIndex::Invalid &&
         (type == BoosterType::LevelSkip || !_gameplayController.IsQuestCompleted(level, next));
}

// How many more of a booster could be put to use beyond those in stock; Any stands for no limit.
// Time skips have none while there is work ahead, nor do quest skips while further levels follow,
// since the quests of those levels aren't counted here.
int BoostersController::GetUsableAmount(BoosterType type) const {
  constexpr int Any = std::numeric_limits<int>::max();
  const int quests = _gameplayController.GetUnfinishedQuestsNum(), levels = _gameplayController.GetLevelsAhead();
  if (type == BoosterType::TimeSkip) return HasWorkAhead() ? Any : 0;
  if (type == BoosterType::QuestSkip && levels > 0) return Any;
  const bool isForThisLevel =
      !IsBoosterActive(type) && (BoosterTypeGroups::IsPreGameBooster(type) ? CanUse(type) : quests > 0);
  // The flag counts as one more level. With 2 levels ahead, the current one still open to the
  // booster and 1 in stock, the result is 2 + 1 - 1 = 2. On the last level with 3 quests and 1
  // quest skip it is 3 - 1 = 2. A larger stock than needed gives 0.
  return std::max(0, (type == BoosterType::QuestSkip ? quests : levels + isForThisLevel) - GetBoosterAmount(type));
}

bool BoostersController::HasWorkAhead() const {
  return _gameplayController.GetLevelsAhead() > 0 || _gameplayController.GetUnfinishedQuestsNum() > 0;
}

bool BoostersController::TryAddBooster(BoosterType type, int boosterAmount) {
  BaseConsumableBoosterState* booster = Find(type);
  if (!booster) return false;
  if (boosterAmount <= 0) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't add {0} of {1} booster: invalid conditions", boosterAmount,
                              GetBoosterName(type));
    return false;
  }
  booster->StoredBoosters = LimitedSum(booster->StoredBoosters, boosterAmount);
  // The first booster ever added also unlocks the in-game ones, and that saves the game. Later
  // additions return early from this call and aren't saved here.
  TryUnlockInGameBoosters();
  VQ::EventManager::Fire(Events::BoosterAdded{type, boosterAmount});
  return true;
}

bool BoostersController::TryActivateBooster(BoosterType type, bool instantBoost) {
  BaseConsumableBoosterState* booster = Find(type);
  if (!booster) return false;
  if (booster->Enabled || booster->StoredBoosters <= 0) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Can't activate {0} booster: {1}", GetBoosterName(type),
                              booster->Enabled ? "booster is already active" : "not enough booster in storage");
    return false;
  }
  --booster->StoredBoosters;
  // An instant booster is used up at once and stays disabled, so the next one can follow
  // immediately: 3 in stock become 2, then 1. A lasting one blocks a second activation until the
  // level changes.
  booster->Enabled = !instantBoost;
  booster->IsKnown = true;
  Reports().SetUserProperty(engine::Format("boost_{0}_in_storage", GetBoosterName(type)),
                            engine::Print(booster->StoredBoosters));
  // Saved before the event, so the spent booster is on record by the time listeners apply its
  // effect.
  Owner().Save();
  VQ::EventManager::Fire(Events::BoosterActivated{type});
  return true;
}

bool BoostersController::TryActiveBarnBooster() {
  if (_state.IsSuperBarnActive) return false;
  _state.IsSuperBarnActive = true;
  Reports().SetUserProperty("super_barn", "True");
  VQ::EventManager::Fire<Events::BarnBoosterActivated>();
  Owner().Save();
  return true;
}

bool BoostersController::TryUnlockInGameBoosters() {
  if (_state.IsInGameBoostersUnlocked) return false;
  _state.IsInGameBoostersUnlocked = true;
  Owner().Save();
  return true;
}

void BoostersController::AddSuspendedBooster(BoosterType type) {
  // New ones go to the back, while Peek and Remove work at the front, so they come out in the
  // order of their arrival. Unknown is kept out because PeekSuspendedBooster returns it for an
  // empty queue.
  if (type != BoosterType::Unknown) _state.SuspendedBoosters.push_back({type});
}

BoosterType BoostersController::PeekSuspendedBooster() const {
  return HasSuspendedBoosters() ? _state.SuspendedBoosters.front().Type : BoosterType::Unknown;
}

void BoostersController::RemoveTopSuspendedBooster() {
  if (HasSuspendedBoosters()) _state.SuspendedBoosters.erase(_state.SuspendedBoosters.begin());
}

void BoostersController::Reset() {
  // Names the same object and method as the subscription in the constructor, so that this
  // controller stops hearing of level changes once it is replaced.
  VQ::EventManager::Unsubscribe<Events::CurLevelChanged>({this, &BoostersController::OnCurLevelChanged});
}

BaseConsumableBoosterState* BoostersController::Find(BoosterType type) {
  auto found = std::ranges::find(_state.Boosters, type, &BaseConsumableBoosterState::BoosterType);
  // The result points into the vector, so don't keep it across anything that adds boosters.
  if (type != BoosterType::Unknown && found != _state.Boosters.end()) return &*found;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Not found state for booster {0}", type);
  return nullptr;
}

const BaseConsumableBoosterState* BoostersController::Find(BoosterType type) const {
  return const_cast<BoostersController*>(this)->Find(type);
}

void BoostersController::OnCurLevelChanged(const Events::CurLevelChanged&) {
  // Stock and IsKnown survive the change of level, and so does the super barn, which isn't in this
  // list.
  for (BaseConsumableBoosterState& booster : _state.Boosters) booster.Enabled = booster.IsKept = false;
}

}  // namespace Verdalis
