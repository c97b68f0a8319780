#include "game/farm_views/FieldPlacesController.h"

namespace Verdalis {

void FieldPlacesController::Describe(engine::Fields& f) { FIELDS(f, FieldViewPrefab, Content, RoadEnd, AddContentSize) }

void FieldPlacesController::Init() {
  const int count = Info().GetFieldsNum();
  for (int index = 0; index < count; ++index) {
    engine::Object& place = *engine::Object::Make(engine::Format("Field {0}", index), &Owner());
    place.SetActive(false);
    place.SetLocalPosition({0, -FieldHeight * (static_cast<float>(index) + 0.5F), 0});
    FieldViewPrefab.Copy(&place);
    auto* field = place.GetBelow<FieldView>();
    field->FieldIndex = index;
    _fields.emplace_back(field);
    place.SetActive(true);
  }
  RoadEnd->SetLocalPosition({0, -FieldHeight * static_cast<float>(count), 0});
  Content->SetHeight(FieldHeight * static_cast<float>(std::max(count, FewestRows)) + AddContentSize);
}

engine::Object* FieldPlacesController::GetTruckStop(int fieldIndex) const {
  if (fieldIndex < 0 || fieldIndex >= static_cast<int>(_fields.size())) return nullptr;
  return _fields[static_cast<size_t>(fieldIndex)]->TruckStop.Get();
}

}  // namespace Verdalis
