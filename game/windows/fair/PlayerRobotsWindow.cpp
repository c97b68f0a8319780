#include "game/windows/fair/PlayerRobotsWindow.h"

#include "game/events/RobotEvents.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

// --- A card

void PlayerRobotCard::Describe(engine::Fields& f) {
  FIELDS(f, SelectRobotButton, SelectedToggle, BackgroundImage, Robot, RobotNameText, RobotLevelText,
         RobotAbilityPointsText, RobotIncomeText, WinText, StatsStateRoot, ChampionStateRoot)
}

void PlayerRobotCard::WhenCreated() {
  GameComponent::WhenCreated();
  SelectRobotButton->Clicked.Add({this, &PlayerRobotCard::OnClick});
}

void PlayerRobotCard::Init(std::shared_ptr<RobotState> robot, const SoftCurrency& income) {
  CardRobotState = std::move(robot);
  const auto& robots = Player<RobotsController>();
  const bool isChampion = robots.IsRobotChampion(CardRobotState->Name);
  Dress(*Robot, *CardRobotState);
  RobotNameText->SetText(CardRobotState->Name);
  RobotLevelText->SetText(TransFormat("Common.LevelTitle", CardRobotState->Level));
  RobotAbilityPointsText->SetText(engine::Print(robots.GetRobotAbilitiesStars(*CardRobotState)));
  RobotIncomeText->SetText(income.ToString());
  WinText->SetText(engine::Format("{0}/{1}", CardRobotState->FairWins, robots.MaxRobotWins()));
  if (auto sprites = Player<SpriteSetupController>().SharedFarmSpriteSetup())
    BackgroundImage->Sprite = sprites->GetRobotCardBackgroundByChampionType(isChampion ? RobotChampionType::Champion
                                                                                       : RobotChampionType::Default);
  StatsStateRoot->SetActive(!isChampion);
  ChampionStateRoot->SetActive(isChampion);
  SelectRobotButton->SetInteractable(!isChampion);
}

// --- The window

void PlayerRobotsWindow::WhenOpened() {
  const auto robots = Farm().RobotFairManager.GetSortedPlayerRobotsList(Player<RobotsController>().AllStates());
  for (size_t i = 0; i < PlayerRobotsList.size(); ++i) {
    PlayerRobotCard& card = *PlayerRobotsList[i];
    card.Owner().SetActive(i < robots.size());
    if (i >= robots.size()) continue;
    card.Init(robots[i], Farm().FarmInfoProvider.CurSoft());
    card.Selected.Add({this, &PlayerRobotsWindow::OnSelect});
  }
  const bool canAnyCompete = !robots.empty() && !Player<RobotsController>().IsRobotChampion(robots.front()->Name);
  Nobody->SetActive(!canAnyCompete);
  SelectAndCloseWindow->Owner().SetActive(canAnyCompete);
  SelectAndCloseWindow->Clicked.Add({this, &PlayerRobotsWindow::Hide});
  SetHidingCallback([this] {
    if (WhenChosen) WhenChosen(SelectedRobot);
  });
  DelayedActionExecutor::Instance().AddAction([] { VQ::EventManager::Fire(Events::PlayerRobotsInitialized{}); });
}

void PlayerRobotsWindow::Refresh() {
  for (const auto& card : PlayerRobotsList)
    card->SelectedToggle->SetOn(SelectedRobot && card->CardRobotState == SelectedRobot);
  SelectAndCloseWindow->SetInteractable(SelectedRobot != nullptr);
}

// A second tap takes the choice back.
void PlayerRobotsWindow::OnSelect(PlayerRobotCard& card) {
  SelectedRobot = card.CardRobotState == SelectedRobot ? nullptr : card.CardRobotState;
}

}  // namespace Verdalis
