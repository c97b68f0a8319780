// The service that knows which advertisement brought the player, and the event log that gets a copy of what it is told.
#pragma once

#include <atomic>
#include <functional>

#include "game/state/Reports.h"

namespace Verdalis {

// The service's own library. A desktop has none.
class IAttributionSdk {
 public:
  struct Listener {
    std::function<void(const std::string& json)> OnConversionDataSuccess;
    std::function<void(const std::string& error)> OnConversionDataFail, OnAppOpenAttributionFailure;
  };

  virtual ~IAttributionSdk() = default;
  virtual void SetOutOfStore(const std::string& storeName) = 0;  // before the start: where the game was got from
  virtual void Start(const std::string& key, Listener listener) = 0;
  virtual void LogEvent(const std::string& name, const IReports::Parameters& parameters) = 0;
};

class IEventLog {
 public:
  virtual ~IEventLog() = default;
  virtual void LogEvent(const std::string& name, const IReports::Parameters& parameters) = 0;
};

// Copies events into the log as soon as the service behind it has found itself usable. Earlier ones are not copied.
class FirebaseWrapper {
 public:
  explicit FirebaseWrapper(std::shared_ptr<IEventLog> log) : _log(std::move(log)) {}

  void LoggerInitCallback(bool isAvailable);  // on any thread
  void LogEvent(const std::string& name, const IReports::Parameters& parameters);

 private:
  const std::shared_ptr<IEventLog> _log;
  std::atomic<bool> _firebaseInited = false;
};

class AppsFlyerWrapper {
 public:
  // Starts the service when there is one and it has a key.
  AppsFlyerWrapper(std::shared_ptr<IAttributionSdk> sdk, const std::string& key, FirebaseWrapper& mirror);

  void LogEvent(const std::string& name, const IReports::Parameters& parameters);

 private:
  std::shared_ptr<IAttributionSdk> _sdk;
  FirebaseWrapper& _mirror;
};

}  // namespace Verdalis
