// Windows that tell something and ask for one thing.
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// Asks for stars in the store, and is a nuisance no more often than it must.
class RateMeWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Button> RateButton, SkipButton;
  engine::Handle<engine::Toggle> DontDisturbToggle;
  void Describe(engine::Fields& f) override { FIELDS(f, RateButton, SkipButton, DontDisturbToggle) }

 protected:
  void WhenOpened() override;

 private:
  void Rate();
  void Remember();
  bool _isRated = false;
};

// Asks for the player's opinion, once in his life.
class SurveyWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Button> OpenSurveyButton;
  void Describe(engine::Fields& f) override { FIELDS(f, OpenSurveyButton) }

 protected:
  void WhenOpened() override;

 private:
  void Open();
};

// Explains to players of an older game why everything is different. What they get for it comes in a chest afterwards.
class MigrationInformationWindow final : public BaseWindow {
 public:
  static constexpr float ButtonAppearTime = 3;  // so that it is read

  engine::Handle<engine::Label> DescriptionText;
  engine::Handle<engine::Button> CloseButton;
  void Describe(engine::Fields& f) override { FIELDS(f, DescriptionText, CloseButton) }

 protected:
  void WhenOpened() override;
};

// The level that another game of ours had asked for is reached. However it closes, the way leads to that game.
class DeeplinkQuestCompleteWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Button> Button, HideButton;
  void Describe(engine::Fields& f) override { FIELDS(f, Button, HideButton) }

 protected:
  void WhenOpened() override;

 private:
  void Download();
  void Close();
};

}  // namespace Verdalis
