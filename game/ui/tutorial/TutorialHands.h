// The finger that shows where to tap, and the hand that shows how to drag.
#pragma once

#include "framework/core/CustomTimer.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

class TutorialCanvasObject : public GameComponent {
 public:
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }
};

// Its object stands on the spot; the hand below it taps there.
class Pointer final : public TutorialCanvasObject {
 public:
  engine::Handle<engine::Layout> Hand;  // its pivot is the fingertip
  bool Stop = false;                    // it only points

  void SetPointerCoords(engine::Vector2 position);
  void StartAnimation(bool inverted);
  void Describe(engine::Fields& f) override;

 protected:
  void WhenUpdated() override;
  void WhenDisabled() override { _taps.Kill(); }

 private:
  engine::Sequence _taps;
};

// Glides from one place to the other again and again.
class DragHand final : public TutorialCanvasObject {
 public:
  void SetDragCoords(engine::Vector2 from, engine::Vector2 to);

 protected:
  void WhenEnabled() override { _seconds = 0; }
  void WhenUpdated() override;

 private:
  void Place();
  engine::Vector2 _from, _to;
  float _seconds = 0;
};

// Points at the reward of closed land when nobody takes it for a while: once in each visit, and for every quest on the
// first level's second field.
class TutorialFieldNotification final : public GameComponent {
 public:
  engine::Handle<Verdalis::Pointer> Pointer;

  void Init(int fieldIndex, int levelIdGlobalIndex);
  void Describe(engine::Fields& f) override;

 protected:
  void WhenEnabled() override;
  void WhenUpdated() override;
  void WhenDisabled() override;

 private:
  static constexpr float Never = std::numeric_limits<float>::max(), Patience = 10;
  VQ::CustomTimer _timer{Never};
  int _fieldIndex = -1, _levelIndex = -1;
};

}  // namespace Verdalis
