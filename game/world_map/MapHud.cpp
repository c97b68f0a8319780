#include "game/world_map/MapHud.h"

#include "engine/controls/Pointer.h"
#include "engine/frames/ObjectTweens.h"
#include "game/events/MetaEvents.h"
#include "game/events/TutorialEvents.h"
#include "game/quests/QuestAmounts.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/VerdalisContext.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/state/BalanceController.h"
#include "game/state/BoostersController.h"
#include "game/state/GameplayController.h"
#include "game/ui/Texts.h"
#include "game/ui/kit/ButtonClickSound.h"

namespace Verdalis {

// --- The bars

void MetaTopUI::Describe(engine::Fields& f) {
  FIELDS(f, CurSoftBalanceText, CurHardBalanceText, CurMetaBalanceText, BuySoftCurrencyButton, BuyHardCurrencyButton,
         BuyMetaCurrencyButton, ShopButton, StartLevelButton, LevelIndex, AllDone, Cards)
}

void MetaTopUI::WhenFirstFrame() {
  MetaWindowHelper* windows = &Map().WindowsHelper;
  BuySoftCurrencyButton->Clicked.Add({windows, &MetaWindowHelper::ShowShopWindowAndScrollToBoosters});  // they earn it
  BuyHardCurrencyButton->Clicked.Add({windows, &MetaWindowHelper::ShowShopWindowAndScrollToHard});
  BuyMetaCurrencyButton->Clicked.Add({windows, &MetaWindowHelper::ShowShopWindowAndScrollToTokens});
  ShopButton->Clicked.Add({windows, &MetaWindowHelper::TryShowShopWindow});
  StartLevelButton->Clicked.Add({this, &MetaTopUI::StartLevel});
}

void MetaTopUI::Refresh() {
  const auto& meta = Player<MetaController>();
  // Once the town is complete, too, there is nothing left to buy.
  const bool hasShop = Map().MetaInfoProvider.IsShopUnlocked() && meta.HasUseForTokens(),
             isAllDone = meta.IsGameComplete();
  BuySoftCurrencyButton->Owner().SetActive(hasShop && Player<BoostersController>().HasWorkAhead());
  BuyHardCurrencyButton->Owner().SetActive(hasShop && Map().ShopManager.HasHardPacks());
  BuyMetaCurrencyButton->Owner().SetActive(hasShop);
  ShopButton->Owner().SetActive(hasShop);
  LevelIndex->SetText(TransFormat("Common.LevelTitle", Map().MetaInfoProvider.CurLevelIndex() + 1));
  LevelIndex->Owner().SetActive(!isAllDone);
  AllDone->SetActive(isAllDone);
  for (const auto& each : Cards) each->SetActive(!Map().MetaBuildManager.IsPlacing());
  if (VerdalisContext::Instance().WindowManager.AreCountersHeld()) return;
  const auto& balance = Player<BalanceController>();
  CurSoftBalanceText->SetNextValue(Map().FarmInfoProvider.CurSoft());
  CurHardBalanceText->SetNextValue(balance.HardBalanceController.Hard());
  CurMetaBalanceText->SetNextValue(balance.MetaBalanceController.MetaSoft());
}

void MetaTopUI::StartLevel() {
  LoadingService& loading = VerdalisContext::Instance().LoadingService;
  auto& gameplay = Player<GameplayController>();
  const auto goToLevel = [&loading] { loading.LoadScene("Farm_Earth"); };
  if (loading.IsActive()) return;
  if (Player<MetaController>().IsGameComplete()) {
    Map().WindowsHelper.ShowCompleteAllLevelsWindow();
  } else if (gameplay.IsActiveLevel()) {
    goToLevel();
  } else {
    VQ::EventManager::Fire(Events::Meta::StartLevelButtonWasPressed{gameplay.CurLevelId()});
    Map().WindowsHelper.ShowStartLevelWindow(goToLevel);
  }
}

// --- The free chest

void MetaFreeChest::WhenFirstFrame() {
  EmptyButton->Clicked.Add({&*PulseEffect, &Pulse::Play});
  EmptyButton->Clicked.Add({EmptyButton->Get<ButtonClickSound>(), &ButtonClickSound::Refuse});
  ClaimButton->Clicked.Add({this, &MetaFreeChest::Claim});
}

void MetaFreeChest::Refresh() {
  const bool isComplete = Map().MetaManager.IsFreeChestComplete();
  Root->SetActive(Map().MetaInfoProvider.IsShopUnlocked());
  ActiveRoot->SetActive(!isComplete);
  CompleteRoot->SetActive(isComplete);
}

void MetaFreeChest::WhenUpdated() {
  if (!ActiveRoot->IsActive()) return;
  const VQ::TimeDelta left = Map().MetaManager.FreeChestTimeLeft(),
                      all = Player<MetaController>().FreeChestTimerState().Duration;
  TimerBar->Fill = all.IsZero() ? 1 : 1 - left.Sec() / all.Sec();
  TimerText->SetText(left.Pretty());
}

void MetaFreeChest::Claim() {
  MapScope& map = Map();
  map.WindowsHelper.TryShowRewardWindow(
      *Player<MetaController>().GetFreeChestReward(), "free_chest",
      engine::WhileLives(map, [&map](const RewardInfo&) { map.MetaManager.ClaimFreeChest(); }), "silver", true);
}

// --- A quest

namespace {

// With three digits, so that two of them fit into a bar.
std::string Short(const SoftCurrency& amount) {
  if (amount < 100'000) return amount.ToString();
  std::string digits = Print(amount);
  std::fill(digits.begin() + 3, digits.end(), '0');
  SoftCurrency rounded;
  SoftCurrency::TryParse(digits, rounded);
  return rounded.ToString();
}

}  // namespace

void MetaQuestCard::Describe(engine::Fields& f) {
  FIELDS(f, GroupIndex, Card, ActiveRoot, CompleteRoot, QuestBubbleView, ShowDescButton, CompleteButton, Icon,
         ProgressBar, DescriptionText, HintText, ProgressText)
}

void MetaQuestCard::WhenFirstFrame() {
  ShowDescButton->Clicked.Add({this, &MetaQuestCard::ShowHint});
  CompleteButton->Clicked.Add({this, &MetaQuestCard::Complete});
  QuestBubbleView->Init({this, &MetaQuestCard::HideHint});
  ProgressText->Write = Short;
}

std::string MetaQuestCard::Describe(const MetaQuestState& state, const MetaQuestInfo& info) const {
  const std::string names = "Gameplay.Meta.FieldNamesForQuests.";
  const int level = state.ParametricBuildingLevel;
  std::string what;
  switch (info.QuestType) {
    case QuestType::MergeBuildings: what = Trans(names + "GenitiveCase." + info.BuildingType); break;
    case QuestType::LevelUpBuilding: what = Trans(names + "AccusativeCase." + info.BuildingType); break;
    case QuestType::LevelUpAnyBuilding: what = engine::Print(level + 1); break;
    case QuestType::OpenNewBuilding:
      what = Trans(engine::Format("{0}AccusativeCase.{1}.level{2}", names, info.BuildingType, level));
      break;
    default: break;
  }
  return TransFormat("Gameplay.QuestInfoWindow.QuestDesc." + engine::Print(info.QuestType),
                     QuestAmounts(state, info.QuestType).Wanted.ToString(), what, level + 1);
}

void MetaQuestCard::Refresh() {
  const auto& meta = Player<MetaController>();
  const auto active = Map().MetaQuestManager.GetActiveQuestsIndexes();
  const auto index = std::ranges::find(active, GroupIndex, &MetaQuestIndex::GroupIndex);
  const auto quest = index == active.end() ? nullptr : meta.GetQuestState(*index);
  const bool isNew = quest != std::exchange(_quest, quest);
  Card->SetActive(quest != nullptr);
  if (isNew) HideHint();
  if (!quest) return;

  const MetaQuestInfo& info = *meta.GetQuestInfo(quest->QuestIndex);
  const QuestAmounts amounts(*quest, info.QuestType);
  DescriptionText->SetText(Describe(*quest, info));
  const std::string hints = "Gameplay.QuestInfoWindow.QuestHint.";
  const std::string source = Map().MetaQuestManager.WaitsForLevel(*index) ? " " + Trans(hints + "WaitsForLevel") : "";
  HintText->SetText(Trans(hints + engine::Print(info.QuestType)) + source);
  Icon->Sprite = Player<SpriteSetupController>().GetQuestIcon(info.QuestType, info.BuildingType);
  _isComplete = meta.IsQuestCompleted(*index);
  if (isNew) {
    ProgressText->Format = "{0}/" + Short(amounts.Wanted);
    ProgressText->Init(amounts.Done);
    ProgressBar->Fill = amounts.Share();
    ShowComplete(_isComplete);
  }
  ProgressText->SetNextValue(amounts.Done);
}

void MetaQuestCard::ShowComplete(bool isComplete) {
  _isCompleteShown = isComplete;
  ActiveRoot->SetActive(!isComplete);
  CompleteRoot->SetActive(isComplete);
  if (isComplete) PunchScale(*Card, {0.08F, 0.08F, 0}, 0.5F, {.Count = 4});
}

// The reward can be taken as soon as the number has come to its target.
void MetaQuestCard::WhenUpdated() {
  if (IsResting() || !_quest || _isCompleteShown) return;
  const QuestType type = Player<MetaController>().GetQuestInfo(_quest->QuestIndex)->QuestType;
  const float step = engine::Clock::FrameSeconds() / ProgressText->Duration;
  ProgressBar->Fill += std::clamp(QuestAmounts(*_quest, type).Share() - ProgressBar->Fill, -step, step);
  if (_isComplete && !ProgressText->IsRunning()) ShowComplete(true);
}

// Until the next press anywhere else.
void MetaQuestCard::ShowHint() {
  QuestBubbleView->Owner().SetActive(true);
  engine::Pointer::Select(&QuestBubbleView->Owner());
  VQ::EventManager::Fire(Events::Tutorials::TutorialQuestDescriptionShown{});
}

void MetaQuestCard::Complete() {
  if (_quest) Map().MetaQuestManager.TryEndQuest(_quest->QuestIndex);
}

}  // namespace Verdalis
