#include "game/ui/kit/FarmQuestIconBlock.h"

#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"

namespace Verdalis {

void FarmQuestIconBlock::Describe(engine::Fields& f) {
  FIELDS(f, ActiveQuestTypeIcon, SupportMark, UpgradeSprite, RobotSprite, CoinSprite)
}

void FarmQuestIconBlock::Init(QuestType questType, const std::string& fieldType) {
  ActiveQuestTypeIcon->Sprite = Player<SpriteSetupController>().GetQuestIcon(questType, fieldType);
  SupportMark->Sprite = questType == QuestType::UpgradeField ? UpgradeSprite
                        : questType == QuestType::SetRobotOnFieldWithLevel || questType == QuestType::HireManager
                            ? RobotSprite
                        : questType == QuestType::CollectSoftFromField ? CoinSprite
                                                                       : nullptr;
}

}  // namespace Verdalis
