#include "game/world_map/ZoneView.h"

#include "engine/frames/ObjectTweens.h"
#include "engine/frames/Routines.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/world_map/IsoGrid.h"

namespace Verdalis {

void ZoneView::Describe(engine::Fields& f) {
  FIELDS(f, Obstacles, ClosedChest, OpenedChest, EnoughColor, NotEnoughColor, Ground, Obstacle, Outline, RewardChest,
         PriceSign, OldChestRoot, PriceText, Leaves, Target)
}

void ZoneView::Init(GridCoords zone) {
  _zone = zone;
  Owner().SetName(engine::Format("Zone {0} {1}", zone.X, zone.Y));
  Owner().SetPosition(IsoGrid::GridToCart(zone));
  Target->TargetParam = engine::Format("Zone{0}{1}", zone.X, zone.Y);
  const auto look = static_cast<size_t>(zone.X * 3 + (zone.Y - MetaController::MinZoneY) * 2);
  Obstacle->Sprite = Obstacles[look % Obstacles.size()];
  Obstacle->FlipX = look % 5 > 2;
}

void ZoneView::WhenFirstFrame() { VQ::Hear<Events::Meta::ZoneUnlocked>(this, &ZoneView::OnZoneUnlocked); }

bool ZoneView::CanBeOpened() const {
  return !TutorialManager::IsTutorialActive() && Player<MetaController>().IsZoneOpeningUnlocked() &&
         Map().MetaInfoProvider.IsShopUnlocked() && Map().MetaManager.CanOpenZone(_zone);
}

void ZoneView::Refresh() {
  const auto& meta = Player<MetaController>();
  const ZoneStatus status = meta.GetZoneStatus(_zone);
  const bool isClosed = status == ZoneStatus::Closed, hasSign = CanBeOpened() && !Map().MetaBuildManager.IsPlacing();
  Ground->SetEnabled(!isClosed && !Map().MetaBuildManager.BuildingAt(_zone));
  Obstacle->SetEnabled(isClosed);
  Outline->SetEnabled(status == ZoneStatus::RewardWaiting);
  RewardChest->Owner().SetActive(status == ZoneStatus::RewardWaiting);
  RewardChest->Sprite = _isChestOpen ? OpenedChest : ClosedChest;
  OldChestRoot->SetActive(isClosed && meta.IsZoneOpeningUnlocked() && Map().MetaInfoProvider.IsZoneWithReward(_zone));
  PriceSign->Owner().SetActive(hasSign);
  if (!hasSign) return;
  const SoftCurrency price = meta.GetZoneOpenPrice(_zone);
  PriceText->SetText(price.ToString());
  PriceText->Color = price <= Map().MetaInfoProvider.CurMetaSoft() ? EnoughColor : NotEnoughColor;
}

void ZoneView::OnZoneUnlocked(const Events::Meta::ZoneUnlocked& event) {
  if (event.ZoneCoords != _zone) return;
  // The window has to be gone to see it.
  engine::After(*this, 0.25F, [this] {
    Leaves->Play();
    if (RewardChest->IsActiveAndEnabled()) PunchScale(RewardChest->Owner(), {0.2F, 0.2F, 0}, 0.5F, {.Count = 4});
  });
}

void ZoneView::Tap() {
  if (Player<MetaController>().GetZoneStatus(_zone) == ZoneStatus::RewardWaiting)
    CollectReward();
  else if (CanBeOpened())
    Map().WindowsHelper.ShowUnlockZoneWindow(_zone);
}

// It is the player's once it has arrived; until then the chest stands there at the next visit, too. New rules may have
// left it empty.
void ZoneView::CollectReward() {
  if (std::exchange(_isChestOpen, true)) return;
  const auto configured = Player<MetaController>().GetZoneReward(_zone);
  const RewardInfo reward = configured ? *configured : RewardInfo();
  SoundHelper::PlaySound(SoundHelper::GetRewardSoundId);
  PunchScale(RewardChest->Owner(), {0.2F, 0.2F, 0}, 0.4F, {.Count = 4});
  Flights().SpawnRewards(reward, &RewardChest->Owner(), Map().RewardCollector(),
                         [zone = _zone] { Player<MetaController>().SetZoneRewardCollected(zone); });
}

}  // namespace Verdalis
