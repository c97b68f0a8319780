#include "game/world_map/MetaBuildManager.h"

#include "game/events/MetaEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/GameState.h"
#include "game/ui/tutorial/TutorialManager.h"
#include "game/world_map/IsoGrid.h"
#include "game/world_map/MetaManager.h"

namespace Verdalis {
namespace {

using VQ::EventManager;

void ReportUnsupported(BuildMode mode) {
  VQ::Log::TraceErrorFormat(VerdalisLogTag::Manager, "Unsupported scenario. State {0}", mode);
}

}  // namespace

MetaBuildManager::MetaBuildManager(GameState& gameState, MetaManager& map)
    : _gameState(gameState), _map(map), _meta(gameState.Get<MetaController>()) {
  std::vector<GridArea> taken;
  std::vector<std::string> homeless;
  for (const Building& each : _meta.PlacedObjectStates()) {
    const GridArea area = AreaOf(*each);
    if (IsOpenGround(area) && std::ranges::none_of(taken, [&](const GridArea& other) { return area.Overlaps(other); }))
      taken.push_back(area);
    else
      homeless.push_back(each->Id);
  }
  for (const std::string& each : homeless) _meta.TryStorePlacedObject(each);
}

BuildMode MetaBuildManager::CurMode() const {
  if (!_selected) return BuildMode::Idle;
  if (PlaceableOverlapped() && CanPlace()) return BuildMode::Merging;
  return _isStored ? BuildMode::PlacingStored : BuildMode::PlacingSelected;
}

std::optional<GridArea> MetaBuildManager::SelectedArea() const {
  return _selected && !_coords.IsEmpty() ? std::optional(AreaOf(*_selected, _coords)) : std::nullopt;
}

std::optional<GridArea> MetaBuildManager::StartArea() const {
  return _selected && !_isStored ? std::optional(AreaOf(*_selected)) : std::nullopt;
}

// A mirrored one has its columns where the others have their rows.
GridArea MetaBuildManager::AreaOf(const MetaPlacedObjectState& building, GridCoords cell) const {
  const MetaObjectInfo* info = _meta.GetObjectInfo(building.Type);
  GridCoords size = info ? info->Size : GridCoords{1, 1};
  if (building.IsFlipped) std::swap(size.X, size.Y);
  return {cell, cell + size - GridCoords{1, 1}};
}

MetaBuildManager::Building MetaBuildManager::OverlappedBy(const GridArea& area) const {
  for (const Building& each : _meta.PlacedObjectStates())
    if (each != _selected && AreaOf(*each).Overlaps(area)) return each;
  return nullptr;
}

MetaBuildManager::Building MetaBuildManager::PlaceableOverlapped() const {
  const auto area = SelectedArea();
  return area ? OverlappedBy(*area) : nullptr;
}

bool MetaBuildManager::IsOpenGround(const GridArea& area) const {
  return std::ranges::all_of(area.GridCells(), [this](GridCoords cell) { return _map.IsOpenGround(cell); });
}

bool MetaBuildManager::HasFreeGround() const {
  return std::ranges::any_of(_meta.ZoneStates(), [this](const ZoneState& each) {
    return each.CurStatus == ZoneStatus::Opened && !BuildingAt(each.ZoneCoords);
  });
}

std::optional<GridCoords> MetaBuildManager::TutorialCell() const {
  const std::string& tutorial = TutorialManager::CurTutorialName();
  if (tutorial == TutorialPlaceField) return GridCoords{0, 0};
  const Building twin = tutorial == TutorialMergeField ? _meta.FindTwinOfStored() : nullptr;
  return twin ? std::optional(twin->Coords) : std::nullopt;
}

bool MetaBuildManager::CanPlace(GridCoords cell) const {
  if (!_selected || cell != TutorialCell().value_or(cell)) return false;
  const GridArea area = AreaOf(*_selected, cell);
  const Building under = OverlappedBy(area);
  return under ? _map.CanMerge(*under, *_selected) : IsOpenGround(area);
}

bool MetaBuildManager::CanMergeWith(const MetaPlacedObjectState& other) const {
  return _selected && _map.CanMerge(other, *_selected) && other.Coords == TutorialCell().value_or(other.Coords);
}

// Who is being shown where it belongs needn't aim well.
GridCoords MetaBuildManager::CellAt(engine::Vector2 position) const {
  const auto shown = TutorialCell();
  const bool isNear = shown && (position - IsoGrid::GridToCart(*shown)).Length() < IsoGrid::IsoGridCellSize;
  return isNear ? *shown : IsoGrid::CartToGrid(position);
}

void MetaBuildManager::Carry(engine::Vector2 position, GridCoords cell) {
  _position = position;
  const GridCoords before = std::exchange(_coords, cell);
  if (cell == before) return;
  engine::Changes::Note();
  if (!before.IsEmpty() && !cell.IsEmpty())
    EventManager::Fire(Events::Meta::SelectedObjectPlaceChanged{_isStored ? std::string() : _selected->Id});
}

void MetaBuildManager::TrySelect(std::string_view id) {
  if (_selected && _selected->Id == id) return;
  if (IsPlacing() && !TryFinishPlacing(CurMode() != BuildMode::Merging)) return;  // over its like it goes back
  Building building = _meta.GetPlacedObjectState(id);
  if (!building) return;
  _selected = std::move(building);
  _isStored = false;
  Carry(IsoGrid::GridToCart(_selected->Coords), _selected->Coords);
  EventManager::Fire(Events::Meta::MetaObjectSelected{_selected->Id});
}

void MetaBuildManager::TryPlaceStorageItem(const std::string& type, int level, engine::Vector2 position) {
  if (IsPlacing()) return ReportUnsupported(CurMode());
  if (_meta.GetStoredObjectAmount(type, level) <= 0)
    return VQ::Log::TraceErrorFormat(VerdalisLogTag::Manager, "Can't place stored meta object '{0}': none stored",
                                     type);
  const auto pictures = _gameState.Get<SpriteSetupController>().MetaObjectsSetup();
  if (!pictures || !pictures->GetCardIcon(type, level))
    return VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "No picture of meta object '{0}'", type);
  _selected = _meta.PrepareNewPlacedObjectState(type, level);
  _isStored = true;
  Carry(position, CellAt(position));
}

void MetaBuildManager::TryPlaceSelectedObject(engine::Vector2 position) {
  if (IsPlacing())
    Carry(position, CellAt(position));
  else
    ReportUnsupported(CurMode());
}

void MetaBuildManager::HoldOverStorage(engine::Vector2 position) {
  if (IsPlacing()) Carry(position, GridCoords::Empty);
}

MetaBuildManager::Building MetaBuildManager::Drop() {
  engine::Changes::Note();
  _coords = GridCoords::Empty;
  return std::exchange(_selected, nullptr);
}

bool MetaBuildManager::TryFinishPlacing(bool saveChanges) {
  if (!IsPlacing()) {
    ReportUnsupported(CurMode());
    return false;
  }
  const bool canPlace = CanPlace();
  if (saveChanges && CurMode() == BuildMode::Merging) return false;
  const GridCoords cell = _coords;
  const Building building = Drop();
  if (!saveChanges) return true;
  if (!canPlace) return false;
  if (_isStored) {
    if (!_meta.TryPlaceStored(building, cell, building->IsFlipped)) return false;
    EventManager::Fire(Events::Tutorials::TutorialFieldPlaced{});
  } else {
    if (!_meta.TryUpdateObject(building->Id, cell, building->IsFlipped)) return false;
    EventManager::Fire(Events::Meta::MetaObjectMoved{building->Id});
  }
  _gameState.Save();
  return true;
}

bool MetaBuildManager::TryStoreSelectedObject() {
  if (!_selected || _isStored) {
    ReportUnsupported(CurMode());
    return false;
  }
  _map.TryCollectMetaFieldMoney(_selected->Id);
  if (!_meta.TryStorePlacedObject(Drop()->Id)) return false;
  _gameState.Save();
  return true;
}

bool MetaBuildManager::MergeObjects() {
  const Building kept = PlaceableOverlapped();
  if (!_selected || !kept) {
    ReportUnsupported(CurMode());
    return false;
  }
  const Building consumed = Drop();
  if (_isStored)
    _meta.TryReduceStoredAmount(*consumed);
  else
    _meta.TryRemoveObject(consumed->Id);
  _meta.TryRemoveObject(kept->Id);
  _meta.TryPlacePurchasable(kept, kept->Coords, kept->IsFlipped);
  _gameState.Save();
  return true;
}

}  // namespace Verdalis
