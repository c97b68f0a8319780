#pragma once

#include "engine/frames/Promise.h"

namespace Verdalis {

struct PurchaseableItem;

// Takes real money.
class IStore {
 public:
  struct Price {
    std::string Text;  // with its currency, as the player sees it; empty when the store doesn't know the item
    double Amount = 0;
  };

  // By which a store proves that somebody has paid. Reports carry it on, logs never.
  struct Receipt {
    std::string Text, Signature;
  };

  virtual ~IStore() = default;
  virtual Price GetPrice(const PurchaseableItem& item) const = 0;
  // Kept once it is paid; broken with the reason.
  virtual engine::Promise<Receipt> Buy(const PurchaseableItem& item) = 0;
  virtual bool TakesMoney() const { return true; }
};

// Desktops have no store: nothing has a price and every purchase fails. With the flag "test_store" in the device's
// storage everything can be bought within a second, and nobody pays.
IStore& Store();

}  // namespace Verdalis
