// The outside service that sells the places for ads to many networks. Phones have it; on a desktop there is none.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Signal.h"
#include "framework/core/Json.h"

namespace Verdalis {

struct MediationError {
  int Code = 0;
  std::string Description;
};

// What is told of an ad that was seen; an absent number is none.
struct MediationImpression {
  std::string AdUnit = {}, AdNetwork = {}, InstanceName = {}, Country = {}, Placement = {};
  std::optional<double> Revenue = {};
  std::string Precision = {}, Ab = {}, SegmentName = {};
  std::optional<double> LifetimeRevenue = {};
  std::string EncryptedCpm = {};
};

struct MediationSegment {
  int Level = 0;
  double IapTotal = 0;  // in dollars
  bool IsPaying = false;
  std::string DevicePlatform = {};
};

// Made with the key of this game's account. All signals come on the main thread.
class IMediation {
 public:
  virtual ~IMediation() = default;
  virtual void Init(const MediationSegment& segment) = 0;
  virtual void SetPaused(bool isPaused) = 0;

  engine::Signal<MediationImpression> ImpressionReported;

  virtual bool IsRewardedVideoAvailable() const = 0;
  virtual void ShowRewardedVideo(const std::string& placementName) = 0;
  engine::Signal<> RewardedVideoStarted, RewardedVideoClosed;
  engine::Signal<std::string> RewardedVideoRewarded;  // with its own name of the placement
  engine::Signal<MediationError> RewardedVideoShowFailed;

  virtual bool IsInterstitialReady() const = 0;
  virtual void LoadInterstitial() = 0;
  virtual void ShowInterstitial(const std::string& placementName) = 0;
  engine::Signal<> InterstitialReady, InterstitialClosed;
  engine::Signal<MediationError> InterstitialShowFailed, InterstitialLoadFailed;

  virtual bool IsOfferWallAvailable() const = 0;
  virtual void ShowOfferWall() = 0;
  virtual void GetOfferWallCredits() = 0;
  engine::Signal<> OfferWallClosed;
  engine::Signal<MediationError> OfferWallShowFailed, OfferWallCreditsFailed;
  engine::Signal<VQ::Json> OfferWallCredited;
};

}  // namespace Verdalis
