#include "game/state/Store.h"

#include "framework/core/ProjectContext.h"
#include "game/configs/ShopConfig.h"

namespace Verdalis {
namespace {

class NoStore final : public IStore {
  Price GetPrice(const PurchaseableItem&) const override { return {}; }
  engine::Promise<> Buy(const PurchaseableItem&) override {
    return engine::Promise<>::Rejected(std::make_shared<engine::Exception>("This device has no store"));
  }
};

class TestStore final : public IStore {
  Price GetPrice(const PurchaseableItem& item) const override {
    double dollars = engine::RoundTo(item.PriceUsd, 2);
    return {"$" + engine::Print(dollars), dollars};
  }
  engine::Promise<> Buy(const PurchaseableItem&) override { return engine::Promise<>::Resolved(); }
  bool TakesMoney() const override { return false; }
};

}  // namespace

IStore& Store() {
  static NoStore none;
  static TestStore test;
  if (VQ::ProjectContextResolver::DeviceStorage()->GetBool("test_store")) return test;
  return none;
}

}  // namespace Verdalis
