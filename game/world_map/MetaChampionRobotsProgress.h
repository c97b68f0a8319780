#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "game/events/TutorialEvents.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

// A medal for each champion of the robot fair. The first one and a full row bring a reward.
class MetaChampionRobotsProgress final : public MapView {
 public:
  engine::Handle<engine::Object> Panel;  // there while fairs are in the game
  engine::Handle<engine::Slider> ProgressSlider;
  std::vector<engine::Handle<engine::Image>> Medals;
  void Describe(engine::Fields& f) override { FIELDS(f, Panel, ProgressSlider, Medals) }

  void SetProgressBar();  // fills it anew, and then gives what is due
  void CheckChampionRewards();

 protected:
  void WhenFirstFrame() override;
  void Refresh() override;

 private:
  static bool IsFirstRewardDue();
  static bool IsFullRewardDue();
  void ShowMedals(int champions);
  void StartAnew(const RewardInfo& taken);
};

// Fills the bar and gives its first reward while the player is told what it is for.
class FirstChampionTutorialObject final : public GameComponent {
 public:
  engine::Handle<MetaChampionRobotsProgress> ChampionProgressBar;
  void Describe(engine::Fields& f) override { FIELDS(f, ChampionProgressBar) }

 protected:
  void WhenFirstFrame() override;

 private:
  void OnChangedStep(const Events::Tutorials::TutorialChangedStep& event);
  void OnFinished(const Events::Tutorials::TutorialFinished& event);
};

}  // namespace Verdalis
