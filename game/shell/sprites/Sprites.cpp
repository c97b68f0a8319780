#include "game/shell/sprites/Sprites.h"

#include "game/shell/sprites/RobotCatalogues.h"
#include "game/shell/sprites/SpriteSetupController.h"

namespace Verdalis {

void RegisterSprites() {
  engine::Types::Add<FieldSpriteSetup, MetaObjectsSetup, RarityRelatedAnimationsContainer, RegionSpriteSetup,
                     RobotAvatarsContainer, RobotCardSpritesContainer, SharedFarmSpriteSetup, SharedSpriteSetup,
                     ShopSpriteSetup>();
}

}  // namespace Verdalis
