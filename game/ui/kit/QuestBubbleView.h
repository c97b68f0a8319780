#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Group.h"
#include "engine/controls/Label.h"
#include "engine/frames/Tween.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// A bubble that says more about a button. The button opens it, and the next touch anywhere else closes it. Its arrow
// stands on the object's place.
class QuestBubbleView final : public GameComponent {
 public:
  // How far along the bubble its arrow stands: near the left end, so that it opens to the right, and so on.
  static constexpr float Left = 0.15F, Middle = 0.5F, Right = 0.85F;

  engine::Handle<engine::Button> ShowDescButton;
  engine::Handle<engine::Object> Bubble;
  engine::Handle<engine::Layout> MainPart;
  engine::Handle<engine::Label> DescriptionText;
  engine::Handle<engine::Group> GlowCanvasGroup;       // optional: shines while it is open
  std::vector<engine::Handle<engine::Group>> Covered;  // what it would cut through: unseen while it is open
  engine::Signal<> Shown;                              // the player has opened it

  void SetText(std::string text) { DescriptionText->SetText(std::move(text)); }
  void UpdateBubble(float arrowAt) { MainPart->SetPivot({arrowAt, 0}); }
  bool IsAppearingOrVisible() const { return _isOpen; }

  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;
  void WhenUpdated() override;
  void WhenDisabled() override;

 private:
  void Open();
  void Turn(bool isOpen);
  void Show(float size);

  bool _isOpen = false, _isFresh = false;  // fresh: its own button was touched in this frame
  float _size = 0;
  engine::Tween _turn;
};

}  // namespace Verdalis
