#pragma once

#include "game/ui/windows/BaseWindow.h"
#include "game/windows/rewards/RewardCard.h"

namespace Verdalis {

// Pays a reward in the frame in which it opens, and then shows what it was: who ends the game meanwhile has it. A film
// adds to it when it has ended.
class BaseRewardWindow : public BaseWindow {
 public:
  RewardInfo Reward;                                 // the window's own copy
  std::string Source;                                // where it comes from; also the place of its ads
  std::function<void(const RewardInfo&)> WhenPaid;   // in the same frame, so that it isn't paid again
  std::function<void(const RewardInfo&)> WhenTaken;  // when the window has gone, with what films have added
  bool IsViewOnly = false;                           // it has been granted already

  bool HoldsCounters() const override { return true; }

 protected:
  void WhenOpened() override;
  virtual int MaxAds() const = 0;
  int AdMultiplier() const { return _adMultiplier; }
  bool CanOfferAd() const { return _adMultiplier > 1 && _adsWatched < MaxAds(); }
  void MultiplyAfterAd(const RewardPart& part);

 private:
  int _adMultiplier = 1, _adsWatched = 0;
};

// A chest falls in and waits to be tapped; then its things come out one by one, and all together.
class RewardWindow final : public BaseRewardWindow {
 public:
  std::string ChestType = "bronze";  // without one the things come from nowhere
  bool SkipsChest = false;
  engine::Handle<engine::Image> ChestImage, OpenedChest;
  engine::Handle<engine::Button> ChestButton, SkipButton, MoreCardButton, ContinueButton, BackgroundButton;
  engine::Handle<engine::Object> ChestRoot, FullRewardRoot;
  engine::Handle<engine::Label> MoreCardButtonText;
  engine::Handle<RewardCard> AppearingCard;
  engine::Handle<engine::ParticleGraphic> CardAppearingVfx;
  std::vector<engine::Handle<RewardCard>> RewardCards;  // one page

  void Describe(engine::Fields& f) override;

 protected:
  void WhenOpened() override;
  int MaxAds() const override;

 private:
  void Play(engine::Sequence moves);
  void DropChest();
  void LetChestJump();
  void OpenChest();
  void ShowNextCard();
  void ShowFullReward();
  void ShowMoreCards();
  void ShowPage(size_t first);
  void LayOut(size_t first);
  size_t DrawAdCard() const;  // none: the number of cards

  std::vector<RewardPart> _parts;
  size_t _next = 0, _pageEnd = 0;
  engine::Vector3 _cardPlace;   // where each is looked at
  engine::Vector3 _chestPlace;  // of the open one, below
  engine::Sequence _moves;      // one thing at a time
};

}  // namespace Verdalis
