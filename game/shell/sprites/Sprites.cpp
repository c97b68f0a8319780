#include "game/shell/sprites/Sprites.h"

#include "game/shell/sprites/SpriteSetupController.h"

namespace Verdalis {

void RegisterSprites() {
  engine::Types::Add<FieldSpriteSetup, MetaObjectsSetup, RegionSpriteSetup, SharedFarmSpriteSetup, SharedSpriteSetup,
                     ShopSpriteSetup>();
}

}  // namespace Verdalis
