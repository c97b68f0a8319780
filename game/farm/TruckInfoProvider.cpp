#include "game/farm/TruckInfoProvider.h"

#include "engine/drawing/Sprite.h"
#include "engine/objects/Template.h"
#include "game/farm/FarmInfoProvider.h"

namespace Verdalis {

void TruckOverrideEntry::Describe(engine::Fields& f) {
  FIELDS(f, TruckViewContentPrefab, QuestIcon, SuccessfulRankupWindowIcon, LocaleId)
}

const TruckOverrideEntry* TruckInfoProvider::Override() const {
  return _art ? _art->GetTruckOverrideEntry(_farmInfoProvider.GetCurRegionIndexForSprites(), CurTruckStage()) : nullptr;
}

int TruckInfoProvider::CurTruckStage() const { return _farmInfoProvider.GetCurTruckStage(); }
std::string TruckInfoProvider::TruckRobotType() const { return engine::Format("truck{0}", CurTruckStage()); }

engine::Object* TruckInfoProvider::GetTruckViewContentInstance() const {
  if (const TruckOverrideEntry* own = Override()) return own->TruckViewContentPrefab->Copy();
  return _art ? _art->GetTruckViewContentInstance(CurTruckStage()) : nullptr;
}

std::shared_ptr<engine::Sprite> TruckInfoProvider::GetTruckQuestIcon() const {
  if (const TruckOverrideEntry* own = Override()) return own->QuestIcon;
  return _art ? _art->GetQuestIcon(QuestType::UpgradeTruck, TruckRobotType()) : nullptr;
}

std::shared_ptr<engine::Sprite> TruckInfoProvider::GetSuccessfulRankupWindowIcon() const {
  const TruckOverrideEntry* own = Override();
  return own ? own->SuccessfulRankupWindowIcon : nullptr;
}

std::string TruckInfoProvider::GetTruckLocaleId() const {
  const TruckOverrideEntry* own = Override();
  return own ? own->LocaleId : TruckRobotType();
}

}  // namespace Verdalis
