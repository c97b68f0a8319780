#pragma once

#include <string>
#include <string_view>

namespace Verdalis {

// Names a sound of the game: one that serves everywhere, or one that a region has for itself.
struct SoundId {
  std::string_view Value;  // used during the call only
  int RegionIndex = 0;
  bool IsCommon = true;

  bool IsValid() const { return !Value.empty() && (IsCommon || RegionIndex >= 0); }
  std::string ToString() const;  // "(Common, click)"
};

}  // namespace Verdalis
