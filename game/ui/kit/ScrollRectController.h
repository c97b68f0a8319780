#pragma once

#include "engine/controls/ScrollArea.h"
#include "game/ui/GameComponent.h"

namespace Verdalis {

// Lets the scroll area on its object follow the finger in one direction at a time, and come to rest at a whole page
// sideways. Only the first page is higher than the view. Stands before the area, so that it decides first.
class ScrollRectController final : public GameComponent,
                                   public engine::BeginDragHandler,
                                   public engine::EndDragHandler {
 public:
  static constexpr float PageTurn = 0.1F;  // of the way, from where on it goes to the next page

  float Above = 0, Below = 0;  // of the view: what the bars hide
  bool CanTurn = true;         // the finger may leave the first page

  bool IsActive() const { return _isActive; }
  void SetActive(bool isActive);
  void GoToPage(int page, float seconds = 0.3F);  // 0: the left one
  int Page() const { return _page; }
  bool ShowsAll() const;                         // on a wide screen, which stays on the first page
  void ScrollBy(float way, float seconds);       // to what lies above, or below for less than 0, up to the end
  float WayTo(const engine::Rect& place) const;  // until it is seen between the bars; 0 when it is
  static bool IsSideways(const engine::PointerEvent& event);  // a drag that begins
  bool IsTurning() const { return _turn && _turn.IsPlaying(); }

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void Describe(engine::Fields& f) override { FIELDS(f, Above, Below) }

 protected:
  void WhenUpdated() override;

 private:
  engine::ScrollArea& Area() const { return *Get<engine::ScrollArea>(); }
  void LetWheelTurn(int page);  // it turns only what a finger could, up and down, while none drags

  bool _isActive = true;
  int _page = 0;
  engine::Tween _turn, _climb;
};

// What its object has can always be reached: it comes to rest below the upper bars when its place is scrolled away.
class StaysInView final : public GameComponent {
 public:
  // How far it steps to the right, off what can be tapped there, once its place is so far above.
  float Aside = 0, AsideFrom = 0;
  void Describe(engine::Fields& f) override { FIELDS(f, Aside, AsideFrom) }

 protected:
  void WhenFirstFrame() override { _place = engine::Layout::Of(&Owner())->AnchoredPosition(); }
  void WhenLateUpdated() override;

 private:
  engine::Vector2 _place;
};

// A number that nobody can read below the upper bars: it is gone when it gets there.
class HidesUnderBars final : public GameComponent {
 protected:
  void WhenLateUpdated() override;
};

}  // namespace Verdalis
