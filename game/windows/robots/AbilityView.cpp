#include "game/windows/robots/AbilityView.h"

#include "game/shell/sprites/SpriteSetupController.h"
#include "game/ui/Texts.h"
#include "game/windows/robots/AbilityTexts.h"

namespace Verdalis {

void BaseAbilityView::Describe(engine::Fields& f) {
  FIELDS(f, AbilityIcon, AbilityName, Stars, EmptyStar, FullStar, LockedStar)
}

void BaseAbilityView::Show(const BaseAbilityState& ability) {
  AbilityName->SetText(GetAbilityNameText(ability));
  if (const auto pictures = Player<SpriteSetupController>().SharedFarmSpriteSetup())
    AbilityIcon->Sprite = pictures->GetRobotAbilitySprite(ability.Name);
  for (size_t i = 0; i < Stars.size(); ++i)
    Stars[i]->Sprite = static_cast<int>(i) <= ability.Level ? FullStar : EmptyStar;
}

void BaseAbilityView::ShowUnknown(std::string text) {
  AbilityName->SetText(std::move(text));
  if (const auto pictures = Player<SpriteSetupController>().SharedFarmSpriteSetup())
    AbilityIcon->Sprite = pictures->UnknownAbility;
  for (const auto& star : Stars) star->Sprite = LockedStar;
}

void AbilityView::Describe(engine::Fields& f) {
  BaseAbilityView::Describe(f);
  FIELDS(f, UnlockedState, LockedState, DescriptionMark, Fade, ShowDescButton, SelectAbilityButton, DescriptionBubble)
}

void AbilityView::ShowAs(bool isChosen, bool isDim, std::string description) {
  UnlockedState->SetActive(isChosen);
  LockedState->SetActive(!isChosen);
  Fade->SetAlpha(isDim ? 0.5F : 1);
  DescriptionMark->SetActive(!description.empty());
  ShowDescButton->SetInteractable(!description.empty());
  DescriptionBubble->SetText(std::move(description));
}

void AbilityView::Init(const BaseAbilityState& ability, bool isLit) {
  Show(ability);
  ShowAs(true, !isLit, GetAbilityDescriptionText(ability));
}

void AbilityView::InitLockedByLevelState(int level) {
  ShowUnknown(TransFormat("Gameplay.RobotInfoWindow.AbilityUnlockRequirements", level));
  ShowAs(true, true);
}

void AbilityView::InitLockedByOtherAbilitySelection() {
  ShowUnknown(Trans("Gameplay.RobotInfoWindow.UnlockAbilityAbove"));
  ShowAs(true, false);
}

void AbilityView::InitSelectAbilityState(const engine::Callback<>& select) {
  ShowUnknown({});
  ShowAs(false, false);
  SelectAbilityButton->Clicked.Set(select);
}

}  // namespace Verdalis
