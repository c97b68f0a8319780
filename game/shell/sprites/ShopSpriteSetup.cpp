#include "game/shell/sprites/ShopSpriteSetup.h"

namespace Verdalis {

void ShopSpriteSetup::Chest::Describe(engine::Fields& f) { FIELDS(f, ChestSprite, ChestWindowSprite) }

void ShopSpriteSetup::Describe(engine::Fields& f) {
  FIELDS(f, ChestSprites, BoosterSprites, SoftPackSprites, HardPackSprites, MetaPackSprites, CurrencySprites)
}

}  // namespace Verdalis
