#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {

void BalanceUpdateAnimation::Describe(engine::Fields& f) {
  FIELDS(f, BalanceText, StableColor, IncomeColor, OutcomeColor, Duration)
}

void BalanceUpdateAnimation::SetNextValue(const SoftCurrency& value) {
  if (!std::exchange(_hasValue, true)) {
    _next = value;
    Show(value);
    BalanceText->Color = StableColor;
  } else if (value != _next) {
    _from = _shown;
    _next = value;
    _progress = 0;
    BalanceText->Color = value > _from ? IncomeColor : OutcomeColor;
  }
}

void BalanceUpdateAnimation::WhenUpdated() {
  if (_progress >= 1) return;
  _progress = std::min(1.0F, _progress + engine::Clock::UnscaledFrameSeconds() / Duration);
  Show(_progress == 1 ? _next : _from + (_next - _from) * _progress);
  if (_progress == 1) BalanceText->Color = StableColor;
}

void BalanceUpdateAnimation::Show(const SoftCurrency& value) {
  _shown = value;
  BalanceText->SetText(value.ToString());
}

}  // namespace Verdalis
