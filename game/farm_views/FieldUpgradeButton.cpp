#include "game/farm_views/FieldUpgradeButton.h"

#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

constexpr engine::Color ActiveUpgradeLevelAbilityColor{1, 205 / 255.0F, 53 / 255.0F, 1}, TooLittle{1, 0, 0, 1};

}  // namespace

void FieldUpgradeButton::Describe(engine::Fields& f) {
  FIELDS(f, FieldIndex, SmallRoot, FullRoot, Arrow, PriceLayout, PriceBooster, MaxLevelText, LevelText, CurLevelText,
         AddonLevelText, PriceText, CurrentLevelBar, UpgradeLevelBarBase, UpgradeLevelBarGlow, SmallButton,
         UpgradeButton, Fade)
}

void FieldUpgradeButton::Init() {
  SmallButton->Clicked.Add({this, &FieldUpgradeButton::Open});
  UpgradeButton->Clicked.Add({this, &FieldUpgradeButton::Buy});
}

void FieldUpgradeButton::Refresh() {
  const FarmFieldInfo* field = Info().GetFieldInfo(FieldIndex);
  const int level = Info().GetCurFieldUpgradeLevel(FieldIndex, false);
  if (!field || level < 0) return;
  const int bonus = Info().GetFieldFakeUpgradeLevel(FieldIndex);
  const bool isMax = level + 1 >= field->MaxUpgradeLevel;
  _offer = Info().GetFieldUpgradePrice(FieldIndex, Farm().FarmManager.CurUpgradeState());
  const bool isAffordable = !isMax && Info().CurSoft() >= _offer.Price;

  SmallRoot->SetActive(!_isOpen);
  FullRoot->SetActive(_isOpen);
  LevelText->SetText(engine::Print(level + bonus + 1));
  LevelText->Color = bonus > 0 ? ActiveUpgradeLevelAbilityColor : engine::Color();
  std::string text = TransFormat("Gameplay.UpgradeButton", level + 1);
  CurLevelText->SetText(bonus > 0 ? engine::Format("{0} <color=#ffcd35>(+{1})</color>", text, bonus) : text);
  AddonLevelText->SetText(engine::Format("+{0}", _offer.Level - level));
  PriceText->SetText(_offer.Price.ToString());
  PriceText->Color = isAffordable ? engine::Color() : TooLittle;

  AddonLevelText->Owner().SetActive(!isMax);
  PriceLayout->SetActive(!isMax);
  MaxLevelText->SetActive(isMax);
  Arrow->SetActive(isAffordable);
  UpgradeLevelBarGlow->Owner().SetActive(isAffordable);
  PriceBooster->SetActive(Info().BoostersInfoProvider.IsBoosterActive(BoosterType::Price));
  Fade->SetAlpha(isAffordable || isMax ? 1 : _isOpen ? 0.5F : 0.6F);
  ShowBars(*field, level);
}

// How far the level and the offer are on their way from one tier to the next.
void FieldUpgradeButton::ShowBars(const FarmFieldInfo& field, int level) {
  int from = 0;
  for (const FieldBoostInfo& tier : field.Boosts) {
    if (tier.UpgradeLevel > level) {
      const auto share = [&](int reached) {
        return static_cast<float>(reached - from) / static_cast<float>(tier.UpgradeLevel - from);
      };
      CurrentLevelBar->Fill = share(level);
      UpgradeLevelBarBase->Fill = share(_offer.Level);
      UpgradeLevelBarGlow->Fill = share(_offer.Level) * 0.9F + 0.05F;
      return;
    }
    from = tier.UpgradeLevel;
  }
  CurrentLevelBar->Fill = 1;
  UpgradeLevelBarBase->Fill = UpgradeLevelBarGlow->Fill = 0;
}

void FieldUpgradeButton::Buy() { Farm().FarmManager.TryUpgradeFieldSoft(FieldIndex, _offer.Level, _offer.Price); }

}  // namespace Verdalis
