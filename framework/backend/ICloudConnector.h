/*
 * Defines the player's session with the backend as an interface, with an implementation for games
 * that have none and a pair of an anonymous and an authorized session. The pair keeps no login
 * state of its own but asks its two connectors. For questions about the login an authorized
 * session also serves where an anonymous one would do, while Login and Logout go to exactly the
 * one that the flag picks.
 */
#pragma once

#include "framework/backend/ApiCallRunner.h"
#include "framework/events/EventBus.h"

namespace VQ::Backend {

ENUM(ConnectorType, None, Anonymous, Facebook, Rave, Apple, Google)

class BrainCloudConnector;

struct BrainCloudLoginSuccess {
  // Qualified because the member bears the name of its type, which would otherwise change its
  // meaning within the struct.
  Backend::UserInfo UserInfo;
  Backend::ConnectorType ConnectorType = ConnectorType::None;
};
struct BrainCloudLoginFailure {
  BrainCloudConnector* Connector = nullptr;
  engine::ExceptionPtr Exception;
};

// The player's session with the backend.
class ICloudConnector : public engine::Living {
 public:
  EventBus<bool> OnLogin;  // whether it worked
  EventBus<> OnLogout;

  virtual bool IsLoggedIn() const = 0;  // some time ago, perhaps; `IsConnected` says whether he is now
  virtual bool IsConnected() const = 0;
  virtual const Backend::UserInfo* UserInfo() const = 0;  // null while not logged in
  virtual std::string UserId() const = 0;
  virtual bool IsReadyToLogin() const = 0;
  virtual engine::Promise<> LoginPromise() const = 0;

  virtual void Init(const ConnectorSettings& settings) = 0;
  virtual engine::Promise<> Login(bool switchAuth) = 0;
  virtual void Logout(bool resetStoredId) = 0;
  virtual void Reset() = 0;
  virtual void RequestReconnect() = 0;
  virtual void OnAppFocus(bool inFocus) = 0;
  virtual engine::Promise<> TryChangePlayerName(const std::string& localPlayerName) = 0;
};

// For a game without a backend.
class DisabledCloudConnector final : public ICloudConnector {
 public:
  bool IsLoggedIn() const override { return false; }
  bool IsConnected() const override { return false; }
  const Backend::UserInfo* UserInfo() const override { return nullptr; }
  std::string UserId() const override { return {}; }
  bool IsReadyToLogin() const override { return false; }
  // Resolved although nobody is logged in, so code that waits for a login goes on; it has to ask
  // IsLoggedIn for the truth.
  engine::Promise<> LoginPromise() const override { return engine::Promise<>::Resolved(); }

  void Init(const ConnectorSettings&) override {}
  engine::Promise<> Login(bool) override { return engine::Promise<>::Resolved(); }
  // Listeners hear of a logout here too, whereas Login resolves without firing OnLogin.
  void Logout(bool) override { OnLogout.Fire(); }
  void Reset() override {}
  void RequestReconnect() override {}
  void OnAppFocus(bool) override {}
  engine::Promise<> TryChangePlayerName(const std::string&) override { return engine::Promise<>::Resolved(); }
};

// An anonymous session and one with an identity, side by side.
class CrossCloudConnector {
 public:
  CrossCloudConnector(ICloudConnector& anonymous, ICloudConnector& authorized)
      : AnonymousConnector(anonymous), AuthorizedConnector(authorized) {}

  // Held by reference, so both connectors have to outlive this object.
  ICloudConnector& AnonymousConnector;
  ICloudConnector& AuthorizedConnector;

  std::string UserId() const {
    // Without an authorized login the anonymous connector answers, even if it is not logged in
    // either.
    return (AuthorizedConnector.IsLoggedIn() ? AuthorizedConnector : AnonymousConnector).UserId();
  }
  bool IsLoggedIn(bool authorized) const {
    // With only the anonymous session logged in, false gives true and true gives false; with the
    // authorized one logged in, both give true.
    return (!authorized && AnonymousConnector.IsLoggedIn()) || AuthorizedConnector.IsLoggedIn();
  }
  void Init(const ConnectorSettings& settings) {
    AnonymousConnector.Init(settings);
    AuthorizedConnector.Init(settings);
  }
  engine::Promise<> Login(bool authorized) { return Of(authorized).Login(true); }
  engine::Promise<> EnsureLogin(bool authorized) const {
    if (authorized) return AuthorizedConnector.LoginPromise();
    // Either session will do here, so both are waited for and the first one counts.
    return engine::First(std::vector{AuthorizedConnector.LoginPromise(), AnonymousConnector.LoginPromise()});
  }
  void Logout(bool authorized) { Of(authorized).Logout(true); }

 private:
  ICloudConnector& Of(bool authorized) { return authorized ? AuthorizedConnector : AnonymousConnector; }
};

}  // namespace VQ::Backend
