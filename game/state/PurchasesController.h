#pragma once

#include "framework/events/EventBus.h"
#include "game/configs/ShopConfig.h"
#include "game/state/BaseStateController.h"
#include "game/state/Store.h"

namespace Verdalis {

class DefsController;

struct IapControllerState {
  bool HadIap = false;
  std::string MaxPurchaseTag;  // of the dearest item
  float MaxPurchasePrice = 0;  // in dollars, like the sum
  float TotalSpentUsd = 0;
  engine::OrderedMap<std::string, int> Purchases;  // how often each item was bought, by its tag
  void Describe(engine::Fields& f);
};

struct Purchase_Failed {
  std::string Reason;
  std::string PurchaseItem;  // its tag
};

// Buys for real money and keeps the record of it. What was bought is granted by whoever listens to OnPurchaseSucceeded.
// What was bought is on the disk when the purchase ends.
class PurchasesController final : public BaseStateController {
 public:
  PurchasesController(IGameState& owner, const DefsController& defsController, IStore& store = Store());

  // One of them is fired for each purchase that was started, perhaps within TryStartPurchase.
  VQ::EventBus<std::string> OnPurchaseSucceeded;  // with the item's tag
  VQ::EventBus<Purchase_Failed> OnPurchaseProcessingFailed;

  bool HadIap() const { return _state.HadIap; }
  const std::string& MaxPurchaseTag() const { return _state.MaxPurchaseTag; }
  float TotalSpentUsd() const { return _state.TotalSpentUsd; }
  bool HasPurchaseByTag(const std::string& tag) const { return _state.Purchases.Has(tag); }

  // Everything that is sold for real money: hard currency, sales, specials, timed specials.
  std::optional<PurchaseableItem> GetPurchaseableItemWithTag(std::string_view tag) const;
  std::vector<std::string> GetAllPurchaseTags() const;
  std::string GetPriceString(std::string_view tag) const;  // empty, and 0, when the store doesn't know it
  double GetPriceDecimal(std::string_view tag) const;

  // One at a time.
  bool IsBuying() const { return !_buying.empty(); }
  bool IsBuying(std::string_view tag) const { return _buying == tag; }
  bool TryStartPurchase(std::string_view tag);

  void Describe(engine::Fields& f) override { _state.Describe(f); }

 private:
  std::vector<PurchaseableItem> Catalogue() const;
  void RecordPurchase(const PurchaseableItem& item, const IStore::Receipt& receipt);

  const DefsController& _defsController;
  IStore& _store;
  IapControllerState _state;
  std::string _buying;  // the tag of what the store is selling now
};

}  // namespace Verdalis
