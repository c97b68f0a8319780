#include "game/ui/tutorial/TutorialWatchers.h"

#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/events/MetaEvents.h"
#include "game/events/QuestEvents.h"
#include "game/events/RobotEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/shell/context/DelayedActionExecutor.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/HoleScreen.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {
namespace {

using namespace Events;
using namespace Events::Meta;
using namespace Events::Tutorials;

std::optional<std::string> ToText(const std::string& text) { return text; }
std::optional<std::string> ToText(int number) { return std::to_string(number); }
std::optional<std::string> ToText(bool flag) { return flag ? "True" : "False"; }
std::optional<std::string> ToText(std::nullopt_t) { return {}; }
std::optional<std::string> ToText(const std::optional<std::string>& text) { return text; }

constexpr auto Empty = [](const auto&) { return std::string(); };
constexpr auto Absent = [](const auto&) { return std::nullopt; };

// An event, its name in tutorials, and its parameter there.
template <class E, auto T, auto P = Empty>
struct Row {
  using Event = E;
  static constexpr auto Type = T;
  static std::optional<std::string> Param(const E& event) { return ToText(std::invoke(P, event)); }
};

template <class... Rows>
struct Table {
  template <class Watcher>
  static void Listen(Watcher* watcher) {
    (VQ::EventManager::Subscribe<typename Rows::Event>(watcher, {watcher, &Watcher::template On<Rows>}), ...);
  }
  template <class Watcher>
  static void Rest(Watcher* watcher) {
    (VQ::EventManager::Unsubscribe<typename Rows::Event>({watcher, &Watcher::template On<Rows>}), ...);
  }
};

constexpr auto IndexInGroup = [](const QuestEnded& event) { return event.QuestIndex.QuestIndex; };
// The farmer comes back to a field without being a robot.
constexpr auto FieldOfRobot = [](const RobotPlacedOnField& event) {
  return event.IsReplaced ? ToText(event.FieldIndex) : std::nullopt;
};

using Start = TutorialStartTriggerType;
using Triggers = Table<
    Row<GameplayPartStarted, Start::GameplayPartStarted, &GameplayPartStarted::SceneName>,
    Row<TutorialStoredObjectsAppeared, Start::StoredObjectsAppeared>,
    Row<TutorialAnimationCompleted, Start::AnimationComplete, &TutorialAnimationCompleted::AnimationName>,
    Row<TutorialHalfQuestsPassed, Start::HalfQuestsCompleted>, Row<BalanceSoftAdded, Start::AddedSoft>,
    Row<QuestEnded, Start::QuestEnded, IndexInGroup>, Row<RobotPlacedOnField, Start::RobotPlacedOnField, FieldOfRobot>,
    Row<FieldOpened, Start::FieldOpened, &FieldOpened::FieldIndex>, Row<CameraZoomStarted, Start::CameraZoomStarted>,
    Row<CameraZoomCompleted, Start::CameraZoomCompleted>,
    Row<StartLevelButtonWasPressed, Start::StartLevelButtonPressed>, Row<BoosterAdded, Start::BoosterAdded>,
    Row<StartAnimationShown, Start::StartAnimationShown>, Row<PlayerRobotsInitialized, Start::PlayerRobotsInitialized>,
    Row<PlayerFairRobotSelected, Start::PlayerRobotSelected>, Row<RobotFairWon, Start::RobotFairWon>,
    Row<PlayerGetFirstChampion, Start::PlayerGotFirstChampion>>;

using Step = TutorialEventType;
using StepEvents =
    Table<Row<TutorialClick, Step::Click, &TutorialClick::TargetParam>,
          Row<TutorialPointerUp, Step::PointerUp, &TutorialPointerUp::TargetParam>,
          Row<TutorialPointerDown, Step::PointerDown, &TutorialPointerDown::TargetParam>,
          Row<TutorialFieldPlaced, Step::FieldPlaced, Absent>,
          Row<GameplayPartStarted, Step::SceneStarted, &GameplayPartStarted::SceneName>,
          Row<FieldUpgradeButtonShown, Step::FieldUpgradeButtonShown>,
          Row<QuestCompleteButtonShown, Step::QuestCompleteButtonShown>, Row<BalanceSoftAdded, Step::SoftAdded>,
          Row<QuestEnded, Step::QuestEnded>, Row<TutorialEndDrag, Step::EndDrag, &TutorialEndDrag::TargetParam>,
          Row<RobotPlacedOnField, Step::RobotPlacedOnField, FieldOfRobot>,
          Row<WorkerStart, Step::WorkerStart, &WorkerStart::FieldIndex>,
          Row<TutorialQuestDescriptionShown, Step::QuestDescriptionShown>,
          Row<MainRectScrollSideEnded, Step::MainRectScrollSideEnded, &MainRectScrollSideEnded::Side>,
          Row<RobotPlacedOnArea, Step::RobotPlacedOnArea>, Row<MetaSoftChanged, Step::MetaAdded>,
          Row<AbilityAddedToRobot, Step::AbilityAddedToRobot>, Row<CameraZoomStarted, Step::CameraZoomStarted>,
          Row<CameraZoomCompleted, Step::CameraZoomCompleted>,
          Row<MetaObjectPlaced, Step::BuildingMerged, &MetaObjectPlaced::Merged>>;

// Events of windows have the window's class as parameter.
template <class Type>
std::optional<Type> TypeOf(WindowState state) {
  switch (state) {
    case WindowState::Hidden: return Type::WindowHidden;
    case WindowState::Appear: return Type::WindowAppeared;
    case WindowState::Shown: return Type::WindowShown;
    default: return {};
  }
}
std::string ClassOf(const Window_StateChanged& event) { return engine::TypeName(typeid(event.Window->Window())); }

}  // namespace

void TutorialTriggerWatcher::WhenFirstFrame() {
  VQ::Hear<TutorialStarted>(this, &TutorialTriggerWatcher::Rest);
  VQ::Hear<TutorialFinished>(this, &TutorialTriggerWatcher::Listen);
  VQ::Hear<TutorialCacheUpdated>(this, &TutorialTriggerWatcher::UpdateTutorials);
  if (!TutorialManager::IsTutorialActive()) Listen();
  UpdateTutorials();
}

void TutorialTriggerWatcher::Listen() {
  Triggers::Listen(this);
  VQ::Hear<Window_StateChanged>(this, &TutorialTriggerWatcher::OnWindow);
}

void TutorialTriggerWatcher::Rest() {
  Triggers::Rest(this);
  VQ::EventManager::Unsubscribe<Window_StateChanged>({this, &TutorialTriggerWatcher::OnWindow});
}

void TutorialTriggerWatcher::UpdateTutorials() { _tutorials = Player<TutorialController>().ActiveTutorials(); }

void TutorialTriggerWatcher::OnWindow(const Window_StateChanged& event) {
  if (const auto type = TypeOf<Start>(event.State)) TryStartTutorial(*type, ClassOf(event));
}

void TutorialTriggerWatcher::TryStartTutorial(Start type, const std::string& param) {
  TutorialManager* manager = TutorialManager::Instance();
  if (!manager || TutorialManager::IsTutorialActive()) return;
  for (const auto& each : std::vector(_tutorials))
    if (each->Trigger.Matches(type, param) && manager->TryStartTutorial(each->Name(), each->TutorialName)) {
      std::erase_if(_tutorials, [&](const auto& other) { return other->TutorialName == each->TutorialName; });
      return;
    }
}

void DebugTutorialTrigger::WhenFirstFrame() {
  VQ::Hear<TutorialFieldPlaced>(this, &DebugTutorialTrigger::OnFieldPlaced);
}

void DebugTutorialTrigger::OnFieldPlaced() {
  VQ::EventManager::Unsubscribe<TutorialFieldPlaced>({this, &DebugTutorialTrigger::OnFieldPlaced});
  DelayedActionExecutor::Instance().AddAction(
      engine::WhileLives(*this, [this] { VQ::EventManager::Fire(TutorialAnimationCompleted{AnimationName}); }));
}

void TutorialEventsWatcher::WhenFirstFrame() {
  VQ::Hear<TutorialStarted>(this, &TutorialEventsWatcher::Listen);
  VQ::Hear<TutorialFinished>(this, &TutorialEventsWatcher::Rest);
  if (TutorialManager::IsTutorialActive()) Listen();
}

void TutorialEventsWatcher::Listen() {
  StepEvents::Listen(this);
  VQ::Hear<Window_StateChanged>(this, &TutorialEventsWatcher::OnWindow);
  HoleScreen::Instance()->OnTap.Subscribe(this, {this, &TutorialEventsWatcher::OnTap});
}

void TutorialEventsWatcher::Rest() {
  StepEvents::Rest(this);
  VQ::EventManager::Unsubscribe<Window_StateChanged>({this, &TutorialEventsWatcher::OnWindow});
  HoleScreen::Instance()->OnTap.Unsubscribe({this, &TutorialEventsWatcher::OnTap});
}

void TutorialEventsWatcher::Tell(Step type, const std::optional<std::string>& param) {
  TutorialManager::Instance()->OnTutorialEvent(type, param);
}

// A slow reader taps what he has read in order to go on.
void TutorialEventsWatcher::OnTap(engine::Vector2 place) {
  if (!TutorialManager::Instance()->IsSpeechAt(place)) Tell(Step::Skip, {});
}

void TutorialEventsWatcher::OnWindow(const Window_StateChanged& event) {
  if (const auto type = TypeOf<Step>(event.State)) Tell(*type, ClassOf(event));
}

}  // namespace Verdalis
