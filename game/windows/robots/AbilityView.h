// Abilities as all windows show them: an icon, a name, and a star for each level.
#pragma once

#include "engine/controls/Image.h"
#include "game/records/AbilityStates.h"
#include "game/ui/kit/QuestBubbleView.h"

namespace Verdalis {

class BaseAbilityView : public GameComponent {
 public:
  engine::Handle<engine::Image> AbilityIcon;
  engine::Handle<engine::Label> AbilityName;
  std::vector<engine::Handle<engine::Image>> Stars;
  std::shared_ptr<engine::Sprite> EmptyStar, FullStar, LockedStar;

  void Describe(engine::Fields& f) override;

 protected:
  void Show(const BaseAbilityState& ability);
  void ShowUnknown(std::string text);
};

// One line in the list of a robot's abilities. What is said again changes nothing, so views may say it in `Refresh`.
class AbilityView final : public BaseAbilityView {
 public:
  engine::Handle<engine::Object> UnlockedState, LockedState, DescriptionMark;
  engine::Handle<engine::Group> Fade;
  engine::Handle<engine::Button> ShowDescButton, SelectAbilityButton;
  engine::Handle<QuestBubbleView> DescriptionBubble;

  void Init(const BaseAbilityState& ability, bool isLit);  // not where it changes nothing
  void InitLockedByLevelState(int level);                  // from which on the robot has it
  void InitLockedByOtherAbilitySelection();
  void InitSelectAbilityState(const engine::Callback<>& select);  // the player may choose one

  void Describe(engine::Fields& f) override;

 private:
  void ShowAs(bool isChosen, bool isDim, std::string description = {});
};

}  // namespace Verdalis
