#pragma once

#include "game/farm/BoostersManager.h"
#include "game/windows/FarmWindow.h"

namespace Verdalis {

// Asks before a booster is used that acts once: it ends the level, brings the income of some hours, or ends the quest.
// Of another one, it tells what it does.
class ConfirmBoostWindow final : public FarmWindow {
 public:
  Verdalis::BoosterType BoosterType = Verdalis::BoosterType::LevelSkip;
  engine::Callback<> WhenHidden;
  engine::Handle<engine::Label> TitleText, EffectText, TimeSkipRewardText;
  engine::Handle<engine::Image> BoosterIcon;
  engine::Handle<engine::Button> ConfirmBoosterButton, CancelBoosterButton;
  engine::Handle<engine::ToggleGroup> Quests;
  std::vector<engine::Handle<engine::Toggle>> QuestToggles;  // each with a FarmQuestIconBlock "Icon"

  void Describe(engine::Fields& f) override {
    FIELDS(f, TitleText, EffectText, TimeSkipRewardText, BoosterIcon, ConfirmBoosterButton, CancelBoosterButton, Quests,
           QuestToggles)
  }

 protected:
  void WhenOpened() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void OfferQuests();
  bool CanSkip(const GlobalQuestIndex& quest) const;
  void Confirm();
  void Cancel();
  SoftCurrency _income;
  std::vector<GlobalQuestIndex> _offered;  // by toggle
};

}  // namespace Verdalis
