#pragma once

#include <string_view>

#include "engine/base/OrderedMap.h"
#include "engine/drawing/Sprite.h"
#include "engine/objects/Template.h"
#include "framework/log/Log.h"
#include "game/values/LogTags.h"

// What the catalogues of pictures are made of. Each is a data asset, filled in its package: a new field, building,
// robot part or booster is a drawing and a line there. A question about something that a catalogue lacks is answered
// with an empty picture.
namespace Verdalis {

using SpritePtr = std::shared_ptr<engine::Sprite>;
using TemplatePtr = std::shared_ptr<engine::Template>;

template <class K, class V>
V FindEntry(const engine::OrderedMap<K, V>& entries, const K& key) {
  const V* found = entries.Find(key);
  return found ? *found : V();
}

// The same; what is missing is reported: "No sprite for chest type {0}".
template <class K, class V>
V GetEntry(const engine::OrderedMap<K, V>& entries, const K& key, std::string_view problem) {
  if (!entries.Has(key)) VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, problem, key);
  return FindEntry(entries, key);
}

// By its place, from 0.
inline SpritePtr GetEntry(const std::vector<SpritePtr>& entries, int index, std::string_view problem) {
  if (index >= 0 && index < static_cast<int>(entries.size())) return entries[static_cast<size_t>(index)];
  VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, problem, index);
  return nullptr;
}

inline SpritePtr FindByName(const std::vector<SpritePtr>& sprites, std::string_view name) {
  auto found = std::ranges::find_if(sprites, [&](const SpritePtr& each) { return each->Name() == name; });
  return found == sprites.end() ? nullptr : *found;
}

}  // namespace Verdalis
