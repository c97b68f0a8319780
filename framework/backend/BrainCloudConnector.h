#pragma once

#include "framework/backend/ICloudConnector.h"
#include "framework/scenes/EngineContext.h"
#include "framework/scenes/RetryRunner.h"

namespace VQ::Backend {

ENUM(ConnectionStatus, Stable, ReconnectRequest, ReconnectProcess)

// Logs a player in and keeps the session. A login is tried five times within half a minute; one that failed for want of
// a network begins again when there is one.
class BrainCloudConnector : public ICloudConnector {
 public:
  BrainCloudConnector(EngineContext& engineContext, IBackend& backend);
  ~BrainCloudConnector() override;

  virtual Backend::ConnectorType ConnectorType() const = 0;

  bool IsLoggedIn() const override { return !UserId().empty(); }
  bool IsConnected() const override { return IsLoggedIn() && _userInfo && _api.Backend().IsAuthenticated(); }
  const Backend::UserInfo* UserInfo() const override { return _userInfo ? &*_userInfo : nullptr; }
  std::string UserId() const override { return _api.Backend().StoredProfileId(); }
  bool IsReadyToLogin() const override { return true; }
  engine::Promise<> LoginPromise() const override { return _loginPromise; }
  engine::Promise<> AttachPromise() const { return _attachPromise; }

  void Init(const ConnectorSettings& settings) override;
  engine::Promise<> Login(bool switchAuth) override;
  void Logout(bool resetStoredId) override;
  void Reset() override;
  void RequestReconnect() override { _connectionStatus = ConnectionStatus::ReconnectRequest; }
  void OnAppFocus(bool inFocus) override;
  engine::Promise<> TryChangePlayerName(const std::string& localPlayerName) override;
  // Adds this connector's identity to the profile that is logged in.
  virtual engine::Promise<> TryAttachIdentity();

 protected:
  using Answer = DataResponse<Backend::UserInfo>;
  using Attempt = engine::Promise<Answer>;

  virtual Attempt Authenticate(bool switchAuth) = 0;
  virtual engine::Promise<> AttachIdentity() { return engine::Promise<>::Resolved(); }
  virtual void ResetStoredId();

  ApiCallRunner _api;

 private:
  void StartAttempt(IRunner<Attempt>& runner, int run, bool switchAuth);
  void OnLoginSuccess(const Answer& answer);
  void OnLoginFailure(const engine::ExceptionPtr& exception);
  void ResetState();
  void RetryIfNetworkAvailable();
  void OnConnectionEstablished();
  void TryReconnect();
  bool IsReconnectPossiblyRequired() const;

  EngineContext& _engineContext;
  RetryRunner<Attempt> _retryRunner;
  engine::Promise<> _loginPromise, _attachPromise;
  std::optional<Backend::UserInfo> _userInfo;
  int _run = 0;  // of the login that counts: what older ones report is too late
  bool _isLoginRequested = false, _previousNetworkAvailable = false;
  ConnectionStatus _connectionStatus = ConnectionStatus::Stable;
  double _lastHaveConnectionTime = 0;
};

class BrainCloudAnonymousConnector final : public BrainCloudConnector {
 public:
  using BrainCloudConnector::BrainCloudConnector;
  Backend::ConnectorType ConnectorType() const override { return ConnectorType::Anonymous; }
  bool IsLoggedIn() const override {
    return BrainCloudConnector::IsLoggedIn() && !_api.Backend().StoredAnonymousId().empty();
  }

 protected:
  Attempt Authenticate(bool switchAuth) override;
  void ResetStoredId() override;
};

// Logs in with an account that the player has elsewhere.
class BrainCloudConnectorWithCredentials : public BrainCloudConnector {
 public:
  struct Credentials {
    std::string UserId, Token;
  };
  using RefreshCredentialsFunc = std::function<engine::Promise<Credentials>()>;

  using BrainCloudConnector::BrainCloudConnector;

  // With a function, new credentials are asked for before each login.
  void InitCredentials(std::string authUserId, std::string authToken, RefreshCredentialsFunc refreshCredentials = {});
  const std::string& AuthUserId() const { return _credentials.UserId; }
  const std::string& AuthToken() const { return _credentials.Token; }

  engine::Promise<> Login(bool switchAuth) override;
  engine::Promise<> TryAttachIdentity() override;

 protected:
  void CheckCredentials(std::string_view operation, std::string_view idName, std::string_view tokenName) const;
  // `switchAuth` leaves the profile that is logged in for the identity's own.
  Attempt AuthenticateAs(const std::string& operation, bool switchAuth, const char* externalAuthName = nullptr);
  engine::Promise<> Attach(const std::string& operation, std::string_view name);

 private:
  engine::Promise<> Refreshed(std::function<engine::Promise<>()> then);

  Credentials _credentials;
  RefreshCredentialsFunc _refreshCredentials;
};

class BrainCloudAppleConnector final : public BrainCloudConnectorWithCredentials {
 public:
  static constexpr const char* AppleIdentityKey = "Apple";
  using BrainCloudConnectorWithCredentials::BrainCloudConnectorWithCredentials;
  Backend::ConnectorType ConnectorType() const override { return ConnectorType::Apple; }

 protected:
  Attempt Authenticate(bool switchAuth) override;
  engine::Promise<> AttachIdentity() override { return Attach("AttachAppleIdentity", "Apple"); }
};

class BrainCloudFacebookConnector final : public BrainCloudConnectorWithCredentials {
 public:
  using BrainCloudConnectorWithCredentials::BrainCloudConnectorWithCredentials;
  Backend::ConnectorType ConnectorType() const override { return ConnectorType::Facebook; }

 protected:
  Attempt Authenticate(bool switchAuth) override;
  engine::Promise<> AttachIdentity() override { return Attach("AttachFacebookIdentity", "facebook"); }
};

class BrainCloudGoogleConnector final : public BrainCloudConnectorWithCredentials {
 public:
  using BrainCloudConnectorWithCredentials::BrainCloudConnectorWithCredentials;
  Backend::ConnectorType ConnectorType() const override { return ConnectorType::Google; }

 protected:
  Attempt Authenticate(bool switchAuth) override;
  engine::Promise<> AttachIdentity() override { return Attach("AttachGoogleIdentity", "google"); }
};

class BrainCloudRaveConnector final : public BrainCloudConnectorWithCredentials {
 public:
  static constexpr const char* ExternalAuthName = "RaveAuth";
  using BrainCloudConnectorWithCredentials::BrainCloudConnectorWithCredentials;
  Backend::ConnectorType ConnectorType() const override { return ConnectorType::Rave; }
  bool IsReadyToLogin() const override { return !AuthUserId().empty() && !AuthToken().empty(); }

 protected:
  Attempt Authenticate(bool switchAuth) override;
};

// Identity type to external id of the profile that is logged in; empty when they can't be had. Never rejected.
namespace BrainCloudExtensions {
engine::Promise<Json> GetIdentities(IBackend& backend);
}

// The backend's clock, as the logins tell it.
class BrainCloudTimeController final : public engine::Living {
 public:
  explicit BrainCloudTimeController(engine::DateTime initTime = {engine::DateTime::UnixEpoch});

  bool IsAvailable() const { return _lastRequestDoneTime > 0; }
  bool IsUnavailable() const { return !IsAvailable() && _lastRequestTime > 0; }  // a login ended without a time
  engine::DateTime ServerTime() const { return _lastServerTime; }
  engine::DateTime InterpolatedTime() const;

 private:
  void OnLoginSuccess(const BrainCloudLoginSuccess& event);
  void OnLoginFailure();

  engine::DateTime _lastServerTime;
  double _lastRequestTime = 0, _lastRequestDoneTime = 0;
};

// Where the player is, as the logins tell it.
class BrainCloudCountryCodeController final : public engine::Living {
 public:
  explicit BrainCloudCountryCodeController(std::string initCountryCode = {});

  EventBus<std::string> OnCountryCodeChanged;
  const std::string& CountryCode() const { return _countryCode; }
  bool IsAvailable() const { return !_countryCode.empty(); }
  bool IsUnavailable() const { return !IsAvailable(); }

 private:
  void OnLoginSuccess(const BrainCloudLoginSuccess& event) { SetCountryCode(event.UserInfo.countryCode); }
  void SetCountryCode(std::string countryCode);

  std::string _countryCode;
};

}  // namespace VQ::Backend
