#include "game/farm_views/ClosedFieldStates.h"

#include "game/farm/FarmQuestsManager.h"
#include "game/state/GameState.h"

namespace Verdalis {

void ClosedFieldStates::Describe(engine::Fields& f) {
  FIELDS(f, FieldIndex, ClosedFieldSprite, AppearingFieldSprite, AppearingFieldSpriteMask, StateChangeVfx,
         InstrumentRoot, InstrumentImage, InstrumentGlow, CompleteButton, TutorialFieldNotification)
}

void ClosedFieldStates::Init() {
  CompleteButton->Clicked.Add({this, &ClosedFieldStates::Complete});
  TutorialFieldNotification->Init(FieldIndex, Info().LevelId().GlobalIndex());
}

void ClosedFieldStates::Refresh() {
  const auto region = RegionLook();
  const bool isRoad = FieldIndex < 0, isOpen = !isRoad && Info().IsFieldOpen(FieldIndex);
  if (isOpen) InstrumentRoot->SetActive(false);
  if (isOpen || !region) return;
  const QuestGroupIndex group{isRoad ? QuestGroup::Road : QuestGroup::Field, FieldIndex};
  const int quests = Info().GetRemainingQuestsCountOnField(group);
  Show(!isRoad      ? region->GetClosedFieldStateSprite(quests)
       : quests > 0 ? region->GetClosedRoadStateSprite(quests)
                    : nullptr);  // the car can pass

  const auto active = Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes();
  const bool isHere = active.size() == 1 && active.front().Group == group;
  _quest = isHere ? active.front() : GlobalQuestIndex::Invalid;
  InstrumentRoot->SetActive(isHere);
  InstrumentImage->Sprite =
      isRoad ? region->GetClosedRoadInstrumentSprite(quests) : region->GetClosedFieldInstrumentSprite(quests);
  InstrumentGlow->Sprite =
      isRoad ? region->GetClosedRoadInstrumentGlowSprite(quests) : region->GetClosedFieldInstrumentGlowSprite(quests);
  const bool isComplete = isHere && Info().IsQuestCompleted(_quest);
  InstrumentGlow->Owner().SetActive(isComplete);
  CompleteButton->SetEnabled(isComplete);
  TutorialFieldNotification->Owner().SetActive(isComplete);
}

void ClosedFieldStates::Complete() {
  Farm().FarmManager.FarmQuestsManager().TryEndQuest(_quest, false, &InstrumentImage->Owner());
}

void ClosedFieldStates::Show(const SpritePtr& look) {
  if (look == _look) return;
  if (!std::exchange(_look, look))
    ClosedFieldSprite->Sprite = look;
  else
    Wipe(look);
}

// The new look appears from one side over the old one.
void ClosedFieldStates::Wipe(const SpritePtr& look) {
  engine::Object& mask = AppearingFieldSpriteMask->Owner();
  _wipe.Complete(true);
  AppearingFieldSprite->Sprite = look;
  mask.SetLocalScale({0, 1, 1});
  StateChangeVfx->Owner().SetActive(true);
  StateChangeVfx->Play("light1");
  _wipe =
      engine::Sequence(*this).Append(ScaleTo(mask, engine::Axis::X, 1, WipeSeconds).SetEase(engine::Ease::InOutQuad));
  _wipe.OnComplete([this, look] {
    ClosedFieldSprite->Sprite = look;
    AppearingFieldSprite->Sprite = nullptr;
    StateChangeVfx->Owner().SetActive(false);
  });
}

}  // namespace Verdalis
