#include "game/ui/kit/QuestBubbleView.h"

#include "engine/controls/Input.h"

namespace Verdalis {

void QuestBubbleView::Describe(engine::Fields& f) {
  FIELDS(f, ShowDescButton, Bubble, MainPart, DescriptionText)
  f("GlowCanvasGroup", GlowCanvasGroup, {.Optional = true});
  f("Covered", Covered, {.Optional = true});
}

void QuestBubbleView::WhenCreated() {
  GameComponent::WhenCreated();
  ShowDescButton->Clicked.Add({this, &QuestBubbleView::Open});
  Show(0);
}

void QuestBubbleView::Open() {
  _isFresh = true;
  if (_isOpen) return;
  Turn(true);
  Shown.Fire();
}

void QuestBubbleView::Turn(bool isOpen) {
  _isOpen = isOpen;
  _turn.Kill();
  _turn = TweenTo(
      *this, [this] { return _size; }, [this](float size) { Show(size); }, isOpen ? 1 : 0, isOpen ? 0.3F : 0.15F);
  _turn.SetEase(isOpen ? engine::Ease::OutBack : engine::Ease::InQuad);
}

void QuestBubbleView::Show(float size) {
  _size = size;
  Bubble->SetActive(size > 0);
  Bubble->SetLocalScale({size, size, 1});
  if (GlowCanvasGroup) GlowCanvasGroup->SetAlpha(size);
  for (const auto& each : Covered) each->SetAlpha(1 - 2 * size);  // gone before the bubble cuts through them
}

void QuestBubbleView::WhenUpdated() {
  const bool isFresh = std::exchange(_isFresh, false);
  if (_isOpen && !isFresh && engine::Input::IsPointerReleased()) Turn(false);
}

void QuestBubbleView::WhenDisabled() {
  _turn.Kill();
  _isOpen = false;
  Show(0);
}

}  // namespace Verdalis
