// What the player owns of the three currencies.
#pragma once

#include "game/state/BaseStateController.h"
#include "game/values/Places.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct BalanceLevelState {
  Verdalis::LevelId LevelId;
  SoftCurrency Soft;
  SoftCurrency CheatSoft;  // the part of it that developers gave and that is not spent yet
  void Describe(engine::Fields& f);
};

struct BalanceControllerState {
  engine::OrderedMap<std::string, BalanceLevelState> Levels;  // by the text of their level
  int Hard = 0;
  int MaxHardValue = 0;                                           // the most there ever was
  engine::OrderedMap<std::string, int> HardCurrencyDistribution;  // received from each source since the last report
  SoftCurrency MetaSoft;
  void Describe(engine::Fields& f);
};

// Soft currency, which every farm level has for itself. Nothing here saves: whoever changes it does, or the next save.
// An invalid level is reported; it owns nothing and gets nothing.
class CoreSubBalanceController {
 public:
  explicit CoreSubBalanceController(BalanceControllerState& state) : _state(state) {}

  SoftCurrency GetSoft(const LevelId& levelId);
  SoftCurrency GetCheatSoft(const LevelId& levelId);
  bool IsEnoughSoft(const LevelId& levelId, const SoftCurrency& soft);
  void AddSoft(const LevelId& levelId, const SoftCurrency& soft, bool isCheat = false);
  void SubSoft(const LevelId& levelId, const SoftCurrency& soft);  // down to nothing at most

 private:
  BalanceLevelState* Level(const LevelId& levelId);  // made when it is first asked for
  static void ReportChange(const BalanceLevelState& level);

  BalanceControllerState& _state;
};

// Hard currency, one balance for the whole game. Each change is saved.
class HardSubBalanceController {
 public:
  HardSubBalanceController(IGameState& gameState, BalanceControllerState& state)
      : _gameState(gameState), _state(state) {}

  int Hard() const { return _state.Hard; }
  int MaxHardValue() const { return _state.MaxHardValue; }
  const engine::OrderedMap<std::string, int>& HardCurrencyDistribution() const {
    return _state.HardCurrencyDistribution;
  }
  bool IsEnoughHard(int hard) const { return _state.Hard >= hard; }
  void AddHard(int hard, std::string_view source);
  void SubHard(int hard);  // down to nothing at most
  void ResetDistribution();

 private:
  void SaveChange();

  IGameState& _gameState;
  BalanceControllerState& _state;
};

// The world map's currency. Nothing here saves.
class MetaSubBalanceController {
 public:
  explicit MetaSubBalanceController(BalanceControllerState& state) : _state(state) {}

  const SoftCurrency& MetaSoft() const { return _state.MetaSoft; }
  bool IsEnoughMetaSoft(const SoftCurrency& soft) const { return _state.MetaSoft >= soft; }
  void AddMetaSoft(const SoftCurrency& soft);
  bool TrySubMetaSoft(const SoftCurrency& soft, std::string_view reason);  // all of it or nothing

 private:
  BalanceControllerState& _state;
};

class BalanceController final : public BaseStateController {
 public:
  using BaseStateController::BaseStateController;

  CoreSubBalanceController CoreSoftBalanceController{_state};
  HardSubBalanceController HardBalanceController{Owner(), _state};
  MetaSubBalanceController MetaBalanceController{_state};

  void Describe(engine::Fields& f) override { _state.Describe(f); }

 private:
  BalanceControllerState _state;
};

}  // namespace Verdalis
