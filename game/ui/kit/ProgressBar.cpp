#include "game/ui/kit/ProgressBar.h"

namespace Verdalis {

void BaseProgressBar::Describe(engine::Fields& f) {
  f("ProgressBarBackground", ProgressBarBackground, {.Optional = true});
  f("CompleteForeground", CompleteForeground, {.Optional = true});
  f("ProgressBarText", ProgressBarText, {.Optional = true});
  FIELDS(f, SmoothUpdate)
}

void ProgressBar::Describe(engine::Fields& f) {
  BaseProgressBar::Describe(f);
  FIELDS(f, Foreground)
}

void SliderProgressBar::Describe(engine::Fields& f) {
  BaseProgressBar::Describe(f);
  FIELDS(f, Slider)
}

void BaseProgressBar::Setup(float progress, float total, bool fromZero, bool forceKill) {
  _fromZero = fromZero;
  _forceKill = forceKill;
  SetProgress(total > 0 ? progress / total : 1);
  SetText(engine::Format("{0}/{1}", static_cast<int64_t>(progress), static_cast<int64_t>(total)));
  SetComplete(progress >= total);
}

void BaseProgressBar::Setup(const SoftCurrency& progress, const SoftCurrency& total) {
  SetProgress(total > 0 ? SoftCurrency::DivideFloat(progress, total) : 1);
  SetText(progress.ToString() + "/" + total.ToString());
  SetComplete(progress >= total);
}

void BaseProgressBar::SetProgress(float progress) {
  progress = std::clamp(progress, 0.0F, 1.0F);
  if (_isSet && progress == _progress) return;
  _isSet = true;
  _progress = progress;
  if (CompleteForeground) CompleteForeground->Fill = progress;
  if (!SmoothUpdate) return Show(progress);

  if (_fromZero) Show(0);
  if (_forceKill)
    _move.Kill();
  else
    _move.Complete();
  _move = engine::TweenTo(
      *this, [this] { return Shown(); }, [this](float share) { Show(share); }, progress, 0.3F);
}

void BaseProgressBar::SetText(std::string text) {
  if (ProgressBarText) ProgressBarText->SetText(std::move(text));
}

void BaseProgressBar::SetComplete(bool isComplete) {
  if (!CompleteForeground) return;
  CompleteForeground->Owner().SetActive(isComplete);
  Bar().SetActive(!isComplete);
}

}  // namespace Verdalis
