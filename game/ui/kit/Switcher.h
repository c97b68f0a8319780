#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Image.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// A button that goes on and off, with a picture and words for either.
class Switcher final : public GameComponent {
 public:
  engine::Handle<engine::Image> Image;
  engine::Handle<engine::Button> SwitchButton;
  std::shared_ptr<engine::Sprite> OnSprite, OffSprite;
  engine::Handle<engine::Object> OnText, OffText;
  bool SetNativeSize = true;

  void Init(bool startState);    // begins anew, without listeners
  void SetState(bool newState);  // tells nobody
  bool State() const { return _isOn; }
  // Those who hear of the player's choice, after it can be seen.
  void AddAction(const engine::Callback<bool>& action) { _changed.Add(action); }
  void RemoveAction(const engine::Callback<bool>& action) { _changed.Remove(action); }
  void ClearActions() { _changed.Clear(); }

  void Describe(engine::Fields& f) override;

 private:
  void Switch();

  bool _isOn = false;
  engine::Signal<bool> _changed;
};

}  // namespace Verdalis
