#pragma once

#include "game/ads/WatchAdButton.h"
#include "game/windows/rewards/RewardParts.h"

namespace Verdalis {

// One thing that the player receives, with its name, its picture and how many there are.
class RewardCard final : public GameComponent {
 public:
  engine::Handle<engine::Label> TitleText, RewardAmountText, AdText;
  engine::Handle<engine::Image> RewardIconImage;
  engine::Handle<engine::FigureGraphic> Robot;
  engine::Handle<WatchAdButton> AdButton;

  void Show(const RewardInfo& reward, const RewardPart& part);
  void OfferAd(const std::string& source, std::string text, std::function<void()> whenWatched);
  void Describe(engine::Fields& f) override;
};

}  // namespace Verdalis
