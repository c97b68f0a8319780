#include "game/windows/robots/RobotInfoWindow.h"

#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/BalanceController.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"
#include "game/ui/PriceColor.h"
#include "game/ui/Texts.h"

namespace Verdalis {

void RobotInfoWindow::Describe(engine::Fields& f) {
  FIELDS(f, NameText, UpgradePriceText, UpgradePriceIcon, DecompileDescriptionText, DecompileMetaText,
         CurrentRobotStats, Description, MinMaxSwitcher, UpgradeRobotButton, DecompileStateButton, DecompileRobotButton,
         CancelDecompileButton, UpgradePanelRect, DecompileRect)
}

void RobotInfoWindow::WhenOpened() {
  if (!Player<RobotsController>().HasRobot(RobotName)) return Withdraw();
  CurrentRobotStats->RobotName = Description->RobotName = RobotName;
  MinMaxSwitcher->Init(false);
  UpgradeRobotButton->Clicked.Add({this, &RobotInfoWindow::Upgrade});
  DecompileStateButton->Clicked.Add({this, &RobotInfoWindow::ToggleDecompileState<true>});
  CancelDecompileButton->Clicked.Add({this, &RobotInfoWindow::ToggleDecompileState<false>});
  DecompileRobotButton->Clicked.Add({this, &RobotInfoWindow::Decompile});
}

void RobotInfoWindow::Refresh() {
  NameText->SetText(RobotName);
  const int price = Player<RobotsController>().GetUpgradeMetaPrice(RobotName, Levels());
  const bool isMaxed = Player<RobotsController>().IsMaxedLevel(RobotName);
  const bool canRaise = Farm().FarmManager.RobotsManager().CanRaise(RobotName, Levels());
  UpgradePriceText->SetText(isMaxed ? Trans("Common.MaxLevel") : engine::Print(price));
  UpgradePriceIcon->SetActive(!isMaxed);
  UpgradePriceText->Color = PriceColor(isMaxed || canRaise);
  UpgradeRobotButton->SetInteractable(canRaise);
  const bool isOfUse = Player<MetaController>().HasUseForRobots();  // otherwise there is nothing to raise him for
  UpgradeRobotButton->Owner().SetActive(isOfUse);
  MinMaxSwitcher->Owner().SetActive(isOfUse);

  UpgradePanelRect->SetActive(!_isDecompiling);
  CurrentRobotStats->Owner().SetActive(!_isDecompiling);
  const bool hasAbilities = isOfUse || Player<RobotsController>().GetEstimatedAbilitiesCount(RobotName) > 0;
  Description->Owner().SetActive(!_isDecompiling && hasAbilities);
  DecompileRect->SetActive(_isDecompiling);
  const int meta = Farm().FarmInfoProvider.RobotInfoProvider.GetRobotDecompileMeta(RobotName);
  const bool canSpareIt = Farm().FarmInfoProvider.CanSpareRobot();
  DecompileDescriptionText->SetText(canSpareIt ? TransFormat("Gameplay.RobotInfoWindow.DecompileDescription", meta)
                                               : Trans("Gameplay.RobotInfoWindow.NeededForQuests"));
  DecompileRobotButton->SetInteractable(canSpareIt);
  DecompileMetaText->SetText(engine::Format("+{0}", meta));
}

// When there isn't enough for one level, that is what it shows.
int RobotInfoWindow::Levels() const {
  const auto& robots = Player<RobotsController>();
  const SoftCurrency& tokens = Player<BalanceController>().MetaBalanceController.MetaSoft();
  const int inReach = robots.GetPossibleRobotLevelFromAllMeta(robots.GetRobotLevel(RobotName), tokens);
  return MinMaxSwitcher->State() ? std::max(inReach, 1) : 1;
}

void RobotInfoWindow::Upgrade() {
  if (!Farm().FarmManager.RobotsManager().TryRaise(RobotName, Levels())) return;
  MinMaxSwitcher->SetState(false);
  SoundHelper::PlaySound(SoundHelper::UpgradeSoundId);
  const auto& robots = Player<RobotsController>();
  const auto robot = robots.GetRobotState(RobotName);
  const bool learns = std::ranges::count(robots.RobotAbilityLevels(), robot->Level) > 0;
  if (!learns || !robot->AbilityStatesForSelection.empty())
    CurrentRobotStats->Avatar->PlayLevelUpVfx();
  else
    Scope->Windows().TryShowAbilitySelectionWindow(RobotName);
}

void RobotInfoWindow::Decompile() {
  RewardInfo reward;
  reward.MetaSoft = Farm().FarmInfoProvider.RobotInfoProvider.GetRobotDecompileMeta(RobotName);
  if (!Farm().FarmManager.RobotsManager().TryDismantle(RobotName)) return;
  Farm().RewardFlights.ShowReward(reward, &DecompileMetaText->Owner());
  SoundHelper::PlaySound(SoundHelper::GetRewardSoundId);
  Hide();
}

}  // namespace Verdalis
