#pragma once

#include "game/shell/starters/BaseStarter.h"

namespace Verdalis {

struct RewardInfo;
struct SceneScope;

// What the starters of the farm and of the world map have in common: the back key, rewards that links bring, and whose
// turn it is when the player is free.
class PlayedStarter : public BaseStarter {
 public:
  virtual SceneScope& PlayedScope() const = 0;

 protected:
  virtual void GoBack();  // the back key was pressed without a window to close
  void WhenUpdated() override;
  void WhenPaused(bool isPaused) override;
  void WhenFocused(bool inFocus) override;

 private:
  static void BeginNext();
  void OnDeepLinkReward(const RewardInfo& reward);
  bool _hearsLinks = false;
};

}  // namespace Verdalis
