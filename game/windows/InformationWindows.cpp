#include "game/windows/InformationWindows.h"

#include "engine/frames/Routines.h"
#include "game/events/MetaEvents.h"
#include "game/events/WindowEvents.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/OutsideLinks.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/GameplayController.h"
#include "game/state/MetaController.h"
#include "game/state/PurchasesController.h"
#include "game/state/RateAppController.h"
#include "game/state/Reports.h"
#include "game/state/migrations/MigrationController.h"
#include "game/ui/Texts.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

// --- Stars

void RateMeWindow::WhenOpened() {
  RateButton->Clicked.Add({this, &RateMeWindow::Rate});
  SkipButton->Clicked.Add({this, &RateMeWindow::Hide});
  SetHidingCallback([this] { Remember(); });
}

void RateMeWindow::Rate() {
  OpenOutside(OutsideLink::Store);
  _isRated = true;
  Hide();
}

void RateMeWindow::Remember() {
  auto& rating = Player<RateAppController>();
  if (_isRated || DontDisturbToggle->IsOn()) rating.DontDisturb();
  rating.UpdateRateAskingInfo(Player<GameplayController>().CurLevelId());
  Reports().LogEvent(Events::Analytics::RatingEvent(_isRated ? RatingType::True : RatingType::False));
}

// --- Questions

void SurveyWindow::WhenOpened() {
  Player<MetaController>().SetShowedSurvey(true);
  OpenSurveyButton->Clicked.Add({this, &SurveyWindow::Open});
}

void SurveyWindow::Open() {
  OpenOutside(OutsideLink::Survey);
  Hide();
  Scope->Windows().ShowOrEnqueueSurveyCompleteWindow();
}

// --- An older game

namespace {

RewardInfo Compensation() {
  RewardInfo all;
  for (const CompensationReward& each : Player<MigrationController>().Compensations())
    RewardInfo::Accumulate(all, each.RewardInfo);
  const std::string& dearest = Player<PurchasesController>().MaxPurchaseTag();
  if (!Player<GameplayController>().MigrationOldPlayer() || dearest.empty()) return all;

  // Who has paid gets twice the gems of his biggest purchase.
  const auto& packs = Player<DefsController>().GetShopHardPackInfos();
  const auto& sales = Player<DefsController>().GetSaleInfos();
  RewardInfo gems;
  if (const auto pack = std::ranges::find(packs, dearest, &ShopHardPackInfo::PurchaseTag); pack != packs.end())
    gems.Hard = pack->Hard;
  else if (const auto sale = std::ranges::find(sales, dearest, &SaleInfo::PurchaseTag); sale != sales.end())
    gems.Hard = sale->Pack ? sale->Pack->Hard : 0;
  RewardInfo::Accumulate(all, gems.MultiplyAllItems(2));
  return all;
}

}  // namespace

void MigrationInformationWindow::WhenOpened() {
  DescriptionText->SetText(Trans("Gameplay.MigrationInformationWindow.Desc") + "<br>" +
                           Trans("Gameplay.MigrationInformationWindow.Desc_Addon"));
  CloseButton->SetInteractable(false);
  engine::After(*this, ButtonAppearTime, [this] { CloseButton->SetInteractable(true); });
  SetHidingCallback([scope = Scope] {
    const RewardInfo reward = Compensation();
    const auto note = [](const RewardInfo&) { Player<GameplayController>().SetMigrationRewardCollected(true); };
    const auto goOn = [](const RewardInfo& taken) {
      VQ::EventManager::Fire(Events::Meta::MigrationRewardCollected{std::make_shared<const RewardInfo>(taken)});
    };
    if (!reward.IsEmpty()) {
      scope->Windows().TryShowRewardWindow(reward, "migration", note, "bronze", false, goOn);
      return;
    }
    note(reward);
    goOn(reward);
  });
}

// --- Another game

void DeeplinkQuestCompleteWindow::WhenOpened() {
  Button->Clicked.Add({this, &DeeplinkQuestCompleteWindow::Download});
  HideButton->Clicked.Add({this, &DeeplinkQuestCompleteWindow::Close});
  SetHidingCallback([] {
    Player<GameplayController>().SetDeeplinkQuestRequiredLevelProgress(-1);
    OpenOutside(OutsideLink::SiblingGame);
  });
}

void DeeplinkQuestCompleteWindow::Download() {
  VQ::EventManager::Fire(Events::DeepLinkWindowClosed{CloseType::Download});
  Hide();
}

void DeeplinkQuestCompleteWindow::Close() {
  VQ::EventManager::Fire(Events::DeepLinkWindowClosed{CloseType::Close});
  Hide();
}

}  // namespace Verdalis
