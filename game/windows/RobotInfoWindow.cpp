#include "game/windows/RobotInfoWindow.h"

#include "game/farm_views/FarmScope.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BalanceController.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

// "speed_boost" is called "Gameplay.RobotAbilityNames.SpeedBoost".
const std::string& NameOf(const std::string& ability) {
  std::string key;
  for (bool isFirst = true; char each : ability) {
    if (each != '_') key += isFirst ? static_cast<char>(std::toupper(each)) : each;
    isFirst = each == '_';
  }
  return Trans("Gameplay.RobotAbilityNames." + key);
}

}  // namespace

void RobotInfoWindow::Describe(engine::Fields& f) {
  FIELDS(f, Robot, NameText, LevelText, IncomeText, SpeedText, PriceText, HintText, UpgradeButton, Abilities, Choices,
         ChoiceRoot)
}

void RobotInfoWindow::WhenOpened() {
  UpgradeButton->Clicked.Add({this, &RobotInfoWindow::Upgrade});
  Choices.at(0)->Clicked.Add({this, &RobotInfoWindow::Choose<0>});
  Choices.at(1)->Clicked.Add({this, &RobotInfoWindow::Choose<1>});
  Choices.at(2)->Clicked.Add({this, &RobotInfoWindow::Choose<2>});
  if (!Player<RobotsController>().HasRobot(RobotName)) Withdraw();
}

void RobotInfoWindow::Refresh() {
  auto& robots = Player<RobotsController>();
  const auto robot = robots.GetRobotState(RobotName);
  const auto sprites = Player<SpriteSetupController>().SharedFarmSpriteSetup();
  if (!robot || !sprites) return;
  const FarmInfoProvider& info = Scope->FarmInfoProvider;
  const auto factor = [](float value) { return engine::RoundTo(static_cast<double>(value), 2); };
  Dress(*Robot, *robot);
  NameText->SetText(robot->Name);
  LevelText->SetText(TransFormat("Common.LevelTitle", robot->Level));
  IncomeText->SetText(TransFormat("Gameplay.RobotInfoWindow.Income", factor(info.GetRobotIncomeMult(RobotName))));
  SpeedText->SetText(TransFormat("Gameplay.RobotInfoWindow.Speed", factor(info.GetRobotSpeedMult(RobotName))));

  const bool isMaxed = robots.IsMaxedLevel(RobotName);
  const int price = isMaxed ? 0 : robots.GetUpgradeMetaPrice(RobotName, 1);
  PriceText->SetText(isMaxed ? Trans("Common.MaxLevel") : engine::Print(price));
  UpgradeButton->SetInteractable(!isMaxed && Player<BalanceController>().MetaBalanceController.IsEnoughMetaSoft(price));

  for (size_t i = 0; i < Abilities.size(); ++i) {
    const bool isThere = i < robot->AbilityStates.size();
    Abilities[i]->Sprite =
        isThere ? sprites->GetRobotAbilitySprite(robot->AbilityStates[i]->Name) : sprites->UnknownAbility;
  }
  const auto& offered = robot->AbilityStatesForSelection;
  ChoiceRoot->SetActive(!offered.empty());
  HintText->SetText(offered.empty() ? std::string() : Trans("Gameplay.RobotInfoWindow.SelectAbility"));
  for (size_t i = 0; i < Choices.size(); ++i) {
    engine::Object& choice = Choices[i]->Owner();
    choice.SetActive(i < offered.size());
    if (i >= offered.size()) continue;
    choice.Find("Icon")->Get<engine::Image>()->Sprite = sprites->GetRobotAbilitySprite(offered[i]->Name);
    choice.Find("Title")->Get<engine::Label>()->SetText(NameOf(offered[i]->Name));
  }
}

void RobotInfoWindow::Upgrade() {
  auto& robots = Player<RobotsController>();
  const auto robot = robots.GetRobotState(RobotName);
  if (!robot || robots.IsMaxedLevel(RobotName)) return;
  const SoftCurrency price = robots.GetUpgradeMetaPrice(RobotName, 1);
  if (!Player<BalanceController>().MetaBalanceController.TrySubMetaSoft(price, "upgrade_robot")) return;
  robots.TryUpgradeRobot(RobotName, price);
  SoundHelper::PlaySound(SoundHelper::UpgradeSoundId);
  const int allowed = robots.GetEstimatedAbilitiesCount(RobotName);
  if (static_cast<int>(robot->AbilityStates.size()) < allowed)
    robots.CreateAbilityStatesForSelection(static_cast<int>(Choices.size()), *robot);
}

void RobotInfoWindow::ChooseAbility(size_t index) {
  const auto robot = Player<RobotsController>().GetRobotState(RobotName);
  if (!robot || index >= robot->AbilityStatesForSelection.size()) return;
  const auto chosen = robot->AbilityStatesForSelection[index];
  robot->AbilityStatesForSelection.clear();
  Player<RobotsController>().TryAddAbility(*robot, chosen);
}

}  // namespace Verdalis
