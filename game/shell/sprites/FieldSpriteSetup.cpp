#include "game/shell/sprites/FieldSpriteSetup.h"

#include "engine/drawing/SpriteRenderer.h"

namespace Verdalis {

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
