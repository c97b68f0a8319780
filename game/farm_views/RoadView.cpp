#include "game/farm_views/RoadView.h"

#include "game/events/FarmEvents.h"
#include "game/events/QuestEvents.h"
#include "game/shell/sprites/RegionSpriteSetup.h"
#include "game/state/FarmController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void RoadView::Describe(engine::Fields& f) {
  FIELDS(f, Ground, Car, StartCarPosition, FinishCarPosition, Wheels, NextLevelButton, NextLevelText)
}

void RoadView::Init() {
  NextLevelButton->Clicked.Add({this, &RoadView::GoOn});
  VQ::Hear<Events::QuestEnded>(this, &RoadView::RewardLevel);
  VQ::Hear<Events::BoosterActivated>(this, &RoadView::OnBoosterUsed);
  RewardLevel();
  _isWaiting = Info().CanEndLevel();
  if (_isWaiting) Car->SetLocalPosition(StartCarPosition->LocalPosition());
}

// Before the fair, which has a prize of its own. Elsewhere the reward comes with the level's end, as for those who have
// skipped the level and ended the game before they took it.
void RoadView::RewardLevel() {
  if (Info().CanEndLevel() && Info().CanOpenFair() && !Info().IsCurLevelRewardTaken())
    Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(!IsFairLeft());
}

// Before its quests end: they would ask for the fair.
void RoadView::OnBoosterUsed(const Events::BoosterActivated& event) {
  if (event.BoosterType == BoosterType::LevelSkip) Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(true);
}

void RoadView::Refresh() {
  if (const auto region = RegionLook()) Ground->Sprite = region->EndLevelRoad;
  const bool isLast = Player<FarmController>().IsLastLevel(Info().LevelId());
  NextLevelText->SetText(Trans(IsFairLeft() ? "Gameplay.RobotsFair.BeginFair"
                               : isLast     ? "Gameplay.QuestUI.ToTown"
                                            : "Gameplay.QuestUI.NextLevel"));
  const bool canEnd = Info().CanEndLevel();
  NextLevelButton->Owner().SetActive(canEnd);
  if (canEnd && !std::exchange(_isWaiting, true)) {
    Drive(*StartCarPosition);
    NextLevelButton->Owner().SetLocalScale({0, 0, 1});
    ShowButton(true);
  }
  Car->SetActive(_isWaiting);
}

engine::Tween RoadView::Drive(const engine::Object& to) {
  for (const auto& wheel : Wheels) RotateTo(*wheel, {0, 0, -360 * 5}, 1, engine::Turn::BeyondCircle);
  return MoveTo(*Car, engine::Axis::X, to.LocalPosition().X, 1, engine::Space::Local).SetEase(engine::Ease::InOutBack);
}

bool RoadView::IsFairLeft() const { return Info().CanOpenFair() && !Info().IsFairPrizeTaken(); }

void RoadView::GoOn() {
  if (IsFairLeft()) {
    Farm().WindowsHelper.ShowRobotsFairWindow();
    return;
  }
  ShowButton(false);
  Drive(*FinishCarPosition).OnComplete([this] { DriveOff(); });
}

void RoadView::DriveOff() {
  // The game was ended while the player looked at what he had got.
  if (Info().IsCurLevelRewardTaken()) {
    Farm().FarmManager.TryEndLevel(nullptr);
    return;
  }
  // The button comes back when no window will: the level must not be without an end.
  if (!Farm().WindowsHelper.TryShowLevelRewardConfirmWindow(true)) ShowButton(true);
}

void RoadView::ShowButton(bool isShown) {
  const float size = isShown ? 1 : 0;
  NextLevelButton->SetInteractable(isShown);
  ScaleTo(NextLevelButton->Owner(), {size, size, 1}, isShown ? 0.3F : 0.5F).SetEase(engine::Ease::InOutBack);
}

}  // namespace Verdalis
