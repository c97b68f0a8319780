#pragma once

#include "game/shell/utils/GameComponent.h"

namespace Verdalis {

// An amount that runs to its new value, in the colour of the way that it goes.
class BalanceUpdateAnimation final : public GameComponent {
 public:
  engine::Handle<engine::Label> BalanceText;
  engine::Color StableColor, IncomeColor, OutcomeColor;
  float Duration = 0.5F;

  // May be said in every frame. The first value stands at once.
  void SetNextValue(const SoftCurrency& value);
  const SoftCurrency& ShownValue() const { return _shown; }
  bool IsRunning() const { return _shown != _next; }
  void Describe(engine::Fields& f) override;

 protected:
  void WhenUpdated() override;

 private:
  void Show(const SoftCurrency& value);

  SoftCurrency _from, _shown, _next;
  float _progress = 1;
  bool _hasValue = false;
};

}  // namespace Verdalis
