#include "game/windows/Windows.h"

#include "game/ads/WatchAdButton.h"
#include "game/windows/CloseButtonDummy.h"
#include "game/windows/ConfirmBoostWindow.h"
#include "game/windows/InformationWindows.h"
#include "game/windows/ItemInfoWindow.h"
#include "game/windows/MessageWindow.h"
#include "game/windows/QuitWindow.h"
#include "game/windows/SettingsWindow.h"
#include "game/windows/StartLevelWindow.h"
#include "game/windows/UpgradeControls.h"
#include "game/windows/WindowOpener.h"
#include "game/windows/fair/FairResultWindows.h"
#include "game/windows/fair/PlayerRobotsWindow.h"
#include "game/windows/fair/RobotFairWindow.h"
#include "game/windows/rewards/FlyerWindows.h"
#include "game/windows/rewards/LevelCompleteWindow.h"
#include "game/windows/rewards/MetaRewardWindow.h"
#include "game/windows/rewards/OfflineIncomeWindow.h"
#include "game/windows/rewards/RewardWindow.h"
#include "game/windows/robots/RobotInfoWindow.h"
#include "game/windows/robots/RobotReplaceWindow.h"
#include "game/windows/robots/SelectAbilityWindow.h"
#include "game/windows/shop/PackSections.h"
#include "game/windows/shop/PurchaseWindows.h"
#include "game/windows/shop/SaleWindow.h"
#include "game/windows/shop/ShopWindow.h"

namespace Verdalis {

void RegisterWindows() {
  engine::Types::Add<BalloonRewardWindow, BoosterView, BuySaleButton, CloseButtonDummy, ConfirmBoostWindow,
                     ConfirmPurchaseWindow, DeeplinkQuestCompleteWindow, DroneRewardWindow, ItemInfoWindow,
                     LevelCompleteWindow, MessageWindow, MetaRewardWindow, MigrationInformationWindow,
                     OfflineIncomeWindow, QuitWindow, RateMeWindow, RewardCard, RewardView, RewardViewsContainer,
                     RewardWindow, SaleWindow, SettingsWindow, ShopCard, ShopQuantitySelectionWindow,
                     ShopRobotOfTheDayView, ShopSpecialViewController, ShopWindow, SpecialRewardViewsContainer,
                     StartLevelWindow, SuccessfulPurchaseWindow, SurveyWindow, WatchAdButton, WindowOpener>();
  engine::Types::Add<AbilityView, ProgressBarDecorator, RobotActiveAbilityDescription, RobotAvatar, RobotInfoWindow,
                     RobotReplaceInfoBlock, RobotReplaceWindow, RobotStatsInfoBlock, SelectAbilityView,
                     SelectAbilityWindow>();
  engine::Types::Add<PlayerRobotCard, PlayerRobotsWindow, RobotFairChanceIndicator, RobotFairExitWindow,
                     RobotFairLampPanel, RobotFairLoseWindow, RobotFairTomatoes, RobotFairVisualCompare,
                     RobotFairWinWindow, RobotFairWindow, RobotsFairRobot>();
  engine::Types::Add<AdBoosterCheckpointView, BuyUpgradeButton, LevelProgressBar, MultiplierButton, MultiplierChoice,
                     NumericIndicator, QuestRewardBlock, ShopChestViewsController, ShopChestWindow,
                     ShopSoftPackViewsController>();
}

}  // namespace Verdalis
