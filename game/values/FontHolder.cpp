#include "game/values/FontHolder.h"

#include "engine/drawing/DefaultFont.h"
#include "engine/objects/Packages.h"

namespace Verdalis {

void FontHolder::UpdateFontSettings(engine::Language language) {
  engine::SetDefaultFont(engine::Packages::Find<engine::Font>("Font_" + engine::Print(language)));
}

}  // namespace Verdalis
