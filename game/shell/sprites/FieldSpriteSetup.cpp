#include "game/shell/sprites/FieldSpriteSetup.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Packages.h"

namespace Verdalis {

std::shared_ptr<FieldSpriteSetup> FieldSpriteSetup::Of(const std::string& fieldType) {
  if (auto own = engine::Packages::Find<FieldSpriteSetup>(fieldType)) return own;
  auto crop = std::make_shared<FieldSpriteSetup>();
  crop->FieldViewContentPrefab = engine::Packages::Find<engine::Template>("Crops");
  crop->FieldSign = engine::Packages::Find<engine::Sprite>("crops/" + fieldType);
  for (const char* step : {"-1", "-2", "-3"})
    if (auto row = engine::Packages::Find<engine::Sprite>(fieldType + step)) crop->Rows.push_back(std::move(row));
  if (crop->Rows.size() == 3) return crop;
  VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, "The crop {0} has no pictures", fieldType);
  return nullptr;
}

engine::Object* FieldSpriteSetup::GetFieldViewContentInstance() const {
  engine::Object* content = FieldViewContentPrefab->Copy();
  if (!content) return nullptr;
  for (engine::SpriteRenderer* row : content->GetAllBelow<engine::SpriteRenderer>()) {
    int step = 0;
    if (engine::Parse(row->Owner().Name(), step) && step > 0 && step <= static_cast<int>(Rows.size()))
      row->Sprite = Rows[static_cast<size_t>(step) - 1];
  }
  return content;
}

void FieldSpriteSetup::Describe(engine::Fields& f) { FIELDS(f, FieldViewContentPrefab, Rows, FieldSign, Category) }

}  // namespace Verdalis
