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

  virtual ~IStore() = default;
  virtual Price GetPrice(const PurchaseableItem& item) const = 0;
  virtual engine::Promise<> Buy(const PurchaseableItem& item) = 0;  // kept once it is paid; broken with the reason
  virtual bool TakesMoney() const { return true; }
};

// Desktops have no store: nothing has a price and every purchase fails. With the flag "test_store" in the device's
// storage everything can be bought within a second, and nobody pays.
IStore& Store();

}  // namespace Verdalis
