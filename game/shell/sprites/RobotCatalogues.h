#pragma once

#include "game/configs/RobotsConfig.h"
#include "game/shell/sprites/Catalogue.h"

namespace Verdalis {

// Pictures of robots as whole persons, for packages that bring some with a name of their own.

class RobotCardSpritesContainer final : public engine::DataAsset {
 public:
  engine::OrderedMap<std::string, SpritePtr> RobotCardEntries;  // by the kind of robot

  SpritePtr GetRobotCardSprite(const std::string& robotType) const {
    return GetEntry(RobotCardEntries, robotType, "No entry for robot type {0}");
  }
  void Describe(engine::Fields& f) override { FIELDS(f, RobotCardEntries) }
};

class RobotAvatarsContainer final : public engine::DataAsset {
 public:
  struct Entry {
    SpritePtr Avatar;
    engine::OrderedMap<int, SpritePtr> Overrides;  // by the region where it looks different
    void Describe(engine::Fields& f) { FIELDS(f, Avatar, Overrides) }
  };
  engine::OrderedMap<std::string, Entry> Avatars;
  engine::OrderedMap<RobotRarity, SpritePtr> BaseSprites;

  SpritePtr GetRobotAvatar(const std::string& robotName, int regionIndex) const;  // the first one for a stranger
  SpritePtr GetBaseAvatarSprite(RobotRarity rarity) const { return FindEntry(BaseSprites, rarity); }
  void Describe(engine::Fields& f) override { FIELDS(f, Avatars, BaseSprites) }
};

ENUM(RobotAnimationType, Unknown = -1, Idle, Wave, DragStart, DragLoop)

// The rarer a robot, the finer its manners.
class RarityRelatedAnimationsContainer final : public engine::DataAsset {
 public:
  engine::OrderedMap<RobotRarity, engine::OrderedMap<RobotAnimationType, std::string>> Entries;

  std::string GetAnimationByRarityAndType(RobotRarity rarity, RobotAnimationType type) const {
    return FindEntry(FindEntry(Entries, rarity), type);
  }
  void Describe(engine::Fields& f) override { FIELDS(f, Entries) }
};

}  // namespace Verdalis
