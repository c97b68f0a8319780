#include "game/records/RewardInfo.h"

#include "framework/xml/XmlRecord.h"

namespace Verdalis {

void BoosterRewardInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("amount", Amount);
}

void MetaBuildingInfo::Describe(engine::Fields& f) {
  f("type", Type);
  f("level", Level);
  f("amount", Amount);
}

void MetaBuildingInfo::Load(VQ::XmlNode node) {
  *this = {};
  VQ::LoadFields(node, *this);
  --Level;
}

void MetaBuildingInfo::Save(VQ::XmlElement element) const {
  MetaBuildingInfo written = *this;
  ++written.Level;
  VQ::SaveFields(element, written);
}

void RandomRobotInfo::Describe(engine::Fields& f) {
  f("amount", Amount);
  f("level", Level);
  f("bonus_chance", BonusChance);
}

void RewardInfo::Describe(engine::Fields& f) {
  f("soft", Soft);
  f("hard", Hard);
  f("time_soft", TimeSoft, {.Format = "cmplx"});
  f("meta_soft", MetaSoft);
  f("super_barn", SuperBarn);
  f("booster", Boosters, {.In = "boosters"});
  f("meta_building", MetaBuildings, {.In = "meta_buildings"});
  f("robot", RandomRobotInfos, {.In = "robots"});
}

}  // namespace Verdalis
