#include "game/state/NetworkTimeCtrl.h"

#include "engine/base/Clock.h"
#include "engine/web/Datagram.h"
#include "framework/log/Log.h"
#include "game/shell/context/InternetConnection.h"
#include "game/values/LogTags.h"

namespace Verdalis {
namespace {

constexpr size_t PacketSize = 48;
constexpr double RetryPeriod = 5, PollPeriod = 60;

uint64_t ReadNumber(std::string_view bytes) {
  uint64_t number = 0;
  for (char each : bytes) number = number << 8 | static_cast<unsigned char>(each);
  return number;
}

}  // namespace

std::future<std::string> NtpTime::GetNtpTime() {
  std::string request(PacketSize, '\0');
  request[0] = 0x1B;  // version 3, from a client
  return engine::Datagram::Ask(std::string(NtpServer), 123, std::move(request), Timeout);
}

std::optional<uint64_t> NtpTime::ReadTime(std::string_view answer) {
  if (answer.size() != PacketSize) return {};
  uint64_t seconds = ReadNumber(answer.substr(ServerReplyTime, 4));
  uint64_t fraction = ReadNumber(answer.substr(ServerReplyTime + 4, 4));
  if (seconds == 0) return {};                      // the server doesn't know the time itself
  if (seconds < 1ULL << 31) seconds += 1ULL << 32;  // the count starts again in February 2036
  return seconds * 1000 + (fraction * 1000 >> 32);
}

NetworkTimeCtrl::NetworkTimeCtrl(engine::DateTime lastServerTime) : _lastServerTime(lastServerTime) { Update(); }

void NetworkTimeCtrl::Update() {
  TryFinishRequest();
  TryStartRequest();
}

engine::DateTime NetworkTimeCtrl::InterpolatedTime() const {
  return _lastServerTime + engine::TimeSpan::FromSeconds(engine::Clock::SinceStart() - _lastAnswerTime);
}

void NetworkTimeCtrl::TryUpdateInterpolateTime(engine::DateTime newServerTime) {
  _lastServerTime = std::max(_lastServerTime, newServerTime);
}

void NetworkTimeCtrl::TryStartRequest() {
  double wait = IsAvailable() ? PollPeriod : RetryPeriod;
  if (_timeRequest.valid() || engine::Clock::SinceStart() - _lastRequestTime <= wait) return;
  if (!InternetConnection::Available()) {
    OnTimeRequestDone({});
    return;
  }
  _requestStart = engine::Clock::SinceStart();
  _timeRequest = NtpTime::GetNtpTime();
  TryFinishRequest();
}

void NetworkTimeCtrl::TryFinishRequest() {
  if (!_timeRequest.valid()) return;
  if (_timeRequest.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
    if (engine::Clock::SinceStart() - _requestStart > NtpTime::Timeout) OnTimeRequestDone({});
    return;
  }
  std::optional<uint64_t> time;
  try {
    time = NtpTime::ReadTime(_timeRequest.get());
  } catch (...) {  // to be offline is no fault
    VQ_TRACE(VerdalisLogTag::NetTime, "The time server doesn't answer: {0}", engine::Capture()->Message());
  }
  OnTimeRequestDone(time);
}

void NetworkTimeCtrl::OnTimeRequestDone(std::optional<uint64_t> milliseconds) {
  _timeRequest = {};
  _lastRequestTime = engine::Clock::SinceStart();
  if (!milliseconds) return;
  _lastAnswerTime = _lastRequestTime;
  _lastServerTime = engine::DateTime::Of(1900, 1, 1) +
                    engine::TimeSpan{static_cast<int64_t>(*milliseconds) * engine::TimeSpan::PerMillisecond};
}

}  // namespace Verdalis
