#pragma once

#include "engine/drawing/Clip.h"
#include "game/farm_views/FarmView.h"
#include "game/farm_views/StepAlphaAnimation.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {

class Conveyor;

// One belt with its box between the barn and the market. With the booster it runs so fast that nobody sees a box.
class ConveyorView final : public GameComponent {
 public:
  engine::Handle<engine::Object> BoxPos, BoxStartPos, BoxEndPos;
  engine::Handle<StepAlphaAnimation> Animation;  // of the box: empty, full
  engine::Handle<engine::SpriteRenderer> Rollers;
  engine::Handle<engine::ClipRenderer> InstantTrackAnimation;
  std::vector<engine::Handle<engine::Object>> Gears;
  engine::Handle<engine::Image> ProgressBar;
  engine::Handle<BalanceUpdateAnimation> StorageText;

  void Show(const Conveyor& line, bool isInstant);
  void Describe(engine::Fields& f) override;

 private:
  void Run(float distance);
};

class ConveyorsView final : public FarmView {
 public:
  std::vector<engine::Handle<ConveyorView>> ConveyorViews;  // as many as there can be lines
  engine::Handle<engine::Object> Lines;                     // around them

  void Describe(engine::Fields& f) override { FIELDS(f, ConveyorViews, Lines) }

 protected:
  void Init() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void Jolt();  // at an upgrade

  bool _isShortReported = false;
  engine::Tween _jolt;
};

}  // namespace Verdalis
