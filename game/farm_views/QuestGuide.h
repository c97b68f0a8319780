#pragma once

#include "game/farm_views/FarmQuestCard.h"
#include "game/farm_views/MachineUpgradeButton.h"

namespace Verdalis {

// On a large farm the quest may ask for things that are out of sight. Then this stands at that edge of the screen, and
// a tap on it leads there: to what is to be upgraded, to the card with the reward, or to the end of the road.
class QuestGuide final : public FarmView {
 public:
  engine::Handle<FarmQuestCard> Quest;
  std::vector<engine::Handle<MachineUpgradeButton>> Machines;  // beside the fields
  engine::Handle<engine::Object> NextLevelButton;
  engine::Handle<engine::Button> Button;
  engine::Handle<FarmQuestIconBlock> IconBlock;
  engine::Handle<engine::Object> Arrow;  // shows up
  float Above = 0, Below = 0;            // of the view: what the bars hide

  void Describe(engine::Fields& f) override {
    FIELDS(f, Quest, Machines, NextLevelButton, Button, IconBlock, Arrow, Above, Below)
  }

 protected:
  void Init() override { Button->Clicked.Add({this, &QuestGuide::Lead}); }
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void AddWanted(const engine::Handle<MachineUpgradeButton>& machine);
  float WayTo(const engine::Object& place) const;  // from the view's nearest edge; 0 for what is seen
  const engine::Object* FindGoal() const;          // null while one of them is seen
  void Lead();

  std::vector<engine::Handle<const engine::Object>> _goals;  // any of them will do
};

}  // namespace Verdalis
