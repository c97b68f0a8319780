#pragma once

#include "game/ui/windows/BaseWindow.h"
#include "game/windows/shop/Bundles.h"

namespace Verdalis {

// What the sale holds. It sells the one with which it was opened, also after that one's end.
class SaleWindow final : public BaseWindow {
 public:
  SaleInfo Sale;

  engine::Handle<BuySaleButton> SaleButton;
  engine::Handle<engine::Label> TimerText;
  engine::Handle<Verdalis::RewardViewsContainer> RewardViewsContainer;
  std::vector<engine::Handle<engine::Label>> Texts;
  void Describe(engine::Fields& f) override { FIELDS(f, SaleButton, TimerText, RewardViewsContainer, Texts) }
  bool ComesBack() const override { return true; }

 protected:
  void WhenOpened() override;
  void WhenUpdated() override;
  void Refresh() override;

 private:
  void Buy();
  void OnPurchaseSucceeded(const std::string& purchaseTag);
};

}  // namespace Verdalis
