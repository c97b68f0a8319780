// What happens in the game, as tutorials understand it. The tables in the .cpp are the words that their files may use.
#pragma once

#include "game/events/WindowEvents.h"
#include "game/ui/tutorial/TutorialController.h"

namespace Verdalis {

// Starts tutorials, as long as none runs. Each scene in which some shall start has one.
class TutorialTriggerWatcher final : public GameComponent {
 public:
  void TryStartTutorial(TutorialStartTriggerType type, const std::string& param);

  template <class Row>
  void On(const typename Row::Event& event) {
    TryStartTutorial(Row::Type, Row::Param(event).value_or(""));
  }

 protected:
  void WhenFirstFrame() override;

 private:
  void Listen();
  void Rest();
  void UpdateTutorials();
  void OnWindow(const Events::Window_StateChanged& event);

  std::vector<TutorialController::Desc> _tutorials;  // that may still start
};

// Cues the tutorials with the trigger AnimationComplete and its name, once a building has been placed on the map.
class DebugTutorialTrigger final : public GameComponent {
 public:
  std::string AnimationName;
  void Describe(engine::Fields& f) override { FIELDS(f, AnimationName) }

 protected:
  void WhenFirstFrame() override;

 private:
  void OnFieldPlaced();
};

// Tells the running tutorial what the player does. It comes with the first scene and stays for the whole run.
class TutorialEventsWatcher final : public GameComponent {
 public:
  template <class Row>
  void On(const typename Row::Event& event) {
    Tell(Row::Type, Row::Param(event));
  }

 protected:
  void WhenFirstFrame() override;

 private:
  void Listen();
  void Rest();
  void Tell(TutorialEventType type, const std::optional<std::string>& param);
  void OnWindow(const Events::Window_StateChanged& event);
  void OnTap(engine::Vector2 place);
};

}  // namespace Verdalis
