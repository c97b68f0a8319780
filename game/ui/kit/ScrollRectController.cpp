#include "game/ui/kit/ScrollRectController.h"

#include "game/events/TutorialEvents.h"

namespace Verdalis {

void ScrollRectController::SetActive(bool isActive) {
  const bool isBetweenPages = std::abs(Area().Position().X - static_cast<float>(_page)) > 0.001F;
  if (!isActive && isBetweenPages && !IsTurning()) GoToPage(_page);  // the finger that holds it is no longer heard
  _isActive = isActive;
  LetWheelTurn(_page);
}

void ScrollRectController::LetWheelTurn(int page) {
  Area().Horizontal = false;
  Area().Vertical = _isActive && (page == 0 || ShowsAll());
}

bool ScrollRectController::IsSideways(const engine::PointerEvent& event) {
  const engine::Vector2 way =
      event.Movement == engine::Vector2() ? event.Position - event.PressPosition : event.Movement;
  return std::abs(way.X) > std::abs(way.Y);
}

void ScrollRectController::OnBeginDrag(engine::PointerEvent& event) {
  if (!_isActive) return;
  _climb.Kill();
  const bool isSideways = IsSideways(event);
  Area().Horizontal = isSideways && (CanTurn || _page == 1);
  if (Area().Horizontal) _turn.Kill();  // otherwise the page would stay where it is
  Area().Vertical = !isSideways && _page == 0;
}

void ScrollRectController::OnEndDrag(engine::PointerEvent&) {
  if (!_isActive) return;
  if (!Area().Horizontal) return LetWheelTurn(_page);
  const float way = Area().Position().X - static_cast<float>(_page);
  GoToPage(std::clamp(_page + (way > PageTurn ? 1 : way < -PageTurn ? -1 : 0), 0, 1));
}

bool ScrollRectController::ShowsAll() const { return Get<engine::Layout>()->Size().X >= Area().Content->Size().X; }

void ScrollRectController::ScrollBy(float way, float seconds) {
  const float excess = Area().Content->Size().Y - Get<engine::Layout>()->Size().Y;
  if (excess <= 0 || way == 0) return;
  const float to = std::clamp(Area().Position().Y + way / excess, 0.0F, 1.0F);
  _climb.Kill();
  if (seconds > 0)
    _climb = ScrollVerticallyTo(Area(), to, seconds);
  else
    Area().SetVerticalPosition(to);
}

float ScrollRectController::WayTo(const engine::Rect& place) const {
  const engine::Rect view = Get<engine::Layout>()->WorldRect();
  return std::max(place.Max().Y - view.Max().Y + Above, 0.0F) + std::min(place.Y - view.Y - Below, 0.0F);
}

void ScrollRectController::GoToPage(int page, float seconds) {
  Area().StopMoving();
  _turn.Kill();
  LetWheelTurn(page);
  _turn = engine::ScrollHorizontallyTo(Area(), static_cast<float>(page), seconds).OnComplete([this, page] {
    _page = ShowsAll() ? 0 : page;
    LetWheelTurn(_page);
    VQ::EventManager::Fire(Events::MainRectScrollSideEnded{page == 0 ? "left" : "right"});
  });
}

// The window can become wide enough for both pages while the second one is seen.
void ScrollRectController::WhenUpdated() {
  if (_page != 0 && ShowsAll() && !IsTurning()) GoToPage(0, 0);
}

void StaysInView::WhenLateUpdated() {
  engine::Layout& layout = *engine::Layout::Of(&Owner());
  layout.SetAnchoredPosition(_place);
  const float way = Owner().GetAbove<ScrollRectController>()->WayTo(layout.WorldRect());
  if (way > 0)
    layout.SetAnchoredPosition(_place + engine::Vector2{std::clamp((way - AsideFrom) * 4, 0.0F, Aside), -way});
}

void HidesUnderBars::WhenLateUpdated() {
  const auto* pages = Owner().GetAbove<ScrollRectController>();
  if (!pages) return;
  const engine::Rect place = engine::Layout::Of(&Owner())->WorldRect();
  Get<engine::Group>()->SetAlpha(std::clamp(1 - 2 * pages->WayTo(place) / place.Height, 0.0F, 1.0F));
}

}  // namespace Verdalis
