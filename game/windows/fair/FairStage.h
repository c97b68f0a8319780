// What stands on the stage of the robot fair. Each part plays its own piece; the fair's window says when.
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "engine/controls/Label.h"
#include "engine/controls/Performers.h"
#include "engine/frames/Tween.h"
#include "game/ui/GameComponent.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

struct FarmScope;
struct RobotState;

// One side of the duel, with what it brings along. Nobody is seen there until a robot is put up.
class RobotsFairRobot final : public GameComponent {
 public:
  std::shared_ptr<Verdalis::RobotState> RobotState;
  int Points = 0;

  engine::Handle<engine::FigureGraphic> RobotSkeleton;
  engine::Handle<engine::Object> RobotStats;
  engine::Handle<engine::Label> RobotName, RobotLevelText, RobotStarText, RobotIncomeText, LevelPointsText,
      StarPointsText, IncomePointsText;
  void Describe(engine::Fields& f) override;

  void InitEnemyState(FarmScope& farm);  // the same one for the whole level
  void InitPlayerState(FarmScope& farm, std::shared_ptr<Verdalis::RobotState> robot);
  void GoToWinState();
  void GoToLoseState();
  void HideRobot();

 protected:
  void WhenCreated() override;

 private:
  void ShowRobot(int stars, const SoftCurrency& income);
};

// A dial with the player's chance in percent.
class RobotFairChanceIndicator final : public GameComponent {
 public:
  engine::Handle<engine::Label> ChanceText;
  engine::Handle<engine::Object> Arrow;
  void Describe(engine::Fields& f) override { FIELDS(f, ChanceText, Arrow) }

  void RefreshIndicator(int pointsDifference);
  void Reset();

 protected:
  void WhenCreated() override;

 private:
  void Show(int chance);
};

// Lamps that go on one after the other, fast at first.
class RobotFairLampPanel final : public GameComponent {
 public:
  std::vector<engine::Handle<engine::Object>> Lights;
  void Describe(engine::Fields& f) override { FIELDS(f, Lights) }

  void PlayStartAnimation();

 private:
  void ToggleLights(int count);
};

// The power machine: both bars race up and down, and then the gong tells that it is decided.
class RobotFairVisualCompare final : public GameComponent {
 public:
  engine::Handle<engine::Slider> PlayerSlider, EnemySlider;  // from 0 to 100
  engine::Handle<engine::FigureGraphic> GongSkeleton;
  void Describe(engine::Fields& f) override { FIELDS(f, PlayerSlider, EnemySlider, GongSkeleton) }

  // The loser's bar stays behind by so many points. `whenStruck` is called with the gong's sound.
  void Play(int points, bool hasPlayerWon, std::function<void()> whenStruck);
  void Reset();

 protected:
  void WhenCreated() override;

 private:
  void OnGong(const std::string& event);

  engine::Sequence _race;
  std::function<void()> _whenStruck;
};

// What the audience thinks of the loser.
class RobotFairTomatoes final : public GameComponent {
 public:
  engine::Handle<engine::FigureGraphic> Tomatoes;
  void Describe(engine::Fields& f) override { FIELDS(f, Tomatoes) }

  void PlayAnimation();
  float Seconds() const { return Tomatoes->Seconds("Throw"); }

 protected:
  void WhenCreated() override;

 private:
  void OnAnimation(const std::string& event);
};

}  // namespace Verdalis
