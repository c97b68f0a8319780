#pragma once

#include "game/windows/rewards/RewardWindow.h"

namespace Verdalis {

// The buildings that a reward brings for the world map, a card for each kind. What else is in it is granted with them.
class MetaRewardWindow final : public BaseRewardWindow {
 public:
  engine::Handle<engine::Button> CollectButton;
  std::vector<engine::Handle<RewardCard>> MetaRewardCards;
  void Describe(engine::Fields& f) override { FIELDS(f, CollectButton, MetaRewardCards) }

 protected:
  void WhenOpened() override;
  int MaxAds() const override;

 private:
  void ShowCards();
};

}  // namespace Verdalis
