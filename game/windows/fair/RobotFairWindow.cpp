#include "game/windows/fair/RobotFairWindow.h"

#include "engine/frames/ObjectTweens.h"
#include "game/events/RobotEvents.h"
#include "game/farm_views/FarmScope.h"
#include "game/records/RewardInfo.h"
#include "game/services/AnalyticsController.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/GameState.h"
#include "game/state/Reports.h"
#include "game/state/RobotsController.h"
#include "game/ui/tutorial/TutorialManager.h"

namespace Verdalis {

void RobotFairWindow::Describe(engine::Fields& f) {
  FIELDS(f, EnemyRobot, PlayerRobot, ReturnToFarmButton, EndLevelButton, BattleButton, PlayerRobotButton,
         PlayerRobotButtonGraphic, Indicator, VisualCompare, LeftLightPanel, RightLightPanel, LosingTomatoes, Confetti)
}

void RobotFairWindow::WhenOpened() {
  ReturnToFarmButton->Clicked.Add({this, &RobotFairWindow::Return});
  EndLevelButton->Clicked.Add({&Farm().WindowsHelper, &FarmWindowsHelper::ShowRobotsFairConfirmSkipWindow});
  PlayerRobotButton->Clicked.Add({this, &RobotFairWindow::ChooseRobot});
  BattleButton->Clicked.Add({this, &RobotFairWindow::Battle});
  VQ::Hear<Events::RobotFairRerun>(this, &RobotFairWindow::StartAgain);
  VQ::Hear<Events::Tutorials::TutorialFinished>(this, &RobotFairWindow::OnTutorialFinished);
  EnemyRobot->InitEnemyState(Farm());
  ShowChoice();
  LeftLightPanel->PlayStartAnimation();
  RightLightPanel->PlayStartAnimation();
  SoundHelper::OnRobotFairStart();

  const FarmInfoProvider& info = Farm().FarmInfoProvider;
  if (!info.IsCurFairPassed()) return;
  SetButtonsOn(false);
  Controller().Show();  // first, so that the result lies over it
  TellResult(info.IsPlayerWonInFair());
}

// The first time the farmer has something to say to the winner, and the window comes after it.
void RobotFairWindow::TellResult(bool hasWon) {
  if (hasWon && !TutorialManager::IsFairRobotWinTutorialFinished()) VQ::EventManager::Fire(Events::RobotFairWon{});
  if (TutorialManager::CurTutorialName() != TutorialManager::RobotFairWinTutorial) ShowResult(hasWon);
}

void RobotFairWindow::ShowResult(bool hasWon) {
  if (!Controller().IsInteractable()) return;  // the player has just left
  if (hasWon)
    Farm().WindowsHelper.ShowRobotsFairWinWindow();
  else
    Farm().WindowsHelper.ShowRobotsFairLoseWindow();
}

void RobotFairWindow::WhenClosed() {
  // The next scene has music of its own.
  if (!VerdalisContext::Instance().LoadingService.IsActive()) SoundHelper::OnRobotFairClose();
}

void RobotFairWindow::Return() {
  Reports().LogEvent(Events::Analytics::ReturnToLevelFromRobotFairEvent());
  Hide();
}

// --- The choice

void RobotFairWindow::SetButtonsOn(bool areOn) {
  for (const auto& button : {ReturnToFarmButton, EndLevelButton, PlayerRobotButton}) button->SetInteractable(areOn);
  BattleButton->SetInteractable(areOn && PlayerRobot->RobotState);
}

void RobotFairWindow::ShowChoice() {
  PlayerRobotButtonGraphic->SetActive(!PlayerRobot->RobotState);
  SetButtonsOn(true);
}

void RobotFairWindow::ChooseRobot() {
  Farm().WindowsHelper.ShowPlayerRobotsWindow(
      PlayerRobot->RobotState,
      engine::WhileLives(*this, [this](const std::shared_ptr<RobotState>& robot) { OnRobotSelected(robot); }));
}

void RobotFairWindow::OnRobotSelected(const std::shared_ptr<RobotState>& robot) {
  if (!robot || robot == PlayerRobot->RobotState) return;
  PlayerRobot->InitPlayerState(Farm(), robot);
  Indicator->RefreshIndicator(PlayerRobot->Points - EnemyRobot->Points);
  ShowChoice();
  VQ::EventManager::Fire(Events::PlayerFairRobotSelected{});
}

void RobotFairWindow::StartAgain() {
  _end.Kill();
  PlayerRobot->HideRobot();
  EnemyRobot->InitEnemyState(Farm());
  VisualCompare->Reset();
  Indicator->Reset();
  Farm().FarmManager.TrySetFairCompleteState(false);
  ShowChoice();
}

// --- The fight

void RobotFairWindow::Battle() {
  auto& robots = Player<RobotsController>();
  const auto [hasWon, points] = Farm().RobotFairManager.CalcWinner(PlayerRobot->Points, EnemyRobot->Points);
  if (hasWon && ++PlayerRobot->RobotState->FairWins >= robots.MaxRobotWins()) robots.IncrementChampionProgress();
  Farm().FarmManager.TrySetFairCompleteState(true);
  Farm().FarmManager.TrySetFairWonState(hasWon);
  SetButtonsOn(false);
  SoundHelper::OnRobotFairStartMachine();
  VisualCompare->Play(points, hasWon, [this, hasWon] { End(hasWon); });
}

void RobotFairWindow::End(bool hasWon) {
  SoundHelper::PlaySound(SoundHelper::FairGongId);
  _end = engine::Sequence(*this);
  _end.AppendInterval(1).AppendCallback([this, hasWon] {
    const auto prize = Player<RobotsController>().GetHonorableFairReward();
    Player<AnalyticsController>().FarmAnalyticsController().SendRobotFairCompetitionResultEvent(
        hasWon, PlayerRobot->RobotState->FairWins - (hasWon ? 1 : 0), PlayerRobot->Points, EnemyRobot->Points,
        prize ? *prize : RewardInfo());
    if (hasWon)
      PlayWin();
    else
      PlayLoss();
  });
}

void RobotFairWindow::PlayWin() {
  EnemyRobot->GoToLoseState();
  PlayerRobot->GoToWinState();
  Confetti->Play();
  SoundHelper::PlaySound(SoundHelper::FairWinId);
  _end = engine::Sequence(*this);
  _end.AppendInterval(2).AppendCallback([this] { TellResult(true); });
}

void RobotFairWindow::OnTutorialFinished(const Events::Tutorials::TutorialFinished& event) {
  if (event.TutorialName == TutorialManager::RobotFairWinTutorial) ShowResult(true);
}

void RobotFairWindow::PlayLoss() {
  EnemyRobot->GoToWinState();
  PlayerRobot->GoToLoseState();
  SoundHelper::PlaySound(SoundHelper::FairBooId);
  _end = engine::Sequence(*this);
  _end.AppendInterval(2)
      .AppendCallback([this] { LosingTomatoes->PlayAnimation(); })
      .AppendInterval(LosingTomatoes->Seconds())
      .AppendCallback([this] { TellResult(false); });
}

}  // namespace Verdalis
