#pragma once

#include "engine/base/OrderedMap.h"
#include "game/events/GameEvents.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class DefsController;

// Who shows ads: the game's own, those of a network, or both.
class IAdProvider {
 public:
  using Answer = std::function<void(bool isRewarded)>;  // once, whatever happens

  virtual ~IAdProvider() = default;
  virtual bool CanShowAd(AdType adType) = 0;
  virtual void ShowAd(AdType adType, const std::string& placement, Answer onFinish) = 0;
};

struct AdvertisementControllerState {
  engine::OrderedMap<std::string, int> TotalAdWatchedCounts;  // by placement
  engine::OrderedMap<std::string, int> LevelAdWatchedCounts;  // since the level began
  std::string AppsflyerCampaignName;
  std::string AdSystemState;  // as the ad system writes it
  bool IsUserPropertiesMigrated = false;
  void Describe(engine::Fields& f);
};

// Shows an ad and says whether it is to be rewarded. Without a provider there is none to be shown.
class AdvertisementController final : public BaseStateController {
 public:
  AdvertisementController(IGameState& owner, std::unique_ptr<IAdProvider> provider)
      : BaseStateController(owner), _provider(std::move(provider)) {}

  bool CanShowVideoAd() const { return _provider && _provider->CanShowAd(AdType::RewardAd); }
  void ShowVideoAd(const std::string& placement, IAdProvider::Answer onFinish);

  // Of the current level, as its end is reported: a sum, and a count for each place that offers ads.
  engine::OrderedMap<std::string, int> GetLevelAdWatchCounts() const;

  void Load(VQ::XmlNode node) override;
  void Save(VQ::XmlElement element) override;
  void PostProcess() override;

 private:
  void OnAdWatched(const Events::AdWatched& event);
  void OnCurLevelChanged() { _state.LevelAdWatchedCounts.Clear(); }

  std::unique_ptr<IAdProvider> _provider;
  AdvertisementControllerState _state;
};

}  // namespace Verdalis
