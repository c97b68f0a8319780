#include "game/ui/kit/FarmQuestIconBlock.h"

#include "game/farm/FarmInfoProvider.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {

void FarmQuestIconBlock::Describe(engine::Fields& f) {
  FIELDS(f, ActiveQuestTypeIcon, SupportMark, UpgradeSprite, RobotSprite, CoinSprite)
}

void FarmQuestIconBlock::Init(const FarmInfoProvider& info, QuestType questType, int fieldIndex) {
  const FarmQuestKind& kind = FarmQuestKind::Of(questType);
  ActiveQuestTypeIcon->Sprite = kind.Upgrades == RobotInstalledPlaceType::Truck
                                    ? info.TruckInfoProvider.GetTruckQuestIcon()
                                    : Player<SpriteSetupController>().GetQuestIcon(
                                          questType, fieldIndex < 0 ? "" : info.GetFieldType(fieldIndex));
  SupportMark->Sprite = !kind.NamesField   ? nullptr
                        : kind.WantsRobots ? RobotSprite
                        : kind.CountsMoney ? CoinSprite
                                           : UpgradeSprite;
}

}  // namespace Verdalis
