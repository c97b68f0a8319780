#include "game/windows/robots/RobotInfoWindow.h"

#include "game/events/RobotEvents.h"
#include "game/farm/RobotsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/BalanceController.h"
#include "game/state/RobotsController.h"
#include "game/ui/PriceColor.h"
#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

MetaSubBalanceController& Tokens() { return Player<BalanceController>().MetaBalanceController; }

}  // namespace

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
  const RobotInfoProvider& info = Scope->FarmInfoProvider.RobotInfoProvider;
  NameText->SetText(RobotName);
  const int price = Price();
  const bool isMaxed = Player<RobotsController>().IsMaxedLevel(RobotName);
  UpgradePriceText->SetText(isMaxed ? Trans("Common.MaxLevel") : engine::Print(price));
  UpgradePriceIcon->SetActive(!isMaxed);
  UpgradePriceText->Color = PriceColor(isMaxed || Tokens().IsEnoughMetaSoft(price));
  UpgradeRobotButton->SetInteractable(CanPay(price));

  UpgradePanelRect->SetActive(!_isDecompiling);
  CurrentRobotStats->Owner().SetActive(!_isDecompiling);
  Description->Owner().SetActive(!_isDecompiling);
  DecompileRect->SetActive(_isDecompiling);
  const int meta = info.GetRobotDecompileMeta(RobotName);
  const bool canSpareIt = Scope->FarmInfoProvider.CanSpareRobot();
  DecompileDescriptionText->SetText(canSpareIt ? TransFormat("Gameplay.RobotInfoWindow.DecompileDescription", meta)
                                               : Trans("Gameplay.RobotInfoWindow.NeededForQuests"));
  DecompileRobotButton->SetInteractable(canSpareIt);
  DecompileMetaText->SetText(engine::Format("+{0}", meta));
}

// When there isn't enough for one level, that is what it shows.
int RobotInfoWindow::Price() const {
  const auto& robots = Player<RobotsController>();
  const int levels = MinMaxSwitcher->State()
                         ? robots.GetPossibleRobotLevelFromAllMeta(robots.GetRobotLevel(RobotName), Tokens().MetaSoft())
                         : 1;
  return robots.GetUpgradeMetaPrice(RobotName, std::max(levels, 1));
}

bool RobotInfoWindow::CanPay(int price) const {
  return price > 0 && Tokens().IsEnoughMetaSoft(price) &&
         Scope->FarmInfoProvider.RobotInfoProvider.IsRobotUpgradeUnlocked();
}

// Looks at the price again: the button may be a frame behind.
void RobotInfoWindow::Upgrade() {
  auto& robots = Player<RobotsController>();
  const auto robot = robots.GetRobotState(RobotName);
  const int price = Price();
  if (!robot || !CanPay(price) || !robots.TryUpgradeRobot(RobotName, price)) return;
  Tokens().TrySubMetaSoft(price, "upgrade_robot");
  MinMaxSwitcher->SetState(false);
  SoundHelper::PlaySound(SoundHelper::UpgradeSoundId);
  const bool learns = std::ranges::count(robots.RobotAbilityLevels(), robot->Level) > 0;
  if (!learns || !robot->AbilityStatesForSelection.empty())
    CurrentRobotStats->Avatar->PlayLevelUpVfx();
  else
    Scope->Windows().TryShowAbilitySelectionWindow(RobotName);
}

void RobotInfoWindow::Decompile() {
  auto& robots = Player<RobotsController>();
  const int meta = Farm().FarmInfoProvider.RobotInfoProvider.GetRobotDecompileMeta(RobotName);
  const auto robot = robots.GetRobotState(RobotName);
  if (!robots.TryToRemoveRobot(RobotName)) return;
  VQ::EventManager::Fire(Events::RobotDecompiled{robot, meta});
  Tokens().AddMetaSoft(meta);
  Farm().FarmManager.RobotsManager().TryRemoveFromOldPlace(RobotName);
  GameState::Instance().Save();
  RewardInfo reward;
  reward.MetaSoft = meta;
  Farm().RewardFlights.ShowReward(reward, &DecompileMetaText->Owner());
  SoundHelper::PlaySound(SoundHelper::GetRewardSoundId);
  Hide();
}

}  // namespace Verdalis
