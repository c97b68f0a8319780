#include "game/world_map/MapViews.h"

#include "engine/objects/Types.h"
#include "game/world_map/BuildViews.h"
#include "game/world_map/MapHud.h"
#include "game/world_map/MapWindows.h"
#include "game/world_map/MetaBuildCanvas.h"
#include "game/world_map/MetaChampionRobotsProgress.h"
#include "game/world_map/MetaFieldView.h"
#include "game/world_map/PathMover.h"
#include "game/world_map/StartAnimationManager.h"
#include "game/world_map/ZoneView.h"

namespace Verdalis {

void RegisterMapViews() {
  engine::Types::Add<BuildingNote, FirstChampionTutorialObject, GridAreaView, MetaChampionRobotsProgress,
                     MergeChangeElement, MergePopup, MergeWindow, MetaBuildCanvas, MetaCameraController, MetaFieldView,
                     MetaFreeChest, MetaObjectCardView, MetaQuestCard, MetaTopUI, NewOpenedFieldWindow, PathMover,
                     SelectedAreaView, StartAnimationManager, StorageUI, UnlockZoneWindow, WorldMapView, ZoneView>();
}

}  // namespace Verdalis
