#pragma once

#include "game/ads/WatchAdButton.h"
#include "game/ui/windows/BaseWindow.h"

namespace Verdalis {

// What the farm has earned while the player was away. He owns it already; a film adds to it.
class OfflineIncomeWindow final : public BaseWindow {
 public:
  engine::Handle<engine::Label> TimePassedText, MoneyEarnedText, AddMoneyText;
  engine::Handle<Verdalis::WatchAdButton> WatchAdButton;
  engine::Handle<engine::Object> ItemsSpawnPoint;

  void Describe(engine::Fields& f) override {
    FIELDS(f, TimePassedText, MoneyEarnedText, AddMoneyText, WatchAdButton, ItemsSpawnPoint)
  }

 protected:
  void WhenOpened() override;

 private:
  void AddMore(bool isRewarded);
  void LetCoinsFly(const SoftCurrency& money);
  SoftCurrency _income;
};

}  // namespace Verdalis
