#include "game/windows/UpgradeControls.h"

#include "game/ui/NumberTexts.h"
#include "game/windows/SharedWindowHelper.h"
#include "game/windows/shop/ShopWindow.h"

namespace Verdalis {

// --- Several levels at once

void BuyUpgradeButton::Describe(engine::Fields& f) {
  FIELDS(f, LevelsNumberText, UpgradePriceText, ActiveTextColor, InactiveTextColor)
}

void BuyUpgradeButton::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Button>()->Clicked.Add({this, &BuyUpgradeButton::OnClicked});
}

void BuyUpgradeButton::RefreshInfo(int levels, const SoftCurrency& price, bool isActive, std::function<void()> buy) {
  LevelsNumberText->SetText(engine::Format("x{0}", levels));
  UpgradePriceText->SetText(price.ToString());
  LevelsNumberText->Color = UpgradePriceText->Color = isActive ? ActiveTextColor : InactiveTextColor;
  Get<engine::Button>()->SetInteractable(isActive);
  _buy = std::move(buy);
}

void BuyUpgradeButton::OnClicked() {
  if (auto buy = _buy) buy();
}

// --- How many

void MultiplierButton::WhenCreated() {
  GameComponent::WhenCreated();
  Get<engine::Button>()->Clicked.Add({this, &MultiplierButton::OnClicked});
}

void MultiplierButton::OnClicked() { Owner().GetAbove<MultiplierChoice>()->Select(MultValue); }

void MultiplierChoice::Init(std::function<void(int)> whenChosen) {
  _whenChosen = std::move(whenChosen);
  for (const auto& each : Multipliers)
    each->MultText->SetText(each->MultValue == -1 ? "max" : engine::Format("x{0}", each->MultValue));
  MarkCurrent();
}

void MultiplierChoice::Select(int value) {
  if (value == CurMult()) return;
  const auto chosen = std::ranges::find(Multipliers, value, [](const auto& each) { return each->MultValue; });
  if (chosen == Multipliers.end()) return;
  _current = static_cast<size_t>(chosen - Multipliers.begin());
  MarkCurrent();
  if (_whenChosen) _whenChosen(value);
}

void MultiplierChoice::MarkCurrent() {
  SelectedIcon->SetParent(&*Multipliers.at(_current)->SelectPos);
  SelectedIcon->SetFirst();
  SelectedIcon->SetLocalPosition({});
}

// --- Rewards on the way

void AdBoosterCheckpointView::Init(VQ::TimeDelta checkpointTime, const SoftCurrency& reward, float rewardPoint) {
  CheckpointTime = checkpointTime;
  RewardText->SetText(reward.ToString());
  const engine::Layout* bar = engine::Layout::Of(Owner().Parent());
  if (!bar) return;
  Owner().SetLocalPosition({(rewardPoint - 0.5F) * bar->Size().X, Owner().LocalPosition().Y, 0});
}

bool QuestRewardBlock::Show(bool isThere, std::string text) {
  Owner().SetActive(isThere);
  if (isThere) Counter->SetText(std::move(text));
  return isThere;
}

// --- How far it is

void NumericIndicator::Refresh(int amount) {
  Owner().SetActive(amount > 0);
  if (amount > 0) Text->SetText(engine::Print(amount));
}

// Until the last window has gone, also one that was opened from the shop.
void LevelProgressBar::Refresh() {
  const SharedWindowHelper& windows = Farm().WindowsHelper;
  Root->SetActive(!windows.IsWindowActive<ShopWindow>() && (Root->IsActiveSelf() || !windows.IsAnyWindowActive()));

  const int quests = Info().GetQuestsNum();
  const float share = quests > 0 ? static_cast<float>(Info().GetEndedQuestsNum()) / static_cast<float>(quests) : 1;
  LevelText->SetText(engine::Print(Info().LevelId().GlobalIndex() + 1));
  ProgressBar->SetProgress(share);
  ProgressText->SetText(PrintFixed(share * 100, 0) + "%");
}

}  // namespace Verdalis
