#pragma once

#include "game/shell/starters/BaseStarter.h"

namespace Verdalis {

struct RewardInfo;
struct SceneScope;

// What the starters of the farm and of the world map have in common: the back key, and rewards that links bring.
class PlayedStarter : public BaseStarter {
 protected:
  virtual SceneScope& PlayedScope() const = 0;
  virtual void GoBack();  // the back key was pressed without a window to close
  void WhenUpdated() override;
  void WhenPaused(bool isPaused) override;
  void WhenFocused(bool inFocus) override;

 private:
  void OnDeepLinkReward(const RewardInfo& reward);
  bool _hearsLinks = false;
};

}  // namespace Verdalis
