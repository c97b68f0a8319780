#include "ads/network/UserDetection.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

#include "ads/network/IAdNetwork.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/web/Web.h"
#include "framework/core/ProjectContext.h"

namespace Tovarel::ZephrinAdNetwork {
namespace {

constexpr float AnswerSeconds = 30;

bool IsAddress(const std::string& text) {
  in6_addr address{};
  return inet_pton(AF_INET, text.c_str(), &address) == 1 || inet_pton(AF_INET6, text.c_str(), &address) == 1;
}

// Of this machine itself. Asking a name server for them could stop a frame for seconds.
std::vector<std::string> OwnAddresses() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return {};
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(all, &freeifaddrs);
  std::vector<std::string> addresses;
  for (const ifaddrs* each = all; each; each = each->ifa_next) {
    if (!each->ifa_addr || each->ifa_addr->sa_family != AF_INET || (each->ifa_flags & IFF_LOOPBACK)) continue;
    std::array<char, INET_ADDRSTRLEN> text{};
    inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr, text.data(), text.size());
    addresses.emplace_back(text.data());
  }
  std::ranges::sort(addresses);
  return addresses;
}

// False, and a line in the log, for an answer that is none.
bool HasSucceeded(const engine::HttpResponse& response, std::string_view who,
                  const AdCommon::AdCommonSettings& commonSettings) {
  if (response.Status >= 200 && response.Status < 300) return true;
  if (response.Status == 0)
    commonSettings.LogError("Tovarel.{0}.HandleRequestResult: error (connection? {1})", who, response.ConnectionFailed);
  else
    commonSettings.LogError("Tovarel.{0}.HandleRequestResult: protocol error, responseCode = {1}, text = '{2}'", who,
                            response.Status, response.Body);
  return false;
}

}  // namespace

void UserDetector::Refresh() {
  _advertisingId.clear();
  if (!_settings.UserIdCallback) return;
  try {
    _advertisingId = _settings.UserIdCallback();
  } catch (...) {
    _commonSettings.LogError("Tovarel.CustomAdvertisingIdResolver.DetectAdvertisingId: {0}",
                             engine::Capture()->Describe());
  }
}

bool UserDetector::IsAdvertisingTrackingLimited() const {
  return !_settings.IsAdvertisingTrackingEnabledCallback ||
         !_settings.IsAdvertisingTrackingEnabledCallback().value_or(false);
}

std::string DeviceDetector::Model() { return engine::Device::Current().Model(); }
std::string DeviceDetector::OperationSystem() { return engine::Device::Current().OperatingSystem(); }
std::string DeviceDetector::UserAgent() {
  return engine::Format("VQ/{0} com.vq.adnetwork/{1}", VQ::ProjectContextResolver::Version().ClientVerString(),
                        NetworkVersion);
}

// The address from outside

IpResolver::Environment IpResolver::Environment::Now() {
  std::array<char, 256> name{};
  gethostname(name.data(), name.size() - 1);
  return {engine::Device::Current().Reachability(), name.data(), OwnAddresses()};
}

void IpResolver::Update() {
  if (_settings.Platform.empty()) return;
  if (_state == State::Dirty) {
    _state = engine::Device::Current().IsOnline() ? State::InProgress : State::Idle;
    if (_state == State::InProgress) SendRequest();
  } else if (_state == State::Idle) {
    _idleSeconds += engine::Clock::UnscaledFrameSeconds();
    if (_idleSeconds < IpCheckMinInterval) return;
    _idleSeconds = 0;
    if (Environment::Now() != _seen) _state = State::Dirty;
  }
}

void IpResolver::SendRequest() {
  _asked = Environment::Now();
  engine::Web::Send({.Url = _settings.Servers.IpEcho + "/", .Timeout = AnswerSeconds},
                    engine::WhileLives(*this, [this](const engine::HttpResponse& response) { OnAnswer(response); }));
}

void IpResolver::OnAnswer(const engine::HttpResponse& response) {
  _state = State::Idle;
  if (!HasSucceeded(response, "IpResolver", _commonSettings)) return;
  _seen = _asked;
  const std::string ip(engine::Trim(response.Body));
  if (IsAddress(ip))
    _ip = ip;
  else
    _commonSettings.LogError("Tovarel.IpResolver.OnRequestDone: invalid IP found = '{0}'", ip);
}

// The country

void GeoResolver::Update() {
  if (_settings.Platform.empty() || _isAsking || !_countryCode.empty()) return;
  _idleSeconds += engine::Clock::UnscaledFrameSeconds();
  if (_idleSeconds < GeoCheckMinInterval || !engine::Device::Current().IsOnline()) return;
  _idleSeconds = 0;
  _isAsking = true;
  engine::Web::Send({.Url = _settings.Servers.IpToCountry + "/self", .Timeout = AnswerSeconds},
                    engine::WhileLives(*this, [this](const engine::HttpResponse& response) { OnAnswer(response); }));
}

// "1;DE;DEU;Germany"
void GeoResolver::OnAnswer(const engine::HttpResponse& response) {
  _isAsking = false;
  if (!HasSucceeded(response, "GeoResolver", _commonSettings)) return;
  const auto fields = engine::Split(response.Body, ';');
  if (fields.size() >= 3 && !fields[2].empty())
    _countryCode = fields[2];
  else
    _commonSettings.LogWarning(
        "Tovarel.GeoResolver.HandleRequestResult: success, responseCode = {0}, text = '{1}' is invalid response",
        response.Status, response.Body);
}

}  // namespace Tovarel::ZephrinAdNetwork
