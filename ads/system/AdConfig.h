// When the ad system shows its own ads, and which: one JSON document with these names.
#pragma once

#include "engine/base/Fields.h"

namespace Tovarel::AdSystem {

// Below 0 there is no limit.
struct AdRulesShowSettings {
  int NextShowCount = 5;  // after one of our own the next ad that is ours, counted from 1
  int DailyLimit = 5;
  int WeeklyLimit = 20;  // from Monday to Sunday
  void Describe(engine::Fields& f) { FIELDS(f, NextShowCount, DailyLimit, WeeklyLimit) }
};

struct AdCommonRules {
  int FirstShowCount = 3;              // the first ad of a day that is ours, counted from 1
  AdRulesShowSettings Normal, Paying;  // of players who have paid
  void Describe(engine::Fields& f) { FIELDS(f, FirstShowCount, Normal, Paying) }
};

struct InterstitialRules : AdCommonRules {
  float CloseButtonShowDelay = 5;
  void Describe(engine::Fields& f) {
    AdCommonRules::Describe(f);
    FIELDS(f, CloseButtonShowDelay)
  }
};

struct RewardRules : AdCommonRules {
  float FallbackShowDelay = 30;  // until a picture can be closed that stands in for a broken film
  void Describe(engine::Fields& f) {
    AdCommonRules::Describe(f);
    FIELDS(f, FallbackShowDelay)
  }
};

// Files are plain names, looked for among what was downloaded, then among the game's resources.
struct AdCommonConfig {
  std::string Id;
  std::string AppId;  // nobody is told of an app that he has
  std::string AppIcon, AppTitle, AppDescription;
  std::string Video, Url;
  std::string Image;  // of interstitials only
  void Describe(engine::Fields& f) { FIELDS(f, Id, AppId, AppIcon, AppTitle, AppDescription, Video, Url) }
};

struct InterstitialConfig : AdCommonConfig {
  void Describe(engine::Fields& f) {
    AdCommonConfig::Describe(f);
    FIELDS(f, Image)
  }
};

struct RewardedConfig : AdCommonConfig {};

struct AdConfig {
  std::string Version;
  float WhaleRevenue = -1;  // who has paid more is shown our own ads without limits; below 0 nobody is
  AdSystem::InterstitialRules InterstitialRules;
  RewardRules RewardedRules;
  std::vector<InterstitialConfig> Interstitials;
  std::vector<RewardedConfig> RewardedVideos;
  void Describe(engine::Fields& f) {
    FIELDS(f, Version, WhaleRevenue, InterstitialRules, RewardedRules, Interstitials, RewardedVideos)
  }
};

}  // namespace Tovarel::AdSystem
