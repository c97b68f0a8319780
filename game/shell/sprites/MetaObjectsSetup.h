#pragma once

#include "game/shell/sprites/Catalogue.h"

namespace Verdalis {

// The buildings of the world map. Levels count from 0, their pictures from 1: `bakery-1`. They stand on the map, and
// cards and windows show them too.
class MetaObjectsSetup final : public engine::DataAsset {
 public:
  TemplatePtr LevelPrefab;  // a building on the map; its first sprite becomes the level's one

  // A level that there is no picture of has that of the nearest one.
  SpritePtr GetCardIcon(const std::string& type, int level) const;
  // A new object at the top of the scene; null for an unknown type.
  engine::Object* GetObjectPrefab(const std::string& type, int level) const;

  void Describe(engine::Fields& f) override;
};

}  // namespace Verdalis
