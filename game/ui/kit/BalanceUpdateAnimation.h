#pragma once

#include "engine/controls/Label.h"
#include "game/ui/GameComponent.h"
#include "game/ui/kit/ProgressController.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

// A number that runs to its next value, and shows by its colour whether it rises or falls. A view just says what is:
//
//   Money->SetNextValue(Info().CurSoft());
//
// The first value is shown at once.
template <class T>
class CountingNumber : public GameComponent {
 public:
  using EndCallback = engine::Callback<const T&>;

  engine::Handle<engine::Label> BalanceText;  // without one, the label on its own object
  engine::Color IncomeColor{0, 1, 0, 1}, StableColor, OutcomeColor{1, 0, 0, 1};
  std::string Format = "{0}";
  float Duration = 0.5F;                           // of a run, unless a controller says more
  std::string (*Write)(const T& value) = nullptr;  // in another form than usual

  // For what a view can't leave to the content: who hears of the end of each run, and what drives it.
  void Init(const T& curValue, EndCallback onCompleteMove = {}, std::unique_ptr<IProgressController> progress = {},
            bool runCompleteCallbackOnInit = false);
  void SetNextValue(const T& newValue);
  void SetCallback(EndCallback onCompleteMove) { _onEnd = std::move(onCompleteMove); }
  void Stop() { _isStopped = true; }  // for good, with what it shows
  bool IsRunning() const { return _progress && !_isStopped && _progress->GetProgress() != 1; }

  void Describe(engine::Fields& f) override;

 protected:
  void WhenUpdated() override;

 private:
  T Shown() const;
  void Show(const engine::Color& color);
  void Finish();

  std::unique_ptr<IProgressController> _progress;  // null until there is a value
  T _from{}, _to{};
  bool _rises = false, _isEndTold = true, _isStopped = false;
  EndCallback _onEnd;
};

class BalanceUpdateAnimation final : public CountingNumber<SoftCurrency> {};
class BalanceUpdateAnimationFloat final : public CountingNumber<float> {};

}  // namespace Verdalis
