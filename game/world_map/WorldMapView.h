#pragma once

#include "game/events/MetaEvents.h"
#include "game/world_map/MapView.h"

namespace Verdalis {

class MetaFieldView;
class ZoneView;

// All that stands on the map's grid. What is nearer is drawn over what is behind it.
class WorldMapView final : public MapView {
 public:
  std::shared_ptr<engine::Template> ZonePrefab, BuildingPrefab;
  void Describe(engine::Fields& f) override{FIELDS(f, ZonePrefab, BuildingPrefab)}

  MetaFieldView* Find(const MetaBuildManager::Building& building) const;
  ZoneView* ZoneAt(engine::Vector2 position) const;  // null where nothing is to be bought or built

 protected:
  void WhenFirstFrame() override;
  void WhenUpdated() override;
  void Refresh() override;

 private:
  void Sort();
  void PlayBuildingSound(const std::string& id);
  void OnPlaced(const Events::Meta::MetaObjectPlaced& event);
  void OnMoved(const Events::Meta::MetaObjectMoved& event);
  void OnStored(const Events::Meta::MetaObjectStored& event);
  void OnSelected();
  void OnPlaceChanged(const Events::Meta::SelectedObjectPlaceChanged& event);

  std::vector<engine::Handle<MetaFieldView>> _buildings;
  std::vector<engine::Handle<ZoneView>> _zones;
};

}  // namespace Verdalis
