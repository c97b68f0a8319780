#include "game/ui/tutorial/TutorialManager.h"

#include "game/events/TutorialEvents.h"
#include "game/farm/FarmInfoProvider.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/HoleScreen.h"
#include "game/ui/tutorial/TutorialController.h"
#include "game/ui/tutorial/TutorialPrerequisites.h"
#include "game/ui/tutorial/TutorialStepView.h"
#include "game/values/LogTags.h"

namespace Verdalis {

using VQ::EventManager;

namespace {

bool NeedsSceneForItself(const TutorialDesc& tutorial) {
  return std::ranges::count(tutorial.Prerequisites, TutorialPrerequisiteType::NoWindows, &TutorialPrerequisite::Type) >
         0;
}

bool PointsAtSomething(const TutorialStepDesc& step) {
  return std::ranges::count(step.Holes, TutorialHoleTargetType::Point, &TutorialHoleInfo::Target) == 0;
}

// Everything that it points at.
bool IsInView(const TutorialStepDesc& step) {
  return std::ranges::all_of(step.Holes, [](const TutorialHoleInfo& each) {
    const TutorialTarget* target = TutorialTarget::Find(each.Target, each.TargetParam);
    return target ? target->IsInView() : each.Target == TutorialHoleTargetType::Point;
  });
}

// Some lead to the paddock first. Who sees that already, as on a wide screen, begins with what follows.
int FirstStepOf(const TutorialDesc& tutorial) {
  const auto& steps = tutorial.Steps;
  const bool leadsThere = std::ranges::count(steps[0].Holes, "ToPaddock", &TutorialHoleInfo::TargetParam) > 0;
  return leadsThere && steps.size() > 1 && IsInView(steps[1]) ? 1 : 0;
}

bool IsItsTime(const TutorialDesc& tutorial) {
  const bool isPlayerFree =
      NeedsSceneForItself(tutorial) ? VerdalisContext::Instance().WindowManager.IsSceneFree() : Attention::IsFree();
  return isPlayerFree && IsInView(tutorial.Steps[static_cast<size_t>(FirstStepOf(tutorial))]);
}

}  // namespace

TutorialManager::TutorialManager() = default;
TutorialManager::~TutorialManager() = default;

void TutorialManager::Describe(engine::Fields& f) { FIELDS(f, TutorialStepView) }

const std::string& TutorialManager::CurTutorialName() {
  static const std::string none;
  const TutorialManager* manager = Instance();
  return manager && manager->_current ? manager->_current->TutorialName : none;
}

int TutorialManager::CurrentStep() {
  const TutorialManager* manager = Instance();
  return manager ? manager->_step : 0;
}

bool TutorialManager::IsFinished(std::string_view tutorialName) {
  return Player<TutorialController>().IsTutorialStateFinished(tutorialName);
}

bool TutorialManager::IsRobotUpgradeTutorialFinished() {
  return Player<TutorialController>().IsTutorialFinished(RobotUpgradeTutorials);
}

bool TutorialManager::IsPaddockBlockerTutorialFinished() {
  const int level = Player<GameplayController>().CurLevelId().GlobalIndex();
  if (level == 0) return IsFinished(PaddockScrollTutorial);
  const FarmInfoProvider info(GameState::Instance());
  const bool isUpgradeFirst = (level == 1 && !info.GetAvailableToSelectRobots().empty()) || info.IsOldPlayerUpdate();
  return !isUpgradeFirst || IsRobotUpgradeTutorialFinished();
}

void TutorialManager::OnSceneLoad() {
  _info.reset();
  _controllers.reset();
}

void TutorialManager::Activate() {
  OnSceneLoad();
  _controllers = GameState::Instance().KeepControllers();
  _info = std::make_unique<FarmInfoProvider>(GameState::Instance());
}

bool TutorialManager::CanStartTutorial(const std::string& tutorialName, const std::string& fileName) const {
  return !_current && Player<TutorialController>().CanStartTutorial(tutorialName, fileName);
}

bool TutorialManager::ArePrerequisitesCompleted(const TutorialDesc& tutorial) const {
  return !tutorial.Steps.empty() && std::ranges::all_of(tutorial.Prerequisites, [&](const TutorialPrerequisite& each) {
    const std::optional<bool> holds = _info ? IsPrerequisiteCompleted(each, *_info) : std::nullopt;
    if (!holds)
      VQ::Log::TraceErrorFormat(VerdalisLogTag::Tutorial, "Can't check prerequisite {0} for {1} - checker not found",
                                each.Type, tutorial.TutorialName);
    return holds.value_or(false);
  });
}

bool TutorialManager::TryStartTutorial(const std::string& fileName, const std::string& tutorialName) {
  Desc tutorial = Player<TutorialController>().GetTutorialDescFromCache(fileName);
  if (!tutorial || !CanStartTutorial(tutorialName, fileName)) return false;
  const bool isReady = ArePrerequisitesCompleted(*tutorial);
  if (isReady && IsItsTime(*tutorial)) {
    StartTutorial(std::move(tutorial));
    return true;
  }
  const bool knowsItsPlace = isReady && (NeedsSceneForItself(*tutorial) || PointsAtSomething(tutorial->Steps[0]));
  if (!tutorial->CanWait && !knowsItsPlace) return false;
  const std::string& scene = engine::Scenes::Active()->Name();
  if (const auto found = std::ranges::find(_pending, tutorial, &Waiting::Tutorial); found != _pending.end()) {
    found->Scene = scene;
  } else {
    _pending.push_back({tutorial, scene});
    EventManager::Fire(Events::PendingTutorialAdded{tutorial});
  }
  return false;
}

bool TutorialManager::TryStartPendingTutorial() {
  if (_current || _pending.empty() || !Attention::IsFree() ||
      std::exchange(_seen, engine::Changes::Count()) == engine::Changes::Count())
    return false;
  const auto found = std::find_if(_pending.rbegin(), _pending.rend(), [this](const Waiting& each) {
    return each.Scene == engine::Scenes::Active()->Name() &&
           CanStartTutorial(each.Tutorial->TutorialName, each.Tutorial->Name()) &&
           ArePrerequisitesCompleted(*each.Tutorial) && IsItsTime(*each.Tutorial);
  });
  if (found == _pending.rend()) return false;
  const Desc tutorial = found->Tutorial;
  _pending.erase(std::next(found).base());
  EventManager::Fire(Events::PendingTutorialRemoved{tutorial});
  StartTutorial(tutorial);
  return true;
}

// It is saved as finished before anybody hears of it, so that it is never shown twice.
void TutorialManager::StartTutorial(Desc tutorial) {
  const std::string name = tutorial->TutorialName;
  _current = std::move(tutorial);
  _lesson.Take();
  _step = FirstStepOf(*_current);
  ShowStep();
  Player<TutorialController>().SetTutorialCompleted(name);
  EventManager::Fire(Events::Tutorials::TutorialStarted{name});
}

void TutorialManager::ShowStep() {
  const Desc tutorial = _current;
  _skipTimer.Reset();
  _lostTimer.Reset(AwaitedDuration);
  _canSkip = false;
  TutorialStepView->Owner().SetActive(true);
  EventManager::Fire(Events::Tutorials::TutorialChangedStep{tutorial->TutorialName, _step});
  TutorialStepView->InitStep(tutorial->Steps[static_cast<size_t>(_step)], tutorial->TutorialName, _step);
}

void TutorialManager::OnTutorialEvent(TutorialEventType type, const std::optional<std::string>& param) {
  if (!_current) return;
  const TutorialStepDesc& step = _current->Steps[static_cast<size_t>(_step)];
  if (TutorialStepView->OnTutorialEvent(type, param)) {
    NextStep();
  } else if (_canSkip && type == TutorialEventType::Skip && !step.UseWholeScreenTapArea &&
             !step.DisableSafeTimerOnThisStep) {
    FinishTutorial();
  }
}

bool TutorialManager::IsSpeechAt(engine::Vector2 worldPoint) const {
  return TutorialStepView->SpeechArea().Contains(worldPoint);
}

void TutorialManager::NextStep() {
  if (_step + 1 == std::ssize(_current->Steps)) return FinishTutorial();
  ++_step;
  ShowStep();
}

// To the last step from which the player gets there again. When there is none, or he has done in his own way what was
// to be shown, the tutorial ends.
void TutorialManager::GoBack() {
  const auto leadsOn = [](const TutorialStepDesc& step) { return PointsAtSomething(step) && IsInView(step); };
  do --_step;
  while (_step >= 0 && !leadsOn(_current->Steps[static_cast<size_t>(_step)]));
  if (_step < 0 || !ArePrerequisitesCompleted(*_current)) return FinishTutorial();
  ShowStep();
}

void TutorialManager::FinishTutorial() {
  const std::string name = CurTutorialName();
  _step = 0;
  _current = nullptr;
  _lesson.Free();
  HoleScreen::Instance()->HideAllHoles();
  TutorialStepView->Owner().SetActive(false);
  EventManager::Fire(Events::Tutorials::TutorialFinished{name});
}

void TutorialManager::WhenUpdated() {
  if (!_lesson.IsWhole()) return;
  if (_skipTimer.DeltaTick()) _canSkip = true;
  if (IsInView(_current->Steps[static_cast<size_t>(_step)]))
    _lostTimer.Reset(LostDuration);
  else if (!engine::Input::Fingers().empty())
    _lostTimer.Reset();
  else if (_lostTimer.DeltaTick())
    GoBack();
}

}  // namespace Verdalis
