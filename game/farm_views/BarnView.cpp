#include "game/farm_views/BarnView.h"

#include "game/farm/Conveyors.h"
#include "game/farm/Truck.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameState.h"

namespace Verdalis {
namespace {

constexpr float FullShare = 0.75F;  // one box for each line; above it the barn looks full

}  // namespace

void BarnView::Describe(engine::Fields& f) { FIELDS(f, BarnRoot, StartCoinsPoint, Bags, StorageText, Flights) }

void BarnView::Init() {
  VQ::Hear<Events::ConveyorUnloaded>(this, &BarnView::OnConveyorUnloaded);
  VQ::Hear<Events::TruckUnloadFinished>(this, &BarnView::Bounce);
}

void BarnView::Bounce() {
  _bounce.Complete();
  _bounce = PunchScale(*BarnRoot, {0.02F, -0.04F, 0}, 0.4F, {.Count = 3});
}

// The better barn can be bought at any time.
void BarnView::Refresh() {
  const bool isSuper = Player<BoostersController>().IsBarnBoosterActive();
  if (!_barn || isSuper != _isSuper) Build(isSuper);
}

void BarnView::Build(bool isSuper) {
  if (_barn) _barn->Destroy();
  if (isSuper != std::exchange(_isSuper, isSuper)) Bounce();
  const auto shared = Player<SpriteSetupController>().SharedFarmSpriteSetup();
  const auto look = RegionLook();
  if (shared)
    Bags->Steps =
        isSuper ? shared->GetSuperBarnBagsSprites() : shared->GetBarnBagsSprites(Info().GetCurRegionIndexForSprites());
  if (auto barn = isSuper && shared ? shared->SuperBarnPrefab : look ? look->BarnPrefab : nullptr)
    _barn = barn->Copy(&*BarnRoot);
}

// What the truck is unloading is there already, and what a line is loading has gone.
void BarnView::WhenUpdated() {
  if (IsResting()) return;
  const Truck& truck = Farm().FarmManager.Truck();
  const Conveyors& conveyors = Farm().FarmManager.Conveyors();
  SoftCurrency stock = conveyors.Storage(), size = conveyors.BoxSize();
  if (truck.CurState() == TruckPhase::Unloading) stock += truck.Storage() * truck.NormalizedProgress();
  for (const auto& line : conveyors.ConveyorLines())
    if (line->CurState() == ConveyorPhase::Loading) stock -= line->Loading() * line->NormalizedProgress();
  stock = SoftCurrency::Max(stock, SoftCurrency::Zero);
  size = SoftCurrency::Divide(size * conveyors.ConveyorLines().size(), FullShare);

  const float share = size.IsZero() ? 0 : std::min(SoftCurrency::DivideFloat(stock, size), 1.0F);
  Bags->Show(stock.IsZero() ? -1 : std::max(share * static_cast<float>(Bags->Steps.size()) - 1, 0.0F));
  StorageText->SetNextValue(stock);
  StorageText->Owner().Parent()->SetActive(!stock.IsZero());
}

void BarnView::OnConveyorUnloaded(const Events::ConveyorUnloaded& event) {
  const engine::Rect view = engine::Camera::Main()->WorldRect();
  const engine::Vector2 start = StartCoinsPoint->Position().Flat();
  if (VerdalisContext::Instance().WindowManager.HasAnyActiveWindows() || !view.Contains(start) ||
      Farm().FarmManager.Conveyors().IsInstantConveyorActive())
    return;
  Flights->Fly("coin", event.UnloadedSoft > 3 ? 4 : 1, &*StartCoinsPoint, Flights->SoftTarget);
}

}  // namespace Verdalis
