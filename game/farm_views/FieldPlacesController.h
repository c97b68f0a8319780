#pragma once

#include "game/farm_views/FieldView.h"

namespace Verdalis {

// Makes the level's fields, one below the other, and gives the scrolled content the height that they need.
class FieldPlacesController final : public FarmView {
 public:
  static constexpr float FieldHeight = 399;
  static constexpr int FewestRows = 3;  // that there is ground for

  engine::TemplateOf<FieldView> FieldViewPrefab;
  engine::Handle<engine::Layout> Content;
  engine::Handle<engine::Object> RoadEnd;  // stands below the last field
  float AddContentSize = 0;                // what lies above and below the fields

  engine::Object* GetTruckStop(int fieldIndex) const;  // null for a field that the level doesn't have
  const std::vector<engine::Handle<FieldView>>& Fields() const { return _fields; }
  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;

 private:
  std::vector<engine::Handle<FieldView>> _fields;
};

}  // namespace Verdalis
