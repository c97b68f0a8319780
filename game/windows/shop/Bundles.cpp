#include "game/windows/shop/Bundles.h"

#include "game/events/ShopEvents.h"
#include "game/records/RewardInfo.h"
#include "game/shell/context/InternetConnection.h"
#include "game/shell/sprites/SpriteSetupController.h"
#include "game/shell/starters/SceneScope.h"
#include "game/state/DefsController.h"
#include "game/state/PurchasesController.h"
#include "game/ui/Texts.h"
#include "game/ui/TimeDeltaExtensions.h"
#include "game/values/LogTags.h"
#include "game/windows/SharedWindowHelper.h"

namespace Verdalis {

void BuyForMoney(SceneScope& scope, const std::function<bool()>& handOver) {
  if (!InternetConnection::Available())
    scope.Windows().TryShowNoInternetWindow();
  else if (!handOver())
    scope.Windows().ShowFailedPurchaseWindow();
}

std::shared_ptr<engine::Sprite> PictureOf(const ShopHardPackInfo& pack) {
  const int place = static_cast<int>(&pack - Player<DefsController>().GetShopHardPackInfos().data());
  return Player<SpriteSetupController>().ShopSpriteSetup()->GetHardPackSprite(place);
}

std::string PriceOf(const PurchaseableItem& item) {
  const auto& purchases = Player<PurchasesController>();
  if (purchases.IsBuying(item.PurchaseTag)) return "…";
  const std::string price = purchases.GetPriceString(item.PurchaseTag);
  return price.empty() ? Trans("Gameplay.ShopWindow.CommonText.Buy") : price;
}

// --- What is in them

void RewardView::WhenCreated() {
  GameComponent::WhenCreated();
  Button->Clicked.Add({this, &RewardView::Explain});
}

void RewardView::Show(Line line) {
  RewardIcon->Sprite = std::move(line.Icon);
  CounterRoot->SetActive(!line.Value.empty());
  RewardValue->SetText(std::move(line.Value));
  _explain = std::move(line.Explain);
}

void RewardView::Explain() {
  if (_explain) _explain();
}

void RewardViewsContainer::Show(std::vector<RewardView::Line> lines) {
  if (lines.size() > RewardViews.size())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Not enough RewardViews. Have {0}, need {1}",
                              RewardViews.size(), lines.size());
  for (size_t i = 0; i < RewardViews.size(); ++i) {
    RewardViews[i]->Owner().SetActive(i < lines.size());
    if (i < lines.size()) RewardViews[i]->Show(std::move(lines[i]));
  }
}

namespace {

std::shared_ptr<SharedSpriteSetup> Pictures() { return Player<SpriteSetupController>().SharedSpriteSetup(); }

RewardView::Line BarnLine(SceneScope& scope) {
  return {Pictures()->GetSharedSprite(SharedSpriteType::RewardIcon_SuperBarn), {}, [&scope] {
            scope.Windows().TryShowSuperBarnItemInfoWindow();
          }};
}
RewardView::Line BoosterLine(const BoosterRewardInfo& booster, SceneScope& scope) {
  return {Pictures()->GetBoosterRewardSprite(booster.Type), engine::Print(booster.Amount),
          [&scope, type = booster.Type] { scope.Windows().TryShowBoosterItemInfoWindow(type); }};
}

}  // namespace

std::vector<RewardView::Line> RewardViewsContainer::LinesOf(const RewardInfo& reward, SceneScope& scope) {
  std::vector<RewardView::Line> lines;
  if (reward.SuperBarn) lines.push_back(BarnLine(scope));
  if (!reward.Soft.IsZero())
    lines.push_back({Pictures()->GetSharedSprite(SharedSpriteType::RewardIcon_Soft), "+" + reward.Soft.ToString(),
                     [&scope] { scope.Windows().TryShowSoftItemInfoWindow(); }});
  if (reward.Hard > 0)
    lines.push_back({Pictures()->GetSharedSprite(SharedSpriteType::RewardIcon_Diamonds),
                     "+" + engine::Print(reward.Hard), [&scope] { scope.Windows().TryShowHardItemInfoWindow(); }});
  if (reward.Boosters.size() < 3) {
    for (const BoosterRewardInfo& each : reward.Boosters) lines.push_back(BoosterLine(each, scope));
  } else {
    int amount = 0;
    for (const BoosterRewardInfo& each : reward.Boosters) amount += each.Amount;
    lines.push_back({Pictures()->GetBoosterPackRewardSprite(false), engine::Print(amount),
                     [&scope] { scope.Windows().TryShowCombinedBoosterItemInfoWindow(); }});
  }
  return lines;
}

// --- The sale's price

std::string BuySaleButton::PriceWithoutSale(const std::string& price, double amount, int discount) {
  if (amount == 0 || discount >= 100 || price.empty()) return {};
  const double cents = engine::RoundTo(amount * 100, 0);  // exact, so that halves are seen as such
  const double whole = engine::RoundTo(cents * 100 / (100 - discount), 0) / 100;
  // Stores write "$4.90" or "4,90 €", and some "$4.9".
  for (const bool hasCents : {true, false})
    for (const char point : {'.', ','}) {
      const auto text = [&](double number) {
        std::array<char, 32> buffer{};
        std::snprintf(buffer.data(), buffer.size(), "%.2f", number);
        std::string written = hasCents ? buffer.data() : engine::Print(number);
        std::ranges::replace(written, '.', point);
        return written;
      };
      const std::string number = text(amount);
      if (const size_t at = price.find(number); at != std::string::npos)
        return std::string(price).replace(at, number.size(), text(whole));
    }
  return {};
}

void BuySaleButton::Show(const SaleInfo& sale) {
  const auto& purchases = Player<PurchasesController>();
  NewPrice->SetText(PriceOf(sale));
  const std::string before = PriceWithoutSale(purchases.GetPriceString(sale.PurchaseTag),
                                              purchases.GetPriceDecimal(sale.PurchaseTag), sale.Discount);
  OldPrice->Owner().SetActive(!before.empty());
  OldPrice->SetText(before);
  SaleText->SetText(TransFormat("Gameplay.ShopWindow.Sale.Sale", sale.Discount));
}

// --- Specials

void SpecialRewardViewsContainer::Describe(engine::Fields& f) {
  FIELDS(f, BundleName, HardValue, PriceText, RobotsAmount, MetaBuildingsAmount, Rewards, BuyButton)
}

void SpecialRewardViewsContainer::WhenCreated() {
  GameComponent::WhenCreated();
  BuyButton->Clicked.Add({this, &SpecialRewardViewsContainer::Buy});
}

void SpecialRewardViewsContainer::Show(const ShopSpecialInfo& special, const std::string& name, SceneScope& scope) {
  _special = special;
  _scope = &scope;
  const RewardInfo pack = special.Pack ? *special.Pack : RewardInfo();
  const auto show = [](engine::Label& label, int amount, std::string_view form) {
    label.Owner().Parent()->SetActive(amount > 0);
    label.SetText(engine::Format(form, amount));
  };
  int robots = 0;
  for (const RandomRobotInfo& each : pack.RandomRobotInfos) robots += each.Amount;
  show(*HardValue, pack.Hard, "+{0}");
  show(*RobotsAmount, robots, "x{0}");
  show(*MetaBuildingsAmount, static_cast<int>(pack.MetaBuildings.size()), "x{0}");
  std::vector<RewardView::Line> lines;
  if (pack.SuperBarn) lines.push_back(BarnLine(scope));
  for (const BoosterRewardInfo& each : pack.Boosters) lines.push_back(BoosterLine(each, scope));
  Rewards->Show(std::move(lines));
  BundleName->SetText(name);
  PriceText->SetText(PriceOf(special));
  BuyButton->SetInteractable(!Player<PurchasesController>().IsBuying());
}

void SpecialRewardViewsContainer::Buy() {
  BuyForMoney(*_scope, [this] { return _scope->ShopManager.TryBuyBundle(_special); });
}

void ShopSpecialViewController::Describe(engine::Fields& f) {
  FIELDS(f, SpecialRewardViewsViews, TimedSpecialRewardViewsView, AllPacksRect, ShowMoreSprite, ShowLessSprite)
  FIELDS(f, TimerText, ShowMoreButton)
}

void ShopSpecialViewController::Start(SceneScope& scope) {
  _scope = &scope;
  ShowMoreButton->Clicked.Add({this, &ShopSpecialViewController::ShowMore});
  VQ::Hear<Events::TimedSpecialStarted>(this, &ShopSpecialViewController::BeginWithTimed);
  BeginWithTimed();
  const size_t count = Player<ShopController>().Specials().size();
  if (count > SpecialRewardViewsViews.size())
    VQ::Log::TraceErrorFormat(VerdalisLogTag::Behaviour, "Not enough views for specials. Have {0}, need {1}",
                              SpecialRewardViewsViews.size(), count);
}

// Its season may have begun before it was offered.
void ShopSpecialViewController::BeginWithTimed() {
  _isUnfolded = false;
  if (const ShopSpecialInfo* timed = TimedSpecial()) _scope->ShopManager.UpdateSpecialTimer(*timed);
}

const ShopSpecialInfo* ShopSpecialViewController::TimedSpecial() const {
  const auto& shop = Player<ShopController>();
  const ShopSpecialInfo* timed = shop.HasActiveSpecial() ? shop.GetActiveTimedSpecialInfo() : nullptr;
  return timed && _scope->ShopManager.IsOffered(*timed) ? timed : nullptr;
}

bool ShopSpecialViewController::HasSpecials() const {
  const auto isOffered = [this](const ShopSpecialInfo& each) { return _scope->ShopManager.IsOffered(each); };
  return _scope->FarmInfoProvider.CanShowTimedSpecial() &&
         (TimedSpecial() || std::ranges::any_of(Player<ShopController>().Specials(), isOffered));
}

void ShopSpecialViewController::Refresh() {
  const ShopSpecialInfo* timed = TimedSpecial();
  TimedSpecialRewardViewsView->Owner().SetActive(timed != nullptr);
  ShowMoreButton->Owner().SetActive(timed != nullptr);
  if (timed) TimedSpecialRewardViewsView->Show(*timed, Trans("Gameplay.ShopWindow.Bundles.Starter_pack"), *_scope);
  AllPacksRect->SetActive(!timed || _isUnfolded);
  ShowMoreSprite->SetActive(!_isUnfolded);
  ShowLessSprite->SetActive(_isUnfolded);
  const auto& specials = Player<ShopController>().Specials();
  for (size_t i = 0; i < SpecialRewardViewsViews.size(); ++i) {
    SpecialRewardViewsContainer& view = *SpecialRewardViewsViews[i];
    const bool isOffered = i < specials.size() && _scope->ShopManager.IsOffered(specials[i]);
    view.Owner().SetActive(isOffered);
    if (isOffered) view.Show(specials[i], Trans(engine::Format("Gameplay.ShopWindow.Bundles.Bundle{0}", i)), *_scope);
  }
}

void ShopSpecialViewController::WhenUpdated() {
  if (!TimedSpecial()) return;
  const VQ::TimeDelta left = ShopManager::TimeLeft(_scope->ShopManager.ActiveSpecialTimer);
  const bool isLong = left > VQ::TimeDelta::FromHours(48);  // nobody counts the seconds of weeks
  TimerText->SetText(isLong ? TimeDeltaExtensions::PrettyShortWithDays(left) : left.Pretty());
}

}  // namespace Verdalis
