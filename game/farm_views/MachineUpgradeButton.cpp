#include "game/farm_views/MachineUpgradeButton.h"

#include "engine/controls/Pointer.h"
#include "game/events/BalanceEvents.h"
#include "game/events/FarmEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/ui/PriceColor.h"
#include "game/ui/Texts.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {
namespace {

constexpr engine::Color ActiveUpgradeLevelAbilityColor{1, 205 / 255.0F, 53 / 255.0F, 1};

}  // namespace

void MachineUpgradeButton::Describe(engine::Fields& f) {
  FIELDS(f, Machine, FieldIndex, SmallRoot, FullRoot, Arrow, PriceLayout, PriceBooster, MaxLevelText, SmallButtonArrow,
         LevelText, CurLevelText, AddonLevelText, PriceText, CurrentLevelBar, UpgradeLevelBarBase, UpgradeLevelBarGlow,
         StageIcon, SmallButton, Button, Effect, PlainSprite, WantedSprite, TooDearSprite)
}

void MachineUpgradeButton::Init() {
  SmallButton->Clicked.Add({this, &MachineUpgradeButton::Open});
  Button->Clicked.Add({this, &MachineUpgradeButton::Buy});
  if (Machine == AreaType::Field) VQ::Hear<Events::BalanceSoftAdded>(this, &MachineUpgradeButton::OnSoftAdded);
}

void MachineUpgradeButton::OnSoftAdded() {
  if (!_offer.IsMax() && Info().CurSoft() >= _offer.Next.Price)
    VQ::EventManager::Fire(Events::FieldUpgradeButtonShown{});
}

MachineUpgradeButton::Offer MachineUpgradeButton::GetOffer() const {
  const FarmInfoProvider& info = Info();
  const Verdalis::Machine machine = Upgraded();
  if (Machine == AreaType::Field && !info.IsFieldOpen(FieldIndex)) return {};
  Offer offer;
  offer.Level = info.GetUpgradeLevel(machine, false);
  offer.MaxLevel = info.GetMaxUpgradeLevel(machine);
  offer.Bonus = info.GetUpgradeLevel(machine, true) - offer.Level;
  offer.Reached = offer.Level + (Machine == AreaType::Conveyor ? offer.Bonus : 0);
  if (!offer.IsMax()) offer.Next = info.GetUpgradePrice(machine, Farm().FarmManager.CurUpgradeState());
  for (const BaseBoostInfo& tier : info.GetTiers(machine)) offer.Tiers.push_back(tier.UpgradeLevel);
  return offer;
}

void MachineUpgradeButton::Open() {
  _isOpen = true;
  engine::Pointer::Select(&Owner());
}

void MachineUpgradeButton::OnDeselect(engine::PointerEvent&) {
  _isOpen = false;
  engine::Changes::Note();
}

void MachineUpgradeButton::Buy() {
  if (_offer.IsMax()) return;
  const auto tier = std::ranges::find_if(_offer.Tiers, [this](int level) { return level > _offer.Reached; });
  const bool reachesTier = tier != _offer.Tiers.end() && *tier == _offer.Next.Level;
  const bool isBought = Farm().FarmManager.TryUpgradeSoft(Upgraded(), _offer.Next.Level, _offer.Next.Price);
  if (isBought) Effect->Play();
  if (isBought && reachesTier)
    engine::Sequence(*this).Append(ScaleTo(Owner(), {1.15F, 1.15F, 1}, 0.2F)).Append(ScaleTo(Owner(), {1, 1, 1}, 0.2F));
}

void MachineUpgradeButton::Refresh() {
  _offer = GetOffer();
  if (_offer.Level < 0) return;
  const bool isMax = _offer.IsMax();
  const bool isAffordable = !isMax && Info().CurSoft() >= _offer.Next.Price;

  SmallRoot->SetActive(!_isOpen);
  FullRoot->SetActive(_isOpen);
  LevelText->SetText(engine::Print(_offer.Level + _offer.Bonus + 1));
  LevelText->Color = _offer.Bonus > 0 ? ActiveUpgradeLevelAbilityColor : engine::Color();
  SmallButtonArrow->SetActive(isAffordable);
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
  Arrow->SetActive(isAffordable);
  UpgradeLevelBarGlow->Owner().SetActive(isAffordable);
  PriceBooster->SetActive(Machine != AreaType::Field &&
                          Info().BoostersInfoProvider.IsBoosterActive(BoosterType::Price));
  SmallButton->Get<engine::Image>()->Sprite = IsWanted() ? WantedSprite : PlainSprite;
  Button->Get<engine::Image>()->Sprite = isAffordable || isMax ? PlainSprite : TooDearSprite;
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

// How far the level and the offer are on their way from one tier to the next.
void MachineUpgradeButton::ShowBars() {
  int from = 0;
  for (int tier : _offer.Tiers) {
    if (tier > _offer.Level && !_offer.IsMax()) {
      const auto share = [&](int level) { return static_cast<float>(level - from) / static_cast<float>(tier - from); };
      CurrentLevelBar->Fill = share(_offer.Level);
      UpgradeLevelBarBase->Fill = share(_offer.Next.Level);
      UpgradeLevelBarGlow->Fill = share(_offer.Next.Level) * 0.9F + 0.05F;
      return;
    }
    from = tier;
  }
  CurrentLevelBar->Fill = 1;
  UpgradeLevelBarBase->Fill = UpgradeLevelBarGlow->Fill = 0;
}

}  // namespace Verdalis
