#include "game/farm_views/FarmQuestCard.h"

#include "game/events/TutorialEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/quests/QuestAmounts.h"
#include "game/records/RewardInfo.h"
#include "game/shell/sound/SoundHelper.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/ui/Texts.h"
#include "game/values/FarmQuestKind.h"

namespace Verdalis {
namespace {

// Texts with a number in them may have a form for one, for a few and for more.
std::string TextFor(QuestType type, int target) {
  const std::string key = "Gameplay.QuestInfoWindow.QuestDesc." + engine::Print(type);
  const std::string form = key + (target == 1 ? "" : target > 1 && target < 5 ? "1" : "2");
  return Player<LocaleController>().CanTrans(form) ? form : key;
}

// Lightning has replaced the truck that the usual hint explains.
std::string HintFor(QuestType type, bool hasLightningTruck) {
  const std::string key = "Gameplay.QuestInfoWindow.QuestHint." + engine::Print(type);
  const std::string other = key + "WithLightning";
  return hasLightningTruck && Player<LocaleController>().CanTrans(other) ? other : key;
}

// "the wheat field", "wheat", or "Wheat" for one that isn't open yet.
std::string_view FieldNameFor(const FarmQuestKind& kind) {
  return !kind.NamesField   ? "Gameplay.Fields."
         : kind.CountsMoney ? "Gameplay.FieldsForSomeWindows."
                            : "Gameplay.FieldsForSomeWindows_Part2.";
}

QuestAmounts AmountsOf(const FarmQuestState& quest) { return {quest, quest.QuestType}; }

}  // namespace

void FarmQuestCard::Describe(engine::Fields& f) {
  FIELDS(f, Fields, Pages, Card, ActiveRoot, CompleteRoot, RoadPlace, IconBlock, QuestBubbleView, ProgressBar,
         ProgressText, DescriptionText, RewardIcon, RewardText, CompleteButton, CoinSprite, GemSprite, RobotSprite)
}

void FarmQuestCard::Init() {
  CompleteButton->Clicked.Add({this, &FarmQuestCard::Complete});
  QuestBubbleView->Shown.Add({this, &FarmQuestCard::OnDescriptionShown});
}

void FarmQuestCard::OnDescriptionShown() { VQ::EventManager::Fire(Events::Tutorials::TutorialQuestDescriptionShown{}); }

void FarmQuestCard::Complete() {
  if (_quest && Farm().FarmManager.FarmQuestsManager().TryEndQuest(_quest->QuestIndex, false, &CompleteButton->Owner()))
    SoundHelper::PlaySound(SoundHelper::GetRewardSoundId);
}

std::string FarmQuestCard::Tell(std::string_view text, const FarmQuestState& state) const {
  const std::string type = state.FieldIndex < 0 ? "" : Info().GetFieldType(state.FieldIndex);
  const FarmQuestKind& kind = FarmQuestKind::Of(state.QuestType);
  return TransFormat(
      text, AmountsOf(state).Wanted.ToString(), type.empty() ? type : Trans(std::string(FieldNameFor(kind)) + type),
      Trans("Gameplay.RobotCardForSomeWindows." + Info().TruckInfoProvider.GetTruckLocaleId() + "A"), state.RobotLevel);
}

void FarmQuestCard::Refresh() {
  const auto active = Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes();
  auto quest = active.empty() ? nullptr : Info().GetQuestState(active.front());
  Card->SetActive(quest != nullptr);
  const bool isNew = quest != std::exchange(_quest, quest);
  if (!quest) {
    if (Info().CanEndLevel()) GoTo(*RoadPlace);  // the way on begins there
    return;
  }
  if (isNew) ShowNew();
  ShowIcon(*IconBlock);  // the truck's changes on the way
  DescriptionText->SetText(Tell(TextFor(quest->QuestType, quest->Target), *quest));
  const bool hasLightningTruck = Info().BoostersInfoProvider.HasLightning(AreaType::Truck);
  QuestBubbleView->SetText(Tell(HintFor(quest->QuestType, hasLightningTruck), *quest));
  _isComplete = Info().IsQuestCompleted(quest->QuestIndex);
  ProgressText->SetNextValue(AmountsOf(*quest).Done);
}

// At once; what comes later runs.
void FarmQuestCard::ShowNew() {
  const int field = _quest->QuestIndex.FieldIndex();
  const engine::Object& place = field >= 0 ? Fields->Fields()[static_cast<size_t>(field)]->Owner() : *RoadPlace;
  GoTo(place);
  Jump();
  const QuestAmounts amounts = AmountsOf(*_quest);
  ProgressText->Format = "{0}/" + amounts.Wanted.ToString();
  ProgressText->Init(amounts.Done);
  ProgressBar->Fill = amounts.Share();
  const auto info = Info().GetQuestInfo(_quest->QuestIndex);
  if (info && info->RewardInfo) ShowReward(*info->RewardInfo);
  ShowComplete(false);
}

void FarmQuestCard::Jump() {
  _jump.Complete();
  _jump = PunchScale(*Card, {0.08F, 0.08F, 0}, 0.5F, {.Count = 4});
}

void FarmQuestCard::ShowIcon(FarmQuestIconBlock& icon) const {
  if (_quest) icon.Init(Info(), _quest->QuestType, _quest->FieldIndex);
}

// What is to be done next must not hide below the bar at the screen's end: the farm moves up for it.
void FarmQuestCard::GoTo(const engine::Object& place) {
  const bool isFirst = !_place, isThere = _place.Get() == &place;
  _place = engine::Handle<const engine::Object>(&place);
  Owner().SetPosition(place.Position());
  if (isThere || Pages->Page() != 0) return;
  Pages->ScrollBy(Pages->WayTo(engine::Layout::Of(&*Card)->WorldRect()), isFirst ? 0 : 0.8F);
}

// The best of it
void FarmQuestCard::ShowReward(const RewardInfo& reward) {
  const bool hasRobots = !reward.RandomRobotInfos.empty(), hasBooster = !reward.Boosters.empty();
  const auto pictures = Player<SpriteSetupController>().SharedFarmSpriteSetup();
  RewardIcon->Sprite = hasRobots                ? RobotSprite
                       : hasBooster && pictures ? pictures->GetBoosterCardSprite(reward.Boosters.front().Type)
                       : reward.Hard > 0        ? GemSprite
                                                : CoinSprite;
  const std::string amount = hasRobots || hasBooster ? "1"
                             : reward.Hard > 0       ? engine::Print(reward.Hard)
                                                     : reward.Soft.ToString();
  RewardText->SetText("+" + amount);
}

void FarmQuestCard::ShowComplete(bool isComplete) {
  _isCompleteShown = isComplete;
  ActiveRoot->SetActive(!isComplete);
  CompleteRoot->SetActive(isComplete);
  DescriptionText->Owner().SetActive(!isComplete);
}

// The reward can be taken as soon as the number has come to its target.
void FarmQuestCard::WhenUpdated() {
  if (IsResting() || !_quest || _isCompleteShown) return;
  const float step = engine::Clock::FrameSeconds() / ProgressText->Duration;
  ProgressBar->Fill += std::clamp(AmountsOf(*_quest).Share() - ProgressBar->Fill, -step, step);
  if (!_isComplete || ProgressText->IsRunning()) return;
  ShowComplete(true);
  Jump();
  VQ::EventManager::Fire(Events::Tutorials::QuestCompleteButtonShown{});
}

}  // namespace Verdalis
