// Controls that no screen has now, for several upgrades at once, for rewards on the way and for how far it is.
#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Label.h"
#include "framework/core/TimeDelta.h"
#include "game/farm_views/FarmView.h"
#include "game/ui/kit/ProgressBar.h"
#include "game/values/SoftCurrency.h"

namespace Verdalis {

// Buys several levels; red while there is too little money.
class BuyUpgradeButton final : public GameComponent {
 public:
  engine::Handle<engine::Label> LevelsNumberText, UpgradePriceText;
  engine::Color ActiveTextColor, InactiveTextColor{1, 0, 0, 1};

  void RefreshInfo(int levels, const SoftCurrency& price, bool isActive, std::function<void()> buy);
  void Describe(engine::Fields& f) override;

 protected:
  void WhenCreated() override;

 private:
  void OnClicked();
  std::function<void()> _buy;
};

// One of a row. -1 stands for as many as there is money for.
class MultiplierButton final : public GameComponent {
 public:
  int MultValue = 1;
  engine::Handle<engine::Label> MultText;
  engine::Handle<engine::Object> SelectPos;
  void Describe(engine::Fields& f) override { FIELDS(f, MultValue, MultText, SelectPos) }

 protected:
  void WhenCreated() override;

 private:
  void OnClicked();
};

class MultiplierChoice final : public GameComponent {
 public:
  std::vector<engine::Handle<MultiplierButton>> Multipliers;
  engine::Handle<engine::Object> SelectedIcon;  // moves to the chosen one

  void Init(std::function<void(int)> whenChosen);
  int CurMult() const { return Multipliers.at(_current)->MultValue; }
  void Select(int value);
  void Describe(engine::Fields& f) override { FIELDS(f, Multipliers, SelectedIcon) }

 private:
  void MarkCurrent();
  std::function<void(int)> _whenChosen;
  size_t _current = 0;
};

// A reward that stands somewhere on a bar, which is its parent.
class AdBoosterCheckpointView final : public GameComponent {
 public:
  engine::Handle<engine::Label> RewardText;
  VQ::TimeDelta CheckpointTime;

  void Init(VQ::TimeDelta checkpointTime, const SoftCurrency& reward, float rewardPoint);  // from 0 to 1
  void Describe(engine::Fields& f) override { FIELDS(f, RewardText) }
};

// How much of something a quest brings; not there when it is nothing.
class QuestRewardBlock final : public GameComponent {
 public:
  engine::Handle<engine::Label> Counter;
  bool TryShow(int amount) { return Show(amount > 0, engine::Format("x{0}", amount)); }
  bool TryShow(const SoftCurrency& soft) { return Show(!soft.IsZero(), soft.ToString()); }
  void Describe(engine::Fields& f) override { FIELDS(f, Counter) }

 private:
  bool Show(bool isThere, std::string text);
};

// How many there are of something; not there when there is nothing.
class NumericIndicator final : public GameComponent {
 public:
  engine::Handle<engine::Label> Text;
  void Refresh(int amount);
  void Describe(engine::Fields& f) override { FIELDS(f, Text) }
};

// The farm's level and how many of its quests are done. It gives way to the shop.
class LevelProgressBar final : public FarmView {
 public:
  engine::Handle<engine::Object> Root;
  engine::Handle<engine::Label> LevelText, ProgressText;
  engine::Handle<BaseProgressBar> ProgressBar;
  void Describe(engine::Fields& f) override { FIELDS(f, Root, LevelText, ProgressText, ProgressBar) }

 protected:
  void Refresh() override;
};

}  // namespace Verdalis
