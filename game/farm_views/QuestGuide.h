#pragma once

#include "game/farm_views/FarmQuestCard.h"
#include "game/farm_views/MachineUpgradeButton.h"

namespace Verdalis {

// On a large farm the quest may ask for things that are out of sight. Then this stands at that edge of the screen, and
// a tap on it leads there: to what is to be upgraded, to the card with the reward, or to the end of the road.
class QuestGuide final : public FarmView {
 public:
  engine::Handle<FarmQuestCard> Quest;
  engine::Handle<engine::Object> NextLevelButton;
  engine::Handle<engine::Button> Button;
  engine::Handle<FarmQuestIconBlock> IconBlock;
  engine::Handle<engine::Object> Arrow;  // shows up

  void Describe(engine::Fields& f) override { FIELDS(f, Quest, NextLevelButton, Button, IconBlock, Arrow) }

 protected:
  void Init() override { Button->Clicked.Add({this, &QuestGuide::Lead}); }
  void Refresh() override;
  void WhenUpdated() override;

 private:
  float WayTo(const engine::Object& place) const {
    return Quest->Pages->WayTo({place.Position().X, place.Position().Y});
  }
  const engine::Object* FindGoal() const;  // null while one of them is seen
  void Lead();

  std::vector<engine::Handle<const engine::Object>> _goals;  // any of them will do
};

}  // namespace Verdalis
