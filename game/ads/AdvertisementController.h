#pragma once

#include "engine/base/OrderedMap.h"
#include "game/ads/AdProviders.h"
#include "game/events/ApplicationEvents.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class DefsController;

struct AdvertisementControllerState {
  engine::OrderedMap<std::string, int> TotalAdWatchedCounts;  // by placement
  engine::OrderedMap<std::string, int> LevelAdWatchedCounts;  // since the level began
  std::string AppsflyerCampaignName;
  std::string AdSystemState;  // as the ad system writes it
  bool IsUserPropertiesMigrated = false;
  void Describe(engine::Fields& f);
};

// Shows an ad and says whether it is to be rewarded. Keeps count of what was watched, and the ad system's history.
class AdvertisementController final : public BaseStateController {
 public:
  AdvertisementController(IGameState& owner, const DefsController& defsController,
                          Tovarel::AdSystem::IAdSystem& adSystem, std::unique_ptr<BaseAdProvider> provider)
      : BaseStateController(owner),
        _defsController(defsController),
        _adSystem(adSystem),
        _adProvider(std::move(provider)) {}

  bool CanShowVideoAd() const { return _adProvider->CanShowAd(AdType::RewardAd); }
  // `pay` gives what it was watched for, once and at its end, so that nobody loses it who ends the game before he has
  // closed it. `onFinish` shows that.
  void ShowVideoAd(const std::string& source, std::function<void()> pay, BaseAdProvider::Answer onFinish);

  // Of the current level, as its end is reported: a count for each place that offers ads, and their sum.
  engine::OrderedMap<std::string, int> GetLevelAdWatchCounts() const;
  void ResetLevelAdWatchedCounts() { _state.LevelAdWatchedCounts.Clear(); }
  void SaveAdSystemState(const std::string& json);

  bool IsAdSystemEnabled() const;
  Tovarel::AdSystem::IAdSystem& AdSystem() const { return _adSystem; }
  bool IsUserPropertiesMigrated() const { return _state.IsUserPropertiesMigrated; }
  bool IsProviderInitialized() const { return _adProvider->IsInitialized(); }
  BaseAdProvider& ActiveProvider() const { return *_adProvider; }
  void SetAttStatus(bool isAttAllowed) { _adProvider->SetAttStatus(isAttAllowed); }

  // Of the ad network; nothing is kept of them.
  bool AdNetworkTestMode = false, AdNetworkDebugMode = false;

  void Init() override { _adProvider->Init({}); }
  void Load(VQ::XmlNode node) override;
  void PostLoad() override { _adSystem.LoadGlobalState(_state.AdSystemState); }
  void Save(VQ::XmlElement element) override;
  void PostProcess() override;
  void Reset() override;

 private:
  void IncrementViews(const Events::AdWatched& event);
  void SendViewsAnalytics(const Events::AdWatched& event);
  void SetupUserProperties();
  void TryMigrateUserProperties();
  int TotalAdWatchedCount() const;

  const DefsController& _defsController;
  Tovarel::AdSystem::IAdSystem& _adSystem;
  std::unique_ptr<BaseAdProvider> _adProvider;
  AdvertisementControllerState _state;
};

}  // namespace Verdalis
