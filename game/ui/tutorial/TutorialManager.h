#pragma once

#include <array>
#include <optional>

#include "framework/core/CustomTimer.h"
#include "game/ui/Attention.h"
#include "game/ui/GameComponent.h"
#include "game/ui/tutorial/TutorialDesc.h"

namespace Verdalis {

class FarmInfoProvider;
class HoleScreen;
class TutorialStepView;

// Runs the tutorials, one at a time, step by step. It comes with the first scene and stays for the whole run; the
// questions can be asked at any time, and before that nothing runs:
//
//   if (TutorialManager::IsTutorialActive()) return;
class TutorialManager final : public ImmortalSingleton<TutorialManager> {
 public:
  using Names = std::span<const std::string_view>;

  // Those that others follow
  static constexpr std::string_view FarmBasicTutorial = "Farm_basics",
                                    PaddockScrollTutorial = "Farm_robot_drag_level_1",
                                    ShopUnlockingTutorial = "Farm_upgrade_robot", EnterToMetaTutorial = "Farm_ToMeta",
                                    MetaIntroTutorial = "Meta_intro",
                                    MetaPregameBoostersTutorial = "Meta_Pregame_Boosters",
                                    RobotFairOpenTutorial = "RobotFairIntro",
                                    RobotFairWinTutorial = "Robot_Fair_Winner",
                                    RobotFairFirstChampion = "Robot_Fair_First_Champion";
  static constexpr std::array DropAreaTutorials{PaddockScrollTutorial,
                                                std::string_view("Farm_robot_drag_updated_players")};
  static constexpr std::array RobotUpgradeTutorials{ShopUnlockingTutorial,
                                                    std::string_view("Farm_upgrade_robot_updated_players")};
  static bool IsOneOf(Names names, std::string_view name) { return std::ranges::find(names, name) != names.end(); }

  static const std::string& CurTutorialName();  // empty when none runs
  static bool IsTutorialActive() { return !CurTutorialName().empty(); }
  static bool IsOneActive(Names names) { return IsOneOf(names, CurTutorialName()); }
  static bool IsPregameTutorialActive() { return CurTutorialName() == MetaPregameBoostersTutorial; }
  static int CurrentStep();

  static bool IsFairRobotWinTutorialFinished() { return IsFinished(RobotFairWinTutorial); }
  static bool IsFairFirstChampionTutorialFinished() { return IsFinished(RobotFairFirstChampion); }
  static bool IsMetaTutorialFinished() { return IsFinished(MetaIntroTutorial); }
  static bool IsCanOpenMetaTutorialFinished() { return IsFinished(EnterToMetaTutorial); }
  static bool IsRobotUpgradeTutorialFinished();  // either version, or there is none
  static bool IsPaddockBlockerTutorialFinished();
  static bool IsScrollBlockerTutorialActive() { return !IsPaddockBlockerTutorialFinished(); }

  // Between a scene's start and the next change of scenes it can tell what the tutorials wait for.
  void Activate();
  void OnSceneLoad();

  // One that has all it needs waits in its scene until the player is free and sees what it points at; when it neither
  // points at anything nor needs the scene for itself, it begins at once or never. One that lacks something waits only
  // if it can.
  bool TryStartTutorial(const std::string& fileName, const std::string& tutorialName);
  bool TryStartPendingTutorial();  // the one that came last
  // `param` is absent where the event has none.
  void OnTutorialEvent(TutorialEventType type, const std::optional<std::string>& param);
  bool IsSpeechAt(engine::Vector2 worldPoint) const;  // the speaker or his bubble
  void FinishTutorial();

  TutorialManager();
  ~TutorialManager() override;
  void Describe(engine::Fields& f) override;

 protected:
  void AfterLevelStarted() override {}
  void WhenUpdated() override;

 private:
  using Desc = std::shared_ptr<const TutorialDesc>;
  struct Waiting {
    Desc Tutorial;
    std::string Scene;
  };
  static constexpr float SkipDuration = 5;  // on one step, until the player may end the tutorial by tapping beside it
  // Without what a step is about, until the tutorial goes back to it: what has yet to appear takes its time.
  static constexpr float AwaitedDuration = 2, LostDuration = 1;

  static bool IsFinished(std::string_view tutorialName);
  bool CanStartTutorial(const std::string& tutorialName, const std::string& fileName) const;
  bool ArePrerequisitesCompleted(const TutorialDesc& tutorial) const;
  void StartTutorial(Desc tutorial);
  void NextStep();
  void ShowStep();
  void GoBack();

  engine::Handle<Verdalis::TutorialStepView> TutorialStepView;
  std::shared_ptr<const void> _controllers;  // that it refers to: a game may be loaded meanwhile
  std::unique_ptr<FarmInfoProvider> _info;
  std::vector<Waiting> _pending;
  uint64_t _seen = 0;  // the changes after which none of them could begin
  Attention _lesson;
  Desc _current;
  int _step = 0;
  VQ::CustomTimer _skipTimer{SkipDuration};
  VQ::CustomTimer _lostTimer{AwaitedDuration};
  bool _canSkip = false;
};

}  // namespace Verdalis
