#include "game/state/Store.h"

#include "engine/frames/Routines.h"
#include "framework/core/ProjectContext.h"
#include "framework/scenes/EngineContext.h"
#include "game/configs/ShopConfig.h"

namespace Verdalis {
namespace {

class DeviceStore final : public IStore {
  static bool IsTest() { return VQ::ProjectContextResolver::DeviceStorage()->GetBool("test_store"); }
  Price GetPrice(const PurchaseableItem& item) const override {
    if (!IsTest()) return {};
    double dollars = engine::RoundTo(item.PriceUsd, 2);
    return {"$" + engine::Print(dollars), dollars};
  }
  engine::Promise<Receipt> Buy(const PurchaseableItem&) override {
    engine::Promise<Receipt> purchase;
    if (!IsTest()) {
      purchase.Reject(std::make_shared<engine::Exception>("This device has no store"));
      return purchase;
    }
    constexpr float Seconds = 1;  // no store is faster, and the game goes on meanwhile
    engine::After(VQ::EngineContext::Instance(), Seconds, [purchase] { purchase.Resolve(); });
    return purchase;
  }
  bool TakesMoney() const override { return !IsTest(); }
};

}  // namespace

IStore& Store() {
  static DeviceStore store;
  return store;
}

}  // namespace Verdalis
