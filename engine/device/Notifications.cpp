#include "engine/device/Notifications.h"

namespace engine {
namespace {

std::unique_ptr<LocalNotifications>& Instance() {
  static std::unique_ptr<LocalNotifications> instance;
  if (!instance) instance = std::make_unique<SilentNotifications>();
  return instance;
}

}  // namespace

LocalNotifications& LocalNotifications::Current() { return *Instance(); }
void LocalNotifications::Set(std::unique_ptr<LocalNotifications> notifications) {
  Instance() = std::move(notifications);
}

void SilentNotifications::Schedule(LocalNotification notification) {
  Cancel(notification.Id);
  Planned.push_back(std::move(notification));
}

void SilentNotifications::Cancel(int id) {
  std::erase_if(Planned, [&](const LocalNotification& each) { return each.Id == id; });
}

}  // namespace engine
