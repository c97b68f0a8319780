#include "game/windows/robots/SelectAbilityWindow.h"

#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/values/LogTags.h"
#include "game/windows/robots/AbilityTexts.h"

namespace Verdalis {

void SelectAbilityView::Describe(engine::Fields& f) {
  BaseAbilityView::Describe(f);
  FIELDS(f, AbilityDescription, SelectButton)
}

void SelectAbilityView::Init(std::shared_ptr<BaseAbilityState> ability) {
  Show(*ability);
  AbilityDescription->SetText(GetAbilityDescriptionText(*ability));
  _ability = std::move(ability);
  SelectButton->Clicked.Set({this, &SelectAbilityView::Select});
}

void SelectAbilityView::Select() { Owner().GetAbove<SelectAbilityWindow>()->Select(_ability); }

void SelectAbilityWindow::WhenOpened() {
  const auto& robots = Player<RobotsController>();
  const auto robot = robots.GetRobotState(RobotName);
  if (!robot) return Withdraw();
  robots.CreateAbilityStatesForSelection(static_cast<int>(AbilityViews.size()), *robot);
  auto offered = robot->AbilityStatesForSelection;
  std::ranges::stable_sort(offered, std::greater(), [](const auto& each) { return each->Level; });  // the best on top
  if (offered.empty()) return Withdraw();
  if (offered.size() < AbilityViews.size())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Window, "SelectAbilityWindow: only {0} abilities for {1}", offered.size(),
                              RobotName);
  Avatar->Init(*robot);
  for (size_t i = 0; i < AbilityViews.size(); ++i) {
    AbilityViews[i]->Owner().SetActive(i < offered.size());
    if (i < offered.size()) AbilityViews[i]->Init(offered[i]);
  }
}

void SelectAbilityWindow::Select(const std::shared_ptr<BaseAbilityState>& ability) {
  if (Farm().FarmManager.RobotsManager().TryTeach(RobotName, ability))
    SoundHelper::PlaySound(SoundHelper::UpgradeSoundId);
  // Who has raised him by many levels chooses several.
  const auto& robots = Player<RobotsController>();
  if (static_cast<int>(robots.GetRobotAbilities(RobotName).size()) < robots.GetEstimatedAbilitiesCount(RobotName))
    SetHidingCallback([scope = Scope, robot = RobotName] {
      const auto chooseNext = [&at = *scope, robot] { at.Windows().TryShowAbilitySelectionWindow(robot); };
      DelayedActionExecutor::Instance().AddAction(engine::WhileLives(*scope, chooseNext));  // once this window has gone
    });
  Hide();
}

}  // namespace Verdalis
