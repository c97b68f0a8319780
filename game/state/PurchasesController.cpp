#include "game/state/PurchasesController.h"

#include "framework/analytics/AmplitudeSender.h"
#include "framework/xml/XmlRecord.h"
#include "game/state/DefsController.h"
#include "game/state/Reports.h"

namespace Verdalis {

void IapControllerState::Describe(engine::Fields& f) {
  f("had_iap", HadIap);
  f("max_purchase_name", MaxPurchaseTag);
  f("max_purchase_price", MaxPurchasePrice);
  f("total_spent", TotalSpentUsd);
  f("purchases", Purchases);
}

PurchasesController::PurchasesController(IGameState& owner, const DefsController& defsController, IStore& store)
    : BaseStateController(owner), _defsController(defsController), _store(store) {}

std::vector<PurchaseableItem> PurchasesController::Catalogue() const {
  std::vector<PurchaseableItem> items;
  auto add = [&](const auto& offers) { items.insert(items.end(), offers.begin(), offers.end()); };
  add(_defsController.GetShopHardPackInfos());
  add(_defsController.GetSaleInfos());
  add(_defsController.GetSpecialInfos());
  add(_defsController.GetTimedSpecialInfos());
  return items;
}

std::optional<PurchaseableItem> PurchasesController::GetPurchaseableItemWithTag(std::string_view tag) const {
  for (PurchaseableItem& item : Catalogue())
    if (item.PurchaseTag == tag) return std::move(item);
  return {};
}

std::vector<std::string> PurchasesController::GetAllPurchaseTags() const {
  std::vector<std::string> tags;
  for (PurchaseableItem& item : Catalogue()) tags.push_back(std::move(item.PurchaseTag));
  return tags;
}

std::string PurchasesController::GetPriceString(std::string_view tag) const {
  std::optional<PurchaseableItem> item = GetPurchaseableItemWithTag(tag);
  return item ? _store.GetPrice(*item).Text : "";
}

double PurchasesController::GetPriceDecimal(std::string_view tag) const {
  std::optional<PurchaseableItem> item = GetPurchaseableItemWithTag(tag);
  return item ? _store.GetPrice(*item).Amount : 0;
}

bool PurchasesController::TryStartPurchase(std::string_view tag) {
  std::optional<PurchaseableItem> item = GetPurchaseableItemWithTag(tag);
  if (!item || IsBuying()) return false;
  _buying = item->PurchaseTag;
  _store.Buy(*item).WhenSettled(
      WhileLives(*this, [this, item = *item](const engine::Promise<IStore::Receipt>& purchase) {
        _buying.clear();
        if (purchase.State() == engine::PromiseState::Resolved)
          RecordPurchase(item, purchase.Result());
        else
          OnPurchaseProcessingFailed.Fire({purchase.Error()->Message(), item.PurchaseTag});
      }));
  return true;
}

void PurchasesController::RecordPurchase(const PurchaseableItem& item, const IStore::Receipt& receipt) {
  if (item.PriceUsd > _state.MaxPurchasePrice) {
    _state.MaxPurchasePrice = item.PriceUsd;
    _state.MaxPurchaseTag = item.PurchaseTag;
  }
  ++_state.Purchases[item.PurchaseTag];
  _state.HadIap = true;
  _state.TotalSpentUsd += item.PriceUsd;
  if (_store.TakesMoney())
    Reports().LogRevenue({.ProductId = item.PurchaseTag,
                          .Price = item.PriceUsd,
                          .Receipt = receipt.Text,
                          .Signature = receipt.Signature});
  OnPurchaseSucceeded.Fire(item.PurchaseTag);
  Owner().SaveNow();  // nobody pays for goods that a crash takes away
}

}  // namespace Verdalis
