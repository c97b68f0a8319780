// What tells one player from another in the reports: each call replaces the property's value.
#pragma once

#include "game/farm/BoostersInfoProvider.h"
#include "game/state/Reports.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis::UserProperties {

template <class T>
void Set(std::string_view name, const T& value) {
  if constexpr (std::is_convertible_v<T, std::string_view>)
    Reports().SetUserProperty(name, value);
  else if constexpr (std::is_integral_v<T>)
    Reports().SetUserProperty(name, engine::Print(static_cast<int64_t>(value)));
  else
    Reports().SetUserProperty(name, Print(value));
}

void SetStoredBoosters(const BoostersInfoProvider& boosters);

// These have always had a Cyrillic "с".
inline constexpr std::string_view LevelCoins = "gameplay_level_\u0441oins";
inline constexpr std::string_view MetaFieldsCount = "meta_\u0441ount_of_fields";

}  // namespace Verdalis::UserProperties
