#include "game/windows/robots/RobotWidgets.h"

#include "game/shell/sprites/RobotLook.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/MetaController.h"
#include "game/state/RobotsController.h"
#include "game/ui/NumberTexts.h"
#include "game/ui/Texts.h"
#include "game/values/LogTags.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void RobotAvatar::Describe(engine::Fields& f) {
  FIELDS(f, Figure, RobotLevelText)
  f("Effect", Effect, {.Optional = true});
}

void RobotAvatar::Init(const RobotState& robot) {
  Dress(*Figure, robot);
  RobotLevelText->SetText(TransFormat("Common.LevelTitle", robot.Level));
}

void RobotAvatar::PlayLevelUpVfx() {
  _jump.Complete();
  _jump = engine::PunchScale(Owner(), {0.1F, 0.1F, 0}, 0.6F, {.Count = 6}).SetEase(engine::Ease::OutBack);
  if (Effect) Effect->Play();
}

void ProgressBarDecorator::Describe(engine::Fields& f) {
  FIELDS(f, Bar)
  f("MultiplierText", MultiplierText, {.Optional = true});
}

namespace {

// Of the robot that is best now, as it would be at the last level.
template <class Now, class AtLevel>
float BestOf(Now now, AtLevel atLevel) {
  const auto& robots = Player<RobotsController>();
  float most = 0;
  std::string best;
  for (const auto& each : robots.GetSelectableRobotStates())
    if (const float value = now(each->Name); value > most) {
      most = value;
      best = each->Name;
    }
  return best.empty() ? 0 : atLevel(best, robots.GetRobotMaxLevel());
}

}  // namespace

void ProgressBarDecorator::InitAsIncome(const FarmInfoProvider& info, float income) {
  InitUI(income,
         BestOf([&](const std::string& name) { return info.GetRobotIncomeMult(name); },
                [&](const std::string& name, int level) { return info.GetFieldRobotIncomeMultAtLevel(name, level); }));
}

void ProgressBarDecorator::InitAsSpeed(const FarmInfoProvider& info, float speed) {
  InitUI(speed, BestOf([&](const std::string& name) { return info.GetRobotSpeedMult(name); },
                       [&](const std::string& name, int level) { return info.GetRobotSpeedMult(name, level); }));
}

void ProgressBarDecorator::InitUI(float current, float maximum) {
  Bar->Setup(current, maximum);
  if (MultiplierText) MultiplierText->SetText("x " + PrintFixed(current, 1));
}

Machine RobotView::Place() const {
  return NewPlace ? *NewPlace : Scope().FarmInfoProvider.RobotInfoProvider.WhereIs(RobotName);
}

void RobotStatsInfoBlock::Refresh() {
  const auto& robots = Player<RobotsController>();
  const auto robot = robots.GetRobotState(RobotName);
  if (!robot) return;
  Avatar->Init(*robot);
  const FarmInfoProvider& info = Scope().FarmInfoProvider;
  const RobotInfoProvider& rates = info.RobotInfoProvider;
  IncomeProgressBar->InitAsIncome(info, rates.GetRobotIncomeMultAtLevel(RobotName, robot->Level, Place()));
  SpeedProgressBar->InitAsSpeed(info, rates.GetRobotSpeedMultiplier(RobotName, robot->Level, Place()));
  WinPoints->SetText(engine::Format("{0}/{1}", robot->FairWins, robots.MaxRobotWins()));
}

void RobotActiveAbilityDescription::Refresh() {
  const auto& robots = Player<RobotsController>();
  const auto& owned = robots.GetRobotAbilities(RobotName);
  const auto& levels = robots.RobotAbilityLevels();
  const size_t due = static_cast<size_t>(robots.GetEstimatedAbilitiesCount(RobotName));
  const Machine place = Place();
  const bool canBeRaised = Player<MetaController>().HasUseForRobots();
  const bool isIdle = place.PlaceType == RobotInstalledPlaceType::Unknown;  // then all that it could do is lit
  for (size_t i = 0; i < AbilityElementsList.size(); ++i) {
    AbilityView& line = *AbilityElementsList[i];
    line.Owner().SetActive(i < owned.size() || i < due || (i < levels.size() && canBeRaised));
    if (i < owned.size())
      line.Init(*owned[i], isIdle || Scope().FarmInfoProvider.RobotInfoProvider.Works(*owned[i], RobotName, place));
    else if (i >= due && i < levels.size())
      line.InitLockedByLevelState(levels[i]);
    else if (i == owned.size())
      line.InitSelectAbilityState({this, &RobotActiveAbilityDescription::ShowSelectAbilityWindow});
    else
      line.InitLockedByOtherAbilitySelection();
  }
  if (due > owned.size() && owned.size() >= AbilityElementsList.size() && !std::exchange(_isReported, true))
    VQ::Log::TraceErrorFormat(VerdalisLogTag::State,
                              "Can't show {0} ability element  - not enough AbilityElementsList length", owned.size());
}

void RobotActiveAbilityDescription::ShowSelectAbilityWindow() {
  Scope().Windows().TryShowAbilitySelectionWindow(RobotName);
}

}  // namespace Verdalis
