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
  engine::Handle<engine::Button> InfoButton;  // over the picture

  void Show(const RewardInfo& reward, const RewardPart& part);
  void Explain(std::function<void()> explain);  // to whoever taps the picture
  // Both only for one that was seen to its end.
  void OfferAd(const std::string& source, std::string text, std::function<void()> pay, std::function<void()> show);
  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void OnInfoClicked() { _explain(); }
  std::function<void()> _explain;
};

}  // namespace Verdalis
