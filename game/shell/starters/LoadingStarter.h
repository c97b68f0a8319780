#pragma once

#include "game/events/ApplicationEvents.h"
#include "game/shell/starters/BaseStarter.h"

namespace Verdalis {

// Shows how far the next scene is.
class LoadingStarter final : public BaseStarter {
 public:
  engine::Handle<engine::Image> ProgressBar;
  void Describe(engine::Fields& f) override { FIELDS(f, ProgressBar) }

 protected:
  void Init() override;

 private:
  void OnProgress(const Events::LoadingProgressChanged& event);
};

}  // namespace Verdalis
