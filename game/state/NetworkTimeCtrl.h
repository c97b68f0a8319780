#pragma once

#include <future>
#include <optional>

#include "engine/base/Time.h"

namespace Verdalis {

// Asks a public time server. Its answers are milliseconds since the start of 1900.
class NtpTime {
 public:
  static constexpr std::string_view NtpServer = "pool.ntp.org";
  static constexpr size_t ServerReplyTime = 40;  // where the answer says when it was sent
  static constexpr float Timeout = 10;

  // The answer as it was sent; throws when there is none. A thread of its own waits for it.
  static std::future<std::string> GetNtpTime();
  // None for an answer that tells no time.
  static std::optional<uint64_t> ReadTime(std::string_view answer);
};

// Keeps the network's time: asks every 5 s until the first answer, then once a minute.
class NetworkTimeCtrl {
 public:
  explicit NetworkTimeCtrl(engine::DateTime lastServerTime);

  void Update();  // once a frame
  bool IsAvailable() const { return _lastAnswerTime > 0; }
  bool IsUnavailable() const { return !IsAvailable() && _lastRequestTime > 0; }  // asked in vain
  engine::DateTime ServerTime() const { return _lastServerTime; }
  engine::DateTime InterpolatedTime() const;
  void TryUpdateInterpolateTime(engine::DateTime newServerTime);  // never back

 private:
  void TryStartRequest();
  void TryFinishRequest();
  void OnTimeRequestDone(std::optional<uint64_t> milliseconds);

  std::future<std::string> _timeRequest;
  double _requestStart = 0;
  engine::DateTime _lastServerTime;
  double _lastRequestTime = -60;  // when the last request ended; these are seconds since the program's start
  double _lastAnswerTime = 0;
};

}  // namespace Verdalis
