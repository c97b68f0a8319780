#include "game/farm_views/FarmQuestCard.h"

#include "game/farm/FarmQuestsManager.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/ui/Texts.h"

namespace Verdalis {
namespace {

// Texts with a number in them have a form for one, for a few and for more.
std::string TextFor(QuestType type, int target) {
  std::string key = "Gameplay.QuestInfoWindow.QuestDesc." + engine::Print(type);
  if (type != QuestType::BuyFields && type != QuestType::UpgradeAnyField) return key;
  return key + (target == 1 ? "" : target > 1 && target < 5 ? "1" : "2");
}

std::string_view FieldNameFor(QuestType type) {
  switch (type) {
    case QuestType::UpgradeField:
    case QuestType::SetRobotOnFieldWithLevel:
    case QuestType::HireManager: return "Gameplay.FieldsForSomeWindows_Part2.";
    case QuestType::CollectSoftFromField: return "Gameplay.FieldsForSomeWindows.";
    default: return "Gameplay.Fields.";
  }
}

}  // namespace

void FarmQuestCard::Describe(engine::Fields& f) {
  FIELDS(f, Fields, Card, ActiveRoot, CompleteRoot, RoadPlace, Icon, ProgressBar, DescriptionText, ProgressText,
         RewardText, CompleteButton)
}

void FarmQuestCard::Init() {
  CompleteButton->Clicked.Add({this, &FarmQuestCard::Complete});
  VQ::Hear<Events::QuestCompleted>(this, &FarmQuestCard::OnQuestCompleted);
}

void FarmQuestCard::OnQuestCompleted() { VQ::EventManager::Fire(Events::Tutorials::QuestCompleteButtonShown{}); }

void FarmQuestCard::Complete() {
  if (_quest) Farm().FarmManager.FarmQuestsManager().TryEndQuest(_quest->QuestIndex, false, &CompleteButton->Owner());
}

std::string FarmQuestCard::FieldTypeOf(const FarmQuestState& state) const {
  return state.FieldIndex < 0 ? std::string() : Info().GetFieldType(state.FieldIndex);
}

std::string FarmQuestCard::Describe(const FarmQuestState& state) const {
  const bool isMoney = QuestGroups::IsBalanceType(state.QuestType);
  const std::string type = FieldTypeOf(state);
  const std::string truck =
      state.QuestType == QuestType::UpgradeTruck ? Trans(Info().TruckInfoProvider.GetTruckLocaleId()) : std::string();
  return TransFormat(
      TextFor(state.QuestType, state.Target), isMoney ? state.BalanceTarget.ToString() : engine::Print(state.Target),
      type.empty() ? type : Trans(std::string(FieldNameFor(state.QuestType)) + type), truck, state.RobotLevel);
}

void FarmQuestCard::Refresh() {
  const auto active = Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes();
  auto quest = active.empty() ? nullptr : Info().GetQuestState(active.front());
  Card->SetActive(quest != nullptr);
  const bool isNew = quest != std::exchange(_quest, quest);
  if (!quest) return;

  const int field = quest->QuestIndex.FieldIndex();
  const engine::Object& place = field >= 0 ? Fields->Fields()[static_cast<size_t>(field)]->Owner() : *RoadPlace;
  Owner().SetPosition(place.Position());

  const bool isMoney = QuestGroups::IsBalanceType(quest->QuestType);
  const bool isComplete = Info().IsQuestCompleted(quest->QuestIndex);
  const SoftCurrency progress = isMoney ? quest->BalanceProgress : SoftCurrency(quest->Progress);
  const SoftCurrency target = isMoney ? quest->BalanceTarget : SoftCurrency(quest->Target);
  const SoftCurrency shown = SoftCurrency::Clamp(progress, SoftCurrency::Zero, target);
  DescriptionText->SetText(Describe(*quest));
  ProgressText->SetText(shown.ToString() + "/" + target.ToString());
  ProgressBar->Fill = isComplete || target.IsZero() ? 1 : SoftCurrency::DivideFloat(shown, target);
  Icon->Sprite = Player<SpriteSetupController>().GetQuestIcon(quest->QuestType, FieldTypeOf(*quest));
  auto info = Info().GetQuestInfo(quest->QuestIndex);
  RewardText->SetText(info && info->RewardInfo ? engine::Print(info->RewardInfo->Hard) : std::string());
  RewardText->Owner().Parent()->SetActive(info && info->RewardInfo && info->RewardInfo->Hard > 0);

  ActiveRoot->SetActive(!isComplete);
  CompleteRoot->SetActive(isComplete);
  if (isComplete && (!std::exchange(_wasComplete, true) || isNew))
    PunchScale(*Card, {0.08F, 0.08F, 0}, 0.5F, {.Count = 4});
  _wasComplete = isComplete;
}

}  // namespace Verdalis
