#pragma once

#include "engine/device/Notifications.h"
#include "framework/scenes/EngineContext.h"
#include "game/state/BaseStateController.h"

namespace Verdalis {

class DefsController;
class FarmController;
class GameplayController;
class LocaleController;
class SettingsController;

ENUM(NotificationType, OfflineIncome, LetsPlay, TestNotification)

// Calls the player back: an hour after the game has gone to the background, and a day later, unless it is night.
class NotificationController final : public BaseStateController {
 public:
  static constexpr int Distance = 1000;  // between the ids of two types
  static constexpr std::string_view ChannelId = "Verdalis_0";

  NotificationController(IGameState& owner, VQ::EngineContext& context, const LocaleController& localeController,
                         const DefsController& defsController, GameplayController& gameplayController,
                         const FarmController& farmController, const SettingsController& settingsController);

  void SendTestNotification();  // in three seconds, at any hour
  void CancelScheduledNotificationById(NotificationType type, int add = 0);
  void Reset() override;

 private:
  void OnAppStopped(bool inPause);
  void ProcessReceivedNotifications();
  void ScheduleAllGameNotifications();
  bool EarnsOfflineIncome() const;  // enough of it to call the player
  void ScheduleNotificationWithSleepZone(NotificationType type, engine::TimeSpan delay);
  void ScheduleNotification(NotificationType type, engine::DateTime fireTime);

  VQ::EngineContext& _context;
  const LocaleController& _localeController;
  const DefsController& _defsController;
  GameplayController& _gameplayController;
  const FarmController& _farmController;
  const SettingsController& _settingsController;
};

}  // namespace Verdalis
