#include "game/shell/sprites/MetaObjectsSetup.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/Packages.h"

namespace Verdalis {

SpritePtr MetaObjectsSetup::GetCardIcon(const std::string& type, int level) const {
  const auto find = [&](int at) {
    return engine::Packages::Find<engine::Sprite>(engine::Format("{0}-{1}", type, at + 1));
  };
  int nearest = 0;
  SpritePtr icon = find(nearest);
  while (nearest < level) {
    SpritePtr next = find(nearest + 1);
    if (!next) break;
    icon = std::move(next);
    ++nearest;
  }
  if (!icon)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, "No sprite record for type '{0}'", type);
  else if (nearest != level)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, "no prefab for type {0} level {1}. Clamping value", type,
                              level);
  return icon;
}

engine::Object* MetaObjectsSetup::GetObjectPrefab(const std::string& type, int level) const {
  const SpritePtr sprite = GetCardIcon(type, level);
  engine::Object* building = sprite ? LevelPrefab->Copy() : nullptr;
  if (building) building->GetBelow<engine::SpriteRenderer>()->Sprite = sprite;
  return building;
}

void MetaObjectsSetup::Describe(engine::Fields& f) { FIELDS(f, LevelPrefab) }

}  // namespace Verdalis
