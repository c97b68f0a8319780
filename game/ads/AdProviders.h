// Who can show an ad: the outside mediation, our own ad system, or whichever of the two is to have the next one.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "ads/system/IAdSystem.h"
#include "game/values/Kinds.h"

namespace Verdalis {

class BaseAdProvider {
 public:
  using Answer = std::function<void(bool isRewarded)>;  // once, whatever happens

  virtual ~BaseAdProvider() = default;
  virtual bool IsInitialized() const = 0;
  virtual void Init(std::function<void(int)> onAddedCredits) = 0;
  virtual void Deinit() = 0;
  virtual bool CanShowAd(AdType adType) = 0;
  // `onWatched`: it has been earned and is still open. Who can't say so answers then.
  virtual void ShowAd(AdType adType, const std::string& placementName, std::function<void()> onWatched,
                      Answer onFinish) = 0;
  virtual void SetAttStatus(bool /*isAttAllowed*/) {}  // whether the player may be followed through other apps
};

// Our own ads. One at a time.
class AdSystemAdProvider final : public BaseAdProvider, public engine::Living {
 public:
  explicit AdSystemAdProvider(Tovarel::AdSystem::IAdSystem& adSystem) : _adSystem(adSystem) {}

  bool IsInitialized() const override { return true; }
  void Init(std::function<void(int)> onAddedCredits) override;
  void Deinit() override;  // who waits for an answer gets it
  bool CanShowAd(AdType adType) override;
  void ShowAd(AdType adType, const std::string& placementName, std::function<void()> onWatched,
              Answer onFinish) override;
  // Answer whoever waits for an open ad before it has ended.
  void ConsumeRewardAd(bool success) { Consume(AdType::RewardAd, success); }
  void ConsumeInterstitial(bool success) { Consume(AdType::Interstitial, success); }

 private:
  struct Showing {
    Verdalis::AdType AdType = Verdalis::AdType::RewardAd;
    std::string PlacementName;
    std::function<void()> OnWatched;
    Answer OnFinish;
  };
  void OnInterstitialFinished() { Finish(AdType::Interstitial, true); }
  void OnRewardAdWatched();
  void OnRewardAdFinished(bool success) { Finish(AdType::RewardAd, success); }
  void Finish(AdType adType, bool success);
  void Consume(AdType adType, bool success);
  std::optional<Showing> Take(AdType adType);

  Tovarel::AdSystem::IAdSystem& _adSystem;
  std::optional<Showing> _showing;
};

// The mediation, and our own ads where it has none or where it is their turn.
class AdSystemAdProviderWrapper final : public BaseAdProvider {
 public:
  AdSystemAdProviderWrapper(Tovarel::AdSystem::IAdSystem& adSystem, std::unique_ptr<BaseAdProvider> thirdParty,
                            std::function<bool()> isAdSystemEnabled)
      : _adSystem(adSystem),
        _thirdPartyProvider(std::move(thirdParty)),
        _adSystemProvider(adSystem),
        _isAdSystemEnabled(std::move(isAdSystemEnabled)) {}

  BaseAdProvider& ThirdPartyProvider() const { return *_thirdPartyProvider; }
  AdSystemAdProvider& AdSystemProvider() { return _adSystemProvider; }

  bool IsInitialized() const override { return true; }
  void Init(std::function<void(int)> onAddedCredits) override;
  void Deinit() override;
  bool CanShowAd(AdType adType) override;
  void ShowAd(AdType adType, const std::string& placementName, std::function<void()> onWatched,
              Answer onFinish) override;

 private:
  bool ShouldShowNextAd(AdType adType);

  Tovarel::AdSystem::IAdSystem& _adSystem;
  std::unique_ptr<BaseAdProvider> _thirdPartyProvider;
  AdSystemAdProvider _adSystemProvider;
  std::function<bool()> _isAdSystemEnabled;
};

}  // namespace Verdalis
