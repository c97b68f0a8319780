/*
 * Reads the country tiers and finds the tier of a country code by text search.
 */
#include "game/configs/AnalyticsConfig.h"

namespace Verdalis {

void CountryTierInfo::Describe(engine::Fields& f) {
  f("index", Index);
  f("countries", Countries);
}

void AnalyticsConfig::Describe(engine::Fields& f) { f("tier", CountryTiers, {.In = "countries"}); }

// The first tier whose text contains the code wins, so the order of tiers matters if a country is
// listed twice. The search is case-sensitive.
int AnalyticsConfig::GetCountryTier(std::string_view countryCode) const {
  auto tier = std::ranges::find_if(
      CountryTiers, [&](const CountryTierInfo& each) { return each.Countries.find(countryCode) != std::string::npos; });
  return tier == CountryTiers.end() ? 3 : tier->Index;
}

// GetCountryTier doesn't consult this table. Its size is also written in the header, so change
// both together.
const std::array<std::string_view, 64> GeoInfo::Tier3Countries = {
    "AL", "DZ", "AO", "AM", "AZ", "BH", "BD", "BB", "BZ", "BJ", "BW", "BF", "BI", "KH", "CM", "CV",
    "TD", "KM", "CG", "SV", "ET", "GA", "GE", "GT", "GN", "HT", "HN", "IN", "IQ", "JM", "JO", "KE",
    "KW", "KG", "LA", "LB", "LS", "MK", "MG", "ML", "MR", "MU", "MD", "MN", "MZ", "NA", "NI", "NE",
    "NG", "PK", "SN", "LK", "SR", "SZ", "TJ", "TZ", "TG", "TT", "TN", "TM", "UG", "UZ", "VN", "ZM"};

}  // namespace Verdalis
