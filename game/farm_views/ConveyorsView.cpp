#include "game/farm_views/ConveyorsView.h"

#include "game/farm/Conveyors.h"

namespace Verdalis {
namespace {

constexpr float RollerSpeed = 160;  // units a second

}  // namespace

void ConveyorView::Describe(engine::Fields& f) {
  FIELDS(f, BoxPos, BoxStartPos, BoxEndPos, BoxImage, Rollers, ProgressBar, StorageText, BoxEmptySprite, BoxFullSprite)
}

void ConveyorView::Show(const Conveyor& line) {
  const ConveyorPhase state = line.CurState();
  const float progress = line.NormalizedProgress();
  const bool isAtMarket = state == ConveyorPhase::Unloading;
  const float way = state == ConveyorPhase::MovingToMarket ? progress
                    : state == ConveyorPhase::MovingToBarn ? 1 - progress
                    : isAtMarket                           ? 1
                                                           : 0;
  const engine::Vector3 start = BoxStartPos->LocalPosition(), end = BoxEndPos->LocalPosition();
  BoxPos->SetLocalPosition(start + (end - start) * way);

  SoftCurrency load = line.BoxStorage();
  if (state == ConveyorPhase::Loading) load = line.Loading() * progress;
  if (isAtMarket) load -= load * progress;
  const bool isMoving = state == ConveyorPhase::MovingToMarket || state == ConveyorPhase::MovingToBarn;
  BoxImage->Sprite = load.IsZero() ? BoxEmptySprite : BoxFullSprite;
  ProgressBar->Owner().Parent()->SetActive(state == ConveyorPhase::Loading || isAtMarket);
  ProgressBar->Fill = progress;
  StorageText->SetNextValue(load);
  StorageText->Owner().Parent()->SetActive(!load.IsZero());
  if (isMoving) {
    const float direction = (end.X < start.X) == (state == ConveyorPhase::MovingToMarket) ? -1 : 1;
    Rollers->Scroll.X += direction * RollerSpeed * engine::Clock::FrameSeconds();
  }
}

void ConveyorsView::WhenUpdated() {
  if (IsResting()) return;
  const auto& lines = Farm().FarmManager.Conveyors().ConveyorLines();
  for (size_t i = 0; i < ConveyorViews.size(); ++i) {
    ConveyorViews[i]->Owner().SetActive(i < lines.size());
    if (i < lines.size()) ConveyorViews[i]->Show(*lines[i]);
  }
}

}  // namespace Verdalis
