#pragma once

#include "game/configs/BaseConfig.h"

namespace Verdalis {

struct CountryTierInfo {
  int Index = 0;
  std::string Countries;  // their codes, joined by commas
  void Describe(engine::Fields& f);
};

struct AnalyticsConfig : BaseConfig<AnalyticsConfig> {
  std::vector<CountryTierInfo> CountryTiers;
  int GetCountryTier(std::string_view countryCode) const;  // 3 for a country that none has
  void Describe(engine::Fields& f);
};

namespace GeoInfo {

extern const std::array<std::string_view, 64> Tier3Countries;

}  // namespace GeoInfo
}  // namespace Verdalis
