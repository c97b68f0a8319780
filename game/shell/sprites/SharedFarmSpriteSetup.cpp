#include "game/shell/sprites/SharedFarmSpriteSetup.h"

#include "engine/objects/Packages.h"
#include "game/values/RandUtils.h"

namespace Verdalis {

engine::Object* SharedFarmSpriteSetup::GetTruckViewContentInstance(int truckStage) const {
  const TemplatePtr content = GetEntry(TruckViewContents, truckStage, "No entry for truck stage {0}");
  return content ? content->Copy() : nullptr;
}

SpritePtr SharedFarmSpriteSetup::GetQuestIcon(QuestType type, const std::string& additionalKey) const {
  for (const QuestIcon& each : SpecificIcons)
    if (std::ranges::count(each.QuestTypes, type)) {
      const SpritePtr* version = each.OverrideIcons.Find(additionalKey);
      return version ? *version : each.Icon;
    }
  const SpritePtr own = engine::Packages::Find<engine::Sprite>("quest-" + engine::Print(type));
  return own ? own : engine::Packages::Find<engine::Sprite>("crops/" + additionalKey);
}

SpritePtr SharedFarmSpriteSetup::GetRobotAbilitySprite(const std::string& ability) const {
  return engine::Packages::Find<engine::Sprite>("ability-" + ability);
}

std::string SharedFarmSpriteSetup::GetRobotViewPartByType(RobotPartType type) const {
  const SpritePtr part = RandUtils::GetRandomItem(FindEntry(RobotParts, type));
  return part ? part->Name() : "";
}

void SharedFarmSpriteSetup::QuestIcon::Describe(engine::Fields& f) { FIELDS(f, QuestTypes, Icon, OverrideIcons) }

void SharedFarmSpriteSetup::Describe(engine::Fields& f) {
  FIELDS(f, StorageSprites, TruckViewContents, BagsSprites, SuperBarnSprites, SuperBarnPrefab, SpecificIcons,
         BoosterSprites, UnknownAbility, AreaHighlights, RobotParts, RobotCardBackgrounds, DefaultMedal, RewardMedal)
}

void SharedFarmSpriteSetup::CheckDescription() {
  for (const auto& [region, bags] : BagsSprites)
    if (bags.empty())
      VQ::Log::TraceErrorFormat(VerdalisLogTag::SpriteSetup, this,
                                "BagsSpritesContainer: wrong description at region {0}", region);
  if (SuperBarnSprites.empty()) VQ::Log::TraceError(VerdalisLogTag::SpriteSetup, "no sprites for super barn bags");
}

}  // namespace Verdalis
