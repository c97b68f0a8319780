#pragma once

#include "game/configs/RobotsConfig.h"
#include "game/records/RobotState.h"
#include "game/shell/sprites/FieldSpriteSetup.h"
#include "game/values/Kinds.h"

namespace Verdalis {

ENUM(HighlightType, SelectedFree, SelectedBusy, Free)
ENUM(RobotChampionType, Default, Champion)

// Pictures and templates of the farm that are the same in all regions; windows on the world map use them too.
class SharedFarmSpriteSetup final : public engine::DataAsset {
 public:
  struct QuestIcon {
    std::vector<QuestType> QuestTypes;
    SpritePtr Icon;
    engine::OrderedMap<std::string, SpritePtr> OverrideIcons;  // for single fields, buildings or trucks

    void Describe(engine::Fields& f);
  };
  template <class K>
  using Sprites = engine::OrderedMap<K, SpritePtr>;
  using SpriteList = std::vector<SpritePtr>;

  engine::OrderedMap<FieldCategory, SpriteList> StorageSprites;  // what the pile is made of, the lowest first
  engine::OrderedMap<int, TemplatePtr> TruckViewContents;        // by the truck's stage
  engine::OrderedMap<int, SpriteList> BagsSprites;  // by the region's look, from the first bag to the full barn
  SpriteList SuperBarnSprites;
  TemplatePtr SuperBarnPrefab;
  std::vector<QuestIcon> SpecificIcons;
  Sprites<BoosterType> BoosterSprites;
  SpritePtr UnknownAbility;
  engine::OrderedMap<AreaType, Sprites<HighlightType>> AreaHighlights;
  // The name of a part's picture is saved with the robot and must not change.
  engine::OrderedMap<RobotPartType, SpriteList> RobotParts;
  Sprites<RobotChampionType> RobotCardBackgrounds;
  SpritePtr DefaultMedal, RewardMedal;

  SpriteList GetStorageSprites(FieldCategory category) const {
    return GetEntry(StorageSprites, category, "Can't find storage entry for field group {0}");
  }
  engine::Object* GetTruckViewContentInstance(int truckStage) const;  // a new one at the top of the scene
  SpriteList GetBarnBagsSprites(int regionIndex) const {
    return GetEntry(BagsSprites, regionIndex, "No entry for region {0}");
  }
  SpriteList GetSuperBarnBagsSprites() const { return SuperBarnSprites; }
  // That of the quest's kind, `quest-SpendSoft`, unless `SpecificIcons` names another one; otherwise that of the crop.
  SpritePtr GetQuestIcon(QuestType type, const std::string& additionalKey) const;
  SpritePtr GetBoosterCardSprite(BoosterType type) const {
    return GetEntry(BoosterSprites, type, "No entry for booster type {0}");
  }
  SpritePtr GetRobotAbilitySprite(const std::string& ability) const;
  SpritePtr GetHighlightSpriteByAreaType(AreaType area, HighlightType type) const {
    return FindEntry(FindEntry(AreaHighlights, area), type);
  }
  SpritePtr GetRobotCardBackgroundByChampionType(RobotChampionType type) const {
    return FindEntry(RobotCardBackgrounds, type);
  }

  std::string GetRobotViewPartByType(RobotPartType type) const;  // by chance; empty when there is none
  SpritePtr GetRobotViewSpriteByTypeAndId(RobotPartType type, const std::string& partId) const {
    return FindByName(FindEntry(RobotParts, type), partId);
  }

  void Describe(engine::Fields& f) override;
  void CheckDescription() override;
};

}  // namespace Verdalis
