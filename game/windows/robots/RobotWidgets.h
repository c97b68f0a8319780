// What the robots' windows have in common. Each of these views shows the robot whose name its window gives it.
#pragma once

#include "engine/controls/Performers.h"
#include "game/ui/kit/ProgressBar.h"
#include "game/ui/windows/BaseWindow.h"
#include "game/windows/robots/AbilityView.h"

namespace Verdalis {

class FarmInfoProvider;
struct RobotState;

// A robot with its level.
class RobotAvatar final : public GameComponent {
 public:
  engine::Handle<engine::FigureGraphic> Figure;
  engine::Handle<engine::Label> RobotLevelText;
  engine::Handle<engine::ParticleGraphic> Effect;

  void Init(const RobotState& robot);
  void PlayLevelUpVfx();
  void Describe(engine::Fields& f) override;

 private:
  engine::Tween _jump;
};

// How good a robot is, on its way to the most that any robot of the player can reach.
class ProgressBarDecorator final : public GameComponent {
 public:
  engine::Handle<SliderProgressBar> Bar;
  engine::Handle<engine::Label> MultiplierText;

  void InitAsIncome(const FarmInfoProvider& info, float income);
  void InitAsSpeed(const FarmInfoProvider& info, float speed);
  void Describe(engine::Fields& f) override;

 private:
  void InitUI(float current, float maximum);
};

class RobotView : public View {
 public:
  std::string RobotName;
  std::optional<Machine> NewPlace;  // shows the robot as it would be there, and otherwise as it is

 protected:
  Machine Place() const;
  SceneScope& Scope() const { return *Owner().GetAbove<BaseWindow>()->Scope; }
};

// Its looks, its level, what it earns, how fast it is, and how often it has won at the fair.
class RobotStatsInfoBlock final : public RobotView {
 public:
  engine::Handle<RobotAvatar> Avatar;
  engine::Handle<ProgressBarDecorator> IncomeProgressBar, SpeedProgressBar;
  engine::Handle<engine::Label> WinPoints;
  void Describe(engine::Fields& f) override { FIELDS(f, Avatar, IncomeProgressBar, SpeedProgressBar, WinPoints) }

 protected:
  void Refresh() override;
};

// All that it can do or will learn. What the player may choose now is a button.
class RobotActiveAbilityDescription final : public RobotView {
 public:
  std::vector<engine::Handle<AbilityView>> AbilityElementsList;
  void Describe(engine::Fields& f) override { FIELDS(f, AbilityElementsList) }

 protected:
  void Refresh() override;

 private:
  void ShowSelectAbilityWindow();
  bool _isReported = false;
};

}  // namespace Verdalis
