#include "game/world_map/WorldMapView.h"

#include "game/shell/sound/SoundHelper.h"
#include "game/state/GameState.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MetaFieldView.h"
#include "game/world_map/ZoneView.h"

namespace Verdalis {

using namespace Events::Meta;

void WorldMapView::WhenFirstFrame() {
  for (const ZoneState& each : Player<MetaController>().ZoneStates())
    _zones.emplace_back(ZonePrefab->Copy<ZoneView>(&Owner()))->Init(each.ZoneCoords);
  VQ::Hear<MetaObjectPlaced>(this, &WorldMapView::OnPlaced);
  VQ::Hear<MetaObjectMoved>(this, &WorldMapView::OnMoved);
  VQ::Hear<MetaObjectStored>(this, &WorldMapView::OnStored);
  VQ::Hear<MetaObjectSelected>(this, &WorldMapView::OnSelected);
  VQ::Hear<SelectedObjectPlaceChanged>(this, &WorldMapView::OnPlaceChanged);
}

void WorldMapView::WhenUpdated() { Sort(); }  // somebody may walk by

MetaFieldView* WorldMapView::Find(const MetaBuildManager::Building& building) const {
  const auto found = std::ranges::find_if(_buildings, [&](const auto& each) { return each->IsOf(building); });
  return found == _buildings.end() ? nullptr : found->Get();
}

ZoneView* WorldMapView::ZoneAt(engine::Vector2 position) const {
  const GridCoords cell = IsoGrid::CartToGrid(position);
  const auto found = std::ranges::find_if(_zones, [&](const auto& each) { return each->ZoneCoords() == cell; });
  return found == _zones.end() ? nullptr : found->Get();
}

void WorldMapView::Refresh() {
  auto shown = Player<MetaController>().PlacedObjectStates();
  const auto& carried = Map().MetaBuildManager.SelectedObject();
  if (carried && std::ranges::find(shown, carried) == shown.end()) shown.push_back(carried);
  std::erase_if(_buildings, [&](const auto& view) {
    const bool isGone = std::ranges::none_of(shown, [&](const auto& each) { return view->IsOf(each); });
    if (isGone) view->Owner().Destroy();
    return isGone;
  });
  for (const auto& each : shown)
    if (!Find(each)) _buildings.emplace_back(BuildingPrefab->Copy<MetaFieldView>(&Owner()))->Init(each);
  Sort();
}

// The carried one lies over all.
void WorldMapView::Sort() {
  const MetaFieldView* carried = Find(Map().MetaBuildManager.SelectedObject());
  std::vector<engine::Object*> sorted = Owner().Children();
  const auto depth = [&](const engine::Object* each) {
    return carried && each == &carried->Owner() ? -std::numeric_limits<float>::max() : each->Position().Y;
  };
  std::ranges::stable_sort(sorted, std::greater(), depth);
  for (const auto& each : _buildings) {
    const GridArea area = Map().MetaBuildManager.AreaOf(each->State());
    if (area.Bottom == area.Top || each.Get() == carried) continue;
    // What stands beside the far end of a long one is before it, although its place lies behind.
    const auto after = std::next(std::ranges::find(sorted, &each->Owner()));
    std::stable_partition(sorted.begin(), after, [&](const engine::Object* other) {
      return !area.IsBehind(IsoGrid::CartToGrid(other->Position().Flat()));
    });
  }
  if (sorted == Owner().Children()) return;
  for (engine::Object* each : sorted) each->SetLast();
}

// --- What is heard while the player builds

void WorldMapView::PlayBuildingSound(const std::string& id) {
  const auto& building = *Player<MetaController>().GetPlacedObjectState(id);
  const ObjectLevelInfo* level = Map().MetaInfoProvider.GetLevelInfo(building.Type, building.Level);
  SoundHelper::PlaySound(level && !level->SoundId.empty() ? SoundId(level->SoundId) : SoundHelper::ClickSoundId);
}

void WorldMapView::OnPlaced(const MetaObjectPlaced& event) {
  if (event.Merged)
    SoundHelper::PlaySound(SoundHelper::MergeSoundId);
  else
    PlayBuildingSound(event.Id);
}
void WorldMapView::OnMoved(const MetaObjectMoved& event) { PlayBuildingSound(event.Id); }
void WorldMapView::OnStored(const MetaObjectStored& event) {
  if (!event.Id.empty()) SoundHelper::PlaySound(SoundHelper::ClickSoundId);
}
void WorldMapView::OnSelected() { SoundHelper::PlaySound(SoundHelper::SelectSoundId); }
void WorldMapView::OnPlaceChanged(const SelectedObjectPlaceChanged& event) {
  if (!event.Id.empty()) SoundHelper::PlaySound(SoundHelper::PlaceChangedSoundId);
}

}  // namespace Verdalis
