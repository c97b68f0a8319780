#include "game/ui/kit/BalanceUpdateAnimation.h"

namespace Verdalis {
namespace {

float Share(const SoftCurrency& part, const SoftCurrency& whole) { return SoftCurrency::DivideFloat(part, whole); }
float Share(float part, float whole) { return part / whole; }
std::string Written(const SoftCurrency& value) { return value.ToString(); }
std::string Written(float value) { return engine::Print(value); }

}  // namespace

template <class T>
void CountingNumber<T>::Describe(engine::Fields& f) {
  f("BalanceText", BalanceText, {.Optional = true});
  FIELDS(f, IncomeColor, StableColor, OutcomeColor, Format, Duration)
}

template <class T>
void CountingNumber<T>::Init(const T& curValue, EndCallback onCompleteMove,
                             std::unique_ptr<IProgressController> progress, bool runCompleteCallbackOnInit) {
  _progress = progress ? std::move(progress) : std::make_unique<ConstantProgressController>(Duration);
  _onEnd = std::move(onCompleteMove);
  _from = _to = curValue;
  _rises = _isStopped = false;
  _isEndTold = !runCompleteCallbackOnInit;
  _progress->SetProgress(1);
  Finish();
}

template <class T>
T CountingNumber<T>::Shown() const {
  const float progress = _progress->GetProgress();
  return progress == 1 ? _to : _from + (_to - _from) * progress;
}

template <class T>
void CountingNumber<T>::Show(const engine::Color& color) {
  engine::Label& label = BalanceText ? *BalanceText : *Get<engine::Label>();
  label.Color = color;
  label.SetText(engine::FormatTexts(Format, {Write ? Write(Shown()) : Written(Shown())}));
}

template <class T>
void CountingNumber<T>::Finish() {
  Show(StableColor);
  _from = _to;
}

template <class T>
void CountingNumber<T>::SetNextValue(const T& newValue) {
  if (!_progress) return Init(newValue);
  if (newValue == _to) return;
  const bool rises = newValue > _to;
  if (rises == _rises) {  // goes on from what it shows, which may be less than one more
    _progress->SetProgress(_progress->GetProgress() * Share(_to - _from, newValue - _from));
  } else {
    _progress->SetProgress(0);
    _from = _to;
  }
  _to = newValue;
  _rises = rises;
  _isEndTold = false;
}

template <class T>
void CountingNumber<T>::WhenUpdated() {
  if (!_progress || _isStopped) return;
  if (_progress->GetProgress() != 1) {
    _progress->UpdateProgress();
    Show(_rises ? IncomeColor : OutcomeColor);
  } else if (!_isEndTold) {
    _isEndTold = true;
    Finish();
    _onEnd(_to);
  }
}

template class CountingNumber<SoftCurrency>;
template class CountingNumber<float>;

}  // namespace Verdalis
