#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Time.h"

namespace engine {

ENUM(NotificationImportance, None, Min, Low, Normal, High)

struct NotificationChannel {
  std::string Id;
  std::string Name;
  std::string Description;
  NotificationImportance Importance = NotificationImportance::Normal;
};

struct LocalNotification {
  int Id = 0;  // replaces the planned one that has it
  std::string Channel;
  std::string Title;
  std::string Text;
  std::string SmallIcon;
  std::string LargeIcon;
  DateTime FireTime;  // local
};

// Texts that the machine shows the player at a later time, whether the game runs or not.
class LocalNotifications {
 public:
  virtual ~LocalNotifications() = default;

  virtual bool AreSeen() const { return true; }
  virtual void Register(NotificationChannel channel) = 0;
  virtual void Schedule(LocalNotification notification) = 0;
  virtual void Cancel(int id) = 0;  // a planned one
  virtual void CancelAll() = 0;
  virtual void RemoveShown() = 0;
  // The one whose tap started the game or brought it back; told once.
  virtual std::optional<int> TakeOpener() = 0;

  static LocalNotifications& Current();
  static void Set(std::unique_ptr<LocalNotifications> notifications);  // null: the desktop's
};

// The desktop's: it shows nothing and only knows what it was told.
class SilentNotifications : public LocalNotifications {
 public:
  std::vector<NotificationChannel> Channels;
  std::vector<LocalNotification> Planned;
  int TimesRemoved = 0;
  std::optional<int> Tapped;

  bool AreSeen() const override { return false; }
  void Register(NotificationChannel channel) override { Channels.push_back(std::move(channel)); }
  void Schedule(LocalNotification notification) override;
  void Cancel(int id) override;
  void CancelAll() override { Planned.clear(); }
  void RemoveShown() override { ++TimesRemoved; }
  std::optional<int> TakeOpener() override { return std::exchange(Tapped, std::nullopt); }
};

}  // namespace engine
