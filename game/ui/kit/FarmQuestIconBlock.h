#pragma once

#include "engine/controls/Image.h"
#include "game/ui/GameComponent.h"
#include "game/values/Kinds.h"

namespace Verdalis {

class FarmInfoProvider;

// What a quest of the farm is about. Most kinds have an icon that says all; a field's crop needs a mark beside it.
class FarmQuestIconBlock final : public GameComponent {
 public:
  engine::Handle<engine::Image> ActiveQuestTypeIcon, SupportMark;
  std::shared_ptr<engine::Sprite> UpgradeSprite, RobotSprite, CoinSprite;

  void Init(const FarmInfoProvider& info, QuestType questType, int fieldIndex);  // -1: of the whole farm
  void Describe(engine::Fields& f) override;
};

}  // namespace Verdalis
