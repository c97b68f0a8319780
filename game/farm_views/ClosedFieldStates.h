#pragma once

#include "game/farm_views/FarmView.h"
#include "game/shell/sprites/RegionSpriteSetup.h"
#include "game/ui/tutorial/TutorialHands.h"

namespace Verdalis {

// The wild ground of a closed field or of the closed road. Each quest that ends there clears a part of it; the tool for
// the next part lies on it, and takes the reward of a quest that is done.
class ClosedFieldStates final : public FarmView {
 public:
  static constexpr float WipeSeconds = 0.5F;

  int FieldIndex = -1;  // -1: the road
  engine::Handle<engine::SpriteRenderer> ClosedFieldSprite, AppearingFieldSprite;
  engine::Handle<engine::SpriteMask> AppearingFieldSpriteMask;
  engine::Handle<engine::ClipRenderer> StateChangeVfx;
  engine::Handle<engine::Object> InstrumentRoot;
  engine::Handle<engine::Image> InstrumentImage, InstrumentGlow;
  engine::Handle<engine::Button> CompleteButton;
  engine::Handle<Verdalis::TutorialFieldNotification> TutorialFieldNotification;  // when that is forgotten

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;

 private:
  void Complete();
  void Show(const SpritePtr& look);
  void Wipe(const SpritePtr& look);

  GlobalQuestIndex _quest;  // that is active here
  SpritePtr _look;          // once the wipe has ended
  engine::Sequence _wipe;
};

}  // namespace Verdalis
