#pragma once

#include "game/events/FarmEvents.h"
#include "game/farm_views/FarmView.h"
#include "game/farm_views/StepAlphaAnimation.h"
#include "game/ui/kit/BalanceUpdateAnimation.h"
#include "game/ui/kit/CollectManager.h"

namespace Verdalis {

// The barn with what waits in it for the conveyors, and the coins that come from the market.
class BarnView final : public FarmView {
 public:
  engine::Handle<engine::Object> BarnRoot, StartCoinsPoint;
  engine::Handle<StepAlphaAnimation> Bags;  // those of the region, or of the better barn
  engine::Handle<BalanceUpdateAnimation> StorageText;
  engine::Handle<CollectManager> Flights;

  void Describe(engine::Fields& f) override;

 protected:
  void Init() override;
  void Refresh() override;
  void WhenUpdated() override;

 private:
  void Build(bool isSuper);
  void Bounce();  // something has come in
  void OnConveyorUnloaded(const Events::ConveyorUnloaded& event);
  engine::Handle<engine::Object> _barn;
  bool _isSuper = false;
  engine::Tween _bounce;
};

}  // namespace Verdalis
