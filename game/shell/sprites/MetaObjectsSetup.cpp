#include "game/shell/sprites/MetaObjectsSetup.h"

#include "engine/drawing/SpriteRenderer.h"

namespace Verdalis {

SpritePtr MetaObjectsSetup::GetCardIcon(const std::string& type, int level) const {
  const std::vector<SpritePtr> levels = GetEntry(MetaObjectEntries, type, "No sprite record for type '{0}'");
  if (levels.empty()) return nullptr;
  const int nearest = std::clamp(level, 0, static_cast<int>(levels.size()) - 1);
  if (nearest != level)
    VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, "no prefab for type {0} level {1}. Clamping value", type,
                              level);
  return levels[static_cast<size_t>(nearest)];
}

engine::Object* MetaObjectsSetup::GetObjectPrefab(const std::string& type, int level) const {
  const SpritePtr sprite = GetCardIcon(type, level);
  engine::Object* building = sprite ? LevelPrefab->Copy() : nullptr;
  if (building) building->GetBelow<engine::SpriteRenderer>()->Sprite = sprite;
  return building;
}

void MetaObjectsSetup::Describe(engine::Fields& f) { FIELDS(f, MetaObjectEntries, LevelPrefab) }

}  // namespace Verdalis
