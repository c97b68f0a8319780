/*
 * Logs the player in to the backend, repeats failed attempts and restores the connection after a
 * long pause or a lost network. Login hands a series of attempts to the retry runner; each calls
 * the Authenticate of the concrete connector, and the last one settles the login promise and fires
 * the events. An update callback watches the network and sends reconnects. The connectors with
 * credentials refresh and check these first. At the end, two controllers learn the server's time
 * and the country from the login events. Whatever ends or replaces a series raises _run, which
 * makes late answers void.
 */
#include "framework/backend/BrainCloudConnector.h"

#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "framework/core/TimeUtils.h"
#include "framework/events/EventManager.h"
#include "framework/log/Log.h"

namespace VQ::Backend {
namespace {

using engine::PromiseState;

// The first is how long the connection may go unseen before a reconnect is asked for; the second
// is the least gap since it was last seen before TryReconnect sends one.
constexpr double IdleReconnectInterval = 600, RetryReconnectInterval = 15;  // seconds
constexpr const char *Wrapper = "BrainCloudWrapper", *Identity = "BrainCloudIdentity";

bool HasNetwork() { return engine::Device::Current().IsOnline(); }

// Null for another type and also for an empty pointer, so callers need just one test.
template <class T>
const T* As(const engine::ExceptionPtr& exception) {
  return dynamic_cast<const T*>(exception.get());
}

// The backend knows the ids and doesn't want them. A server that fails or is silent says nothing about them.
bool RefusesIds(const engine::ExceptionPtr& exception) {
  const auto* answer = As<BrainCloudException>(exception);
  // The typeid comparison shuts out derived types such as an expired session, a disabled client or
  // an unreadable answer. Status 403 with a code that has no type counts as a refusal; 500, or the
  // 0 of a parse error, doesn't.
  return answer && typeid(*answer) == typeid(BrainCloudException) && answer->Status >= 400 && answer->Status < 500;
}

}  // namespace

// --- Every connector

BrainCloudConnector::BrainCloudConnector(EngineContext& engineContext, IBackend& backend)
    : _api(backend),
      _engineContext(engineContext),
      _retryRunner(engineContext),
      _previousNetworkAvailable(HasNetwork()) {
  engineContext.AddUpdateCallback({this, &BrainCloudConnector::RetryIfNetworkAvailable});
}
// The qualified name makes plain that no override runs: derived parts are gone by now. Reset also
// takes back the update callback, which would otherwise point to a dead object.
BrainCloudConnector::~BrainCloudConnector() { BrainCloudConnector::Reset(); }

void BrainCloudConnector::Init(const ConnectorSettings& settings) {
  _api.Backend().Init(settings.Url + "/dispatcherv2", settings);
}

engine::Promise<> BrainCloudConnector::Login(bool switchAuth) {
  // A resolved promise alone isn't enough, as the backend may have lost its session since; then
  // the state is cleared and a new login starts.
  if (_loginPromise.State() == PromiseState::Resolved && _api.Backend().IsAuthenticated()) return _loginPromise;
  // A login that is still pending keeps its promise, so earlier callers get the result of the new
  // series as well.
  if (!_loginPromise.IsPending()) ResetState();
  _isLoginRequested = true;
  const engine::Promise<> login = _loginPromise;  // a quick answer may put another one in its place
  // Raising the number here makes an attempt of a former series harmless: its answer no longer
  // matches _run and is dropped.
  _retryRunner.Handle(
      [this, switchAuth, run = ++_run](IRunner<Attempt>& runner) { StartAttempt(runner, run, switchAuth); },
      [](const Attempt& attempt) { return attempt.State() == PromiseState::Resolved; },
      [this](const Attempt& last) {
        if (last.State() == PromiseState::Resolved)
          OnLoginSuccess(last.Result());
        else
          OnLoginFailure(last.Error());
      });
  return login;
}

void BrainCloudConnector::StartAttempt(IRunner<Attempt>& runner, int run, bool switchAuth) {
  Attempt attempt;
  // Authenticate may throw, for instance on missing credentials. Turning this into a rejection
  // sends every failure down the same path, so the runner hears of it and the series can end.
  try {
    if (!HasNetwork()) throw NetworkNotAvailableException();
    _lastHaveConnectionTime = engine::Clock::SinceStart();
    attempt = Authenticate(switchAuth);
  } catch (...) {
    attempt.Reject(engine::Capture());
  }
  attempt.WhenSettled(engine::WhileLives(*this, [this, run, &runner](const Attempt& settled) {
    // Logout, Reset or a newer Login has come in between. The runner then works for someone else
    // or for no one, so it must not be told.
    if (run != _run) return;
    if (settled.State() == PromiseState::Resolved) return runner.OnIterationFinished(settled);
    const engine::ExceptionPtr& error = settled.Error();
    // A missing network and a timeout are ordinary on a phone, so they get false here, where other
    // errors get true.
    Log::TraceException(error, !As<NetworkNotAvailableException>(error) && !As<NetworkErrorTimeoutException>(error));
    const auto* answer = As<BrainCloudException>(error);
    // Ends the series at once; other errors leave it to the runner whether another attempt
    // follows.
    if (answer && answer->Code == ReasonCodes::FacebookError)
      runner.ForceFinish(settled);
    else
      runner.OnIterationFinished(settled);
  }));
}

void BrainCloudConnector::OnLoginSuccess(const Answer& answer) {
  // Even an answer without data fills _userInfo, because the other methods take its being set as
  // the sign of a login.
  _userInfo = answer.data.value_or(Backend::UserInfo());
  // Made before the promise is resolved, since whoever waits for it may log out at once, and
  // ResetState would empty _userInfo.
  const BrainCloudLoginSuccess event{*_userInfo, ConnectorType()};
  _loginPromise.Resolve();
  OnLogin.Fire(true);
  EventManager::Fire(event);
}

void BrainCloudConnector::OnLoginFailure(const engine::ExceptionPtr& exception) {
  // Done before anyone hears of the failure, so that a login started from a listener doesn't offer
  // the refused ids again.
  if (RefusesIds(exception)) ResetStoredId();
  // ResetState puts a new promise into _loginPromise, but the callers wait for this one. After a
  // missing network there is no reset: _isLoginRequested stays true, and RetryIfNetworkAvailable
  // logs in when the network returns.
  const engine::Promise<> login = _loginPromise;
  // Without a network the request stays; otherwise whoever hears of the failure may log in again at once.
  if (!As<NetworkNotAvailableException>(exception)) ResetState();
  login.Reject(exception);
  OnLogin.Fire(false);
  EventManager::Fire(BrainCloudLoginFailure{this, exception});
}

void BrainCloudConnector::Logout(bool resetStoredId) {
  // First of all the answers still under way are made void; after that the runner can be stopped
  // and the state cleared without one of them logging the player in again.
  ++_run;
  _retryRunner.Reset();
  const engine::Promise<> login = _loginPromise;
  ResetState();
  // Rejected after the reset, so that a waiting caller who logs in again from here isn't wiped out
  // by it.
  login.Reject(std::make_shared<NotLoggedInException>());
  if (resetStoredId) ResetStoredId();
  OnLogout.Fire();
}

// Stops the attempts and the update callback but doesn't settle _loginPromise. Use Logout when
// callers must hear that the login is over.
void BrainCloudConnector::Reset() {
  ++_run;
  _retryRunner.Reset();
  _engineContext.RemoveUpdateCallback({this, &BrainCloudConnector::RetryIfNetworkAvailable});
}

void BrainCloudConnector::ResetState() {
  _isLoginRequested = false;
  _loginPromise = {};
  _attachPromise = {};
  _userInfo.reset();
}

void BrainCloudConnector::ResetStoredId() {
  // The profile is forgotten only if no authentication type is stored with it; otherwise it is
  // left alone here.
  if (_api.Backend().StoredAuthenticationType().empty()) _api.Backend().ForgetProfile();
}

engine::Promise<> BrainCloudConnector::TryChangePlayerName(const std::string& localPlayerName) {
  if (!_userInfo) return engine::Promise<>::Rejected(std::make_shared<NotLoggedInException>());
  if (!IsConnected()) return engine::Promise<>::Rejected(std::make_shared<NotConnectedException>());
  // Compared with the name that came with the login, which saves a call when nothing would change.
  if (_userInfo->playerName == localPlayerName) return engine::Promise<>::Resolved();
  return _api.Do("BrainCloudPlayerState", "UpdateName", {{"playerName", localPlayerName}});
}

engine::Promise<> BrainCloudConnector::TryAttachIdentity() {
  if (_attachPromise.State() == PromiseState::Resolved) return _attachPromise;
  // The old promise is made to follow the new one, so those who asked earlier hear the outcome of
  // this attempt too. The order of the two declarations counts: attach must be copied after the
  // exchange has put a fresh promise in place.
  const engine::Promise<> former = std::exchange(_attachPromise, {}), attach = _attachPromise;
  former.Follow(attach);
  attach.Follow(AttachIdentity());
  return attach;
}

// --- The connection

void BrainCloudConnector::OnAppFocus(bool inFocus) {
  // Notes the moment of leaving. If that is second 100, a return at 650 asks for nothing, while a
  // return at 701 is more than 600 seconds later and requests a reconnect.
  if (!inFocus && HasNetwork()) _lastHaveConnectionTime = engine::Clock::SinceStart();
  if (inFocus && IsReconnectPossiblyRequired()) RequestReconnect();
}

bool BrainCloudConnector::IsReconnectPossiblyRequired() const {
  return engine::Clock::SinceStart() > _lastHaveConnectionTime + IdleReconnectInterval;
}

void BrainCloudConnector::RetryIfNetworkAvailable() {
  // While the runner is busy with a login, the watch rests, so it can't start a second login or a
  // reconnect beside it.
  if (!_isLoginRequested || !_retryRunner.IsFinished()) return;
  const bool hasNetwork = HasNetwork();
  // True only on the change from no network to network; exchange stores the new state in the same
  // step.
  if (!std::exchange(_previousNetworkAvailable, hasNetwork) && hasNetwork) OnConnectionEstablished();
  TryReconnect();
  // Must come after the two calls above: both measure the time since the connection was last seen,
  // and a fresh stamp would make that gap zero and keep either from reconnecting.
  if (hasNetwork) _lastHaveConnectionTime = engine::Clock::SinceStart();
}

void BrainCloudConnector::OnConnectionEstablished() {
  if (!_userInfo)
    Login(true);
  else if (IsReconnectPossiblyRequired())
    RequestReconnect();
}

void BrainCloudConnector::TryReconnect() {
  const double now = engine::Clock::SinceStart();
  if (_connectionStatus != ConnectionStatus::ReconnectRequest || !HasNetwork() ||
      _lastHaveConnectionTime + RetryReconnectInterval > now)
    return;
  _lastHaveConnectionTime = now;
  // Keeps the following updates from sending a second request, since TryReconnect acts only on
  // ReconnectRequest. A failure puts that status back.
  _connectionStatus = ConnectionStatus::ReconnectProcess;
  _api.Do(Wrapper, "Reconnect", {}).WhenSettled(engine::WhileLives(*this, [this](const engine::Promise<>& settled) {
    _connectionStatus =
        settled.State() == PromiseState::Resolved ? ConnectionStatus::Stable : ConnectionStatus::ReconnectRequest;
  }));
}

// --- Without an account

BrainCloudConnector::Attempt BrainCloudAnonymousConnector::Authenticate(bool) {
  return _api.Call<Answer>(Wrapper, "AuthenticateAnonymous", {});
}

void BrainCloudAnonymousConnector::ResetStoredId() {
  BrainCloudConnector::ResetStoredId();
  if (_api.Backend().StoredAuthenticationType() == AnonymousAuthentication) _api.Backend().ForgetAnonymousId();
}

// --- With one

void BrainCloudConnectorWithCredentials::InitCredentials(std::string authUserId, std::string authToken,
                                                         RefreshCredentialsFunc refreshCredentials) {
  _credentials = {std::move(authUserId), std::move(authToken)};
  _refreshCredentials = std::move(refreshCredentials);
}

// Runs the given step with fresh credentials, or at once if there is no function to refresh them.
// They are stored before the step starts, because it reads them through the connector.
engine::Promise<> BrainCloudConnectorWithCredentials::Refreshed(std::function<engine::Promise<>()> then) {
  if (!_refreshCredentials) return then();
  engine::Handle<BrainCloudConnectorWithCredentials> self = this;
  return _refreshCredentials().Then([self, then = std::move(then)](const Credentials& credentials) {
    self->_credentials = credentials;
    return then();
  });
}

engine::Promise<> BrainCloudConnectorWithCredentials::Login(bool switchAuth) {
  // The base must be named: a plain Login would call this override again and refresh without end.
  return Refreshed([this, switchAuth] { return BrainCloudConnector::Login(switchAuth); });
}

engine::Promise<> BrainCloudConnectorWithCredentials::TryAttachIdentity() {
  return Refreshed([this] { return BrainCloudConnector::TryAttachIdentity(); });
}

void BrainCloudConnectorWithCredentials::CheckCredentials(std::string_view operation, std::string_view idName,
                                                          std::string_view tokenName) const {
  const auto demand = [&](const std::string& value, std::string_view name, std::string_view what) {
    // Blanks alone count as missing. The user id is checked before the token, so if both are
    // missing only the id is reported.
    if (!engine::Trim(value).empty()) return;
    const std::string message =
        engine::Format("{0}.{1}: no {2} {3} provided", engine::TypeName(typeid(*this)), operation, name, what);
    Log::TraceError(LogTag::BrainCloud, message);
    throw engine::Exception(message);
  };
  demand(_credentials.UserId, idName, "user id");
  demand(_credentials.Token, tokenName, "auth token");
}

BrainCloudConnector::Attempt BrainCloudConnectorWithCredentials::AuthenticateAs(const std::string& operation,
                                                                                bool switchAuth,
                                                                                const char* externalAuthName) {
  // Read now and not earlier, so each attempt sends the credentials that are current at that time.
  Json arguments = {
      {"userId", AuthUserId()}, {"token", AuthToken()}, {"forceCreate", true}, {"smartSwitch", switchAuth}};
  if (externalAuthName) arguments["externalAuthName"] = externalAuthName;
  return _api.Call<Answer>(Wrapper, operation, arguments);
}

engine::Promise<> BrainCloudConnectorWithCredentials::Attach(const std::string& operation, std::string_view name) {
  engine::Promise<> attach;
  try {
    // The throw is turned into a rejected promise, so callers of Attach have just one way of
    // failure to handle.
    CheckCredentials("AttachIdentity", name, name);
  } catch (...) {
    attach.Reject(engine::Capture());
    return attach;
  }
  // Goes to the backend directly to get the bare reason code, because two of the codes count as
  // success.
  _api.Backend().Call(
      Identity, operation, {{"userId", AuthUserId()}, {"token", AuthToken()}},
      [attach](const std::string&) { attach.Resolve(); },
      [attach](int status, int code, const std::string& error) {
        if (!attach.IsPending()) return;
        if (code == ReasonCodes::DuplicateIdentityType || code == ReasonCodes::MergeProfiles) {  // it is there already
          attach.Resolve();
          return;
        }
        Log::TraceErrorFormat(LogTag::BrainCloud,
                              "BrainCloudConnector.OnAttachFail: status: {0}, code: {1}, error: {2}", status, code,
                              error);
        attach.Reject(
            std::make_shared<BrainCloudException>("BrainCloudConnector", "OnAttachFail", status, code, error));
      });
  return attach;
}

// An identity that belongs to this profile already needs no other one.
BrainCloudConnector::Attempt BrainCloudAppleConnector::Authenticate(bool switchAuth) {
  CheckCredentials("Authenticate", "apple", "apple");
  engine::Handle<BrainCloudAppleConnector> self = this;
  return BrainCloudExtensions::GetIdentities(_api.Backend()).Then([self, switchAuth](const Json& identities) {
    // GetIdentities gives an empty object when it fails, and that doesn't match the checked,
    // non-empty user id. So trouble there leads to the Apple login below and not to the anonymous
    // one.
    if (JsonExtensions::GetStr(identities, AppleIdentityKey) == self->AuthUserId())
      return self->_api.Call<Answer>(Wrapper, "AuthenticateAnonymous", {});
    return self->AuthenticateAs(switchAuth ? "SmartSwitchAuthenticateApple" : "AuthenticateApple", switchAuth);
  });
}

BrainCloudConnector::Attempt BrainCloudFacebookConnector::Authenticate(bool switchAuth) {
  CheckCredentials("Authenticate", "facebook", "facebook");
  return AuthenticateAs("AuthenticateFacebook", switchAuth);
}

BrainCloudConnector::Attempt BrainCloudGoogleConnector::Authenticate(bool switchAuth) {
  CheckCredentials("Authenticate", "google", "google");
  return AuthenticateAs("AuthenticateGoogle", switchAuth);
}

BrainCloudConnector::Attempt BrainCloudRaveConnector::Authenticate(bool switchAuth) {
  // The two names differ just in how a missing value is worded: "no raveId user id provided" or
  // "no Rave auth token provided".
  CheckCredentials("Authenticate", "raveId", "Rave");
  return AuthenticateAs("AuthenticateExternal", switchAuth, ExternalAuthName);
}

// --- Identities

namespace {

// A free function, apart from the connector's method of the same name. Failure arrives as false
// and not as a rejection, so the caller needs a test and no Catch.
engine::Promise<bool> TryReconnect(IBackend& backend) {
  if (backend.IsAuthenticated()) return engine::Promise<bool>::Resolved(true);
  engine::Promise<bool> isConnected;
  backend.Call(
      Wrapper, "Reconnect", {}, [isConnected](const std::string&) { isConnected.Resolve(true); },
      [isConnected](int, int, const std::string& error) {
        Log::TraceErrorFormat(LogTag::BrainCloud, "BrainCloudExtensions.TryReconnect: {0}", error);
        isConnected.Resolve(false);
      });
  return isConnected;
}

Json IdentitiesIn(const std::string& answer) {
  // With false as the last argument nlohmann doesn't throw on bad text but returns a discarded
  // value, for which is_object() is false; such an answer ends in the empty object below.
  const Json tree = Json::parse(answer, nullptr, false);
  const Json* data = tree.is_object() ? JsonExtensions::GetDict(tree, "data") : nullptr;
  if (const Json* identities = data ? JsonExtensions::GetDict(*data, "identities") : nullptr) return *identities;
  Log::TraceError(LogTag::BrainCloud, "BrainCloudExtensions.GetIdentities: Identities is not found");
  return Json::object();
}

}  // namespace

// No connection, a failed call and an answer without identities all give an empty object. Callers
// therefore can't tell them from a profile that has no identities; just the log shows the
// difference.
engine::Promise<Json> BrainCloudExtensions::GetIdentities(IBackend& backend) {
  return TryReconnect(backend).Then([&backend](bool isConnected) {
    engine::Promise<Json> identities;
    if (!isConnected) {
      identities.Resolve(Json::object());
      return identities;
    }
    backend.Call(
        Identity, "GetIdentities", {},
        [identities](const std::string& answer) { identities.Resolve(IdentitiesIn(answer)); },
        [identities](int, int, const std::string& error) {
          Log::TraceErrorFormat(LogTag::BrainCloud, "BrainCloudExtensions.GetIdentities: {0}", error);
          identities.Resolve(Json::object());
        });
    return identities;
  });
}

// --- What logins tell

BrainCloudTimeController::BrainCloudTimeController(engine::DateTime initTime) : _lastServerTime(initTime) {
  Hear<BrainCloudLoginSuccess>(this, &BrainCloudTimeController::OnLoginSuccess);
  Hear<BrainCloudLoginFailure>(this, &BrainCloudTimeController::OnLoginFailure);
}

void BrainCloudTimeController::OnLoginSuccess(const BrainCloudLoginSuccess& event) {
  _lastServerTime = TimeUtils::ConvertFromUnixMsTimestamp(event.UserInfo.server_time);
  _lastRequestTime = engine::Clock::SinceStart();
  // The interpolation gets a new starting point only if the server's time lies after the origin
  // time.
  if (_lastServerTime > TimeUtils::GetOriginTime()) _lastRequestDoneTime = _lastRequestTime;
}

void BrainCloudTimeController::OnLoginFailure() { _lastRequestTime = engine::Clock::SinceStart(); }

engine::DateTime BrainCloudTimeController::InterpolatedTime() const {
  // Adds the time passed since the last good login to the time the server gave then. If it said
  // 12:00:00 at second 100, second 160 gives 12:01:00.
  return _lastServerTime + engine::TimeSpan::FromSeconds(engine::Clock::SinceStart() - _lastRequestDoneTime);
}

BrainCloudCountryCodeController::BrainCloudCountryCodeController(std::string initCountryCode)
    : _countryCode(std::move(initCountryCode)) {
  Hear<BrainCloudLoginSuccess>(this, &BrainCloudCountryCodeController::OnLoginSuccess);
}

void BrainCloudCountryCodeController::SetCountryCode(std::string countryCode) {
  _countryCode = std::move(countryCode);
  // Fired even if the code is the same as before, so listeners must bear repeats. The field is set
  // first, and its value is what they receive.
  OnCountryCodeChanged.Fire(_countryCode);
}

}  // namespace VQ::Backend
