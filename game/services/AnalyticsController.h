#pragma once

#include "game/services/AnalyticsState.h"
#include "game/services/FarmAnalyticsController.h"
#include "game/services/MetaAnalyticsController.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class GameState;

// Reports the player's sessions, his device and his tests, and owns the reports of the farm and of the world map. What
// needs no memory is reported where it happens, through `Reports()`.
class AnalyticsController final : public BaseStateController {
 public:
  AnalyticsController(GameState& owner, VQ::IConfigsLoader& configsLoader);

  // There once the game has been loaded; it lives as long as this one.
  Verdalis::FarmAnalyticsController& FarmAnalyticsController() const { return *_farm; }

  bool IsUserPayer() const;
  bool IsFirstTier() const { return _state.CountryAnalyticsState.CountryTier == 1; }

  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;
  void PostProcess() override;
  void Reset() override;
  void OnAppPause(bool /*isPaused*/) override { UpdateSessionTime(); }
  void OnAppQuit() override { UpdateSessionTime(); }

 private:
  void ReportCountryTier();
  void ReportSessions();
  void ReportTests();
  void UpdateSessionTime();

  GameState& _gameState;
  VQ::IConfigsLoader& _configsLoader;
  AnalyticsState _state;
  std::unique_ptr<Verdalis::FarmAnalyticsController> _farm;
  std::unique_ptr<Verdalis::MetaAnalyticsController> _meta;
};

}  // namespace Verdalis
