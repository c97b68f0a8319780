#include "game/state/NotificationController.h"

#include "framework/core/SafeCallWrapper.h"
#include "game/state/AnalyticsEvents.h"
#include "game/state/DefsController.h"
#include "game/state/FarmController.h"
#include "game/state/GameplayController.h"
#include "game/state/LocaleController.h"
#include "game/state/Reports.h"
#include "game/state/SettingsController.h"
#include "game/values/RandUtils.h"

namespace Verdalis {
namespace {

using engine::LocalNotifications;
using engine::TimeSpan;

int IdOf(NotificationType type, int add = 0) { return static_cast<int>(type) * NotificationController::Distance + add; }

// One of the type's texts: the first one, or one of the numbered variants, whose keys have the prefix twice.
std::string PickTextId(const LocaleController& localeController, NotificationType type) {
  std::vector<std::string> ids = {engine::Format("Notifications.{0}", type)};
  for (int i = 0;; ++i) {
    std::string variant = engine::Format("Notifications.{0}_{1}", ids.front(), i);
    if (!localeController.CanTrans(variant + ".Title") || !localeController.CanTrans(variant + ".Message")) break;
    ids.push_back(std::move(variant));
  }
  return RandUtils::GetRandomItem(ids);
}

}  // namespace

NotificationController::NotificationController(IGameState& owner, VQ::EngineContext& context,
                                               const LocaleController& localeController,
                                               const DefsController& defsController,
                                               GameplayController& gameplayController,
                                               const FarmController& farmController,
                                               const SettingsController& settingsController)
    : BaseStateController(owner),
      _context(context),
      _localeController(localeController),
      _defsController(defsController),
      _gameplayController(gameplayController),
      _farmController(farmController),
      _settingsController(settingsController) {
  LocalNotifications::Current().Register({std::string(ChannelId), "Verdalis notifications",
                                          "Channel for Verdalis notifications", engine::NotificationImportance::High});
  _context.OnPause.Subscribe(this, {this, &NotificationController::OnAppStopped});
  _context.OnQuit.Subscribe(this, {this, &NotificationController::ProcessReceivedNotifications});
  LocalNotifications::Current().CancelAll();
  ProcessReceivedNotifications();
}

void NotificationController::Reset() {
  _context.OnPause.Unsubscribe({this, &NotificationController::OnAppStopped});
  _context.OnQuit.Unsubscribe({this, &NotificationController::ProcessReceivedNotifications});
}

void NotificationController::SendTestNotification() {
  LocalNotifications::Current().RemoveShown();
  CancelScheduledNotificationById(NotificationType::TestNotification);
  ScheduleNotification(NotificationType::TestNotification, engine::Clock::LocalNow() + TimeSpan::FromSeconds(3));
}

void NotificationController::CancelScheduledNotificationById(NotificationType type, int add) {
  VQ::SafeCallWrapper::Call([&] { LocalNotifications::Current().Cancel(IdOf(type, add)); });
}

void NotificationController::OnAppStopped(bool inPause) {
  if (inPause)
    ScheduleAllGameNotifications();
  else
    ProcessReceivedNotifications();
}

void NotificationController::ProcessReceivedNotifications() {
  LocalNotifications& notifications = LocalNotifications::Current();
  if (std::optional<int> id = notifications.TakeOpener()) {
    auto type = static_cast<NotificationType>(*id / Distance);
    Reports().LogEvent(Events::Analytics::PushNotificationClickEvent(type));
    VQ::SafeCallWrapper::Call([&] { notifications.Cancel(*id); });
  }
  notifications.RemoveShown();
}

void NotificationController::ScheduleAllGameNotifications() {
  CancelScheduledNotificationById(NotificationType::OfflineIncome);
  CancelScheduledNotificationById(NotificationType::LetsPlay);
  if (!_settingsController.NotificationsEnabled() || !EarnsOfflineIncome()) return;
  ScheduleNotificationWithSleepZone(NotificationType::OfflineIncome, {TimeSpan::PerHour});
  ScheduleNotificationWithSleepZone(NotificationType::LetsPlay, {25 * TimeSpan::PerHour});
}

bool NotificationController::EarnsOfflineIncome() const {
  LevelId level = _gameplayController.CurLevelId();
  if (!level.IsValid()) return false;
  if (_farmController.IsLastLevel(level) && _gameplayController.IsLevelAlreadyPassed(level)) return false;
  const auto* fields = _farmController.GetFieldInfos(level);
  bool isAutomated = false;  // without robots the farm stands still
  for (int i = 0; fields && i < static_cast<int>(fields->size()); ++i)
    isAutomated |= _gameplayController.IsFieldAutomated(level, i);
  return isAutomated && !_gameplayController.CanEndLevel() &&
         level.GlobalIndex() + 1 >= _farmController.OfflineIncomeStartLevel();
}

void NotificationController::ScheduleNotificationWithSleepZone(NotificationType type, TimeSpan delay) {
  const NotificationInfo& info = _defsController.NotificationInfo();
  engine::DateTime fireTime = engine::Clock::LocalNow() + delay;
  for (int i = 0; i < 24; ++i, fireTime = fireTime + TimeSpan{TimeSpan::PerHour})
    if (fireTime.Hour() >= info.MinNotificationHour && fireTime.Hour() <= info.MaxNotificationHour) {
      ScheduleNotification(type, fireTime);
      return;
    }
}

void NotificationController::ScheduleNotification(NotificationType type, engine::DateTime fireTime) {
  std::string textId = PickTextId(_localeController, type);
  VQ::SafeCallWrapper::Call([&] {
    LocalNotifications::Current().Schedule({.Id = IdOf(type),
                                            .Channel = std::string(ChannelId),
                                            .Title = _localeController.TransFormat(textId + ".Title"),
                                            .Text = _localeController.TransFormat(textId + ".Message"),
                                            .SmallIcon = "small_icon",
                                            .LargeIcon = "large_icon",
                                            .FireTime = fireTime});
  });
}

}  // namespace Verdalis
