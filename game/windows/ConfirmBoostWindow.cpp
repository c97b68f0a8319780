#include "game/windows/ConfirmBoostWindow.h"

#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BoostersController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void ConfirmBoostWindow::WhenOpened() {
  auto& farm = static_cast<FarmScope&>(*Scope);
  TitleText->SetText(Trans(engine::Format("Gameplay.ConfirmBoosterWindow.{0}Title", BoosterType)));
  if (auto shared = Player<SpriteSetupController>().SharedSpriteSetup())
    BoosterIcon->Sprite = shared->GetBoosterRewardSprite(BoosterType);
  const bool isTimeSkip = BoosterType == Verdalis::BoosterType::TimeSkip;
  if (isTimeSkip)
    _income = farm.FarmInfoProvider.GetTimeWarpMoney(Player<DefsController>().GetTimeSkipBoosterTime(), false, true);
  TimeSkipRewardText->SetText(isTimeSkip ? _income.ToString() : std::string());
  TimeSkipRewardText->Owner().Parent()->SetActive(isTimeSkip);
  ConfirmBoosterButton->Clicked.Add({this, &ConfirmBoostWindow::Confirm});
  CancelBoosterButton->Clicked.Add({this, &ConfirmBoostWindow::Cancel});
  SetHidingCallback([this] { WhenHidden(); });
}

void ConfirmBoostWindow::Confirm() {
  auto farm = std::static_pointer_cast<FarmScope>(Scope);
  Hide();
  if (!Player<BoostersController>().TryActivateBooster(BoosterType, true)) return;
  BoostersManager& boosters = farm->FarmManager.BoostersManager();
  if (BoosterType == Verdalis::BoosterType::TimeSkip) {
    farm->FarmManager.AddMoney(_income);
  } else if (BoosterType == Verdalis::BoosterType::LevelSkip) {
    farm->WindowsHelper.TryShowLevelRewardConfirmWindow(true);  // first: the quests' end would ask for the fair
    boosters.CompleteLevel();
  } else if (auto active = farm->FarmManager.FarmQuestsManager().GetActiveQuestsIndexes(); !active.empty()) {
    boosters.CompleteQuestByBooster(active.front());
  }
}

void ConfirmBoostWindow::Cancel() {
  Hide();
  VQ::EventManager::Fire(Events::BoosterCanceled{});
}

}  // namespace Verdalis
