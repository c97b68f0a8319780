/*
 * Changes the player's balances and tells the rest of the game about it. The three sub-controllers
 * work on one shared BalanceControllerState, each on its own part, and Describe maps that state to
 * the save. A change goes into the state first and is then announced by events, so listeners that
 * ask back see the new balance. Hard currency is also written to the save before its events go
 * out.
 */
#include "game/state/BalanceController.h"

#include "framework/events/EventManager.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlRecord.h"
#include "game/events/BalanceEvents.h"
#include "game/events/MetaEvents.h"
#include "game/state/Reports.h"
#include "game/values/Counts.h"
#include "game/values/LogTags.h"

namespace Verdalis {

void BalanceLevelState::Describe(engine::Fields& f) {
  f("soft", Soft);
  f("cheatSoft", CheatSoft);
}

void BalanceControllerState::Describe(engine::Fields& f) {
  f("level", Levels);
  f("hard", Hard);
  // Must stand between the two reads. A save with 50 hard and no "max_hard" ends up with a maximum
  // of 50, while a stored 200 replaces that value in the next line.
  if (f.Reading()) MaxHardValue = Hard;  // older saves didn't keep the most
  f("max_hard", MaxHardValue);
  f("collected_hard_distribution", HardCurrencyDistribution);
  f("meta_soft", MetaSoft);
  // The level's id isn't among the saved fields of its entry; it is rebuilt from the key.
  if (f.Reading())
    for (auto& [name, level] : Levels) level.LevelId = LevelId::FromString(name);
}

SoftCurrency CoreSubBalanceController::GetSoft(const LevelId& levelId) {
  const BalanceLevelState* level = Level(levelId);
  return level ? level->Soft : SoftCurrency::Zero;
}

SoftCurrency CoreSubBalanceController::GetCheatSoft(const LevelId& levelId) {
  const BalanceLevelState* level = Level(levelId);
  return level ? level->CheatSoft : SoftCurrency::Zero;
}

bool CoreSubBalanceController::IsEnoughSoft(const LevelId& levelId, const SoftCurrency& soft) {
  const BalanceLevelState* level = Level(levelId);
  return level && level->Soft >= soft;
}

void CoreSubBalanceController::AddSoft(const LevelId& levelId, const SoftCurrency& soft, bool isCheat) {
  BalanceLevelState* level = Level(levelId);
  if (!level) return;
  level->Soft += soft;
  if (isCheat) level->CheatSoft += soft;
  SoftCurrency balance = level->Soft;  // listeners may change it
  ReportChange(*level);
  VQ::EventManager::Fire(Events::BalanceSoftAdded{levelId, soft, balance});
}

void CoreSubBalanceController::SubSoft(const LevelId& levelId, const SoftCurrency& soft) {
  BalanceLevelState* level = Level(levelId);
  if (!level) return;
  // Cheat money is spent first. With 100 soft of which 30 are cheated, spending 50 leaves 50 and
  // 0; spending 120 leaves 0 and 0.
  level->CheatSoft = SoftCurrency::Max(level->CheatSoft - soft, SoftCurrency::Zero);
  level->Soft = SoftCurrency::Max(level->Soft - soft, SoftCurrency::Zero);
  ReportChange(*level);
}

BalanceLevelState* CoreSubBalanceController::Level(const LevelId& levelId) {
  if (!levelId.IsValid()) {
    VQ::Log::TraceError(VerdalisLogTag::State, "LevelId is invalid");
    return nullptr;
  }
  // The lookup inserts a missing entry, so even GetSoft adds the level to what is saved.
  BalanceLevelState& level = _state.Levels[levelId.ToString()];
  level.LevelId = levelId;
  return &level;
}

void CoreSubBalanceController::ReportChange(const BalanceLevelState& level) {
  // The reports have always had this key, with a Cyrillic "с" in "сoins".
  Reports().SetUserProperty("gameplay_level_\u0441oins", Print(level.Soft));
  VQ::EventManager::Fire(Events::BalanceSoftChanged{level.LevelId, level.Soft});
}

void HardSubBalanceController::AddHard(int hard, std::string_view source) {
  if (hard < 0) {
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State, "Adding negative hard currency value: {0}", hard);
    return;
  }
  int& fromSource = _state.HardCurrencyDistribution[std::string(source)];
  fromSource = LimitedSum(fromSource, hard);
  _state.Hard = LimitedSum(_state.Hard, hard);
  // Follows the balance upwards only: going from 100 to 150 raises it to 150, and a later SubHard
  // leaves it there.
  _state.MaxHardValue = std::max(_state.MaxHardValue, _state.Hard);
  // Copied because SaveChange fires an event whose listeners may alter the balance.
  int balance = _state.Hard;
  SaveChange();
  VQ::EventManager::Fire(Events::BalanceHardAdded{hard, balance});
}

void HardSubBalanceController::SubHard(int hard) {
  // Taking 50 from 30 gives 0 without an error, so ask IsEnoughHard beforehand.
  _state.Hard = std::max(_state.Hard - hard, 0);
  SaveChange();
}

void HardSubBalanceController::ResetDistribution() {
  _state.HardCurrencyDistribution.Clear();
  _gameState.Save();
}

void HardSubBalanceController::SaveChange() {
  Reports().SetUserProperty("hard_currency", engine::Print(_state.Hard));
  _gameState.Save();
  VQ::EventManager::Fire(Events::BalanceHardChanged{_state.Hard});
}

void MetaSubBalanceController::AddMetaSoft(const SoftCurrency& soft) {
  _state.MetaSoft += soft;
  VQ::EventManager::Fire(Events::Meta::MetaSoftChanged{_state.MetaSoft});
}

bool MetaSubBalanceController::TrySubMetaSoft(const SoftCurrency& soft, std::string_view reason) {
  if (!IsEnoughMetaSoft(soft)) return false;
  _state.MetaSoft -= soft;
  // Spent is fired before changed, both after the subtraction.
  VQ::EventManager::Fire(Events::Meta::MetaSoftSpent{soft, std::string(reason)});
  VQ::EventManager::Fire(Events::Meta::MetaSoftChanged{_state.MetaSoft});
  return true;
}

}  // namespace Verdalis
