#include "game/farm_views/MachineUpgradeButton.h"

#include "engine/base/Numbers.h"
#include "engine/controls/Pointer.h"
#include "game/events/FarmEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/ui/PriceColor.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/ButtonClickSound.h"
#include "game/ui/kit/ButtonStateBasedSprite.h"
#include "game/ui/kit/ScrollRectController.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {

void MachineUpgradeButton::Describe(engine::Fields& f) {
  FIELDS(f, Machine, FieldIndex, SmallRoot, FullRoot, Arrow, PriceLayout, PriceBooster, MaxLevelText, SmallButtonArrow,
         LevelText, CurLevelText, AddonLevelText, PriceText, NextTierText, CurrentLevelBar, UpgradeLevelBarBase)
  FIELDS(f, UpgradeLevelBarGlow, StageIcon, SmallButton, Button, Effect, PlainSprite, WantedSprite, DeselectHolder)
}

void MachineUpgradeButton::Init() {
  SmallButton->Clicked.Add({this, &MachineUpgradeButton::Open});
  Button->Clicked.Add({this, &MachineUpgradeButton::Buy});
  DeselectHolder->Init({this, &MachineUpgradeButton::Close});
  if (Machine == AreaType::Field) VQ::Hear<Events::HiderDisabled>(this, &MachineUpgradeButton::OnHiderDisabled);
}

void MachineUpgradeButton::OnHiderDisabled() {
  if (Owner().IsActive()) VQ::EventManager::Fire(Events::FieldUpgradeButtonShown{});
}

MachineUpgradeButton::Offer MachineUpgradeButton::GetOffer() const {
  const FarmInfoProvider& info = Info();
  const Verdalis::Machine machine = Upgraded();
  if (Machine == AreaType::Field && !info.IsFieldOpen(FieldIndex)) return {};
  Offer offer;
  offer.Level = info.GetUpgradeLevel(machine, false);
  offer.Bonus = info.GetUpgradeLevel(machine, true) - offer.Level;
  const int reached =
      offer.Level + (Machine == AreaType::Conveyor ? offer.Bonus : 0);  // robots bring them to their end
  offer.IsMax = reached + 1 >= info.GetMaxUpgradeLevel(machine);
  if (!offer.IsMax) offer.Next = info.GetUpgradePrice(machine, Farm().FarmManager.CurUpgradeState());
  offer.Tiers = info.GetTiers(machine);
  return offer;
}

void MachineUpgradeButton::Open() {
  _isOpen = true;
  engine::Pointer::Select(&Owner());
  auto& pages = *Owner().GetAbove<ScrollRectController>();
  pages.ScrollBy(pages.WayTo(engine::Layout::Of(&*FullRoot)->WorldRect()), 0.3F);
}

void MachineUpgradeButton::Close() {
  _isOpen = false;
  engine::Changes::Note();
}

void MachineUpgradeButton::Buy() {
  if (_offer.IsMax) return;
  const auto tier = _offer.NextTier();
  const bool reachesTier = tier != _offer.Tiers.end() && tier->UpgradeLevel == _offer.Next.Level + _offer.Bonus;
  if (!Farm().FarmManager.TryUpgradeSoft(Upgraded(), _offer.Next.Level, _offer.Next.Price))
    return Button->Get<ButtonClickSound>()->Refuse();
  Effect->Play();
  if (reachesTier)
    engine::Sequence(*this).Append(ScaleTo(Owner(), {1.15F, 1.15F, 1}, 0.2F)).Append(ScaleTo(Owner(), {1, 1, 1}, 0.2F));
}

void MachineUpgradeButton::Refresh() {
  _offer = GetOffer();
  if (_offer.Level < 0) return;
  const bool isMax = _offer.IsMax;
  const bool isAffordable = !isMax && Info().CurSoft() >= _offer.Next.Price;
  const bool isInviting = isAffordable && (IsWanted() || !HasLightning());

  SmallRoot->SetActive(!_isOpen);
  FullRoot->SetActive(_isOpen);
  const std::string level = engine::Print(_offer.Level + 1);
  LevelText->SetText(_offer.Bonus > 0 ? engine::Format("{0}<color=#ffcd35>+{1}</color>", level, _offer.Bonus) : level);
  SmallButtonArrow->SetActive(isInviting);
  StageIcon->Sprite = GetStageIcon();
  StageIcon->Owner().SetActive(StageIcon->Sprite != nullptr);
  std::string text = TransFormat("Gameplay.UpgradeButton", _offer.Level + 1);
  CurLevelText->SetText(_offer.Bonus > 0 ? engine::Format("{0} <color=#e5681a>(+{1})</color>", text, _offer.Bonus)
                                         : text);
  AddonLevelText->SetText(engine::Format("+{0}", _offer.Next.Level - _offer.Level));
  PriceText->SetText(_offer.Next.Price.ToString());
  PriceText->Color = PriceColor(isAffordable);

  AddonLevelText->Owner().SetActive(!isMax);
  PriceLayout->SetActive(!isMax);
  MaxLevelText->SetActive(isMax);
  Arrow->SetActive(isInviting);
  UpgradeLevelBarGlow->Owner().SetActive(isInviting);
  PriceBooster->SetActive(Machine != AreaType::Field &&
                          Info().BoostersInfoProvider.IsBoosterActive(BoosterType::Price));
  SmallButton->Get<engine::Image>()->Sprite = IsWanted() ? WantedSprite : PlainSprite;
  Button->Get<ButtonStateBasedSprite>()->LooksOff = !isAffordable && !isMax;
  ShowBars();
}

std::shared_ptr<engine::Sprite> MachineUpgradeButton::GetStageIcon() const {
  switch (Machine) {
    case AreaType::Truck: return Info().TruckInfoProvider.GetTruckQuestIcon();
    case AreaType::Conveyor: return Player<SpriteSetupController>().GetQuestIcon(QuestType::UpgradeConveyor, {});
    default: return nullptr;
  }
}

bool MachineUpgradeButton::IsWanted() const {
  const auto active = Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes();
  if (active.empty() || Info().IsQuestCompleted(active.front())) return false;
  const auto quest = Info().GetQuestState(active.front());
  const FarmQuestKind& kind = FarmQuestKind::Of(quest->QuestType);
  return kind.Upgrades == Machine && (!kind.NamesField || quest->FieldIndex == FieldIndex);
}

// Then only quests care for the machine's levels.
bool MachineUpgradeButton::HasLightning() const { return Info().BoostersInfoProvider.HasLightning(Machine); }

// How far the level and the offer are on their way from one tier to the next, and what that is worth.
void MachineUpgradeButton::ShowBars() {
  const auto next = _offer.NextTier();
  const bool hasNext = next != _offer.Tiers.end() && next != _offer.Tiers.begin() && !_offer.IsMax && !HasLightning();
  const auto share = [&](int level) {
    const int from = std::prev(next)->UpgradeLevel;
    return static_cast<float>(level + _offer.Bonus - from) / static_cast<float>(next->UpgradeLevel - from);
  };
  CurrentLevelBar->Fill = hasNext ? share(_offer.Level) : 1;
  UpgradeLevelBarBase->Fill = hasNext ? share(_offer.Next.Level) : 0;
  UpgradeLevelBarGlow->Fill = hasNext ? share(_offer.Next.Level) * 0.9F + 0.05F : 0;
  NextTierText->Owner().SetActive(hasNext || HasLightning());
  if (HasLightning()) NextTierText->SetText(Trans("Gameplay.Lightning"));
  if (!hasNext) return;
  const double worth = engine::RoundTo(SoftCurrency::DivideFloat(next->Coef, std::prev(next)->Coef), 1);
  NextTierText->SetText(TransFormat("Gameplay.NextTier", next->UpgradeLevel + 1, worth));
}

}  // namespace Verdalis
