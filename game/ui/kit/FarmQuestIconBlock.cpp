#include "game/ui/kit/FarmQuestIconBlock.h"

#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {

void FarmQuestIconBlock::Describe(engine::Fields& f) {
  FIELDS(f, ActiveQuestTypeIcon, SupportMark, UpgradeSprite, RobotSprite, CoinSprite)
}

void FarmQuestIconBlock::Init(QuestType questType, const std::string& fieldType) {
  ActiveQuestTypeIcon->Sprite = Player<SpriteSetupController>().GetQuestIcon(questType, fieldType);
  const FarmQuestKind& kind = FarmQuestKind::Of(questType);
  SupportMark->Sprite = !kind.NamesField   ? nullptr
                        : kind.WantsRobots ? RobotSprite
                        : kind.CountsMoney ? CoinSprite
                                           : UpgradeSprite;
}

}  // namespace Verdalis
