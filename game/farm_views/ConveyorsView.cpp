#include "game/farm_views/ConveyorsView.h"

#include "game/events/FarmEvents.h"
#include "game/farm/Conveyors.h"
#include "game/shell/sprites/RegionSpriteSetup.h"

namespace Verdalis {
namespace {

constexpr float InstantSpeed = 900;  // of the belt, units a second

}  // namespace

void ConveyorView::Describe(engine::Fields& f) {
  FIELDS(f, BoxPos, BoxStartPos, BoxEndPos, Animation, Rollers, InstantTrackAnimation, Gears, ProgressBar, StorageText)
}

void ConveyorView::Show(const Conveyor& line, bool isInstant) {
  if (isInstant && !InstantTrackAnimation->Owner().IsActiveSelf()) PunchScale(Owner(), {0.1F, 0.1F, 0}, 0.5F);
  InstantTrackAnimation->Owner().SetActive(isInstant);
  BoxPos->SetActive(!isInstant);
  if (isInstant) return Run(-InstantSpeed * engine::Clock::FrameSeconds());
  const ConveyorPhase state = line.CurState();
  const float progress = line.NormalizedProgress();
  const bool isAtMarket = state == ConveyorPhase::Unloading;
  const float way = state == ConveyorPhase::MovingToMarket ? progress
                    : state == ConveyorPhase::MovingToBarn ? 1 - progress
                    : isAtMarket                           ? 1
                                                           : 0;
  const engine::Vector3 start = BoxStartPos->LocalPosition(), end = BoxEndPos->LocalPosition();
  const float before = BoxPos->LocalPosition().X;
  BoxPos->SetLocalPosition(start + (end - start) * way);

  SoftCurrency load = line.BoxStorage();
  if (state == ConveyorPhase::Loading) load = line.Loading() * progress;
  if (isAtMarket) load -= load * progress;
  Animation->Show(state == ConveyorPhase::Loading ? progress : isAtMarket ? 1 - progress : load.IsZero() ? 0 : 1);
  ProgressBar->Owner().Parent()->SetActive(state == ConveyorPhase::Loading || isAtMarket);
  ProgressBar->Fill = progress;
  StorageText->SetNextValue(load);
  StorageText->Owner().Parent()->SetActive(!load.IsZero());
  const bool isMoving = state == ConveyorPhase::MovingToMarket || state == ConveyorPhase::MovingToBarn;
  if (isMoving) Run(BoxPos->LocalPosition().X - before);
}

// Under Lightning it runs one way for days: the numbers have to stay small enough for a step of one frame.
void ConveyorView::Run(float distance) {
  Rollers->Scroll.X = std::fmod(Rollers->Scroll.X + distance, Rollers->Sprite->Size().X);
  for (const auto& each : Gears) each->SetLocalRotation({0, 0, std::fmod(each->LocalRotation().Z - distance, 360.0F)});
}

void ConveyorsView::Init() {
  VQ::Hear<Events::ConveyorsUpgraded>(this, &ConveyorsView::Jolt);
  if (const auto region = RegionLook(); region && region->ConveyorRushClip)
    for (const auto& each : ConveyorViews) each->InstantTrackAnimation->Clip = region->ConveyorRushClip;
}

void ConveyorsView::Jolt() {
  _jolt.Complete();
  _jolt = PunchScale(*Lines, {0.04F, 0.08F, 0}, 0.4F, {.Count = 3});
}

void ConveyorsView::Refresh() {
  const size_t lines = Farm().FarmManager.Conveyors().ConveyorLines().size();
  if (lines > ConveyorViews.size() && !std::exchange(_isShortReported, true))
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Not enough ConveyorView-s in pool. Have: {0}, need: {1}",
                              ConveyorViews.size(), lines);
}

void ConveyorsView::WhenUpdated() {
  if (IsResting()) return;
  const Conveyors& conveyors = Farm().FarmManager.Conveyors();
  const auto& lines = conveyors.ConveyorLines();
  const bool isInstant = conveyors.IsInstantConveyorActive();
  for (size_t i = 0; i < ConveyorViews.size(); ++i) {
    ConveyorViews[i]->Owner().SetActive(i < lines.size());
    if (i < lines.size()) ConveyorViews[i]->Show(*lines[i], isInstant);
  }
}

}  // namespace Verdalis
