#include "game/windows/fair/FairStage.h"

#include "engine/controls/ControlTweens.h"
#include "engine/frames/ObjectTweens.h"
#include "game/events/RobotEvents.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/RobotLook.h"
#include "game/state/RobotsController.h"
#include "game/ui/Texts.h"

namespace Verdalis {

using engine::Ease;

// --- The robots

void RobotsFairRobot::Describe(engine::Fields& f) {
  FIELDS(f, RobotSkeleton, RobotStats, RobotName, RobotLevelText, RobotStarText, RobotIncomeText, LevelPointsText,
         StarPointsText, IncomePointsText)
}

void RobotsFairRobot::WhenCreated() {
  GameComponent::WhenCreated();
  HideRobot();
}

void RobotsFairRobot::HideRobot() {
  RobotState = nullptr;
  RobotSkeleton->Owner().SetActive(false);
  RobotStats->SetActive(false);
}

void RobotsFairRobot::InitEnemyState(FarmScope& farm) {
  constexpr int64_t Wealth = 1'000'000'000'000;  // the opponent is valued as if it were very rich, whatever it shows
  RobotFairManager& fair = farm.RobotFairManager;
  const auto& robots = Player<RobotsController>();
  RobotState = fair.TryGetEnemyFairRobot();
  if (!RobotState) {
    RobotState = Player<RobotsController>().GenerateRobotState(fair.GetEnemyLevel());
    fair.SaveEnemyRobot(RobotState);
  }
  Points = fair.GetEnemyRobotPoints(*RobotState, SoftCurrency(Wealth));
  const int forRest = Points - robots.GetPointsFromRobotLevel(RobotState->Level),
            forOneStarEach = static_cast<int>(RobotState->AbilityStates.size()) * robots.GetPointsFromAbilityLevel(0);
  const SoftCurrency income = fair.GetRandomSoftCurrencyForEnemy(forRest - forOneStarEach);
  const int left = forRest - robots.GetPointsFromIncome(income);
  // As many stars as its points are worth, though it may need more abilities for them than it has: nobody sees those.
  const int most = std::max(robots.GetPointsFromAbilityLevel(robots.MaxAbilityStarLevel() - 1), 1);
  const int abilities = std::max(static_cast<int>(RobotState->AbilityStates.size()), (left + most - 1) / most);
  ShowRobot(fair.GetEnemyFakeAbilitiesStars(abilities, left), income);
}

void RobotsFairRobot::InitPlayerState(FarmScope& farm, std::shared_ptr<Verdalis::RobotState> robot) {
  RobotState = std::move(robot);
  Points = farm.RobotFairManager.GetPlayerRobotPoints(*RobotState);
  ShowRobot(farm.RobotFairManager.GetAbilitiesStars(*RobotState, 0), farm.FarmInfoProvider.CurSoft());
}

// Beside each thing stands what it is worth, so that the player can see what his chance is made of.
void RobotsFairRobot::ShowRobot(int stars, const SoftCurrency& income) {
  const auto& robots = Player<RobotsController>();
  const int forLevel = robots.GetPointsFromRobotLevel(RobotState->Level),
            forIncome = robots.GetPointsFromIncome(income);
  LevelPointsText->SetText(engine::Format("+{0}", forLevel));
  StarPointsText->SetText(engine::Format("+{0}", Points - forLevel - forIncome));
  IncomePointsText->SetText(engine::Format("+{0}", forIncome));
  RobotName->SetText(engine::Format("{0}: {1}", RobotState->Name, Points));
  RobotLevelText->SetText(TransFormat("Common.LevelTitle", RobotState->Level));
  RobotStarText->SetText(engine::Print(stars));
  RobotIncomeText->SetText(income.ToString());
  RobotStats->SetActive(true);
  RobotSkeleton->Owner().SetActive(true);
  Dress(*RobotSkeleton, *RobotState);
  RobotSkeleton->Play("idle");
  PunchScale(RobotSkeleton->Owner(), {0, 0.12F, 0}, 0.5F, {.Count = 3});  // it lands on the stage
}

void RobotsFairRobot::GoToWinState() {
  Dress(*RobotSkeleton, *RobotState);  // it may be a champion now
  RobotSkeleton->Play("win");
}

void RobotsFairRobot::GoToLoseState() { RobotSkeleton->Play("lose", false); }

// --- The chance

void RobotFairChanceIndicator::WhenCreated() {
  GameComponent::WhenCreated();
  Reset();
}

void RobotFairChanceIndicator::Show(int chance) {
  ChanceText->SetText(TransFormat("Gameplay.RobotsFair.SucessIndicator", chance));
}

void RobotFairChanceIndicator::Reset() {
  engine::Tweens::KillAll(*Arrow);
  Arrow->SetLocalRotation({});
  Show(0);
}

void RobotFairChanceIndicator::RefreshIndicator(int pointsDifference) {
  constexpr float ZeroAngle = -5, MaxAngle = -175;
  const int chance = RobotFairManager::ChanceOf(pointsDifference);
  engine::Tweens::KillAll(*Arrow);
  RotateTo(*Arrow, {0, 0, ZeroAngle + (MaxAngle - ZeroAngle) * static_cast<float>(chance) / 100}, 2)
      .SetEase(Ease::OutBack);
  Show(chance);
}

// --- The lamps

void RobotFairLampPanel::ToggleLights(int count) {
  for (size_t i = 0; i < Lights.size(); ++i) Lights[i]->SetActive(static_cast<int>(i) < count);
}

void RobotFairLampPanel::PlayStartAnimation() {
  ToggleLights(1);
  const int last = static_cast<int>(Lights.size()) - 1;
  TweenTo(
      *this, [] { return 0; }, [this](int lit) { ToggleLights(lit + 1); }, last, 7)
      .SetEase(Ease::OutCubic);
}

// --- The power machine

void RobotFairVisualCompare::WhenCreated() {
  GameComponent::WhenCreated();
  GongSkeleton->Happened.Add({this, &RobotFairVisualCompare::OnGong});
}

void RobotFairVisualCompare::Reset() {
  _race.Kill();
  _whenStruck = nullptr;
  PlayerSlider->SetValue(0);
  EnemySlider->SetValue(0);
}

void RobotFairVisualCompare::Play(int points, bool hasPlayerWon, std::function<void()> whenStruck) {
  constexpr int RepeatCycles = 2;
  constexpr float Seconds = 0.5F, Full = 100, Low = 10;
  Reset();
  _whenStruck = std::move(whenStruck);
  _race = engine::Sequence(*this);
  const auto move = [&](float player, float enemy) {
    _race.Append(ValueTo(*PlayerSlider, player, Seconds).SetEase(Ease::InOutQuad))
        .Join(ValueTo(*EnemySlider, enemy, Seconds).SetEase(Ease::InOutQuad));
  };
  for (int cycle = 0; cycle < RepeatCycles; ++cycle) {
    move(Full, Full);
    move(Low, Low);
  }
  const float behind = Full - static_cast<float>(points);
  move(Full, Full);
  move(hasPlayerWon ? Full : behind, hasPlayerWon ? behind : Full);
  _race.AppendCallback([this] { GongSkeleton->Play("hit", false); });
}

void RobotFairVisualCompare::OnGong(const std::string& event) {
  if (event != "hit" || !_whenStruck) return;
  PunchScale(*GongSkeleton->Owner().Parent(), {0.04F, 0.04F, 0}, 0.6F);  // the whole stage shakes
  std::exchange(_whenStruck, nullptr)();
}

// --- The tomatoes

void RobotFairTomatoes::WhenCreated() {
  GameComponent::WhenCreated();
  Tomatoes->Happened.Add({this, &RobotFairTomatoes::OnAnimation});
}

void RobotFairTomatoes::PlayAnimation() { Tomatoes->Play("Throw", false); }

void RobotFairTomatoes::OnAnimation(const std::string& event) {
  if (event == "images/Hit") VQ::EventManager::Fire(Events::TomatoHit{});
  if (event == "images/Whoosh") VQ::EventManager::Fire(Events::TomatoThrow{});
}

}  // namespace Verdalis
