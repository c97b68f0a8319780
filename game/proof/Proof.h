#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "engine/drawing/Figure.h"
#include "engine/sound/Sound.h"

namespace Verdalis {

// A small scene in which everything that the engine offers can be tried by hand.
class Proof : public engine::Component {
 public:
  engine::Handle<engine::Label> Score;
  engine::Handle<engine::Object> Sign;
  engine::Handle<engine::Button> Harvest;
  engine::Handle<engine::Toggle> Zoom;
  engine::Handle<engine::SoundSource> Sound;
  std::shared_ptr<engine::SoundClip> Picked;
  engine::Handle<engine::FigureRenderer> Robot;

  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void Pick();
  void ZoomIn(bool isOn);
  int _picked = 0;
};

// Follows the finger that drags it.
class ProofItem : public engine::Component, public engine::DragHandler {
 public:
  void OnDrag(engine::PointerEvent& event) override { Owner().SetPosition(event.WorldPosition()); }
};

void RegisterProof();

}  // namespace Verdalis
