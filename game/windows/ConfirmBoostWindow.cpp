#include "game/windows/ConfirmBoostWindow.h"

#include "game/events/FarmEvents.h"
#include "game/farm/FarmQuestsManager.h"
#include "game/farm_views/FarmScope.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BoosterTypeGroups.h"
#include "game/state/BoostersController.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/FarmQuestIconBlock.h"
#include "game/ui/windows/GoByItself.h"

namespace Verdalis {

void ConfirmBoostWindow::WhenOpened() {
  const bool actsOnce = BoosterTypeGroups::IsConfirmableBooster(BoosterType);
  TitleText->SetText(Trans(
      engine::Format(actsOnce ? "Gameplay.ConfirmBoosterWindow.{0}Title" : "Gameplay.Boosters.{0}", BoosterType)));
  if (auto shared = Player<SpriteSetupController>().SharedSpriteSetup())
    BoosterIcon->Sprite = shared->GetBoosterRewardSprite(BoosterType);
  const bool isTimeSkip = BoosterType == Verdalis::BoosterType::TimeSkip;
  const VQ::TimeDelta time = Player<DefsController>().GetTimeSkipBoosterTime();
  if (isTimeSkip) _income = Farm().FarmInfoProvider.GetTimeWarpMoney(time, false, true);
  EffectText->SetText(TransFormat(
      engine::Format(actsOnce ? "Gameplay.ConfirmBoosterWindow.{0}Desc" : "Gameplay.BoosterEffects.{0}", BoosterType),
      Player<LocaleController>().FormatTimeMinutes(time)));
  TimeSkipRewardText->SetText(isTimeSkip ? _income.ToString() : std::string());
  TimeSkipRewardText->Owner().Parent()->SetActive(isTimeSkip);
  Quests->Owner().SetActive(BoosterType == Verdalis::BoosterType::QuestSkip);
  if (BoosterType == Verdalis::BoosterType::QuestSkip) OfferQuests();
  ConfirmBoosterButton->Clicked.Add({this, &ConfirmBoostWindow::Confirm});
  CancelBoosterButton->Clicked.Add({this, &ConfirmBoostWindow::Cancel});
  SetHidingCallback([this] { WhenHidden(); });
}

void ConfirmBoostWindow::OfferQuests() {
  const FarmInfoProvider& info = Farm().FarmInfoProvider;
  for (const GlobalQuestIndex& each : Farm().FarmManager.FarmQuestsManager().GetActiveQuestsIndexes())
    if (_offered.size() < QuestToggles.size() && CanSkip(each)) _offered.push_back(each);
  for (size_t i = 0; i < _offered.size(); ++i) {
    const auto quest = info.GetQuestState(_offered[i]);
    QuestToggles[i]->Owner().Find("Icon")->Get<FarmQuestIconBlock>()->Init(info, quest->QuestType, quest->FieldIndex);
  }
}

bool ConfirmBoostWindow::CanSkip(const GlobalQuestIndex& quest) const {
  return Farm().FarmManager.FarmQuestsManager().CanSkipQuest(quest);
}

void ConfirmBoostWindow::Refresh() {
  for (size_t i = 0; i < QuestToggles.size(); ++i) {
    const bool isOffered = i < _offered.size() && CanSkip(_offered[i]);
    QuestToggles[i]->Owner().SetActive(isOffered);
    if (!isOffered) QuestToggles[i]->SetOn(false);
  }
  ConfirmBoosterButton->SetInteractable(BoosterType != Verdalis::BoosterType::QuestSkip || Quests->On());
}

// The last quest has completed itself while the player thought about it: the booster stays with him.
void ConfirmBoostWindow::WhenUpdated() {
  if (!Player<BoostersController>().CanUse(BoosterType)) GoByItself(*this);
}

void ConfirmBoostWindow::Confirm() {
  const auto chosen = std::ranges::find(QuestToggles, Quests->On(), [](const auto& each) { return each.Get(); });
  Hide();
  BoostersManager& boosters = Farm().FarmManager.BoostersManager();
  switch (BoosterType) {
    case Verdalis::BoosterType::TimeSkip: boosters.TrySkipTime(_income); break;
    case Verdalis::BoosterType::LevelSkip: boosters.TrySkipLevel(); break;
    case Verdalis::BoosterType::QuestSkip:
      if (chosen != QuestToggles.end())
        boosters.TrySkipQuest(_offered.at(static_cast<size_t>(chosen - QuestToggles.begin())));
      break;
    default: Player<BoostersController>().TryActivateBooster(BoosterType);
  }
}

void ConfirmBoostWindow::Cancel() {
  Hide();
  VQ::EventManager::Fire(Events::BoosterCanceled{});
}

}  // namespace Verdalis
