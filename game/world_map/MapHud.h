#pragma once

#include "game/ui/kit/Animations.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/ui/kit/DeselectionActionRunner.h"
#include "game/ui/kit/ProgressBar.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

// What lies around the map: money, the shop, the way back to the farm.
class MetaTopUI final : public MapView {
 public:
  engine::Handle<BalanceUpdateAnimation> CurSoftBalanceText, CurHardBalanceText, CurMetaBalanceText;
  engine::Handle<engine::Button> BuySoftCurrencyButton, BuyHardCurrencyButton, BuyMetaCurrencyButton;
  engine::Handle<engine::Button> ShopButton, StartLevelButton;
  engine::Handle<engine::Label> LevelIndex;
  engine::Handle<engine::Object> AllDone;             // in its place after the last level
  std::vector<engine::Handle<engine::Object>> Cards;  // which would hide the map while a building is carried
  void Describe(engine::Fields& f) override;

 protected:
  void WhenFirstFrame() override;
  void Refresh() override;

 private:
  void StartLevel();
};

// A chest that fills by itself.
class MetaFreeChest final : public MapView {
 public:
  engine::Handle<engine::Button> EmptyButton, ClaimButton;
  engine::Handle<Pulse> PulseEffect;  // of the impatient
  engine::Handle<engine::Object> Root, ActiveRoot, CompleteRoot;
  engine::Handle<engine::Image> TimerBar;
  engine::Handle<engine::Label> TimerText;
  void Describe(engine::Fields& f) override {
    FIELDS(f, EmptyButton, ClaimButton, PulseEffect, Root, ActiveRoot, CompleteRoot, TimerBar, TimerText)
  }

 protected:
  void WhenFirstFrame() override;
  void WhenUpdated() override;
  void Refresh() override;

 private:
  void Claim();
};

// The running quest of one group.
class MetaQuestCard final : public MapView {
 public:
  int GroupIndex = 0;
  engine::Handle<engine::Object> Card, ActiveRoot, CompleteRoot;
  engine::Handle<DeselectionActionRunner> QuestBubbleView;
  engine::Handle<engine::Button> ShowDescButton, CompleteButton;
  engine::Handle<engine::Image> Icon, ProgressBar;
  engine::Handle<engine::Label> DescriptionText, HintText;
  engine::Handle<BalanceUpdateAnimation> ProgressText;
  void Describe(engine::Fields& f) override;

 protected:
  void WhenFirstFrame() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  std::string Describe(const MetaQuestState& state, const MetaQuestInfo& info) const;
  void ShowHint();
  void HideHint() { QuestBubbleView->Owner().SetActive(false); }
  void Complete();
  void ShowComplete(bool isComplete);

  std::shared_ptr<MetaQuestState> _quest;  // a quest may end and begin again under the same index
  bool _isComplete = false, _isCompleteShown = false;
};

}  // namespace Verdalis
