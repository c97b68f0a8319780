#pragma once

#include "engine/device/Device.h"
#include "framework/core/ProjectContext.h"

namespace Verdalis {

// Pages outside the game. Their addresses are settings of the device's storage; a build without one has no such page,
// and what would lead there stays closed.
enum class OutsideLink { Store, Survey, SiblingGame, Privacy };

inline std::string AddressOf(OutsideLink link) {
  constexpr std::array settings{"store_address", "survey_address", "sibling_game_address", "privacy_address"};
  return VQ::ProjectContextResolver::DeviceStorage()->GetString(settings.at(static_cast<size_t>(link)));
}
inline bool HasOutsideLink(OutsideLink link) { return !AddressOf(link).empty(); }
inline void OpenOutside(OutsideLink link) {
  if (const std::string address = AddressOf(link); !address.empty()) engine::Device::Current().Open(address);
}

}  // namespace Verdalis
