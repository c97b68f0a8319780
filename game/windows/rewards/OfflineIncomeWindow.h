#pragma once

#include "game/ads/WatchAdButton.h"
#include "game/records/RewardInfo.h"
#include "game/windows/FarmWindow.h"

namespace Verdalis {

// What the farm has earned while the player was away. He owns it already, but it is counted when he has collected it; a
// film adds to it.
class OfflineIncomeWindow final : public FarmWindow {
 public:
  engine::Handle<engine::Label> TimePassedText, MoneyEarnedText, AddMoneyText;
  engine::Handle<Verdalis::WatchAdButton> WatchAdButton;
  engine::Handle<engine::Object> ItemsSpawnPoint;

  void Describe(engine::Fields& f) override {
    FIELDS(f, TimePassedText, MoneyEarnedText, AddMoneyText, WatchAdButton, ItemsSpawnPoint)
  }
  bool HoldsCounters() const override { return !_extra.IsEmpty(); }

 protected:
  void WhenOpened() override;
  void Refresh() override;  // he may leave again while it is open

 private:
  void AddMore();
  void LetCoinsFly();
  RewardInfo _extra;
};

}  // namespace Verdalis
