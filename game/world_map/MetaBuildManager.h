#pragma once

#include "engine/base/Geometry.h"
#include "game/state/MetaController.h"
#include "game/world_map/IsoGrid.h"

namespace Verdalis {

class GameState;
class MetaManager;

// From the map, from the storage, or over a building of the same kind.
ENUM(BuildMode, Idle, PlacingSelected, PlacingStored, Merging)

// The building that the player has picked up. Until he puts it down, everything stays as it was: the saved map changes
// only when a drop succeeds. Who shows it reads its place here in every frame.
class MetaBuildManager final : public engine::Living {
 public:
  using Building = std::shared_ptr<MetaPlacedObjectState>;
  // In the first of these tutorials a building can only be put on the first cell, in the second only on its like.
  static constexpr std::string_view TutorialPlaceField = "Merge_Drag_Field", TutorialMergeField = "Merge_Merge_Field";

  // Buildings that an older game left where nothing can stand go into the storage.
  MetaBuildManager(GameState& gameState, MetaManager& map);

  BuildMode CurMode() const;
  bool IsPlacing() const { return CurMode() != BuildMode::Idle; }
  const Building& SelectedObject() const { return _selected; }                    // null while idle
  engine::Vector2 SelectedPosition() const { return _position; }                  // where it is carried
  std::optional<GridArea> SelectedArea() const;                                   // where it would stand, if on the map
  std::optional<GridArea> StartArea() const;                                      // where it was taken from the map
  GridArea AreaOf(const MetaPlacedObjectState& building, GridCoords cell) const;  // if it stood there
  GridArea AreaOf(const MetaPlacedObjectState& building) const { return AreaOf(building, building.Coords); }
  Building BuildingAt(GridCoords cell) const { return OverlappedBy({cell, cell}); }  // but for the carried one
  Building PlaceableOverlapped() const;                                              // another one that stands there
  bool HasFreeGround() const;                                                        // for one more building
  bool CanPlace() const { return CanPlace(_coords); }                                // or merge
  bool CanPlaceAt(engine::Vector2 position) const { return CanPlace(CellAt(position)); }
  bool CanMergeWith(const MetaPlacedObjectState& other) const;  // what is carried

  // Puts down what is carried, then takes this one.
  void TrySelect(std::string_view id);
  void TryPlaceStorageItem(const std::string& type, int level, engine::Vector2 position);
  void TryPlaceSelectedObject(engine::Vector2 position);  // carries it on
  void HoldOverStorage(engine::Vector2 position);         // the same, but nothing is done with the land below

  // Puts it down, or back where it comes from. False when it can't stand there, and then it goes back; over its like it
  // stays, since that is for the merge window to decide.
  bool TryFinishPlacing(bool saveChanges);
  bool TryStoreSelectedObject();  // with its money; only what stood on the map
  bool MergeObjects();            // once the merge is paid: of the two buildings the lower one remains, in its new form

 private:
  Building OverlappedBy(const GridArea& area) const;
  bool IsOpenGround(const GridArea& area) const;
  bool CanPlace(GridCoords cell) const;
  void Carry(engine::Vector2 position, GridCoords cell);
  std::optional<GridCoords> TutorialCell() const;  // where the one that runs wants it
  GridCoords CellAt(engine::Vector2 position) const;
  Building Drop();

  GameState& _gameState;
  MetaManager& _map;
  MetaController& _meta;
  Building _selected;
  bool _isStored = false;  // it comes from the storage
  engine::Vector2 _position;
  GridCoords _coords = GridCoords::Empty;
};

}  // namespace Verdalis
