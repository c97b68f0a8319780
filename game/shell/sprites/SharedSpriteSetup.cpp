#include "game/shell/sprites/SharedSpriteSetup.h"

namespace Verdalis {

void SharedSpriteSetup::Describe(engine::Fields& f) { FIELDS(f, Entries, BoosterEntries) }

void SharedSpriteSetup::CheckDescription() {
  if (Entries.Has(SharedSpriteType::None))
    VQ::Log::TraceError(VerdalisLogTag::SpriteSetup, this, "SharedSpriteSetup: wrong description");
}

}  // namespace Verdalis
