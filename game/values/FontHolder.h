#pragma once

#include "engine/base/Platform.h"

namespace Verdalis {

// The letters of a language. Some languages write the same letter in another way, as Chinese and Japanese do, and a
// font may have a letter that looks wrong beside those of one language. Such a language has a font of its own, an asset
// named "Font_Japanese", whose stand-ins are in the order that it needs. The others share the game's.
class FontHolder {
 public:
  static void UpdateFontSettings(engine::Language language);
};

}  // namespace Verdalis
