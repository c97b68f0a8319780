#pragma once

#include "engine/drawing/Tint.h"
#include "framework/events/EventBus.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// The tint over the game, with up to three holes. What lies in a hole can be seen and touched; everything else catches
// the finger. It comes with the first scene and stays for the whole run.
class HoleScreen final : public ImmortalSingleton<HoleScreen>, public engine::PointerFilter {
 public:
  static constexpr int NumOfHoles = 3;
  static constexpr float CustomAlpha = 0.8F;  // of the tint

  // In the world. Without a second radius it is a circle; a square one has a width and a height.
  struct Hole {
    engine::Vector2 Center{};
    float RadiusX = 0, RadiusY = 0;
    bool IsSquare = false;
    bool IsActive = false;

    engine::Rect Area() const;
    bool Contains(engine::Vector2 worldPoint) const;
  };

  VQ::EventBus<engine::Vector2> OnTap;  // a finger came down beside the holes, there in the world

  int ShowHole(const Hole& hole);  // its index; -1 when all are in use
  void MoveHole(int index, const Hole& hole);
  void HideHole(int index);
  void HideAllHoles();
  void HideTint() { _alpha = 0; }  // it catches taps all the same
  void Reset();
  bool IsActive() const;  // it has a hole, and so is there
  const std::array<Hole, NumOfHoles>& Holes() const { return _holes; }
  float Alpha() const { return _alpha; }

  bool Catches(engine::Vector2 screenPoint) override;

 protected:
  void AfterLevelStarted() override {}

 private:
  std::array<Hole, NumOfHoles> _holes;
  float _alpha = CustomAlpha;
};

// How the hole screen on its object looks. It gets dark while the holes close around what they show; they have a bright
// rim, which breathes.
class HoleScreenGraphic final : public engine::Graphic {
 public:
  engine::Color RimColor;

  void Draw(engine::Painter& painter) override;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenEnabled() override;

 private:
  void DrawRim(engine::Painter& painter, const engine::Hole& hole) const;

  double _appearedAt = 0;
};

}  // namespace Verdalis
