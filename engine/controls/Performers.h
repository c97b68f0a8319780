#pragma once

#include "engine/controls/Graphic.h"
#include "engine/drawing/Clip.h"
#include "engine/drawing/Figure.h"
#include "engine/drawing/Particles.h"

namespace engine {

// Sorted with its canvas. It stands on its object's place in its own size. The pointer passes through it unless
// it is told to catch it; then its rectangle does.
template <class T>
class InUi : public Graphic, public T {
 public:
  InUi() { CatchesPointer = false; }

  void Draw(Painter& painter) override { this->Paint(painter, Owner().ToWorld(), ShownColor()); }
  void Describe(Fields& f) override {
    Graphic::Describe(f);
    this->DescribePerformer(f);
  }

 protected:
  void WhenUpdated() override { this->Advance(Clock::FrameSeconds()); }
};

class ClipGraphic : public InUi<ClipPlayer> {};
class FigureGraphic : public InUi<FigurePlayer> {};
class ParticleGraphic : public InUi<ParticlePlayer> {};

}  // namespace engine
