#include "game/windows/Windows.h"

#include "game/ads/WatchAdButton.h"
#include "game/windows/ConfirmBoostWindow.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/SettingsWindow.h"
#include "game/windows/StartLevelWindow.h"
#include "game/windows/rewards/LevelCompleteWindow.h"
#include "game/windows/rewards/OfflineIncomeWindow.h"
#include "game/windows/rewards/RewardWindow.h"

namespace Verdalis {

void RegisterWindows() {
  engine::Types::Add<BoosterView, ConfirmBoostWindow, LevelCompleteWindow, OfflineIncomeWindow, QuitWindow, RewardCard,
                     RewardWindow, SettingsWindow, StartLevelWindow, WatchAdButton>();
}

}  // namespace Verdalis
