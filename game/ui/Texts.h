// The game's texts in the player's language, by their keys.
#pragma once

#include "game/state/GameState.h"
#include "game/state/LocaleController.h"

namespace Verdalis {

inline const std::string& Trans(std::string_view key) { return Player<LocaleController>().Trans(key); }

// With the arguments in place of {0}, {1} …
template <class... A>
std::string TransFormat(std::string_view key, const A&... arguments) {
  return Player<LocaleController>().TransFormat(key, arguments...);
}

}  // namespace Verdalis
