#pragma once

#include "game/shell/sprites/Catalogue.h"

namespace Verdalis {

ENUM(FieldCategory, Plant, Animal, Textile)

// How one type of field looks. A crop's pictures are found by its name; a field that isn't one has an asset of that
// name.
class FieldSpriteSetup final : public engine::DataAsset {
 public:
  TemplatePtr FieldViewContentPrefab;
  // A young, a grown and a ripe row. In the content they take the places of the pictures named "1", "2" and "3".
  std::vector<SpritePtr> Rows;
  SpritePtr FieldSign;
  FieldCategory Category = FieldCategory::Plant;

  static std::shared_ptr<FieldSpriteSetup> Of(const std::string& fieldType);  // null without its pictures
  // A new object at the top of the scene.
  engine::Object* GetFieldViewContentInstance() const;

  void Describe(engine::Fields& f) override;
};

}  // namespace Verdalis
