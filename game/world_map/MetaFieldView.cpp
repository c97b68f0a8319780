#include "game/world_map/MetaFieldView.h"

#include "engine/frames/ObjectTweens.h"
#include "engine/frames/Routines.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/ui/TimeDeltaExtensions.h"
#include "game/world_map/IsoGrid.h"

namespace Verdalis {
namespace {

constexpr float HighestToken = 235;   // so that it hides no price behind a tall building
constexpr int OrderInHand = 25;       // over all that stands on the map
constexpr int OrderOfMatch = 1;       // over all others: what merges with it is found at once
constexpr float WindowLeaves = 0.3F;  // seconds, after which it no longer hides what it has brought about

}  // namespace

void MetaFieldView::Describe(engine::Fields& f) {
  FIELDS(f, YOffset, SelectionColor, NotAllowedColor, OtherDye, FieldRoot, CashMainIconRoot, CashTimer, MatchSign,
         Picture, Outline, CashTimerProgressBar, CashTimerText, CashFlyingText, FieldMergeEffect)
}

void MetaFieldView::Init(MetaBuildManager::Building building) {
  _building = std::move(building);
  Place();
  _aside = {};
}

void MetaFieldView::WhenFirstFrame() { VQ::Hear<Events::Meta::MetaObjectPlaced>(this, &MetaFieldView::OnPlaced); }

bool MetaFieldView::IsCarried() const { return Map().MetaBuildManager.SelectedObject() == _building; }

// The finger has moved it in this very frame. Once it is let go, it settles from where it was.
void MetaFieldView::Place() {
  const engine::Vector2 before = Owner().Position().Flat();
  const engine::Vector2 place =
      IsCarried() ? Map().MetaBuildManager.SelectedPosition() : IsoGrid::GridToCart(_building->Coords);
  if (before == place) return;
  Owner().SetPosition(place);
  if (!IsCarried()) _aside += before - place;
}

void MetaFieldView::Jump(float strength) {
  _jump.Complete();
  _jump = PunchScale(*FieldRoot, {strength, -strength, 0}, 0.5F, {.Count = 4});
}

void MetaFieldView::Refresh() {
  const MetaBuildManager& builder = Map().MetaBuildManager;
  const auto& carried = builder.SelectedObject();
  const bool isCarried = carried == _building, isMatch = builder.CanMergeWith(*_building);
  if (const auto pictures = Player<SpriteSetupController>().MetaObjectsSetup())
    Picture->Sprite = pictures->GetCardIcon(_building->Type, _building->Level);
  Picture->FlipX = _building->IsFlipped;
  Picture->SortingOrder = isCarried ? OrderInHand : isMatch ? OrderOfMatch : 0;
  Picture->Color = carried && !isCarried && !isMatch ? OtherDye : engine::Color();
  MatchSign->SetActive(isMatch);
  if (Picture->Sprite) {
    const float top = Picture->Sprite->Size().Y * (1 - Picture->Sprite->Pivot.Y);
    CashMainIconRoot->SetLocalPosition({0, std::min(top, HighestToken)});
    MatchSign->SetLocalPosition({0, std::min(top, HighestToken)});
  }
  Outline->Show(isCarried && builder.SelectedArea() ? std::optional(builder.AreaOf(*_building)) : std::nullopt,
                builder.CanPlace() ? SelectionColor : NotAllowedColor, OrderInHand - 1);
}

void MetaFieldView::WhenUpdated() {
  Place();
  const engine::Vector2 rest{0, IsCarried() ? YOffset : 0};
  _aside = engine::Lerp(_aside, rest, std::min(18 * engine::Clock::FrameSeconds(), 1.0F));
  FieldRoot->SetLocalPosition(_aside);
  const MetaField* field = Map().MetaBuildManager.IsPlacing() ? nullptr : Map().MetaManager.GetMetaField(_building->Id);
  CashMainIconRoot->SetActive(field && field->CanGetSoft());
  const bool isFilling = field && field->CanAddSoft();
  CashTimer->SetActive(isFilling);
  if (!isFilling) return;
  CashTimerText->SetText(TimeDeltaExtensions::PrettySec(field->Period() - field->PassedPeriodTime()));
  CashTimerProgressBar->Fill = field->PassedPeriodTime().Sec() / field->Period().Sec();
}

void MetaFieldView::OnPlaced(const Events::Meta::MetaObjectPlaced& event) {
  if (event.Id != _building->Id) return;
  if (!event.Merged) return Jump(0.12F);
  engine::After(*this, WindowLeaves, [this] {
    Jump(0.2F);
    FieldMergeEffect->Clear();
    FieldMergeEffect->Play();
  });
}

bool MetaFieldView::Tap() {
  Jump(0.07F);
  if (TryCollect()) return true;
  SoundHelper::PlaySound(SoundHelper::ClickSoundId);
  return false;
}

bool MetaFieldView::TryCollect() {
  SoftCurrency money;
  if (!Map().MetaManager.TryCollectMetaFieldMoney(_building->Id, &money)) return false;
  SoundHelper::PlaySound(SoundHelper::CashSoundId);
  CashFlyingText->Play(money.ToString());
  Flights().SpawnMetaSoft(money, &*CashMainIconRoot);
  return true;
}

}  // namespace Verdalis
