#pragma once

#include "engine/controls/Control.h"
#include "engine/frames/Tween.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets the button or toggle on its object be heard, and felt: it gives way under the finger and springs back. One that
// is seen but switched off, as a price that can't be paid, shakes its head.
class ButtonClickSound final : public GameComponent,
                               public engine::ClickListener,
                               public engine::ClickHandler,
                               public engine::PointerDownHandler,
                               public engine::PointerUpHandler,
                               public engine::PointerExitHandler {
 public:
  std::string Id = "click";  // none where something else is heard
  void Describe(engine::Fields& f) override { FIELDS(f, Id) }

  void Refuse();  // for a button that listens and still can't do it

  void OnClick(engine::PointerEvent& event) override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnPointerExit(engine::PointerEvent& event) override { OnPointerUp(event); }

 protected:
  void WhenCreated() override;
  void WhenClicked() override;
  void WhenDisabled() override;

 private:
  bool IsSeenOff() const;

  engine::Vector3 _rest, _restTurn;          // its size, and how it is turned
  bool _isDown = false, _hasWorked = false;  // since the finger came down
  engine::Tween _way, _shake;
};

}  // namespace Verdalis
